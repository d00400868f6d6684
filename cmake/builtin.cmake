# What ships inside the program but is made by a tool is written into builtin/ by the build, and not committed. Every
# program waits for it, so such a tool can't be made by add_game_program.
add_custom_target(builtin)

# After the name come the arguments of add_custom_command.
function(make_builtin NAME)
  cmake_parse_arguments(PARSE_ARGV 1 MADE "" "" "OUTPUT;COMMAND;DEPENDS")
  add_custom_command(OUTPUT ${MADE_OUTPUT} COMMAND ${MADE_COMMAND} DEPENDS ${MADE_DEPENDS} VERBATIM)
  add_custom_target(builtin_${NAME} DEPENDS ${MADE_OUTPUT})
  add_dependencies(builtin builtin_${NAME})
endfunction()

set(TEXTS ${CMAKE_SOURCE_DIR}/content/tables/texttable.xml)
set(BUILTIN_TEXTS ${CMAKE_SOURCE_DIR}/builtin/DataTable/TextTable.xml)
make_builtin(texts OUTPUT ${BUILTIN_TEXTS} COMMAND ${CMAKE_COMMAND} -E copy ${TEXTS} ${BUILTIN_TEXTS} DEPENDS ${TEXTS})
