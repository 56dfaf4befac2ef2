/*
 * Checks how web addresses, tap distances and copied text are handled, with lambdas in place of
 * the system's browser and clipboard. The lambdas refer to locals of their test, so both tests
 * that set them take them away again at the end.
 */
#include "engine/Device.h"
#include "engine/View.h"
#include "tests/EngineTest.h"

namespace {

TEST(DeviceTest, OpensOnlyWebPages)
{
    std::string opened;
    Device::setBrowser([&](const std::string& address) { opened = address; });
    const std::pair<const char*, bool> cases[] = {
        {"https://example.com/a?b=c#d", true},
        {"HTTP://example.com", true},
        {"", false},
        {"https", false},
        {"file:///etc/passwd", false},
        {"javascript://example.com", false},
        {"https://example.com --help", false},
        {"https://example.com\n", false},
    };
    // The scheme may be in capitals, but a blank or a line break is refused even behind a fitting
    // one.
    for (const auto& [address, expected] : cases) {
        opened.clear();
        EXPECT_EQ(Device::openWebAddress(address), expected) << address;
        EXPECT_EQ(opened, expected ? address : "");
    }
    Device::setBrowser({});
    EXPECT_FALSE(Device::openWebAddress("https://example.com"));
}

TEST(DeviceTest, TheTapLimitIsALengthOnTheScreen)
{
    EXPECT_FLOAT_EQ(Device::tapLimit() * View::pixelsPerPoint().x, 15.75f);
    Device::setDpi(0);
    EXPECT_EQ(Device::dpi(), 1);
    Device::setDpi(240);
}

TEST(DeviceTest, WhatWasCopiedCanBePasted)
{
    Device::setClipboard("AB 12");
    EXPECT_EQ(Device::clipboard(), "AB 12");
    std::string system;
    // The added ! proves that pasting asks the system and does not hand back a text kept from
    // copying.
    Device::setClipboardAccess([&] { return system + "!"; }, [&](const std::string& text) { system = text; });
    Device::setClipboard("CD");
    EXPECT_EQ(Device::clipboard(), "CD!");
    Device::setClipboardAccess({}, {});
}

} // namespace
