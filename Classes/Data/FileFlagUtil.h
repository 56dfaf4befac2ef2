// Marks that a player keeps between runs, such as "has seen the new gacha". Each is a small file of a group.
#pragma once

#include <string>

class FileFlagUtil
{
public:
    static void writeFlag(const std::string& group, const std::string& name);
    static bool readFlag(const std::string& group, const std::string& name);
    static void removeFlag(const std::string& group, const std::string& name);
};
