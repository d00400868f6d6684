add_executable(lesson_charts charts/lessons.cpp)
target_include_directories(lesson_charts PRIVATE ${CMAKE_CURRENT_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(lesson_charts PRIVATE libraries)

set(LESSON_CHARTS SingleNote DoubleNote LongNote)
list(TRANSFORM LESSON_CHARTS REPLACE "(.+)" "${CMAKE_SOURCE_DIR}/builtin/KeyNote/test02-TutorialMission-\\1_easy.bytes")
make_builtin(lesson_charts OUTPUT ${LESSON_CHARTS} COMMAND lesson_charts ${CMAKE_SOURCE_DIR}/builtin/KeyNote
  DEPENDS lesson_charts)
