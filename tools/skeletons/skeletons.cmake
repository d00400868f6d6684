add_executable(skeletons skeletons/main.cpp figures/skeleton.cpp)
target_include_directories(skeletons PRIVATE ${CMAKE_CURRENT_SOURCE_DIR})
target_link_libraries(skeletons PRIVATE libraries)

set(BODIES M1 F1 M2 F2 M3 F3 M4 F4)
set(SKELETONS)
foreach(BODY ${BODIES})
  list(APPEND SKELETONS ${CMAKE_SOURCE_DIR}/builtin/BIP/${BODY}_BIP.json
       ${CMAKE_SOURCE_DIR}/builtin/BIP/${BODY}_BIP_Generic.json)
endforeach()
make_builtin(skeletons OUTPUT ${SKELETONS} COMMAND skeletons ${CMAKE_SOURCE_DIR}/builtin/BIP ${BODIES} DEPENDS skeletons)
