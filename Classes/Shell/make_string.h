// Texts made from values.
#pragma once

#include <string>

class make_string
{
public:
    /// printf rules, any length. The format is always one of our own: texts from outside go through
    /// fillText().
    static std::string format(const char* format, ...) __attribute__((format(printf, 1, 2)));
};
