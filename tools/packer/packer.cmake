# The packer's code but its main file is a library of its own, for tests that pack.
file(GLOB FILES CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/packer/*.cpp)
list(FILTER FILES EXCLUDE REGEX "/main\\.cpp$")
list(APPEND FILES ${CMAKE_CURRENT_SOURCE_DIR}/draw_popups/canvas.cpp
     ${CMAKE_CURRENT_SOURCE_DIR}/make_sounds/touch_effects.cpp)

# Assets are made anew when the code that makes them has changed.
file(GLOB HEADERS CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/packer/*.h)
set(MAKERS ${FILES} ${FIGURES} ${HEADERS} ${CMAKE_SOURCE_DIR}/src/platform/render/image.cpp
    ${CMAKE_SOURCE_DIR}/src/platform/audio/sound_writer.cpp ${CMAKE_SOURCE_DIR}/src/platform/bundle/bundle_writer.cpp)
set(DIGEST ${CMAKE_CURRENT_BINARY_DIR}/makers_digest.cpp)
add_custom_command(OUTPUT ${DIGEST} DEPENDS ${MAKERS} VERBATIM
  COMMAND sh -c "printf 'extern const char* const MakersDigest = \"%s\";\\n' $(cat \"$@\" | sha256sum | cut -c 1-64) > ${DIGEST}"
          sh ${MAKERS})

add_library(packing OBJECT ${FILES} ${DIGEST})
target_include_directories(packing PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
target_link_libraries(packing PUBLIC libraries)
target_compile_options(packing PRIVATE -O2)
use_precompiled_header(packing ${FILES})

add_game_program(packer ${CMAKE_CURRENT_SOURCE_DIR}/packer/main.cpp ${FIGURES})
target_sources(packer PRIVATE $<TARGET_OBJECTS:packing>)
target_link_libraries(packer PRIVATE drawing)
target_include_directories(packer PRIVATE ${CMAKE_CURRENT_SOURCE_DIR})
