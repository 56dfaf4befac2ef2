#include <gtest/gtest.h>

#include <cstdlib>

int main(int argc, char** argv)
{
    setenv("ALSOFT_DRIVERS", "null", 0); // tests are silent, also where there is a sound card
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
