# What CTest runs side by side: a process for each room of tests/, and one for each file and script of tests/play, which
# play whole games.
enable_testing()

# A locale with decimal comma, which few machines have and only root could install.
set(comma_locale ${PROJECT_BINARY_DIR}/locales/de_DE.UTF-8)
add_custom_command(OUTPUT ${comma_locale}/LC_NUMERIC
  COMMAND ${CMAKE_COMMAND} -E make_directory ${comma_locale}
  COMMAND localedef --inputfile=de_DE --charmap=UTF-8 ${comma_locale})
target_sources(tests PRIVATE ${comma_locale}/LC_NUMERIC)

file(GLOB_RECURSE rooms CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/tests tests/*_test.cpp)
list(TRANSFORM rooms REPLACE "/.*" "")
list(REMOVE_DUPLICATES rooms)
list(REMOVE_ITEM rooms play)
file(GLOB_RECURSE whole_games CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/tests tests/play/*_test.cpp)
list(REMOVE_ITEM whole_games play/play_test.cpp play/marathon_test.cpp)  # run as scripts and marathon below
foreach(room ${whole_games} ${rooms})
  add_test(NAME ${room} COMMAND tests --minimal "--source-file=*tests/${room}/*,*tests/${room}")
  set_tests_properties(${room} PROPERTIES TIMEOUT 900)
endforeach()

# It draws and plays all there is. Without sanitizers, each command has done that before.
if(SANITIZE)
  add_test(NAME pack COMMAND pack ${PROJECT_SOURCE_DIR}/assets ${PROJECT_BINARY_DIR}/packed)
  set_tests_properties(pack PROPERTIES TIMEOUT 900)
endif()

file(GLOB_RECURSE scripts CONFIGURE_DEPENDS tests/play/*.drive)
foreach(script ${scripts})
  cmake_path(GET script STEM name)
  add_test(NAME ${name}.drive COMMAND tests --minimal --test-case=scripts --subcase=${name})
  set_tests_properties(${name}.drive PROPERTIES TIMEOUT 900)
endforeach()

# Only for tools/marathon: one for each row of `runners` in tests/play/marathon_test.cpp.
# They fill the cores by themselves, so the software driver gets no threads.
foreach(runner RANGE 8)
  add_test(NAME marathon.${runner} CONFIGURATIONS marathon COMMAND tests --minimal --no-skip --test-case=marathon*)
  set_tests_properties(marathon.${runner} PROPERTIES ENVIRONMENT "RUNNER=${runner};LP_NUM_THREADS=0" TIMEOUT 7200)
endforeach()
