/*
 * Checks the encoders for text and pictures against fixed results: Base64 and web address escapes
 * in both directions, and JPEG files made from generated pictures. The JPEG test works in a
 * TestFolder, whose search path lets sources be given by bare name, while the target needs its
 * full path.
 */
#include "Base/base64.h"
#include "Base/urlencode.h"
#include "Toolkit/jpeg_compress.h"
#include "engine/Texture.h"

#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

TEST(Encoding, Base64)
{
    // The length is given because the last input starts with a zero byte. Its bits 000000 001111
    // 111111 111011 are 0, 15, 63 and 59, hence "AP/7".
    const std::map<std::string, std::string> cases{
        {"", ""}, {"a", "YQ=="}, {"ab", "YWI="}, {"abc", "YWJj"}, {std::string("\0\xff\xfb", 3), "AP/7"},
    };
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(base64_encode(bytes), text);
        EXPECT_EQ(base64_decode(text), bytes);
    }
    // "YW" carries 12 bits, one whole byte and a rest that is dropped.
    EXPECT_EQ(base64_decode("YW\nJj"), "a") << "white space ends it";
    EXPECT_EQ(base64_decode("Y"), "");
}

TEST(Encoding, PartsOfWebAddresses)
{
    EXPECT_EQ(urlencode("a b&c"), "a%20b%26c");
    EXPECT_EQ(urlencode("~user.name_1-2"), "~user.name_1-2");
    EXPECT_EQ(urlencode("\xE3\n"), "%E3%0A");

    // The decoder also reads "+" as a space, which the encoder writes as "%20".
    const std::map<std::string, std::string> cases{
        {"a+b%20c", "a b c"}, {"%41%42", "AB"}, {"%e3", "\xE3"},
        {"%4", "\x04"},       {"100%", "100%"}, {"%zzA", "%A"},
    };
    for (const auto& [text, decoded] : cases)
        EXPECT_EQ(urlDecode(text), decoded) << text;
}

using JpegTest = EngineTest;

TEST_F(JpegTest, OnlyPicturesThatStayAlikeCount)
{
    const TestFolder folder;
    const std::string target = folder.path + "small.jpg";
    Image smooth(64, 64);
    Image rough(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            // 63 * 4 is 252, so the gradient fits a byte without wrapping.
            smooth.set(x, y, {static_cast<std::uint8_t>(x * 4), static_cast<std::uint8_t>(y * 4), 90});
            const std::uint32_t color = Random::next();
            rough.set(x, y,
                      {static_cast<std::uint8_t>(color), static_cast<std::uint8_t>(color >> 8),
                       static_cast<std::uint8_t>(color >> 16)});
        }
    smooth.savePng(folder.path + "smooth.png");
    rough.savePng(folder.path + "rough.png");

    for (const float quality : {0.5f, 101.0f})
        EXPECT_FALSE(jpeg_compress(quality, "smooth.png", target));
    EXPECT_FALSE(jpeg_compress(80, "missing.png", target));
    // Has to come before the first success, which creates the target.
    EXPECT_FALSE(Files::exists(target));

    EXPECT_TRUE(jpeg_compress(80, "smooth.png", target));
    EXPECT_EQ(Image::decode(Files::read(target)).width, 64);
    EXPECT_FALSE(jpeg_compress(5, "rough.png", target));
}
