/*
 * Finds, measures and draws characters with FreeType, and lays out runs of Thai with HarfBuzz. A
 * Font looks each character up once through search(), which may ask the Han font of the language,
 * then its own typeface, then kFonts in order. Measures are shares of the font size; pixels come
 * into play when picture() or outline() draws, and each Typeface keeps what it drew by glyph and
 * size. Fonts, opened typefaces and the language sit in one cache() without a lock, so calls
 * belong on one thread. Glyphs already found keep their typeface, so setLanguage() should come
 * before named().
 */
#include "engine/Font.h"

#include "engine/Characters.h"
#include "engine/Files.h"
#include "engine/Warnings.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <map>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <hb-ft.h>

namespace engine {
namespace {

struct PackagedFont
{
    const char* file;
    const char* systemFile;      ///< what it is copied from; stands in where nothing is packaged yet
    float bolder;                ///< strokes grow by this share of the font size, to match the first font
    std::string_view hanOf = {}; ///< the language whose Han signs it draws
    std::u32string_view centred = {}; ///< marks that its readers expect in the middle of their squares
};

/// The standard font, then those that help out, in the order in which they are asked.
constexpr PackagedFont kFonts[] = {
    {"ZUNOTobbin.ttf", "NanumSquareRoundB.ttf", 0},
    {"Latin.ttf", "Comfortaa-Bold.ttf", 0},        // letters with accents, also Greek and Cyrillic ones
    {"Korean.ttf", "NanumGothicBold.ttf", 0.005f}, // the rarer syllables
    {"Japanese.ttf", "MTLmr3m.ttf", 0.02f, "ja"},
    {"Chinese.ttf", "DroidSansFallbackFull.ttf", 0.02f, "zh-tw", U"，、。"},
    {"Thai.ttf", "Loma-Bold.ttf", 0},
    {"Emoji.ttf", "NotoColorEmoji.ttf", 0},
};
constexpr const char* kSystemFonts = "/usr/share/fonts";
constexpr const char* kPackageFolder = "font/";
constexpr std::string_view kDotsInTheMiddle[] = {"ko", "ja", "zh-tw"}; // these languages draw "…" there
// The empty name has to stay here: named("") is the last resort of named(), and must reach the
// standard font without a search or a warning.
constexpr std::string_view kStandardNames[] = {"", "ZUNOTobbin", "ZUNOTobbin.ttf", "ZUNO", "Helvetica"};

constexpr float kEmojiHeight = 1.05f; // of the font size
constexpr float kThaiLine = 1.35f;    // it has vowels below the letters, and tone marks above those on top
/// Of one font file. Beyond it, those that no label shows are dropped.
constexpr std::size_t kMostPictures = 3000;

// --- Shapes -----------------------------------------------------------------------------------------------

FT_Library library()
{
    // Made at the first call and not released, so that typefaces closed while the program ends
    // still have their library.
    static const FT_Library library = [] {
        FT_Library fresh = nullptr;
        FT_Init_FreeType(&fresh);
        return fresh;
    }();
    return library;
}

using Shape = std::unique_ptr<FT_GlyphRec, decltype(&FT_Done_Glyph)>;

/// How much of each pixel something covers, 0 to 255. Places count from the pen, to the right and downwards.
struct Coverage
{
    // right and bottom lie just outside. shares holds (right - left) * (bottom - top) values, row
    // by row from the top.
    int left = 0, top = 0, right = 0, bottom = 0;
    std::vector<std::uint8_t> shares;

