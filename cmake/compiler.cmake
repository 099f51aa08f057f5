if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang" OR CMAKE_CXX_COMPILER_VERSION VERSION_LESS 19)
  message(FATAL_ERROR "brakmor needs clang 19 or later: g++ 12 miscompiles coroutines.")
endif()

set(CMAKE_CXX_STANDARD 23)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

# Rounded products decide damage and prices, so nothing may be fused.
add_compile_options(-ffp-contract=off -ffile-prefix-map=${PROJECT_SOURCE_DIR}=.)
add_compile_options(-Wall -Wextra -Werror -Wno-unused-parameter -Wno-missing-field-initializers
                    "SHELL:-Xclang -fno-pch-timestamp")
# The standard library's own stable sort trips this one.
add_compile_options(-Wno-deprecated-declarations)
# Never add --icf=all: events tell their handlers apart by address.
add_link_options(-fuse-ld=mold)

option(BRAKMOR_SANITIZE "Build with sanitizers" OFF)
set(BRAKMOR_SANITIZERS address,undefined CACHE STRING "Those that BRAKMOR_SANITIZE brings")
if(BRAKMOR_SANITIZE)
  add_compile_options(-fsanitize=${BRAKMOR_SANITIZERS} -fno-sanitize=vptr,function
                      -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${BRAKMOR_SANITIZERS})
endif()

# With these settings all checkouts on a machine share one cache.
set(CMAKE_CXX_COMPILER_LAUNCHER ${PROJECT_SOURCE_DIR}/cmake/compile env)
find_program(CCACHE ccache)
if(CCACHE)
  list(APPEND CMAKE_CXX_COMPILER_LAUNCHER
    CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1
    CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()
