/*
 * Gives paths below RESOURCES and BUILD; BUILD must be a string literal, to be joined at compile
 * time.
 */
#include "tests/Folders.h"

std::string resourcesFolder()
{
    return RESOURCES;
}

std::string packageFolder()
{
    return BUILD "/content";
}

std::string picturesFolder()
{
    return BUILD "/pictures";
}

std::string serverProgram()
{
    return BUILD "/server/tobbinmoor-server";
}
