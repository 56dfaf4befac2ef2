# For ctest, with PROGRAM set: one test for each suite of a test program. The tests of a suite share a process, since
# starting one costs more than most tests do.
if(NOT EXISTS ${PROGRAM})
    return()
endif()
if(${PROGRAM} IS_NEWER_THAN ${PROGRAM}.suites OR ${CMAKE_CURRENT_LIST_FILE} IS_NEWER_THAN ${PROGRAM}.suites)
    # The list is kept for later runs, so a GTEST_FILTER of this one must not shorten it.
    execute_process(COMMAND ${PROGRAM} --gtest_list_tests --gtest_filter=*
        OUTPUT_VARIABLE listing COMMAND_ERROR_IS_FATAL ANY)
    string(REGEX MATCHALL "[^ \n]+\\.(\n|  #)" suites "${listing}")
    string(REGEX REPLACE "\\.(\n|  #)" "" suites "${suites}")
    file(WRITE ${PROGRAM}.suites "${suites}")
endif()
file(READ ${PROGRAM}.suites suites)
foreach(suite ${suites})
    add_test(${suite} ${PROGRAM} --gtest_brief=1 --gtest_filter=${suite}.*)
    if(suite STREQUAL VisitTest) # it measures the heap: see heapBytes.h
        set_tests_properties(${suite} PROPERTIES ENVIRONMENT GLIBC_TUNABLES=glibc.malloc.tcache_count=0)
    endif()
endforeach()