    // The point must lie inside. With left -1, right 3 and top -5, the point (0, -4) is at 1 * 4 +
    // 1 = 5.
    std::size_t place(int x, int y) const
    {
        return static_cast<std::size_t>((y - top) * (right - left) + x - left);
    }
    int at(int x, int y) const
    {
        return x >= left && x < right && y >= top && y < bottom ? shares[place(x, y)] : 0;
    }
    /// Only what lies a pixel inside the edge.
    int coreAt(int x, int y) const
    {
        // The least of the pixel and its four neighbours. Outside counts as 0, so pixels at the
        // border of the area give 0 too.
        return std::min({at(x, y), at(x - 1, y), at(x + 1, y), at(x, y - 1), at(x, y + 1)});
    }
    Coverage movedBy(int x, int y) const { return {left + x, top + y, right + x, bottom + y, shares}; }
};

// Takes the smallest area around all parts, then lays the parts over each other in it. Empty parts
// do not widen it.
Coverage united(const std::vector<Coverage>& parts)
{
    Coverage all;
    for (const Coverage& part : parts) {
        if (part.shares.empty())
            continue;
        // An area without width has taken in no part yet. Its zeros must not count as edges, or
        // the area would stretch to the pen.
        const bool isFirst = all.left == all.right;
        all.left = isFirst ? part.left : std::min(all.left, part.left);
        all.top = isFirst ? part.top : std::min(all.top, part.top);
        all.right = isFirst ? part.right : std::max(all.right, part.right);
        all.bottom = isFirst ? part.bottom : std::max(all.bottom, part.bottom);
    }
    // The place just below the last row equals the number of pixels, and is 0 if there were no
    // parts.
    all.shares.resize(all.place(all.left, all.bottom));
    for (const Coverage& part : parts)
        for (int y = part.top; y < part.bottom; ++y)
            for (int x = part.left; x < part.right; ++x) {
                std::uint8_t& share = all.shares[all.place(x, y)];
                // Multiplies what both leave open, so overlaps cannot exceed 255: 128 over 128
                // leaves 127 * 127 / 255 = 63 open and covers 192.
                const int open = (255 - share) * (255 - part.shares[part.place(x, y)]) / 255;
                share = static_cast<std::uint8_t>(255 - open);
            }
    return all;
}

// Takes the shape over and frees it. Gives an empty result for a null shape or one that cannot be
// rendered.
Coverage cover(Shape shape)
{
    FT_Glyph glyph = shape.get();
    if (!glyph || FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, false) != 0)
        return {};
    // FreeType has put a new bitmap glyph into the pointer and left the outline alone, so each of
    // the two needs its own owner.
    const Shape rendered(glyph, FT_Done_Glyph);
    const auto* picture = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bitmap = picture->bitmap;
    const int width = static_cast<int>(bitmap.width);
    const int height = static_cast<int>(bitmap.rows);
    // FreeType counts top upwards from the baseline, and Coverage counts downwards: top 7 with 9
    // rows becomes -7 to 2.
    Coverage result{picture->left, -picture->top, picture->left + width, height - picture->top, {}};
    for (int row = 0; row < height; ++row) {
        // Rows may be padded, so the step between them is the pitch, while just the width is
        // copied.
        const std::uint8_t* line = bitmap.buffer + row * bitmap.pitch;
        result.shares.insert(result.shares.end(), line, line + width);
    }
    return result;
}

// Draws a band along the outline that reaches the width to both sides of it. The shape stays the
// caller's, as outlined() still renders the body from it.
Coverage coverEdge(FT_Glyph shape, float width)
{
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(library(), &stroker) != 0)
        return {};
    // The radius is in 64ths of a pixel: a width of 2 gives 128. Round joins keep sharp corners
    // from growing spikes.
    FT_Stroker_Set(stroker, std::lround(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph stroked = shape;
    const bool failed = FT_Glyph_Stroke(&stroked, stroker, false) != 0;
    FT_Stroker_Done(stroker);
    return failed ? Coverage() : cover(Shape(stroked, FT_Done_Glyph));
}

/// White, with the shares as alpha and an empty border, which keeps the edges smooth when the picture is
/// scaled.
template <class Share>
GlyphPicture whitePicture(const Coverage& area, Share shareAt)
{
    if (area.shares.empty())
        return {};
    // The border makes the picture two pixels wider and higher than the area. shareAt is asked
    // about the border as well, and must answer 0 there.
    const int left = area.left - 1;
    const int top = area.top - 1;
    Image image(area.right + 1 - left, area.bottom + 1 - top);
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            image.set(x, y, {255, 255, 255, static_cast<std::uint8_t>(shareAt(left + x, top + y))});
    return {make<Texture>(std::move(image)), left, -top, false};
}

/// The average of an area of a coloured bitmap, which has its alpha multiplied in.
Color average(const FT_Bitmap& bitmap, int left, int top, int right, int bottom)
{
    std::array<int, 4> sum{};
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x)
            for (int i = 0; i < 4; ++i)
                sum[i] += bitmap.buffer[y * bitmap.pitch + x * 4 + i];
    const int alpha = sum[3];
    // Fully transparent areas would divide by zero below. White keeps dark fringes away when the
    // picture is scaled.
    if (alpha == 0)
        return {255, 255, 255, 0};
    // Divides by the summed alpha, so transparent pixels do not darken the result: a colour sum of
    // 100 with an alpha sum of 200 gives 127.
    const auto straight = [alpha = alpha](int value) {
        return static_cast<std::uint8_t>(std::min(value * 255 / alpha, 255));
    };
    const int area = (right - left) * (bottom - top);
    // The bitmap has blue first.
    return {straight(sum[2]), straight(sum[1]), straight(sum[0]), static_cast<std::uint8_t>(alpha / area)};
}

// Each new pixel averages the block of old ones that it covers. From 136 columns to 50, column 1
// averages the old columns 2 to 4.
Image shrink(const FT_Bitmap& bitmap, int width, int height)
{
    Image image(width, height);
    const int fullWidth = static_cast<int>(bitmap.width);
    const int fullHeight = static_cast<int>(bitmap.rows);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const int left = x * fullWidth / width;
            const int top = y * fullHeight / height;
            // At least one old pixel is taken, even when enlarging: from 10 to 20 columns, column
            // 0 would otherwise span 0 to 0 and divide by an empty area.
            image.set(x, y,
                      average(bitmap, left, top, std::max((x + 1) * fullWidth / width, left + 1),
                              std::max((y + 1) * fullHeight / height, top + 1)));
        }
    return image;
}

} // namespace

