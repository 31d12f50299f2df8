# One program for each folder of tests/: tests/runtime/**/*_test.cpp make test-runtime.

enable_testing()
find_package(GTest REQUIRED)
file(GLOB folders CONFIGURE_DEPENDS LIST_DIRECTORIES true RELATIVE ${CMAKE_SOURCE_DIR}/tests tests/*)
foreach(folder IN LISTS folders)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${folder}/*_test.cpp)
  if(sources)
    add_executable(test-${folder} ${sources})
    # For all of them, or the linker takes the unreadable form of whichever test went without.
    target_compile_options(test-${folder} PRIVATE ${warnings} -include ${CMAKE_SOURCE_DIR}/tests/runtime/Print.h)
    target_link_libraries(test-${folder} PRIVATE engine GTest::gtest_main)
    add_test(NAME ${folder} COMMAND test-${folder} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${folder} PROPERTIES
      TIMEOUT 600
      ENVIRONMENT "SDL_VIDEODRIVER=offscreen;ALSOFT_DRIVERS=null;VANTOR=${CMAKE_BINARY_DIR}/vantor")
  endif()
endforeach()
