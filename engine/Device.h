// What the machine offers besides pictures and sound. The program's host supplies it.
#pragma once

#include <functional>
#include <string>

namespace engine {

class Device
{
public:
    /// Dots per inch, never 0: touch limits divide by it.
    static int dpi();
    static void setDpi(int dpi);

    /// Opens a page outside the game. Only http and https; false for anything else.
    static bool openWebAddress(const std::string& address);
    static void setBrowser(std::function<void(const std::string&)> browser);

    static std::string clipboard();
    static void setClipboard(const std::string& text);
    static void setClipboardAccess(std::function<std::string()> read,
                                   std::function<void(const std::string&)> write);

    /// The language of its owner: "ko", "en-gb" …
    static std::string language();
    static void setLanguage(const std::string& code);
    /// Whether the owner wants it for this program whatever he has chosen there.
    static bool isLanguageFixed();
    static void fixLanguage(bool isFixed);

    /// How far a finger may wander before a tap becomes a drag, in points.
    static float tapLimit();
};

} // namespace engine