// --- One font file ----------------------------------------------------------------------------------------

class Typeface
{
public:
    Typeface(const std::string& path, float bolder) : m_bolder(bolder)
    {
        // A file that cannot be read leaves a null face. The methods then answer 0 or nothing, so
        // the search moves on to the next font.
        if (FT_New_Face(library(), path.c_str(), 0, &m_face) != 0) {
            m_face = nullptr;
            warn("Font: cannot read \"" + path + "\"");
            return;
        }
        // Means a font of coloured bitmaps without outlines. Its first bitmap size is selected
        // once, and emojiScale() counts on that choice.
        m_isEmoji = !FT_IS_SCALABLE(m_face) && FT_HAS_COLOR(m_face) && FT_Select_Size(m_face, 0) == 0;
        // Measured on the H in font units. Where that fails, the default of m_capitalHeight stays.
        if (FT_IS_SCALABLE(m_face) && FT_Load_Char(m_face, 'H', FT_LOAD_NO_SCALE) == 0)
            m_capitalHeight = inEms(m_face->glyph->metrics.horiBearingY);
    }
    ~Typeface()
    {
        // The shaper holds a reference of its own to the face, so it can still be destroyed after
        // this.
        if (m_face)
            FT_Done_Face(m_face);
    }
    Typeface(const Typeface&) = delete;

    float lineHeight() const { return m_face && !m_isEmoji ? inEms(m_face->height) : 1; }
    float capitalHeight() const { return m_capitalHeight; }

    /// 0 for what the font lacks. Some fonts list all Korean syllables, and leave the rare ones blank.
    unsigned indexOf(char32_t character) const
    {
        const unsigned index = m_face ? FT_Get_Char_Index(m_face, character) : 0;
        const bool isSyllable = character >= U'가' && character <= U'힣';
        // Loads the outline of Korean syllables alone, since a blank is right for other characters
        // such as spaces. A syllable without contours counts as lacking, and another font gets its
        // turn.
        if (index == 0 || !isSyllable || FT_Load_Glyph(m_face, index, FT_LOAD_NO_SCALE) != 0)
            return index;
        return m_face->glyph->outline.n_contours > 0 ? index : 0;
    }

