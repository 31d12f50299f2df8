# One program per folder of bench/: bench/vscript/*.cpp become bench-vscript. ./play doesn't build them.

pkg_check_modules(lua QUIET IMPORTED_TARGET lua5.4)
add_custom_target(benches)
file(GLOB folders CONFIGURE_DEPENDS LIST_DIRECTORIES true RELATIVE ${CMAKE_SOURCE_DIR}/bench bench/*)
foreach(folder IN LISTS folders)
  file(GLOB sources CONFIGURE_DEPENDS bench/${folder}/*.cpp)
  if(sources)
    add_executable(bench-${folder} EXCLUDE_FROM_ALL ${sources})
    target_compile_options(bench-${folder} PRIVATE ${warnings})
    target_link_libraries(bench-${folder} PRIVATE engine $<TARGET_NAME_IF_EXISTS:PkgConfig::lua>)
    add_dependencies(benches bench-${folder})
  endif()
endforeach()
