# Uses ccache and a fast linker if they are installed.

# No precompiled headers: ccache would hash their 60 MB for every file, and a cache hit would be as slow as compiling.
find_program(ccache ccache)
if(ccache AND NOT VANTOR_EDIT)
  # Treat paths below the project as relative, so that clones share cached results.
  set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_ABSSTDERR=1 CCACHE_DEPEND=1 ${ccache})
endif()
# Log lines show paths relative to the project; the second option is for paths that ccache has made relative.
add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}/= -ffile-prefix-map=../../=)

find_program(lld ld.lld)
if(lld)
  add_link_options(-fuse-ld=lld)
endif()