    float advance(unsigned index) const
    {
        // Bitmaps cannot be loaded unscaled. Their advance comes in 64ths of a pixel of the bitmap
        // size, and that of outlines in font units.
        const int flags = m_isEmoji ? FT_LOAD_COLOR | FT_LOAD_BITMAP_METRICS_ONLY : FT_LOAD_NO_SCALE;
        if (!m_face || FT_Load_Glyph(m_face, index, flags) != 0)
            return 0;
        const auto advance = m_face->glyph->metrics.horiAdvance;
        return m_isEmoji ? static_cast<float>(advance) / 64 * emojiScale(1) : inEms(advance);
    }

    /// How far a shape must move to stand in the middle of its square.
    Point wayToMiddle(unsigned index) const
    {
        if (!m_face || FT_Load_Glyph(m_face, index, FT_LOAD_NO_SCALE) != 0)
            return {};
        const FT_Glyph_Metrics& box = m_face->glyph->metrics;
        // Upwards, the middle is half the height of a capital. With capitals of 0.7, a mark 0.2
        // high whose top is at 0.2 moves up by 0.45 - 0.2 = 0.25.
        return {inEms(box.horiAdvance - box.width) / 2 - inEms(box.horiBearingX),
                (m_capitalHeight + inEms(box.height)) / 2 - inEms(box.horiBearingY)};
    }

