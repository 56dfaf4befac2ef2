// Texts made from values.
#pragma once

#include "Engine.h"

#include <string>

class make_string
{
public:
    /// printf rules, any length. The format is always one of our own: texts from outside go through
    /// fillText().
    static std::string format(const char* format, ...) __attribute__((format(printf, 1, 2)));

    /// 1,234,567
    static std::string formatNumber(int value);
    /// Shows as much of the text as fits the width, with "…" when something is cut. For names that players
    /// choose.
    static void trunc(Label* label, const std::string& text, int maxWidth);
    /// The same for a label that wraps its text and is free in its height.
    static void truncLines(Label* label, const std::string& text, int maxHeight);
};
