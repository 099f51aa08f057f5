# Sources are found by pattern, so a new file needs no list. Rows are object libraries: a static one
# would drop the component classes that only a template names.

function(find_sources result)
  list(TRANSFORM ARGN APPEND /*.cpp OUTPUT_VARIABLE patterns)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${patterns})
  set(${result} ${found} PARENT_SCOPE)
endfunction()

# The header is precompiled by a rule of our own, with its sources embedded: the one that
# CMake makes needs its checkout, and no other checkout could then use the cached objects.
set(PRECOMPILED ${PROJECT_BINARY_DIR}/precompiled.pch)
add_library(precompiled OBJECT cmake/precompiled.h)
set_source_files_properties(cmake/precompiled.h PROPERTIES LANGUAGE CXX)
target_compile_options(precompiled PRIVATE -fpch-instantiate-templates
  "SHELL:-Xclang -emit-pch" "SHELL:-Xclang -fmodules-embed-all-files")
target_link_libraries(precompiled PRIVATE libraries)
add_custom_command(OUTPUT ${PRECOMPILED} DEPENDS precompiled $<TARGET_OBJECTS:precompiled>
  COMMAND ${CMAKE_COMMAND} -E copy $<TARGET_OBJECTS:precompiled> ${PRECOMPILED})
add_custom_target(precompiled_header DEPENDS ${PRECOMPILED})

function(use_house_rules target)
  target_include_directories(${target} PRIVATE src tools)
  target_link_libraries(${target} PRIVATE libraries)
  target_compile_options(${target} PRIVATE "SHELL:-include-pch precompiled.pch")
  add_dependencies(${target} precompiled_header)
  get_target_property(sources ${target} SOURCES)
  set_source_files_properties(${sources} PROPERTIES OBJECT_DEPENDS ${PRECOMPILED})
endfunction()

# add_objects(name folder... [EXCEPT subfolder]): the sources below the folders, compiled once; an
# empty target while there are none.
function(add_objects name)
  cmake_parse_arguments(OBJECTS "" EXCEPT "" ${ARGN})
  find_sources(sources ${OBJECTS_UNPARSED_ARGUMENTS})
  if(OBJECTS_EXCEPT)
    list(FILTER sources EXCLUDE REGEX "/${OBJECTS_EXCEPT}/[^/]*$")
  endif()
  add_library(${name} INTERFACE)
  if(sources)
    add_library(${name}_objects OBJECT ${sources})
    use_house_rules(${name}_objects)
    target_link_libraries(${name} INTERFACE $<TARGET_OBJECTS:${name}_objects>)
    add_dependencies(${name} ${name}_objects)
  endif()
endfunction()

# add_row(name [FOLDERS folder...]): the next row of src/, standing on all that were added before.
function(add_row name)
  cmake_parse_arguments(ROW "" "" FOLDERS ${ARGN})
  if(NOT ROW_FOLDERS)
    set(ROW_FOLDERS ${name})
  endif()
  list(TRANSFORM ROW_FOLDERS PREPEND src/ OUTPUT_VARIABLE folders)
  add_objects(${name} ${folders})
  target_link_libraries(${name} INTERFACE ${ROWS})
  set(ROWS ${ROWS} ${name} PARENT_SCOPE)
  set(FOLDERS_OF_${name} ${ROW_FOLDERS} PARENT_SCOPE)
endfunction()

# add_program(name row folder...): the sources below the folders, linked with the row.
function(add_program name row)
  find_sources(sources ${ARGN})
  add_executable(${name} ${sources})
  use_house_rules(${name})
  target_link_libraries(${name} PRIVATE ${row})
endfunction()

# One test program for each row that has tests, run in shards so that all cores work. What stands in
# tests/support/ROW/ serves the tests of that row and of all higher ones.
function(add_row_tests)
  foreach(row ${ROWS})
    add_objects(${row}_support tests/support/${row})
    list(APPEND support ${row}_support)
    if(TARGET ${row}_support_objects)
      target_include_directories(${row}_support_objects PRIVATE tests)
    endif()

    list(TRANSFORM FOLDERS_OF_${row} PREPEND tests/ OUTPUT_VARIABLE folders)
    find_sources(sources ${folders})
    if(NOT sources)
      continue()
    endif()
    add_program(${row}_tests ${row} ${folders})
    target_include_directories(${row}_tests PRIVATE tests)
    target_link_libraries(${row}_tests PRIVATE ${support} GTest::gmock)
    foreach(shard RANGE 3)
      add_test(NAME ${row}_tests.${shard} COMMAND ${row}_tests --gtest_brief=1)
      set_tests_properties(${row}_tests.${shard} PROPERTIES TIMEOUT 900
        ENVIRONMENT "GTEST_TOTAL_SHARDS=4;GTEST_SHARD_INDEX=${shard}")
    endforeach()
  endforeach()
endfunction()
