/*
 * Keeps what the host tells about the machine and passes requests on to the functions it has set.
 * Without those functions the clipboard works within the program alone, and web pages are refused.
 */
#include "engine/Device.h"

#include "engine/Log.h"
#include "engine/View.h"

#include <algorithm>
#include <cctype>

namespace engine {
namespace {

constexpr float kTapInches = 0.04375f / 160; // for each dot per inch

int g_dpi = 240;
std::string g_language = "en";
bool g_isLanguageFixed = false;
std::string g_copied; // while there is no clipboard beyond the program
std::function<void(const std::string&)> g_browser;
std::function<std::string()> g_readClipboard;
std::function<void(const std::string&)> g_writeClipboard;

bool isWebAddress(const std::string& address)
{
    // Without "://" find gives npos and the scheme becomes the whole address, which the size
    // comparison below then rejects. Capitals in the scheme are accepted; blanks and control
    // characters anywhere are not.
    std::string scheme = address.substr(0, address.find("://"));
    std::transform(scheme.begin(), scheme.end(), scheme.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    return scheme.size() < address.size() && (scheme == "http" || scheme == "https") &&
           std::all_of(address.begin(), address.end(), [](unsigned char c) { return c > ' ' && c != 0x7f; });
}

} // namespace

int Device::dpi()
{
    return g_dpi;
}

void Device::setDpi(int dpi)
{
    g_dpi = std::max(dpi, 1);
}

float Device::tapLimit()
{
    const Point pixels = View::pixelsPerPoint();
    const auto dpi = static_cast<float>(g_dpi);
    // The first dpi turns the constant into inches, the second into pixels, and the division into
    // points. At 320 dpi and 2 pixels per point that is 0.0875 inches, 28 pixels, 14 points.
    return kTapInches * dpi * dpi / ((pixels.x + pixels.y) / 2);
}

bool Device::openWebAddress(const std::string& address)
{
    if (!isWebAddress(address) || !g_browser) {
        Log::write("Not opened: " + address);
        return false;
    }
    g_browser(address);
    return true;
}

void Device::setBrowser(std::function<void(const std::string&)> browser)
{
    g_browser = std::move(browser);
}

std::string Device::clipboard()
{
    return g_readClipboard ? g_readClipboard() : g_copied;
}

void Device::setClipboard(const std::string& text)
{
    // Kept even when the host has a clipboard, since clipboard() falls back on it when no reader
    // is set.
    g_copied = text;
    if (g_writeClipboard)
        g_writeClipboard(text);
}

void Device::setClipboardAccess(std::function<std::string()> read,
                                std::function<void(const std::string&)> write)
{
    g_readClipboard = std::move(read);
    g_writeClipboard = std::move(write);
}

std::string Device::language()
{
    return g_language;
}

void Device::setLanguage(const std::string& code)
{
    g_language = code;
}

bool Device::isLanguageFixed()
{
    return g_isLanguageFixed;
}

void Device::fixLanguage(bool isFixed)
{
    g_isLanguageFixed = isFixed;
}

} // namespace engine
