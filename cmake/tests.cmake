# One program per folder of tests/: tests/runtime/**/*_test.cpp become test-runtime. The tests of screens have their
# own program, because they share one running game.

enable_testing()
find_package(GTest REQUIRED)
file(GLOB folders CONFIGURE_DEPENDS LIST_DIRECTORIES true RELATIVE ${CMAKE_SOURCE_DIR}/tests tests/*)
foreach(folder IN LISTS folders ITEMS jivo/screens)
  string(REPLACE "/" "-" name ${folder})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${folder}/*_test.cpp)
  if(name STREQUAL jivo)
    list(FILTER sources EXCLUDE REGEX "/tests/jivo/screens/")
  endif()
  if(sources)
    add_executable(test-${name} ${sources})
    # Print.h prints values readably. Include it everywhere, or the linker may keep the default version of one test.
    # No optimisation, which halves the compile time: the slow part of a test is the engine.
    target_compile_options(test-${name} PRIVATE -O0 ${warnings} -include ${CMAKE_SOURCE_DIR}/tests/runtime/Print.h)
    target_link_libraries(test-${name} PRIVATE engine GTest::gtest_main)
    set(shards 1)
    if(name MATCHES jivo)
      set(shards 4)  # run in parallel, because these tests run the whole game
    endif()
    foreach(shard RANGE 1 ${shards})
      math(EXPR index "${shard} - 1")
      set(test ${name})
      if(shards GREATER 1)
        set(test ${name}-${shard})
      endif()
      add_test(NAME ${test} COMMAND test-${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
      # Without intercept_tls_get_addr=0, the leak check misreads the memory of thread-local variables and sometimes
      # crashed after a passed test. It finds leaks in them without that option, too.
      set_tests_properties(${test} PROPERTIES
        TIMEOUT 600
        ENVIRONMENT "SDL_VIDEODRIVER=offscreen;DISPLAY=;ALSOFT_DRIVERS=null;VANTOR=${CMAKE_BINARY_DIR}/vantor;\
ASAN_OPTIONS=intercept_tls_get_addr=0;TEST_TMPDIR=${CMAKE_BINARY_DIR}/temp/;\
GTEST_TOTAL_SHARDS=${shards};GTEST_SHARD_INDEX=${index}")
    endforeach()
    if(name STREQUAL song)
      set_tests_properties(song PROPERTIES RUN_SERIAL ON)  # measures time, so no other test may run
    endif()
  endif()
endforeach()
