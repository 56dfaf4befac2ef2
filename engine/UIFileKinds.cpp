// The kinds of nodes that UI files know, and their properties.
#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Menu.h"
#include "engine/Particles.h"
#include "engine/Scene.h"
#include "engine/UIFileData.h"

namespace engine::ui {
namespace {

// A reader gives an empty optional for a value that it cannot use. It is a plain function pointer,
// so only a lambda without captures can stand for one.
template <class V>
using Reader = std::optional<V> (*)(const Json::Value& value, const Palette& palette);

/// The setter is a method of T, or a function that takes the node and the value.
template <class T, class V, class Apply>
PropertyRule rule(std::string_view name, Reader<V> read, Apply apply)
{
    // The JSON is read once, while the file is parsed. The setter that comes out holds its own
    // copy of the value and needs neither the JSON nor the palette later, so it can serve many
    // nodes.
    return {name, [read, apply](const Json::Value& json, const Palette& palette) -> Setter {
                const std::optional<V> value = read(json, palette);
                // Becomes an empty Setter, on which the parser logs a wrong value and drops the
                // property.
                if (!value)
                    return {};
                // The type is checked on each call: a node that is not a T stays as it is.
                return [apply, value = *value](Node& node) {
                    if (T* target = dynamic_cast<T*>(&node))
                        std::invoke(apply, *target, value);
                };
            }};
}

/// For readers that need no colours.
template <auto Read>
constexpr auto plain = [](const Json::Value& value, const Palette&) { return Read(value); };

// The wrapped readers take the JSON alone; readColor has the two arguments of a Reader already.
constexpr Reader<float> number = plain<readNumber>;
constexpr Reader<int> integer = plain<readInteger>;
constexpr Reader<bool> flag = plain<readFlag>;
constexpr Reader<std::string> text = plain<readText>;
constexpr Reader<Point> pair = plain<readPair>;
constexpr Reader<Color> color = readColor;

/// Words of a table, such as "left top": each may appear once, anywhere in the text.
bool hasWord(const std::string& text, std::string_view word)
{
    // Finds a piece of text, not a whole word: "lefttop" holds both "left" and "top". Words for
    // the same property must therefore not contain one another.
    return text.find(word) != std::string::npos;
}

std::optional<Blend> readBlend(const Json::Value& value, const Palette&)
{
    const std::string name = readText(value).value_or("");
    return name == "add"      ? std::optional(Blend::additive())
           : name == "normal" ? std::optional(Blend::normal())
                              : std::nullopt;
}

/// 8, or [left, right, top, bottom]
std::optional<Panel::Borders> readBorders(const Json::Value& value, const Palette&)
{
    if (value.isNumeric()) {
        const float all = value.asFloat();
        return Panel::Borders{all, all, all, all};
    }
    float sides[4];
    // Exactly four numbers are needed: [8, 8, 4] is refused as a whole, not filled up.
    if (!value.isArray() || value.size() != std::size(sides))
        return {};
    for (Json::ArrayIndex i = 0; i < value.size(); ++i) {
        if (!value[i].isNumeric())
            return {};
        sides[i] = value[i].asFloat();
    }
    return Panel::Borders{sides[0], sides[1], sides[2], sides[3]};
}

/// "ink", or ["ink", 2]
std::optional<Label::Outline> readOutline(const Json::Value& value, const Palette& palette)
{
    // Only a pair whose second item is a number is split. Everything else goes to readColor whole
    // and gets the width 1, so "ink" and ["ink", 1] mean the same.
    const bool hasWidth = value.isArray() && value.size() == 2 && value[1].isNumeric();
    const std::optional<Color> color = readColor(hasWidth ? value[0] : value, palette);
    return color ? std::optional(Label::Outline{hasWidth ? value[1].asFloat() : 1, *color}) : std::nullopt;
}

/// 3, or [3, 0.5] when particles differ
std::optional<Spread> readSpread(const Json::Value& value, const Palette&)
{
    const std::optional<Point> both = readPair(value);
    // A single number uses x alone: 3 gives 3 and 0, whatever readPair puts into y, while [3, 0.5]
    // gives 3 and 0.5.
    return both ? std::optional(Spread{both->x, value.isArray() ? both->y : 0}) : std::nullopt;
}

std::optional<ScrollView::Direction> readDirection(const Json::Value& value, const Palette&)
{
    const std::string name = readText(value).value_or("");
    return name == "horizontal" ? std::optional(ScrollView::Direction::Horizontal)
           : name == "vertical" ? std::optional(ScrollView::Direction::Vertical)
                                : std::nullopt;
}

// Field is the member of ParticleLook to set. Each setter copies the present look, changes that
// field and hands the whole look back, so what earlier setters changed is kept.
template <auto Field, class V>
PropertyRule particleRule(std::string_view name, Reader<V> read)
{
    return rule<ParticleSystem>(name, read, [](ParticleSystem& particles, const V& value) {
        ParticleLook look = particles.look();
        look.*Field = value;
        particles.setLook(std::move(look));
    });
}

// False switches touches off. Leaving "touch" out is different: there is no setter then, and the
// layer stays as it was made.
void listen(Layer& layer, bool toTouches)
{
    toTouches ? layer.enableTouch() : layer.disableTouch();
}

void mirror(Picture& picture, const std::string& axes)
{
    picture.setMirrored(hasWord(axes, "x"), hasWord(axes, "y"));
}

// A direction without a word is centred: "top" gives Center and Top. "left" wins over "right", and
// "top" over "bottom".
void align(Label& label, const std::string& words)
{
    label.setAlignment(hasWord(words, "left")    ? AlignX::Left
                       : hasWord(words, "right") ? AlignX::Right
                                                 : AlignX::Center,
                       hasWord(words, "top")      ? AlignY::Top
                       : hasWord(words, "bottom") ? AlignY::Bottom
                                                  : AlignY::Middle);
}

// These lists must stand above kKinds, which copies them while it is initialised. Within one
// source file that goes from top to bottom, so a list further down would not be built yet.
const std::vector<PropertyRule> kLayerRules = {
    rule<Layer>("touch", flag, listen),
    rule<Layer>("swallow", flag, &Layer::setSwallowsTouches),
    rule<Layer>("keys", flag, &Layer::setKeysEnabled),
};

const std::vector<PropertyRule> kPictureRules = {
    rule<Picture>("file", text, [](Picture& node, const std::string& file) { node.showPicture(file); }),
    rule<Picture>("mirrored", text, mirror),
    rule<Picture>("blend", readBlend, &Picture::setBlend),
};

const std::vector<PropertyRule> kPanelRules = {
    rule<Panel>("file", text, [](Panel& node, const std::string& file) { node.showPicture(file); }),
    rule<Panel>("borders", readBorders, &Panel::setBorders),
    rule<Panel>("blend", readBlend, &Panel::setBlend),
};

// The parser makes setters in the order of this list, not in that of the file, so the font and its
// size come before the text.
const std::vector<PropertyRule> kLabelRules = {
    rule<Label>("font", text, &Label::setFont),
    rule<Label>("fontSize", number, &Label::setFontSize),
    rule<Label>("textColor", color, &Label::setTextColor),
    rule<Label>("outline", readOutline,
                [](Label& node, Label::Outline line) { node.setOutline(line.color, line.width); }),
    rule<Label>("align", text, align),
    rule<Label>("text", text, &Label::setString),
};

const std::vector<PropertyRule> kButtonRules = {rule<ImageButton>("enabled", flag, &ImageButton::setEnabled)};
const std::vector<PropertyRule> kMenuRules = {rule<Menu>("enabled", flag, &Menu::setEnabled)};
const std::vector<PropertyRule> kScrollRules = {
    rule<ScrollView>("direction", readDirection, &ScrollView::setDirection)};

const std::vector<PropertyRule> kParticleRules = {
    particleRule<&ParticleLook::picture>("file", text),
    particleRule<&ParticleLook::count>("count", integer),
    particleRule<&ParticleLook::rate>("rate", number),
    particleRule<&ParticleLook::duration>("duration", number),
    particleRule<&ParticleLook::life>("life", readSpread),
    particleRule<&ParticleLook::speed>("speed", readSpread),
    particleRule<&ParticleLook::angle>("angle", readSpread),
    particleRule<&ParticleLook::startX>("startX", readSpread),
    particleRule<&ParticleLook::startY>("startY", readSpread),
    particleRule<&ParticleLook::gravity>("gravity", pair),
    particleRule<&ParticleLook::startSize>("startSize", readSpread),
    particleRule<&ParticleLook::endSize>("endSize", readSpread),
    particleRule<&ParticleLook::spin>("spin", readSpread),
    particleRule<&ParticleLook::startColor>("startColor", color),
    particleRule<&ParticleLook::endColor>("endColor", color),
    particleRule<&ParticleLook::colorVariance>("colorVariance", number),
    particleRule<&ParticleLook::blend>("blend", readBlend),
    particleRule<&ParticleLook::trail>("trail", flag),
};

/// Those that stand for an area of the screen rather than for a thing on it.
template <class T>
constexpr bool kFillsParent =
    std::same_as<T, Layer> || std::same_as<T, ColorLayer> || std::same_as<T, Menu> || std::same_as<T, Scene>;

/// Those whose anchor is in their middle.
template <class T>
constexpr bool kIsCentered =
    std::derived_from<T, Drawable> || std::same_as<T, Label> || std::same_as<T, ImageButton>;

template <class T>
bool fits(const Node* node)
{
    // A button needs a menu, which only the kind of its entry gives it.
    const bool isButton = dynamic_cast<const ImageButton*>(node);
    // An ImageButton fits "button" alone: for T = Node, isButton is true but T is not ImageButton,
    // so the answer is no although the cast would work. Null fits no kind, since its cast gives
    // null.
    return isButton == std::same_as<T, ImageButton> && dynamic_cast<const T*>(node);
}

template <class T>
Kind kind(std::string_view name, std::vector<PropertyRule> rules = {},
          std::vector<std::string_view> structure = {})
{
    // The values follow the order of the members of Kind: a new member there needs its value here
    // and in "nested" below.
    return {name,
            [] { return Ref<Node>(make<T>()); },
            fits<T>,
            kFillsParent<T>,
            kIsCentered<T>,
            std::move(rules),
            std::move(structure)};
}

// The last list of a kind names what the parser handles itself; isKnown() would report those
// properties otherwise. "nested" has no create, which makes isFile() true, and no fits either, so
// ask isFile() before calling them. Its "file" names another UI file, not a picture.
const Kind kKinds[] = {
    kind<Node>("node"),
    kind<Layer>("layer", kLayerRules),
    kind<ColorLayer>("color", kLayerRules),
    kind<Picture>("picture", kPictureRules),
    kind<Panel>("panel", kPanelRules),
    kind<Label>("label", kLabelRules),
    kind<ImageButton>("button", kButtonRules, {"selector", "caption", "normal", "selected", "disabled"}),
    kind<Menu>("menu", kMenuRules),
    kind<ScrollView>("scroll", kScrollRules, {"contentSize"}),
    kind<ListCell>("cell"),
    kind<ParticleSystem>("particles", kParticleRules),
    kind<Scene>("scene"),
    {"nested", nullptr, nullptr, false, false, {}, {"file"}},
};

} // namespace

const Kind* Kind::find(std::string_view name)
{
    // The result points into the table, which lasts as long as the program. Entries keep it, and
    // the parser compares kinds by address.
    for (const Kind& kind : kKinds)
        if (kind.name == name)
            return &kind;
    return nullptr;
}

const std::vector<PropertyRule>& Kind::commonRules()
{
    // Built on the first call, so the order in which source files are initialised does not matter.
    // A name that is also in the rules of a kind would run both setters.
    static const std::vector<PropertyRule> rules = {
        rule<Node>("anchor", pair, &Node::setAnchor),
        rule<Node>("scale", pair, [](Node& node, Point scale) { node.setScale(scale.x, scale.y); }),
        rule<Node>("rotation", number, &Node::setRotation),
        rule<Node>("opacity", integer, &Node::setOpacity),
        rule<Node>("color", color, &Node::setColor),
        rule<Node>("z", integer, &Node::setZ),
        rule<Node>("tag", integer, &Node::setTag),
    };
    return rules;
}

} // namespace engine::ui
