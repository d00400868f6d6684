set(PACKER ${CMAKE_CURRENT_LIST_DIR})
set(PACKING ${PACKER}/content_packer.cpp ${PACKER}/bundling.cpp ${PACKER}/packer_cache.cpp
    ${PACKER}/song_sheets.cpp)

# The code that makes assets.
file(GLOB_RECURSE MAKERS CONFIGURE_DEPENDS ${PACKER}/*.cpp)
list(REMOVE_ITEM MAKERS ${PACKER}/main.cpp ${PACKING})
list(APPEND MAKERS ${FIGURES} ${CMAKE_CURRENT_SOURCE_DIR}/make_sounds/touch_effects.cpp
     ${CMAKE_CURRENT_SOURCE_DIR}/charts/composer.cpp)
add_library(makers STATIC ${MAKERS})
target_include_directories(makers PUBLIC ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
target_link_libraries(makers PUBLIC drawing)
target_compile_options(makers PRIVATE -O2)
use_precompiled_header(makers ${MAKERS})

# Assets are made anew when the code that makes them has changed.
set(PLATFORM ${CMAKE_SOURCE_DIR}/src/platform)
set(COMMON ${PACKER}/bundling.cpp ${CMAKE_SOURCE_DIR}/src/assets/scramble.cpp ${PLATFORM}/render/image.cpp
    ${PLATFORM}/audio/sound_writer.cpp ${PLATFORM}/bundle/bundle_writer.cpp)
set(DIGESTS ${CMAKE_CURRENT_BINARY_DIR}/maker_digests.cpp)
add_custom_command(OUTPUT ${DIGESTS} DEPENDS makers drawing ${COMMON} ${PACKER}/maker_digests VERBATIM
  COMMAND ${PACKER}/maker_digests ${DIGESTS} $<TARGET_FILE:makers> $<TARGET_FILE:drawing> ${COMMON})

# All but the main file, for tests that pack.
add_library(packing STATIC ${PACKING} ${DIGESTS})
target_link_libraries(packing PUBLIC makers)
use_precompiled_header(packing ${PACKING} ${DIGESTS})

add_game_program(packer ${PACKER}/main.cpp)
target_link_libraries(packer PRIVATE packing)

target_link_libraries(contact_sheet PRIVATE makers)
