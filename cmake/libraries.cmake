# Every outside library, as one target: all files compile with the same flags, and so share one
# precompiled header.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(simdjson REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
pkg_check_modules(PACKAGES REQUIRED IMPORTED_TARGET
  bullet egl fmt fontconfig freetype2 fribidi glesv2 harfbuzz icu-i18n icu-uc libcurl libenet
  libjpeg libmosquitto libpng openssl sdl2 zlib)

add_library(libraries INTERFACE)
target_link_libraries(libraries INTERFACE
  PkgConfig::PACKAGES Threads::Threads simdjson::simdjson Recast Detour)
target_compile_definitions(libraries INTERFACE GLM_FORCE_CTOR_INIT GTEST_HAS_PTHREAD=1)
target_link_options(libraries INTERFACE -Wl,--as-needed)
