# The compiler's helpers: a cache and a quick linker, where they are installed.

# Without precompiled headers: ccache would hash their 60 MB for every file, which makes a hit as slow as compiling.
find_program(ccache ccache)
if(ccache AND NOT VANTOR_EDIT)
  # Results are shared between clones: paths below the project count as relative.
  set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_ABSSTDERR=1 CCACHE_DEPEND=1 ${ccache})
endif()
# Log lines name files from the project on, also where ccache has made the paths relative.
add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}/= -ffile-prefix-map=../../=)

find_program(lld ld.lld)
if(lld)
  add_link_options(-fuse-ld=lld)
endif()
