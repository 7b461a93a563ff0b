# add_code(name STATIC|OBJECT|EXECUTABLE sources...) makes a target that shares the precompiled
# headers and, unless ALONE is set, compiles several source files at once: they cost the compiler a
# fraction of their time together, because what they include is read only once.
option(ALONE "compile each source file by itself" OFF)
set(BATCH_BYTES 60000) # most take half of it or more, in 10 to 20 seconds
set(SLOW_BYTES 30000) # the same where every line brings records and hooks
set(SLOW net modules test_net test_modules)

function(add_code name kind)
  if(ALONE)
    set(sources ${ARGN})
  else()
    batched(sources ${name} ${ARGN})
  endif()
  if(kind STREQUAL "EXECUTABLE")
    add_executable(${name} ${sources})
  else()
    add_library(${name} ${kind} EXCLUDE_FROM_ALL ${sources})
  endif()
  if(NOT name STREQUAL "std_headers")
    target_precompile_headers(${name} REUSE_FROM std_headers)
  endif()
endfunction()

# Answers files that include the sources, after all headers, so that no `using` reaches those.
# Sources with definitions of their own stay alone. Where a batch ends hangs on the names around it:
# a source that grows moves the ends next to it at most, not those of the whole floor.
function(batched answer name)
  set(folder ${CMAKE_BINARY_DIR}/batches/${name})
  set(limit ${BATCH_BYTES})
  if(name IN_LIST SLOW)
    set(limit ${SLOW_BYTES})
  endif()
  set(headers "")
  set(text "")
  set(bytes 0)
  set(first "")
  foreach(source IN LISTS ARGN ITEMS end)
    if(NOT source STREQUAL "end")
      get_filename_component(source ${source} ABSOLUTE)
      get_source_file_property(definitions ${source} COMPILE_DEFINITIONS)
      if(definitions)
        list(APPEND files ${source})
        continue()
      endif()
      file(RELATIVE_PATH path ${folder} ${source}) # the same in every checkout
      string(APPEND text "#include \"${path}\"\n")
      if(NOT first)
        file(RELATIVE_PATH first ${CMAKE_SOURCE_DIR} ${source})
        string(REPLACE "/" "_" first ${first})
      endif()
      file(STRINGS ${source} included REGEX "^#include")
      list(APPEND headers ${included})
      file(SIZE ${source} size)
      if(source MATCHES "(types|tables)\\.cpp$") # each of its lines costs as much as a page
        math(EXPR size "8 * ${size}")
      endif()
      math(EXPR bytes "${bytes} + ${size}")
      string(MD5 hash "${path}")
      set(least ${limit})
      if(hash MATCHES "^[0-5]")
        math(EXPR least "${limit} / 2")
      endif()
    endif()
    if(text AND (source STREQUAL "end" OR bytes GREATER_EQUAL least))
      list(REMOVE_DUPLICATES headers)
      list(JOIN headers "\n" headers)
      file(CONFIGURE OUTPUT ${folder}/${first} CONTENT "${headers}\n\n${text}" @ONLY)
      list(APPEND files ${folder}/${first})
      set(first "")
      set(headers "")
      set(text "")
      set(bytes 0)
    endif()
  endforeach()
  set(${answer} ${files} PARENT_SCOPE)
endfunction()

# For what only tests need: it is fast enough. Other compilers, gcc from 13 on among them, have their
# precompiled headers for one level alone.
function(compile_quickly target)
  if(NOT SANITIZE AND CMAKE_CXX_COMPILER_ID STREQUAL "GNU"
     AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    target_compile_options(${target} PRIVATE -O1)
  endif()
endfunction()

# Lets four processes share the tests of a program.
function(run_tests area)
  compile_quickly(test_${area})
  foreach(shard RANGE 3)
    set(name ${area}.${shard})
    # Drawing is too slow under a sanitizer, and the driver has faults of its own. What the diligent
    # player and the English explorers do there, others do, too.
    add_test(NAME ${name} COMMAND test_${area} --gtest_brief=1
             $<$<BOOL:${SANITIZE}>:--gtest_filter=-Draw*:*Diligent*:*Explorer*/1:*Explorer*/3>)
    set_tests_properties(${name} PROPERTIES ENVIRONMENT
      "GTEST_TOTAL_SHARDS=4;GTEST_SHARD_INDEX=${shard}")
  endforeach()
endfunction()
