# Drawing is a library of its own: the packer and its tests link it, the client never does.
pkg_check_modules(DRAWING REQUIRED librsvg-2.0 pangocairo fontconfig)
file(GLOB FILES CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.cpp)
list(FILTER FILES EXCLUDE REGEX "/main\\.cpp$")

# Pictures are drawn anew when the code that draws them has changed.
set(DIGEST ${CMAKE_CURRENT_BINARY_DIR}/drawing_digest.cpp)
add_custom_command(OUTPUT ${DIGEST} DEPENDS ${FILES} VERBATIM
  COMMAND sh -c "printf 'extern const char* const DrawingDigest = \"%s\";\\n' $(cat \"$@\" | sha256sum | cut -c 1-64) > \"$0\""
          ${DIGEST} ${FILES})

add_library(drawing STATIC ${FILES} ${DIGEST})
target_include_directories(drawing PUBLIC ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
# Not their compiler options, which the precompiled header was made without.
target_include_directories(drawing SYSTEM PRIVATE ${DRAWING_INCLUDE_DIRS})
target_link_libraries(drawing PUBLIC libraries PRIVATE ${DRAWING_LINK_LIBRARIES})
use_precompiled_header(drawing ${FILES})

add_executable(draw_pictures ${CMAKE_CURRENT_LIST_DIR}/main.cpp $<TARGET_OBJECTS:platform>)
target_link_libraries(draw_pictures PRIVATE drawing)
use_precompiled_header(draw_pictures ${CMAKE_CURRENT_LIST_DIR}/main.cpp)

# It runs at every build, and sees for itself what has changed.
add_custom_target(pictures ALL WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Drawing pictures"
  COMMAND draw_pictures builtin/pictures builtin/drawn)
add_dependencies(builtin pictures)

add_executable(show_screen ${CMAKE_CURRENT_SOURCE_DIR}/show_screen/main.cpp $<TARGET_OBJECTS:platform>)
target_link_libraries(show_screen PRIVATE drawing)
use_precompiled_header(show_screen ${CMAKE_CURRENT_SOURCE_DIR}/show_screen/main.cpp)
