add_executable(builtin_models builtin_models/main.cpp $<TARGET_OBJECTS:platform>)
target_link_libraries(builtin_models PRIVATE makers)
use_precompiled_header(builtin_models builtin_models/main.cpp)

set(MODELS ${CMAKE_SOURCE_DIR}/builtin/SpecialModel/Delivery.glb)
foreach(BODY M F2 M3 F3 M4 F4)
  list(APPEND MODELS ${CMAKE_SOURCE_DIR}/builtin/Face/${BODY}Face.glb)
endforeach()
make_builtin(made_models OUTPUT ${MODELS} COMMAND builtin_models ${CMAKE_SOURCE_DIR}/builtin DEPENDS builtin_models)