    /// A letter or mark of a text; lengths are shares of the font size.
    struct Part
    {
        unsigned index;
        std::size_t character;
        float advance;
        Point offset;
    };
    std::vector<Part> shape(std::u32string_view text)
    {
        if (!m_face)
            return {};
        // Made at the first run, as most fonts are asked for single glyphs. The font keeps its own
        // reference to the face, so ours is given back at once.
        if (!m_shaper) {
            hb_face_t* face = hb_ft_face_create_referenced(m_face);
            m_shaper.reset(hb_font_create(face));
            hb_face_destroy(face);
        }
        const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> run(hb_buffer_create(),
                                                                             hb_buffer_destroy);
        hb_buffer_add_utf32(run.get(), reinterpret_cast<const std::uint32_t*>(text.data()),
                            static_cast<int>(text.size()), 0, -1);
        hb_buffer_guess_segment_properties(run.get());
        // No scale was set, so HarfBuzz measures in font units, which inEms() turns into shares.
        hb_shape(m_shaper.get(), run.get(), nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(run.get(), &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(run.get(), &count);
        std::vector<Part> parts;
        // After shaping, codepoint is the index of a glyph in the font, and cluster is the place
        // in the run. Marks can share the cluster of their letter.
        for (unsigned i = 0; i < count; ++i)
            parts.push_back({glyphs[i].codepoint,
                             glyphs[i].cluster,
                             inEms(places[i].x_advance),
                             {inEms(places[i].x_offset), inEms(places[i].y_offset)}});
        return parts;
    }

    GlyphPicture picture(unsigned index, float pixels)
    {
        // Sizes are rounded to 64ths, so 20 and 20.005 pixels both become 1280 and share one
        // picture.
        const Key key{index, std::lround(pixels * 64), 0};
        if (const auto known = m_pictures.find(key); known != m_pictures.end())
            return known->second;
        if (m_pictures.size() >= m_mostPictures)
            dropUnused();
        // Empty results are kept too, so a blank glyph is not loaded again at the same size.
        return m_pictures[key] = m_isEmoji ? drawEmoji(index, pixels) : draw(index, pixels);
    }

    /// The edge and the body of a character.
    struct Outlined
    {
        Coverage edge, body;
    };
    // The result is good until a later call empties the map, so callers copy what they need before
    // asking for the next.
    const Outlined& outlined(unsigned index, float pixels, float width)
    {
        const Key key{index, std::lround(pixels * 64), std::lround(width * 64)};
        if (const auto known = m_outlined.find(key); known != m_outlined.end())
            return known->second;
        if (m_outlined.size() >= kMostPictures)
            m_outlined.clear();
        Shape shape = load(index, pixels);
        // The edge comes first, because cover() takes the shape over and frees it.
        Coverage edge = shape ? coverEdge(shape.get(), width) : Coverage();
        return m_outlined[key] = {std::move(edge), cover(std::move(shape))};
    }

private:
    using Key = std::array<long, 3>; // glyph, size and width of the outline; these in 64ths of a pixel

    float inEms(FT_Pos units) const
    {
        return static_cast<float>(units) / static_cast<float>(m_face->units_per_EM);
    }
    // From pixels of the bitmap to pixels of the screen. For a size of 40 and bitmaps 128 high, it
    // is 40 * 1.05 / 128, about 0.33.
    float emojiScale(float pixels) const
    {
        return pixels * kEmojiHeight / static_cast<float>(m_face->available_sizes[0].height);
    }

    void dropUnused()
    {
        // One holder means that just this map has the texture. Entries without a texture stay.
        std::erase_if(m_pictures, [](const auto& entry) {
            const Texture* texture = entry.second.texture;
            return texture && texture->holders() == 1;
        });
        // If many pictures are in use, the limit rises, or each new picture would search the whole
        // map again: 2000 left allow 4000, while 1000 left keep 3000.
        m_mostPictures = std::max(kMostPictures, m_pictures.size() * 2);
    }

    /// Null for emoji, which have no shape.
    Shape load(unsigned index, float pixels) const
    {
        FT_Glyph glyph = nullptr;
        const auto size = std::lround(pixels * 64);
        // Bitmaps inside the font are refused, because the stroker and the emboldening need an
        // outline.
        if (!m_face || m_isEmoji || size <= 0 || FT_Set_Char_Size(m_face, 0, size, 0, 0) != 0 ||
            FT_Load_Glyph(m_face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0)
            return {nullptr, FT_Done_Glyph};
        // In 64ths of a pixel: a share of 0.02 at 40 pixels gives 51, so strokes grow by about 0.8
        // pixels.
        FT_Outline_Embolden(&m_face->glyph->outline, std::lround(m_bolder * pixels * 64));
        // Copies the glyph out of the face, whose slot the next load overwrites.
        FT_Get_Glyph(m_face->glyph, &glyph);
        return {glyph, FT_Done_Glyph};
    }

    GlyphPicture draw(unsigned index, float pixels) const
    {
        const Coverage body = cover(load(index, pixels));
        return whitePicture(body, [&](int x, int y) { return body.at(x, y); });
    }

    GlyphPicture drawEmoji(unsigned index, float pixels) const
    {
        if (FT_Load_Glyph(m_face, index, FT_LOAD_COLOR) != 0)
            return {};
        const FT_GlyphSlot glyph = m_face->glyph;
        if (glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA)
            return {};
        const auto scaled = [scale = emojiScale(pixels)](auto length) {
            return static_cast<int>(std::lround(static_cast<float>(length) * scale));
        };
        // Tiny sizes may round to 0, and shrink() needs at least one pixel each way.
        Image image = shrink(glyph->bitmap, std::max(scaled(glyph->bitmap.width), 1),
                             std::max(scaled(glyph->bitmap.rows), 1));
        return {make<Texture>(std::move(image)), scaled(glyph->bitmap_left), scaled(glyph->bitmap_top), true};
    }

    FT_Face m_face = nullptr;
    std::unique_ptr<hb_font_t, decltype(&hb_font_destroy)> m_shaper{nullptr, hb_font_destroy};
    float m_bolder;
    float m_capitalHeight = 0.7f;
    bool m_isEmoji = false;
    std::map<Key, GlyphPicture> m_pictures;
    std::map<Key, Outlined> m_outlined;
    std::size_t m_mostPictures = kMostPictures;
};

// --- Finding fonts ----------------------------------------------------------------------------------------

namespace {

struct Cache
{
    std::map<std::string, Ref<Font>> fonts;
    // 0, the place of the standard font, stands for no special Han font.
    std::size_t hanPlace = 0; // in kFonts
    bool hasDotsInTheMiddle = false;
    std::array<std::shared_ptr<Typeface>, std::size(kFonts)> typefaces; // opened when a character needs them
};

Cache& cache()
{
    static Cache cache;
    return cache;
}

// Tries the name as given, then with .ttf and .otf, first without the folder and then in it. The
// first hit wins, and an empty result means none.
std::string packagedFile(const std::string& name)
{
    for (const char* folder : {"", kPackageFolder})
        for (const char* ending : {"", ".ttf", ".otf"})
            if (std::string path = Files::find(folder + name + ending); !path.empty())
                return path;
    return {};
}

// Searches all folders below kSystemFonts. If the name is not found, it comes back unchanged, and
// the warning of Typeface then shows it.
std::string systemFile(std::string_view name)
{
    constexpr auto kSkipLocked = std::filesystem::directory_options::skip_permission_denied;
    std::error_code fault;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kSystemFonts, kSkipLocked, fault))
        if (entry.path().filename() == name)
            return entry.path();
    return std::string(name);
}

// Opens the font at its first use and shares it between all Fonts. One that could not be read is
// kept as well, so it warns once and not for each character.
std::shared_ptr<Typeface> typefaceOf(std::size_t place)
{
    std::shared_ptr<Typeface>& typeface = cache().typefaces[place];
    if (!typeface) {
        const PackagedFont& font = kFonts[place];
        const std::string packaged = packagedFile(font.file);
        typeface = std::make_shared<Typeface>(packaged.empty() ? systemFile(font.systemFile) : packaged,
                                              font.bolder);
    }
    return typeface;
}

bool meansStandard(const std::string& name)
{
    return std::find(std::begin(kStandardNames), std::end(kStandardNames), name) != std::end(kStandardNames);
}

} // namespace

Ref<Font> Font::named(const std::string& name)
{
    // The reference outlives the nested named("") below, since a map does not move its entries.
    Ref<Font>& font = cache().fonts[name];
    if (font)
        return font;
    const std::string path = meansStandard(name) ? "" : packagedFile(name);
    if (!path.empty())
        return font = make<Font>(std::make_shared<Typeface>(path, 0));
    if (!meansStandard(name))
        warn("Font: no file for \"" + name + "\"");
    // Stores the standard font under the unknown name too, so the next request for it neither
    // searches nor warns.
    return font = name.empty() ? make<Font>(typefaceOf(0)) : named("");
}

void Font::forgetAll()
{
    // Resets the language as well, so setLanguage() has to be called again. Typefaces live on
    // while a Font or Glyph holds them.
    cache() = {};
}

void Font::setLanguage(const std::string& code)
{
    // "ja" gives place 3 and "zh-tw" gives 4. Languages without a Han font of their own, such as
    // "ko", give 0.
    const auto font = std::ranges::find(kFonts, code, &PackagedFont::hanOf);
    const std::size_t place = font == std::end(kFonts) ? 0 : static_cast<std::size_t>(font - kFonts);
    cache().hasDotsInTheMiddle = std::ranges::find(kDotsInTheMiddle, code) != std::end(kDotsInTheMiddle);
    // Known glyphs remember their Han font, so Fonts are made anew when it changes. The opened
    // typefaces stay. The dots need no such step, as shape() looks them up each time.
    if (std::exchange(cache().hanPlace, place) != place)
        cache().fonts.clear();
}

Font::Font(std::shared_ptr<Typeface> typeface) : m_typeface(std::move(typeface)) {}

Font::~Font() = default;

// --- Texts ------------------------------------------------------------------------------------------------

float Font::shape(const std::u32string& text, std::vector<ShapedGlyph>& glyphs)
{
    glyphs.clear();
    glyphs.reserve(text.size());
    // Glyphs may be pointed at, because an unordered_map does not move its entries when it grows.
    const auto add = [&](char32_t character, std::size_t place) {
        ShapedGlyph& shaped = glyphs.emplace_back();
        shaped.glyph = &glyph(character);
        shaped.character = place;
        shaped.advance = shaped.glyph->advance;
        shaped.place = shaped.glyph->place;
    };
    bool hasThai = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (isThai(text[i])) {
            const auto begin = text.begin() + static_cast<long>(i);
            const std::u32string_view run(begin, std::find_if_not(begin, text.end(), isThai));
            shapeThai(run, i, glyphs);
            // The loop adds the last step itself: a run of 5 that begins at 3 sets 7, and goes on
            // at 8.
            i += run.size() - 1;
            hasThai = true;
        } else if (text[i] == U'…' && !cache().hasDotsInTheMiddle)
            for (int dot = 0; dot < 3; ++dot)
                add('.', i);
        else
            add(text[i], i);
    }
    return hasThai ? std::max(m_typeface->lineHeight(), kThaiLine) : m_typeface->lineHeight();
}

