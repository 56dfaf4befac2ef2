/*
 * Formats in two passes, one to measure and one to write. Each pass uses up its argument list,
 * hence the copy.
 */
#include "Shell/make_string.h"

#include <cstdarg>
#include <cstdio>

std::string make_string::format(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    va_list measured;
    va_copy(measured, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, measured);
    va_end(measured);

    std::string text;
    // A negative length reports a formatting error; like zero, it gives an empty text.
    if (length > 0) {
        text.resize(static_cast<std::size_t>(length));
        // The size passed includes the closing zero: "%d" with 42 measures 2 and needs 3.
        std::vsnprintf(text.data(), text.size() + 1, format, arguments);
    }
    va_end(arguments);
    return text;
}
