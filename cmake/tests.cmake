# One program for each folder of tests/: tests/runtime/**/*_test.cpp make test-runtime. The screens have one of
# their own, because they share a whole running game.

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
    # For all of them, or the linker takes the unreadable form of whichever test went without.
    # Plainly compiled, which takes half of the time: what is slow in a test is the engine.
    target_compile_options(test-${name} PRIVATE -O0 ${warnings} -include ${CMAKE_SOURCE_DIR}/tests/runtime/Print.h)
    target_link_libraries(test-${name} PRIVATE engine GTest::gtest_main)
    set(shards 1)
    if(name MATCHES jivo)
      set(shards 4)  # they run the whole game, and everybody would wait for them
    endif()
    foreach(shard RANGE 1 ${shards})
      math(EXPR index "${shard} - 1")
      set(test ${name})
      if(shards GREATER 1)
        set(test ${name}-${shard})
      endif()
      add_test(NAME ${test} COMMAND test-${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
      # The leak check follows the variables of threads into blocks that it takes for an old system's. Now and then that
      # crashed a test that had passed; without the option it finds them as it finds everything else.
      set_tests_properties(${test} PROPERTIES
        TIMEOUT 600
        ENVIRONMENT "SDL_VIDEODRIVER=offscreen;DISPLAY=;ALSOFT_DRIVERS=null;VANTOR=${CMAKE_BINARY_DIR}/vantor;\
ASAN_OPTIONS=intercept_tls_get_addr=0;TEST_TMPDIR=${CMAKE_BINARY_DIR}/temp/;\
GTEST_TOTAL_SHARDS=${shards};GTEST_SHARD_INDEX=${index}")
    endforeach()
    if(name STREQUAL song)
      set_tests_properties(song PROPERTIES RUN_SERIAL ON)  # it measures time
    endif()
  endif()
endforeach()
