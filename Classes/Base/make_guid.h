// Random names that nobody else gives to anything.
#pragma once

#include <string>

class make_guid
{
public:
    /// 36 characters in lower case, as "f81d4fae-7dec-41d0-a765-00a0c91e6bf6".
    static std::string getGuid();
};
