# For ctest, with PROGRAM set: one test for each suite of a test program. The tests of a suite share a process, since
# starting one costs more than most tests do.
#
# With MIX_TESTS in the environment, the game's tests are dealt out like cards instead, to Mixed.1, Mixed.2 and so on.
# Those are of even length, and find what a test of one suite leaves behind for another.
set(TESTS_IN_A_MIX 40)
set(EXACT_HEAP GLIBC_TUNABLES=glibc.malloc.tcache_count=0) # for those that measure it: see heapBytes.h

if(NOT EXISTS ${PROGRAM})
    return()
endif()
if(${PROGRAM} IS_NEWER_THAN ${PROGRAM}.list)
    # The list is kept for later runs, so a GTEST_FILTER of this one must not shorten it.
    execute_process(COMMAND ${PROGRAM} --gtest_list_tests --gtest_filter=*
        OUTPUT_VARIABLE listing COMMAND_ERROR_IS_FATAL ANY)
    string(REGEX REPLACE "  #[^\n]*" "" listing "${listing}")
    file(WRITE ${PROGRAM}.list "${listing}")
endif()

if(DEFINED ENV{MIX_TESTS} AND PROGRAM MATCHES "/game-tests$")
    file(STRINGS ${PROGRAM}.list tests REGEX "^  ")
    list(LENGTH tests count)
    math(EXPR mixes "${count} / ${TESTS_IN_A_MIX} + 1")
    foreach(mix RANGE 1 ${mixes})
        math(EXPR index "${mix} - 1")
        add_test(Mixed.${mix} ${PROGRAM} --gtest_filter=*)
        # They begin first, so that short tests fill the end.
        set_tests_properties(Mixed.${mix} PROPERTIES COST 1000 TIMEOUT 1200
            ENVIRONMENT "GTEST_TOTAL_SHARDS=${mixes};GTEST_SHARD_INDEX=${index};${EXACT_HEAP}")
    endforeach()
    return()
endif()

file(STRINGS ${PROGRAM}.list suites REGEX "^[^ ]+\\.$")
list(TRANSFORM suites REPLACE "\\.$" "")
foreach(suite ${suites})
    add_test(${suite} ${PROGRAM} --gtest_brief=1 --gtest_filter=${suite}.*)
    if(suite MATCHES "^(VisitTest|FishingGroundsTest|OptionTest|RoomSizesTest|StageHouseTest)$")
        set_tests_properties(${suite} PROPERTIES ENVIRONMENT ${EXACT_HEAP})
    endif()
endforeach()
