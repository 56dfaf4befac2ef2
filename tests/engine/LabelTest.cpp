/*
 * Measures labels and looks at the drawn pixels to check line breaks, alignment, colours, fonts
 * and sharpness. The surface is 200 by 100 points with two pixels to a point, so a label at (100,
 * 50) lies in the middle and picture row 100 runs through it. areaOf gives the bounds, in points,
 * of what is at least as bright as a colour, so white text counts as red too. Widths for the
 * tables come from widthOf and not from numbers, which keeps them independent of the font. The
 * language of Font is shared, so tests that change it put English back.
 */
#include "engine/Label.h"
#include "engine/Characters.h"
#include "engine/Font.h"
#include "engine/Picture.h"
#include "engine/Renderer.h"
#include "tests/DrawingTest.h"

#include <cmath>

namespace {

constexpr Color kWhite{255, 255, 255, 255};
constexpr Color kRed{255, 0, 0, 255};
constexpr Color kBlack{0, 0, 0, 255};

float widthOf(const std::string& text)
{
    return make<Label>(text)->size().width;
}

// Divides the height by that of the first line alone. The measuring label has the default font and
// size, so the label must have them too.
int lineCount(const Label& label)
{
    const std::string& text = label.text();
    const float oneLine = make<Label>(text.substr(0, text.find('\n')))->size().height;
    return static_cast<int>(std::lround(label.size().height / oneLine));
}

class LabelTest : public DrawingTest
{
protected:
    LabelTest() : DrawingTest({200, 100}, 2) {}
};

TEST_F(LabelTest, KnowsItsSizeWithoutAScene)
{
    auto label = make<Label>("1,200");
    const Size price = label->size();
    EXPECT_GT(price.width, 0);
    label->setString("1,200\n1,200,000");
    EXPECT_GT(label->size().width, price.width);
    EXPECT_FLOAT_EQ(label->size().height, 2 * price.height);
    label->setString("1,200");
    // Twice the size a label starts with, hence the doubled width.
    label->setFontSize(28);
    EXPECT_FLOAT_EQ(label->size().width, 2 * price.width);
    label->setDimensions({50, 0});
    // A size that cannot be used leaves no lines, but the fixed width still stands.
    label->setFontSize(-1); // from a UI file
    EXPECT_EQ(label->size(), (Size{50, 0}));
}

TEST_F(LabelTest, BreaksLinesWhereAReaderExpectsIt)
{
    const struct
    {
        const char* text;
        const char* widest; // what fits into the width
        int lines;
    } cases[] = {
        {"one two three", "one two", 2},
        {"one two three", "one two three", 1},
        {"one  two", "one", 2}, // blanks hang over the edge
        {"unbreakable", "unbre", 3},
        {"a unbreakable", "unbreakable", 2},
        {"빠른갈색여우", "빠른갈", 2},
        {"가나다 라마 바사라", "가나다 라", 3},
        {"日本 かきくけこさ", "日本 かきく", 2},
        {"農場をアカウントにつなぐ", "農場をアカウント", 2}, // whole phrases would take three
        {"かきく。けこさ", "かきく", 3},                     // the full stop takes a character along
        {"ปลูกปลูกปลูก", "ปลูกปลู", 3},                           // no blanks, and whole words all the same
        {"one\n\ntwo", "one two", 3},
    };
    for (const auto& [text, widest, lines] : cases) {
        auto label = make<Label>(text);
        // A height of 0 leaves the number of lines open. In the width of \"unbre\" the 11 letters
        // of \"unbreakable\" need three lines, split inside the word since there is no blank.
        // Korean words are kept whole where blanks allow it: the two words 라마 바사라 do not fit into
        // 가나다 라, so each of the three gets a line.
        label->setDimensions({widthOf(widest), 0});
        EXPECT_EQ(lineCount(*label), lines) << text << " in the width of " << widest;
    }
}

TEST_F(LabelTest, BreaksWhereTheLinesReadWell)
{
    const struct
    {
        const char* text;
        const char* widest;
        // Counted from 0 over the whole text, with blanks and Thai marks included: in 씨앗을 뿌릴 때 the
        // second line begins with 뿌, number 4.
        int lastLine; // its first character
    } cases[] = {
        {"씨앗을 뿌릴 때", "씨앗을 뿌릴", 4},
        {"天地玄黃宇宙洪荒日。", "天地玄黃宇宙洪荒", 5}, // the full stop is no sign of its own
        {"天地、玄黃、宇宙洪", "天地、玄黃、宇宙", 4},
        {"天地玄黃宇宙洪荒日月", "天地玄黃宇宙洪荒", 6},
        {"別の端末でも続きが遊べます。", "別の端末でも続き", 6}, // a phrase stays whole
        {"わたしのイチゴを食べたのはだれ？", "わたしのイチゴを食", 8},
        {"おみごと！新しい星です。", "おみごと！新しい", 5}, // so does a sentence
        {"材料です。5個でどうぞ。", "材料です。5個で", 5},
        {"はい！新しい星をどうぞ。", "はい！新しい星を", 6},   // but not alone if it is so short
        {"村子底下埋著煤炭和礦石。", "村子底下埋著煤", 6},     // a Chinese word stays whole
        {"我們昨天看到鄰居的大農場。", "我們昨天看到鄰居", 6}, // and has its particle
        {"田地別空著，升到 5 級再來找我！", "田地別空著，升到 5 ", 9},
        {"今天歡迎到奧爾嘉農場。", "今天歡迎到奧爾", 4}, // a name by its sound
        {"งานออเดอร์", "งานออเดอ", 3},                    // a word that the dictionary lacks
        {"อาหารงานอยู่", "อาหารงานอ", 5},                  // marks are no signs of their own
        {"งานเสร็จแล้ว ไปตลาด", "งานเสร็จแล้ว ไป", 13},      // a phrase stays whole
        {"เมล็ดข้าวในไซโล", "เมล็ดข้าวใน", 9},               // and takes along what leads to it
        {"อาหารของเธอ 5 จาน", "อาหารของเธอ 5", 5},       // a number stays with what it counts
        {"やさい", "やさ", 2},                           // nothing would be left above
    };
    for (const auto& [text, widest, lastLine] : cases) {
        auto label = inScene<Label>(text);
        label->setPosition(100, 50);
        label->setDimensions({widthOf(widest), 0});
        ASSERT_EQ(lineCount(*label), 2) << text;
        // The first character of the last line must lie in the lower half and the one two before
        // it in the upper. The one directly before may be a blank, which leaves nothing to see.
        for (const int character : {lastLine, lastLine - 2}) {
            // White would count as red as well, so the rest of the text is made blue before one
            // character is coloured.
            label->setTextColor({0, 0, 255, 255});
            label->setCharacterColor(character, kRed);
            EXPECT_EQ(areaOf({200, 0, 0, 255}).center().y < 50, character == lastLine)
                << text << ' ' << character;
        }
        label->removeFromParent();
    }
}

TEST_F(LabelTest, ThaiMarksStandAboveEachOther)
{
    auto label = inScene<Label>("");
    label->setPosition(100, 50);
    const auto seen = [&](const char* text) {
        label->setString(text);
        return areaOf({128, 128, 128, 255}).size;
    };
    EXPECT_GT(seen("ที่").height, seen("ที").height + 1) << "the tone is above the vowel";
    EXPECT_GT(seen("ที").height, seen("ท").height + 1);
    EXPECT_FLOAT_EQ(widthOf("ที่"), widthOf("ท")) << "marks take no room";
    // The first line has a vowel below and the second two marks above, so they meet where the
    // lines touch. If they overlapped, the whole would be lower than the sum of both.
    EXPECT_NEAR(seen("ปู\nที่").height, seen("ปู").height + seen("ที่").height, 2) << "lines keep apart";
}

TEST_F(LabelTest, ThreeDotsStandWhereTheLanguageHasThem)
{
    auto label = inScene<Label>("…");
    label->setPosition(100, 50);
    const float english = areaOf({128, 128, 128, 255}).center().y;
    Font::setLanguage("ja");
    // Set again after the change of language, so that the dots are laid out anew.
    label->setString("…");
    EXPECT_NEAR(areaOf({128, 128, 128, 255}).center().y, 50, 1);
    EXPECT_LT(english, 48);
    Font::setLanguage("en");
}

TEST_F(LabelTest, ChineseMarksStandInTheMiddle)
{
    Font::setLanguage("zh-tw");
    auto label = inScene<Label>("");
    label->setPosition(100, 50);
    // Without the language these marks would sit in the lower left corner of their square, as in
    // Japanese.
    for (const char* mark : {"，", "、", "。"}) {
        label->setString(mark);
        const Point middle = areaOf({128, 128, 128, 255}).center();
        EXPECT_NEAR(middle.x, 100, 1) << mark;
        EXPECT_NEAR(middle.y, 50, 1) << mark;
    }
    Font::setLanguage("en");
}

TEST_F(LabelTest, AlignsInsideFixedDimensions)
{
    const struct
    {
        AlignX x;
        AlignY y;
        Point gap; // to the left and lower edge, as shares of the free room
    } cases[] = {
        {AlignX::Left, AlignY::Top, {0, 1}},
        {AlignX::Center, AlignY::Middle, {0.5f, 0.5f}},
        {AlignX::Right, AlignY::Bottom, {1, 0}},
    };
    // Measured without fixed dimensions, because the free room is what the text leaves of 100 by
    // 60. The box runs from (50, 20) to (150, 80), so a text 10 wide, aligned to the right, has
    // its middle at 50 + 90 + 5 = 145.
    const Size text = make<Label>("H")->size();
    auto label = inScene<Label>("H");
    label->setDimensions({100, 60});
    label->setPosition(100, 50);
    EXPECT_EQ(label->size(), (Size{100, 60}));
    for (const auto& [x, y, gap] : cases) {
        label->setAlignment(x, y);
        const Point middle = areaOf({128, 128, 128}).center();
        EXPECT_NEAR(middle.x, 50 + (100 - text.width) * gap.x + text.width / 2, 1);
        EXPECT_NEAR(middle.y, 20 + (60 - text.height) * gap.y + text.height / 2, 1);
    }
}

TEST_F(LabelTest, ColoursOfCharactersLastUntilTheNextText)
{
    auto label = inScene<Label>("4 / 10");
    label->setPosition(100, 50);
    label->setCharacterColor(0, kRed);
    const float red = areaOf(kRed).size.width;
    const float white = areaOf(kWhite).size.width;
    // The area of red covers the whole text and that of white starts after the 4, so they differ
    // by about one digit and its gap. After setString they are equal, even though the text is the
    // same as before.
    EXPECT_GT(red, white);
    EXPECT_LT(red, white + 12);
    label->setString("4 / 10");
    EXPECT_EQ(areaOf(kRed), areaOf(kWhite));
}

TEST_F(LabelTest, FadesAsOneWithItsOutline)
{
    inScene<ColorLayer>(Color{0, 0, 200, 255}, Size{200, 100});
    auto label = inScene<Label>("■■", "", 50.0f);
    label->setPosition(100, 50);
    label->setOutline(kBlack, 4);
    label->setOpacity(128);
    const Image picture = surface->picture();
    // The ground has a blue of 200. Half black over it gives 100 and half white 228. If the text
    // were mixed over the faded outline instead, its blue would be about 178, and the brightest
    // value would miss its mark.
    std::set<int> blues;
    for (int x = 0; x < picture.width; ++x)
        blues.insert(picture.at(x, 100).b);
    // The ground, the outline and the text over it, each mixed once. Smooth edges lie between them.
    EXPECT_NEAR(*blues.begin(), 100, 3);
    EXPECT_NEAR(*blues.rbegin(), 228, 3);
}

TEST_F(LabelTest, FindsCharactersInOtherFonts)
{
    auto font = Font::named("");
    // 0x10FFFE is a code point that Unicode keeps free of characters, so its picture is the one
    // shown for whatever no font has. Characters that are found must have another.
    Texture* const unknown = Font::picture(font->glyph(0x10FFFE), 20).texture;
    for (const char32_t character : std::u32string_view(U"A가あ漢们ไéŻğřőțķĐễЇέ😀…∞～"))
        EXPECT_NE(Font::picture(font->glyph(character), 20).texture, unknown)
            << static_cast<unsigned>(character);
    EXPECT_EQ(Font::named("Helvetica")->glyph('A').advance, font->glyph('A').advance);
    // An unknown name still gives a usable font, and one line in the log tells of it.
    EXPECT_TRUE(Font::named("no such font"));
    EXPECT_EQ(linesWith("no such font"), 1);
}

TEST_F(LabelTest, LettersWithAccentsAreAsBoldAsTheirNeighbours)
{
    auto label = inScene<Label>("", "", 80);
    label->setPosition(100, 50);
    const auto stroke = [&](const char* letter) {
        label->setString(letter);
        frames(1);
        const Image picture = surface->picture();
        int width = 0;
        // Walks the middle row from the left and stops at the end of the first bright run, so
        // width is the thickness of the first stroke in pixels. A letter taken from a lighter font
        // would show as a thinner one.
        for (int x = 0; x < picture.width && (width == 0 || picture.at(x, 100).r > 127); ++x)
            width += picture.at(x, 100).r > 127;
        return width;
    };
    for (const auto& [plain, accented] :
         {std::pair{"o", "ó"}, {"o", "ö"}, {"u", "ü"}, {"n", "ñ"}, {"U", "Ü"}})
        EXPECT_NEAR(stroke(plain), stroke(accented), 1) << accented;
}

TEST_F(LabelTest, EveryKoreanSyllableCanBeSeen)
{
    auto font = Font::named("");
    Texture* const unknown = Font::picture(font->glyph(0x10FFFE), 8).texture;
    // Takes every seventh of the 11,172 syllables, 1,596 in all, and stops at the first that has
    // no picture of its own.
    for (char32_t syllable = U'가'; syllable <= U'힣'; syllable += 7) {
        const Ref<Texture> picture = Font::picture(font->glyph(syllable), 8).texture;
        ASSERT_TRUE(picture && picture.get() != unknown) << static_cast<unsigned>(syllable);
    }
}

TEST_F(LabelTest, AfterAZoomLabelsGetSharpInTurn)
{
    auto map = inScene<Node>();
    for (int i = 0; i < 8; ++i) {
        auto label = make<Label>("12345678");
        label->setOutline(kBlack);
        label->setPosition({50, 5.0f + 6.0f * static_cast<float>(i)});
        map->addChild(label);
    }
    const auto nextPicture = [&] {
        frames(1);
        return surface->picture().pixels;
    };
    nextPicture();
    map->setScale(1.9f);
    int changes = 0;
    // Counts frames until two in a row look alike. The first picture after the zoom still shows
    // the old texts enlarged; then two of the eight labels are renewed in each frame, which makes
    // four changes.
    for (auto before = nextPicture(), now = nextPicture(); now != before;
         before = std::exchange(now, nextPicture()))
        ++changes;
    EXPECT_EQ(changes, 4) << "two labels a frame";
}

TEST_F(LabelTest, AnEnlargedWindowGetsTextsAsSharpAsOneOfThatSize)
{
    auto label = inScene<Label>("Tobbinmoor");
    // Lies between whole pixels on purpose, so a different rounding at the two sizes would show.
    label->setPosition(99.9f, 50.2f);
    const auto pictureAt = [&](Size pixels) {
        // A fresh surface is drawn once, given a frame and drawn again, so the texts have had the
        // chance to adapt before the pixels are compared.
        surface = Surface::offScreen(pixels);
        surface->picture();
        frames(1);
        return surface->picture().pixels;
    };
    const Size large{700, 350};
    pictureAt(View::frameSize());
    const auto enlarged = pictureAt(large);
    // Has to come after the enlarged picture is taken, as that one needs the view still at its old
    // size. Both ways scale by 3.5 pixels to a point.
    View::setFrameSize(large);
    EXPECT_TRUE(enlarged == pictureAt(large));
}

TEST_F(LabelTest, BrokenBytesShowAsReplacements)
{
    const std::pair<std::string_view, std::u32string> cases[] = {
        {"a가😀", U"a가😀"},
        {"\xEA\xB0", U"\uFFFD"},         // cut off
        {"\xC3(", U"\uFFFD("},           // not continued
        {"\xB0\xFF", U"\uFFFD\uFFFD"},   // never a beginning
        {"\xE0\x80\x80", U"\uFFFD"},     // longer than needed
        {"\xED\xA0\x80", U"\uFFFD"},     // half a pair
        {"\xF4\x90\x80\x80", U"\uFFFD"}, // beyond the last character
    };
    // A broken sequence gives one replacement however many bytes it has, as with the three bytes
    // of E0 80 80, but bytes that cannot begin anything give one each. What follows is read on:
    // the bracket after C3 is kept.
    for (const auto& [bytes, characters] : cases)
        EXPECT_EQ(decodeUtf8(bytes), characters);
}

/// Reveals its text while it is drawn.
class TypingLabel : public Label
{
public:
    void visit(Renderer& renderer, const DrawState& parent) override
    {
        // Changes the text in the midst of drawing, before the base class draws it, so what is
        // prepared for the old text must not be used for the new one.
        Label::setString(text() + "l");
        Label::visit(renderer, parent);
    }
};

TEST_F(LabelTest, TextMayChangeWhileDrawing)
{
    auto label = inScene<TypingLabel>();
    label->setPosition(100, 50);
    // The label starts empty, so a width above 0 means that the letter added during this drawing
    // is already seen in it. The next drawing adds another and gets wider.
    const float first = areaOf({128, 128, 128}).size.width;
    EXPECT_GT(first, 0);
    EXPECT_GT(areaOf({128, 128, 128}).size.width, first);
}

TEST_F(LabelTest, ManyLabelsGoOutTogether)
{
    // Korean and digits are mixed in 60 labels, and yet the renderer must gather them into a
    // single draw call. A texture of its own for one label would break the run.
    for (int i = 0; i < 60; ++i)
        inScene<Label>("골드 1,200")->setPosition(100, static_cast<float>(i));
    surface->picture();
    EXPECT_EQ(Renderer::instance().statistics().drawCalls, 1);
}

} // namespace
