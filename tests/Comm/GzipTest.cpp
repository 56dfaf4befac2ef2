#include "Net/GzipUtil.h"

#include <gtest/gtest.h>

#include <random>

namespace {

std::string noise(std::size_t size)
{
    std::minstd_rand random(1);
    std::string text(size, '\0');
    for (char& byte : text)
        byte = static_cast<char>(random());
    return text;
}

std::string readAll(ZeroCopyInputStream& stream)
{
    std::string text;
    for (auto block = stream.Next(); !block.empty(); block = stream.Next())
        text.append(block.begin(), block.end());
    return text;
}

/// Lends a number of small pieces.
class SmallSink : public StringOutputStream
{
public:
    SmallSink(std::string* target, int pieces)
        : StringOutputStream(target), m_target(target), m_pieces(pieces)
    {
    }
    std::span<char> Next() override
    {
        if (m_pieces-- <= 0)
            return {};
        constexpr std::size_t kPiece = 16;
        m_target->resize(m_target->size() + kPiece);
        return std::span(*m_target).last(kPiece);
    }

private:
    std::string* m_target;
    int m_pieces;
};

constexpr GzipOutputStream::Options kZlib{.format = GzipOutputStream::ZLIB};

} // namespace

TEST(Gzip, TextsComeBackWhole)
{
    for (const std::string& text :
         {std::string(), std::string("farm"), std::string(300'000, 'a'), noise(200'000)}) {
        const auto compressed = GzipUtil::Compress(text);
        ASSERT_TRUE(compressed);
        EXPECT_TRUE(compressed->starts_with("\x1f\x8b"));
        EXPECT_TRUE(GzipUtil::Uncompress(*compressed) == text) << text.size() << " bytes";
        EXPECT_TRUE(GzipUtil::Uncompress(GzipUtil::Compress(text, kZlib).value()) == text);
    }
}

TEST(Gzip, SeveralInARowAreOneText)
{
    const std::string both = GzipUtil::Compress("one ").value() + GzipUtil::Compress("two").value();
    EXPECT_EQ(GzipUtil::Uncompress(both), "one two");
}

TEST(Gzip, DamageEndsTheText)
{
    const std::string text = noise(200'000);
    const std::string whole = GzipUtil::Compress(text).value();
    const std::string half = GzipUtil::Uncompress(whole.substr(0, whole.size() / 2));
    EXPECT_GT(half.size(), text.size() / 3);
    EXPECT_TRUE(text.starts_with(half));
    EXPECT_EQ(GzipUtil::Uncompress("no gzip at all"), "");
}

TEST(Gzip, FailureIsReported)
{
    EXPECT_FALSE(GzipUtil::Compress("farm", {.level = 77}));

    for (const int pieces : {1, 2}) {
        std::string compressed;
        SmallSink sink(&compressed, pieces);
        GzipOutputStream gzip(&sink);
        EXPECT_TRUE(GzipUtil::WriteToOutput(&gzip, "farm"));
        EXPECT_EQ(gzip.Close(), pieces == 2) << "it takes 24 bytes";
        EXPECT_TRUE(gzip.Next().empty());
    }
}

TEST(Gzip, StreamsOfSmallBlocks)
{
    const std::string text = noise(1000);
    std::string compressed;
    SmallSink sink(&compressed, 100);
    GzipOutputStream gzip(&sink, {.bufferSize = 3});
    EXPECT_TRUE(GzipUtil::WriteToOutput(&gzip, text));
    EXPECT_EQ(gzip.ByteCount(), 1000);
    EXPECT_TRUE(gzip.Flush());
    EXPECT_EQ(GzipUtil::Uncompress(compressed), text) << "flushed, not closed";
    EXPECT_TRUE(gzip.Close());

    ArrayInputStream source(compressed, 1);
    GzipInputStream expanded(&source, GzipInputStream::AUTO, 3);
    EXPECT_TRUE(expanded.Skip(500));
    EXPECT_EQ(expanded.ByteCount(), 500);
    EXPECT_EQ(readAll(expanded), text.substr(500));
    EXPECT_FALSE(expanded.Skip(1));
}

TEST(Gzip, ArraysAreLentInBlocks)
{
    ArrayInputStream whole("farms");
    EXPECT_EQ(whole.Next().size(), 5u);
    ArrayInputStream blocks("farms", 2);
    EXPECT_EQ(blocks.Next().size(), 2u);
    blocks.BackUp(1);
    EXPECT_EQ(readAll(blocks), "arms");
}
