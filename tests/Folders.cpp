#include "tests/Folders.h"

std::string resourcesFolder()
{
    return RESOURCES;
}

std::string packageFolder()
{
    return PACKAGE;
}
