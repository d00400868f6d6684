# Every third-party library that the client stands on, behind one target.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(DEPS REQUIRED IMPORTED_TARGET
  sdl2 glesv2 egl freetype2 harfbuzz libthai openal vorbisfile vorbisenc vorbis ogg kissfft-float
  sqlite3 pugixml openssl libcurl zlib libpng libjpeg)
find_package(fmt REQUIRED)
find_package(box2d REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

add_library(libraries INTERFACE)
target_link_libraries(libraries INTERFACE PkgConfig::DEPS fmt::fmt box2d::box2d Threads::Threads ${CMAKE_DL_LIBS})
target_compile_definitions(libraries INTERFACE ASIO_STANDALONE GLM_FORCE_XYZW_ONLY GLM_ENABLE_EXPERIMENTAL)
