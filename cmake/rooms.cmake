# A room is one folder of src/ (or tests/support) built as an object library: a static one would drop
# the files that only register themselves.
set(ROOMS platform net events data assets core app avatar play requests room lobby shop modes social games diag)

function(add_room NAME FOLDER)
  file(GLOB_RECURSE FILES CONFIGURE_DEPENDS ${FOLDER}/*.cpp)
  list(FILTER FILES EXCLUDE REGEX "/main\\.cpp$")
  if(NOT FILES)
    return()
  endif()
  add_library(${NAME} OBJECT ${FILES})
  target_include_directories(${NAME} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${NAME} PUBLIC libraries)
  target_compile_definitions(${NAME} PRIVATE
    MASTER_SERVER_ADDRESS="${MASTER_SERVER_ADDRESS}"
    LIVE_SERVER_ADDRESS="${LIVE_SERVER_ADDRESS}"
    LIVE_CONTENT_ADDRESS="${LIVE_CONTENT_ADDRESS}")
  set_target_properties(${NAME} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 8)
  target_precompile_headers(${NAME} REUSE_FROM pch)
  set_property(GLOBAL APPEND PROPERTY ROOM_TARGETS ${NAME})
endfunction()

# A program made of every room and its own files.
function(add_game_program NAME)
  add_executable(${NAME} ${ARGN})
  get_property(TARGETS GLOBAL PROPERTY ROOM_TARGETS)
  foreach(ROOM ${TARGETS})
    target_sources(${NAME} PRIVATE $<TARGET_OBJECTS:${ROOM}>)
  endforeach()
  target_include_directories(${NAME} PRIVATE ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${NAME} PRIVATE libraries)
  target_precompile_headers(${NAME} REUSE_FROM pch)
endfunction()
