# All sources below some folders. An object library, because a class registers itself in its own .cpp, which nothing
# else may refer to.
#
# Most of a file's compile time goes into its headers, so the files of a folder are compiled in batches. What a .cpp
# keeps to itself therefore needs a name that no other file of its folder uses.
function(add_rooms name)
  list(TRANSFORM ARGN APPEND /*.cpp OUTPUT_VARIABLE patterns)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR} ${patterns})
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  add_library(${name} OBJECT ${sources})
  target_link_libraries(${name} PUBLIC libraries)
  set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)

  foreach(source ${sources})
    cmake_path(GET source PARENT_PATH folder)
    string(MAKE_C_IDENTIFIER ${folder} folder)
    math(EXPR batch "(0${seen_in_${folder}}) / 8")
    math(EXPR seen_in_${folder} "0${seen_in_${folder}} + 1")
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder}_${batch})
  endforeach()
endfunction()

# An object library hands its objects only to those who link it directly.
function(add_program name main)
  add_executable(${name} ${main})
  target_link_libraries(${name} PRIVATE engine game ${ARGN})
endfunction()
