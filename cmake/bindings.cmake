# Script bindings of every class, which tools/bindings generates from the headers. CMake needs the names of the generated
# files in advance: one per folder below jivo/, and a fixed number for the frameworks.

file(GLOB generator CONFIGURE_DEPENDS tools/bindings/*)
set(roots source)
if(VANTOR_TESTS)
  list(APPEND roots tests)
endif()
foreach(root IN LISTS roots)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${root}/*.h)
  list(APPEND headers ${found})
  list(APPEND arguments --source ${CMAKE_SOURCE_DIR}/${root})
endforeach()
list(TRANSFORM libraries_INCLUDE_DIRS PREPEND -I OUTPUT_VARIABLE system_includes)

set(groups ${headers})
list(FILTER groups INCLUDE REGEX "/(source|tests)/jivo/")
list(TRANSFORM groups REPLACE "^.*/(source|tests)/(jivo.*)/[^/]*$" "\\2")
list(TRANSFORM groups REPLACE "/" "_")
foreach(number RANGE 9)
  list(APPEND groups framework_${number})
endforeach()
list(REMOVE_DUPLICATES groups)
list(TRANSFORM groups REPLACE "(.+)" "${CMAKE_BINARY_DIR}/bindings/\\1.cpp" OUTPUT_VARIABLE generated)
list(TRANSFORM groups PREPEND --group=)
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/bindings/stamp
  BYPRODUCTS ${generated}
  COMMAND /usr/bin/python3 -B ${CMAKE_SOURCE_DIR}/tools/bindings/generate.py
    ${arguments} ${groups} --out ${CMAKE_BINARY_DIR}/bindings -- ${system_includes}
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/bindings/stamp
  DEPENDS ${headers} ${generator}
  COMMENT "Reading the headers for the script bindings"
  VERBATIM)

add_library(bindings OBJECT ${generated} ${CMAKE_BINARY_DIR}/bindings/stamp)
# The garbage collector also needs private fields. Sanitizers would find little here and triple the compile time.
target_compile_options(bindings PRIVATE -fno-access-control -g0 -O1 -w -fno-sanitize=all)
list(APPEND objects $<TARGET_OBJECTS:bindings>)
