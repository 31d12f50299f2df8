# The compiler's helpers: a cache and a quick linker, where they are installed.

find_program(ccache ccache)
if(ccache)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${ccache})
endif()

find_program(lld ld.lld)
if(lld)
  add_link_options(-fuse-ld=lld)
endif()