void Font::shapeThai(std::u32string_view run, std::size_t begin, std::vector<ShapedGlyph>& glyphs)
{
    // The run must not be empty. The font of its first character shapes it all, since marks can be
    // placed just within one font.
    const std::shared_ptr<Typeface> typeface = glyph(run.front()).typeface;
    for (const auto& [index, character, advance, place] : typeface->shape(run)) {
        const Glyph& known = m_thai.try_emplace(index, Glyph{typeface, index, advance}).first->second;
        // Shaping counts from the beginning of the run, and callers count from that of the text.
        // The offset depends on the neighbours, so it goes here and not into the shared Glyph.
        glyphs.push_back({&known, begin + character, advance, place});
    }
}

float Font::ascent(float lineHeight) const
{
    // A line of 1.2 with capitals of 0.7 gives 0.95, which leaves 0.25 both above the capitals and
    // below the baseline.
    return (lineHeight + m_typeface->capitalHeight()) / 2;
}

GlyphPicture Font::picture(const Glyph& glyph, float pixels)
{
    return glyph.typeface ? glyph.typeface->picture(glyph.index, pixels) : GlyphPicture();
}

GlyphPicture Font::outline(const std::vector<PlacedGlyph>& text, float pixels, float width)
{
    std::vector<Coverage> parts;
    std::vector<Coverage> bodies;
    for (const auto& [glyph, x, y] : text) {
        if (!glyph->typeface)
            continue;
        const Typeface::Outlined& outlined = glyph->typeface->outlined(glyph->index, pixels, width);
        // Pens count upwards and Coverage downwards, hence the minus. Moving also copies the
        // shares before the next outlined() may drop them.
        bodies.push_back(outlined.body.movedBy(x, -y));
        parts.push_back(outlined.edge.movedBy(x, -y));
    }
    const Coverage body = united(bodies);
    // The bodies join the edges, so that thick strokes leave no hole between the two sides of the
    // band.
    parts.push_back(body);
    const Coverage whole = united(parts);
    // Cuts out the core of the letters alone. Their soft rim keeps the outline beneath it, or the
    // background would shine through where the two meet.
    return whitePicture(whole,
                        [&](int x, int y) { return whole.at(x, y) * (255 - body.coreAt(x, y)) / 255; });
}

