# What CTest runs side by side: a process for each room of tests/, and one for each script.
enable_testing()

file(GLOB_RECURSE rooms CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/tests tests/*_test.cpp)
list(TRANSFORM rooms REPLACE "/.*" "")
list(REMOVE_DUPLICATES rooms)
foreach(room ${rooms})
  add_test(NAME ${room} COMMAND tests --minimal "--source-file=*tests/${room}/*,*tests/${room}" --test-case-exclude=scripts)
endforeach()

file(GLOB_RECURSE scripts CONFIGURE_DEPENDS tests/play/*.drive)
foreach(script ${scripts})
  cmake_path(GET script STEM name)
  add_test(NAME ${name}.drive COMMAND tests --minimal --test-case=scripts --subcase=${name})
endforeach()
