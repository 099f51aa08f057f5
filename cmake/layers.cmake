# Sources are found by pattern, so a new file needs no list. Layers are object libraries: a static
# library would drop the component classes that only a template names.

function(find_sources result)
  list(TRANSFORM ARGN APPEND /*.cpp OUTPUT_VARIABLE patterns)
  file(GLOB_RECURSE found RELATIVE ${PROJECT_SOURCE_DIR} CONFIGURE_DEPENDS ${patterns})
  set(${result} ${found} PARENT_SCOPE)
endfunction()

# Most of the compile time goes to parsing headers, so the sources of one folder are compiled as one
# batch. File-local names must therefore be unique within a folder. CMake's own batches are not used:
# they hold absolute paths, and no other checkout could share their cached objects.
function(make_batches result)
  set(folders)  # A function inherits the variables of its caller.
  foreach(source ${ARGN})
    cmake_path(GET source PARENT_PATH folder)
    list(APPEND folders ${folder})
    string(APPEND text_${folder} "#include \"${source}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES folders)
  foreach(folder ${folders})
    set(batch ${PROJECT_BINARY_DIR}/batches/${folder}.cpp)
    file(CONFIGURE OUTPUT ${batch} CONTENT "${text_${folder}}" @ONLY)
    list(APPEND batches ${batch})
  endforeach()
  set(${result} ${batches} PARENT_SCOPE)
endfunction()

# Frames and battles spend their time in the layers that use the standard precompiled header. The rest
# inlines less, which saves a third of the compile time.
function(use_common_options target precompiled)
  if(NOT precompiled STREQUAL standard AND NOT BRAKMOR_SANITIZE)
    target_compile_options(${target} PRIVATE "SHELL:-mllvm -inline-threshold=10")
  endif()
  target_include_directories(${target} PRIVATE src tools tests benchmarks .)
  target_link_libraries(${target} PRIVATE libraries)
endfunction()

# Precompiles cmake/precompiled/NAME.h. CMake's own rule writes the checkout's path into the result.
function(add_precompiled_header name)
  set(target precompiled_${name})
  set(output ${PROJECT_BINARY_DIR}/${name}.pch)
  add_library(${target} OBJECT cmake/precompiled/${name}.h)
  set_source_files_properties(cmake/precompiled/${name}.h PROPERTIES LANGUAGE CXX)
  target_compile_options(${target} PRIVATE -fpch-instantiate-templates "SHELL:-Xclang -emit-pch")
  use_common_options(${target} ${name})
  add_custom_command(OUTPUT ${output} DEPENDS ${target} $<TARGET_OBJECTS:${target}>
    COMMAND ${CMAKE_COMMAND} -E copy $<TARGET_OBJECTS:${target}> ${output})
  add_custom_target(${target}_header DEPENDS ${output})
endfunction()

function(compile_in_batches target precompiled)
  make_batches(batches ${ARGN})
  target_sources(${target} PRIVATE ${batches})
  use_common_options(${target} ${precompiled})
  target_compile_options(${target} PRIVATE "SHELL:-include-pch ${precompiled}.pch")
  add_dependencies(${target} precompiled_${precompiled}_header)
  set_source_files_properties(${batches} PROPERTIES
    OBJECT_DEPENDS ${PROJECT_BINARY_DIR}/${precompiled}.pch)
endfunction()

# add_objects(name precompiled folder... [EXCEPT subfolder]): the sources below the folders,
# compiled once; an empty target while there are none.
function(add_objects name precompiled)
  cmake_parse_arguments(OBJECTS "" EXCEPT "" ${ARGN})
  find_sources(sources ${OBJECTS_UNPARSED_ARGUMENTS})
  if(OBJECTS_EXCEPT)
    list(FILTER sources EXCLUDE REGEX "/${OBJECTS_EXCEPT}/[^/]*$")
  endif()
  add_library(${name} INTERFACE)
  if(sources)
    add_library(${name}_objects OBJECT)
    compile_in_batches(${name}_objects ${precompiled} ${sources})
    target_link_libraries(${name} INTERFACE $<TARGET_OBJECTS:${name}_objects>)
    add_dependencies(${name} ${name}_objects)
  endif()
endfunction()

# add_layer(name precompiled [folder...]): the next layer of src/. It links all that were added
# before it.
function(add_layer name precompiled)
  set(folders ${ARGN})
  if(NOT folders)
    set(folders ${name})
  endif()
  set(FOLDERS_OF_${name} ${folders} PARENT_SCOPE)
  list(TRANSFORM folders PREPEND src/)
  add_objects(${name} ${precompiled} ${folders})
  target_link_libraries(${name} INTERFACE ${LAYERS})
  set(LAYERS ${LAYERS} ${name} PARENT_SCOPE)
endfunction()

# add_program(name precompiled library folder...): the sources below the folders, linked with the
# library.
function(add_program name precompiled library)
  find_sources(sources ${ARGN})
  add_executable(${name})
  compile_in_batches(${name} ${precompiled} ${sources})
  target_link_libraries(${name} PRIVATE ${library})
endfunction()

# One test program for each layer that has tests, run in shards so that all cores work. The fixtures
# in tests/support/LAYER/ serve the tests of that layer and of all higher ones.
function(add_layer_tests)
  cmake_host_system_information(RESULT cores QUERY NUMBER_OF_LOGICAL_CORES)
  foreach(layer ${LAYERS})
    set(precompiled tests)
    set(shards 4)
    if(layer STREQUAL game)
      set(precompiled game_tests)
      math(EXPR shards "4 * ${cores}")  # Small ones, so that no core waits for the last.
    endif()
    add_objects(${layer}_support ${precompiled} tests/support/${layer})
    list(APPEND support ${layer}_support)

    list(TRANSFORM FOLDERS_OF_${layer} PREPEND tests/ OUTPUT_VARIABLE folders)
    find_sources(sources ${folders})
    if(NOT sources)
      continue()
    endif()
    add_program(${layer}_tests ${precompiled} ${layer} ${folders})
    target_link_libraries(${layer}_tests PRIVATE ${support} GTest::gmock)
    math(EXPR last "${shards} - 1")
    foreach(shard RANGE ${last})
      add_test(NAME ${layer}_tests.${shard} COMMAND ${layer}_tests --gtest_brief=1)
      set_tests_properties(${layer}_tests.${shard} PROPERTIES TIMEOUT 1800
        ENVIRONMENT "GTEST_TOTAL_SHARDS=${shards};GTEST_SHARD_INDEX=${shard}")
    endforeach()
  endforeach()
  set(TEST_SUPPORT ${support} PARENT_SCOPE)
endfunction()