const Glyph& Font::glyph(char32_t character)
{
    const auto known = m_glyphs.find(character);
    return known != m_glyphs.end() ? known->second
                                   : m_glyphs.emplace(character, search(character)).first->second;
}

Glyph Font::search(char32_t character) const
{
    // Without a typeface the glyph has no advance and no picture, and outline() skips it.
    if (isInvisible(character))
        return {};
    const auto glyphOf = [](const std::shared_ptr<Typeface>& typeface, unsigned index) {
        return Glyph{typeface, index, typeface->advance(index)};
    };
    // The Han font goes before the font's own typeface, which may have the sign in the form of
    // another language.
    if (const std::size_t place = isHan(character) ? cache().hanPlace : 0)
        if (const unsigned index = typefaceOf(place)->indexOf(character)) {
            Glyph glyph = glyphOf(typefaceOf(place), index);
            if (kFonts[place].centred.find(character) != std::u32string_view::npos)
                glyph.place = glyph.typeface->wayToMiddle(index);
            return glyph;
        }
    if (const unsigned index = m_typeface->indexOf(character))
        return glyphOf(m_typeface, index);
    // Each font is opened when those before it lack the character, so a rare one may open them
    // all.
    for (std::size_t place = 0; place < std::size(kFonts); ++place)
        if (const unsigned index = typefaceOf(place)->indexOf(character))
            return glyphOf(typefaceOf(place), index);
    return glyphOf(m_typeface, 0); // the font's sign for what it does not know
}

} // namespace engine
