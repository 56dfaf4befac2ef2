/*
 * Turns the JSON of a UI file into a tree of Entry and caches it by path. For each node, Parser
 * merges in the styles of the theme, picks the kind, enters the name in the current part, makes
 * setters from the properties and goes on to looks, caption and children. The current part and
 * line are members that are swapped on the way down and put back on the way up. A wrong value is
 * logged with its line and reading goes on; broken JSON or an unfit root costs the whole file. The
 * theme is read at its first use and shares the cache.
 */
#include "engine/Faults.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/SequenceReader.h"
#include "engine/UIFileData.h"

#include <algorithm>
#include <set>
#include <unordered_map>

namespace engine::ui {
namespace {

const std::string kEnding = ".json";
const std::string kThemeFile = "theme";
const std::string kNumberMark = "{n}";
constexpr char kTextKeyMark = '@';
constexpr Length kMiddle{0.5f, 0, Length::Of::Middle};
constexpr int kMostStyles = 10; // one built on the other; more is a circle
constexpr int kMostRepeated = 1000;

/// What every kind of entry may have besides the properties of its node.
const std::set<std::string_view> kStructure = {"kind",   "style",  "name",     "class",
                                               "part",   "size",   "position", "visible",
                                               "custom", "repeat", "children", "sequences"};

struct Theme
{
    Palette palette;
    Json::Value styles;
};

struct Cache
{
    // A broken file is kept as null, so it is not parsed and logged again until forgetFiles().
    std::unordered_map<std::string, std::shared_ptr<const FileData>> files; // by path
    std::shared_ptr<const Theme> theme;
};

Cache& cache()
{
    static Cache cache;
    return cache;
}

/// Values of the theme lie in another file: their entries stand on the line that uses them.
void forgetLines(Json::Value& json)
{
    // Offset 0 tells lineOf() to use the line of the node being parsed. An offset into the theme
    // would be counted in the text of the wrong file.
    json.setOffsetStart(0);
    for (Json::Value& value : json)
        forgetLines(value);
}

// A failed read gives an empty theme, not null. theme() keeps that too, so the fault is reported
// once and UI files are read without colours and styles.
std::shared_ptr<const Theme> readTheme()
{
    auto theme = std::make_shared<Theme>();
    const std::string path = findFile(kThemeFile);
    Json::Value json;
    std::string fault = "not found";
    if (path.empty() || !json::parseRelaxed(Files::read(path), json, &fault)) {
        Faults::report("UI theme: " + fault);
        return theme;
    }
    const Json::Value& colors = json::member(json, "colors");
    for (auto color = colors.begin(); color != colors.end(); ++color) {
        // The palette passed here is empty, so one colour of the theme cannot refer to another by
        // name.
        if (const std::optional<Color> value = readColor(*color, {}))
            theme->palette[color.name()] = *value;
        else
            Faults::report("UI theme: wrong colour \"" + color.name() + "\"");
    }
    theme->styles = json::member(json, "styles");
    forgetLines(theme->styles);
    return theme;
}

// The reference holds until forgetFiles() drops the theme.
const Theme& theme()
{
    if (!cache().theme)
        cache().theme = readTheme();
    return *cache().theme;
}

void mergeOver(Json::Value& base, const Json::Value& entry);

/// A child with the name of one that is there already changes that one.
void mergeChildren(Json::Value& children, const Json::Value& added)
{
    // Children without a name are appended. A match keeps its place: [a, b] with [b, c] added
    // gives a, the changed b, then c.
    for (const Json::Value& child : added) {
        const std::string name = json::text(child, "name");
        const auto same = std::find_if(children.begin(), children.end(), [&](const Json::Value& other) {
            return !name.empty() && json::text(other, "name") == name;
        });
        if (same == children.end())
            children.append(child);
        else
            mergeOver(*same, child);
    }
}

/// What the entry says wins.
void mergeOver(Json::Value& base, const Json::Value& entry)
{
    for (auto member = entry.begin(); member != entry.end(); ++member) {
        // Creates the member as null if the base lacks it, and the last branch then fills it.
        // Objects merge member by member, "children" by name, and other arrays are replaced whole.
        // A null in the entry also replaces the style's value; parseProperties() then skips that
        // property.
        Json::Value& place = base[member.name()];
        if (member.name() == "children" && place.isArray() && member->isArray())
            mergeChildren(place, *member);
        else if (place.isObject() && member->isObject())
            mergeOver(place, *member);
        else
            place = *member;
    }
    // Faults in the merged node are then logged at the entry, not at its style.
    base.setOffsetStart(entry.getOffsetStart());
}

void fillInNumber(Json::Value& json, const std::string& number)
{
    for (Json::Value& value : json)
        fillInNumber(value, number);
    if (!json.isString())
        return;
    std::string text = json.asString();
    // Each search starts from the front and ends because the number holds no mark: "a{n}b{n}" with
    // 3 becomes "a3b3".
    for (std::size_t mark = text.find(kNumberMark); mark != std::string::npos; mark = text.find(kNumberMark))
        text.replace(mark, kNumberMark.size(), number);
    Json::Value filled(text);
    // Swaps the value but leaves the source offset in place, which lineOf() needs.
    json.swapPayload(filled);
}

/// A label grows away from the edges that it was placed by.
void keepEdges(Json::Value& label, const Place& place)
{
    // Near edge in x and far edge in y give the anchor [0, 1] and the alignment "left". An anchor
    // or alignment from the entry or its style is kept.
    const auto anchor = [](Length::Of of) {
        return of == Length::Of::NearEdge ? 0 : of == Length::Of::FarEdge ? 1 : 0.5;
    };
    if (!label.isMember("anchor")) {
        label["anchor"].append(anchor(place.x.of));
        label["anchor"].append(anchor(place.y.of));
    }
    if (!label.isMember("align") && place.x.of == Length::Of::NearEdge)
        label["align"] = "left";
    if (!label.isMember("align") && place.x.of == Length::Of::FarEdge)
        label["align"] = "right";
}

// A property that the parser reads by itself must be in kStructure or in the structure of its
// kind, or it is logged as unknown.
bool isKnown(const Kind& kind, std::string_view property)
{
    const auto isRule = [&](const PropertyRule& rule) { return rule.name == property; };
    return kStructure.contains(property) || std::ranges::count(kind.structure, property) > 0 ||
           std::ranges::any_of(kind.rules, isRule) || std::ranges::any_of(Kind::commonRules(), isRule);
}

// Good for one file. The text is kept because lines are counted in it when a fault is logged.
class Parser
{
public:
    Parser(std::string file, std::string text) : m_file(std::move(file)), m_text(std::move(text)) {}

    std::unique_ptr<Entry> parse()
    {
        Json::Value json;
        std::string fault;
        if (!json::parseRelaxed(m_text, json, &fault))
            Faults::report("Broken UI file " + m_file + ": " + fault);
        else if (!json.isObject() || json::text(json, "kind") == "nested")
            Faults::report("Broken UI file " + m_file + ": the root must be a node");
        else
            return parseEntry(json);
        return nullptr;
    }

private:
    std::unique_ptr<Entry> parseEntry(const Json::Value& plain)
    {
        // log() uses the line of the innermost node. lineOf() runs before the swap, so a node
        // without an offset takes the line of the node around it.
        const int outerLine = std::exchange(m_line, lineOf(plain));
        // A copy, since parseContent() changes it. What is not an object stays empty here and is
        // read as a plain "node", so the result is not null.
        Json::Value json(Json::objectValue);
        if (plain.isObject())
            json = styled(plain);
        else
            log("a node must be an object");
        auto entry = std::make_unique<Entry>();
        entry->line = m_line;
        entry->kind = kindOf(json);
        entry->name = json::text(json, "name");
        // Comes before parsePart(): the root of a part is named in the part around it, its insides
        // in its own. The file's root has no part around it and keeps -1. The stored pointer stays
        // valid when the unique_ptr is moved.
        if (m_part && !entry->name.empty()) {
            entry->nameNumber = static_cast<int>(m_part->named.size());
            m_part->named.push_back(entry.get());
        }
        // No current part means that this is the root of the file, which is a part even without
        // the mark.
        if (!m_part || (json::flag(json, "part") && !entry->kind->isFile()))
            parsePart(*entry, json);
        else
            parseContent(*entry, json);
        if (!entry->part && json.isMember("sequences"))
            log("sequences belong to the root or to a \"part\"");
        m_line = outerLine;
        return entry;
    }

    const Kind* kindOf(const Json::Value& json) const
    {
        const std::string name = json::text(json, "kind");
        const Kind* const kind = Kind::find(name.empty() ? "node" : name);
        if (!kind)
            log("unknown kind \"" + name + "\"");
        return kind ? kind : Kind::find("node");
    }

    /// The names inside belong to this entry.
    void parsePart(Entry& entry, Json::Value& json)
    {
        entry.part = std::make_unique<PartData>();
        PartData* const outer = std::exchange(m_part, entry.part.get());
        parseContent(entry, json);
        // Collected after the content, which fills the list. An index here equals the nameNumber
        // of the entry.
        std::vector<std::string> names;
        for (const Entry* named : m_part->named)
            names.push_back(named->name);
        m_part->sequences = readSequences(json::member(json, "sequences"), names, theme().palette,
                                          [this](const Json::Value& where, const std::string& fault) {
                                              logFault(m_file, lineOf(where), fault);
                                          });
        m_part = outer;
    }

    void parseContent(Entry& entry, Json::Value& json)
    {
        entry.className = json::text(json, "class");
        entry.file = json::text(json, "file");
        entry.selector = json::text(json, "selector");
        take(json, "visible", readFlag, entry.visible);
        take(json, "size", readExtent, entry.size);
        take(json, "contentSize", readExtent, entry.contentSize);
        // Also applies after a wrong value, which take() leaves empty.
        if (entry.kind == Kind::find("scroll") && !entry.contentSize)
            entry.contentSize = Extent{{1}, {1}};
        take(json, "position", readPlace, entry.position);
        const Json::Value& custom = json::member(json, "custom");
        for (auto value = custom.begin(); value != custom.end(); ++value)
            entry.custom.emplace_back(value.name(), *value);

        // Must come before parseProperties(), which makes setters from what is added here. Only a
        // written position counts, as parseChild() fills in the default later.
        if (entry.position && entry.kind == Kind::find("label"))
            keepEdges(json, *entry.position);
        // "@title" gives the key "title"; "@" alone is ordinary text.
        if (const std::string text = json::text(json, "text"); text.size() > 1 && text[0] == kTextKeyMark)
            entry.textKey = text.substr(1);
        if (!entry.file.empty() &&
            (entry.kind->isFile() ? findFile(entry.file) : Files::find(entry.file)).empty()) {
            log("no file \"" + entry.file + "\"");
            // Without the member, no setter is made for the lost picture. The name stays in
            // entry.file.
            json.removeMember("file");
        }
        parseProperties(entry, json);
        entry.normal = parseLook(json::member(json, "normal"));
        entry.selected = parseLook(json::member(json, "selected"));
        entry.disabled = parseLook(json::member(json, "disabled"));
        if (json.isMember("caption"))
            entry.children.push_back(parseCaption(json["caption"]));
        parseChildren(entry, json::member(json, "children"));
    }

    template <class V>
    void take(const Json::Value& json, const char* name, std::optional<V> (*read)(const Json::Value&),
              std::optional<V>& place)
    {
        if (!json.isMember(name))
            return;
        // A wrong value leaves the place empty; a property that is absent does not touch it.
        place = read(json[name]);
        if (!place)
            log("wrong value for \"" + std::string(name) + "\"");
    }

    void parseProperties(Entry& entry, const Json::Value& json)
    {
        // Setters line up in the order of the rules, those of the kind first. A null counts as
        // absent.
        for (const auto* rules : {&entry.kind->rules, &Kind::commonRules()}) {
            for (const PropertyRule& rule : *rules) {
                const Json::Value& value = json::member(json, rule.name);
                if (value.isNull())
                    continue;
                if (Setter setter = rule.read(value, theme().palette))
                    entry.setters.push_back(std::move(setter));
                else
                    log("wrong value for \"" + std::string(rule.name) + "\"");
            }
        }
        for (const std::string& name : json.getMemberNames())
            if (!isKnown(*entry.kind, name))
                log("unknown property \"" + name + "\"");
    }

    /// A node, or only the name of its picture.
    std::unique_ptr<Entry> parseLook(const Json::Value& json)
    {
        // "ok" becomes a picture with the file "ok". That node has no offset and so logs at the
        // line of its button.
        if (!json.isString())
            return json.isNull() ? nullptr : parseEntry(json);
        Json::Value picture;
        picture["kind"] = "picture";
        picture["file"] = json;
        return parseEntry(picture);
    }

    /// A label, or only its text.
    std::unique_ptr<Entry> parseCaption(const Json::Value& json)
    {
        Json::Value label;
        // Only a default, which an object can override. The kind has to come from the style or the
        // object too; without one it is a "node".
        label["style"] = "caption";
        if (json.isObject())
            mergeOver(label, json);
        else
            label["text"] = json;
        return parseChild(label);
    }

    void parseChildren(Entry& entry, const Json::Value& children)
    {
        // Neighbouring buttons share one menu, also across repetitions. Any other child ends the
        // group, which keeps the order of the file: button, button, picture, button gives a menu
        // of two, the picture and a menu of one.
        Entry* menu = nullptr; // of buttons that have none
        for (const Json::Value& child : children) {
            for (std::unique_ptr<Entry>& parsed : parseRepeated(child)) {
                if (parsed->kind != Kind::find("button") || entry.kind == Kind::find("menu")) {
                    menu = nullptr;
                    entry.children.push_back(std::move(parsed));
                    continue;
                }
                if (!menu) {
                    menu = entry.children.emplace_back(std::make_unique<Entry>()).get();
                    menu->kind = Kind::find("menu");
                    menu->line = parsed->line;
                }
                menu->children.push_back(std::move(parsed));
            }
        }
    }

    std::vector<std::unique_ptr<Entry>> parseRepeated(const Json::Value& child)
    {
        std::vector<std::unique_ptr<Entry>> entries;
        const Json::Value& repeat = json::member(child, "repeat");
        if (!repeat.isObject()) {
            entries.push_back(parseChild(child));
            return entries;
        }
        const std::int64_t count = json::integer(repeat, "count");
        // 1000 is still allowed. More gives no entries at all, and so does a count of 0 or less.
        if (count > kMostRepeated) {
            logFault(m_file, lineOf(child), "too many repetitions");
            return entries;
        }
        const auto columns = static_cast<int>(json::integer(repeat, "columns"));
        const int first = repeat.isMember("from") ? static_cast<int>(json::integer(repeat, "from")) : 1;
        const Point step = readPair(json::member(repeat, "step")).value_or(Point{});
        for (int i = 0; i < count; ++i) {
            // Numbers go in before parseEntry() merges styles: "style" itself may hold the mark,
            // but marks inside a style stay. In a repeat within a repeat, the outer number fills
            // the marks first.
            Json::Value numbered = child;
            fillInNumber(numbered, std::to_string(first + i));
            // parseChild() has set a position in every case. With 3 columns, i = 4 is column 1,
            // row 1: one step in x and one in y. Without columns both grow with i, which gives a
            // slanted row.
            Place& place = *entries.emplace_back(parseChild(numbered))->position;
            place.x.points += step.x * static_cast<float>(columns > 0 ? i % columns : i);
            place.y.points += step.y * static_cast<float>(columns > 0 ? i / columns : i);
        }
        return entries;
    }

    std::unique_ptr<Entry> parseChild(const Json::Value& json)
    {
        std::unique_ptr<Entry> entry = parseEntry(json);
        // The root and the looks of a button do not come through here, so their position may stay
        // empty.
        if (!entry->position)
            entry->position = entry->kind->isCentered ? Place{kMiddle, kMiddle} : Place();
        return entry;
    }

    Json::Value styled(const Json::Value& entry, int depth = 0) const
    {
        const std::string name = json::text(entry, "style");
        if (name.empty())
            return entry;
        const Json::Value& style = json::member(theme().styles, name);
        // The entry is at depth 0, so ten styles can build on one another. At the limit the last
        // one is used without its own style, which ends a circle.
        if (!style.isObject() || depth == kMostStyles) {
            log("no style \"" + name + "\"");
            return entry;
        }
        Json::Value merged = styled(style, depth + 1);
        mergeOver(merged, entry);
        return merged;
    }

    int lineOf(const Json::Value& json) const
    {
        const std::ptrdiff_t offset = json.getOffsetStart();
        return offset == 0 ? m_line
                           : 1 + static_cast<int>(std::count(m_text.begin(), m_text.begin() + offset, '\n'));
    }

    void log(const std::string& fault) const { logFault(m_file, m_line, fault); }

    const std::string m_file;
    const std::string m_text;
    PartData* m_part = nullptr;
    int m_line = 1;
};

} // namespace

std::string findFile(const std::string& name)
{
    // "shop" and "shop.json" find the same file, and share one place in the cache, as that goes by
    // path.
    return Files::find(name.ends_with(kEnding) ? name : name + kEnding);
}

std::shared_ptr<const FileData> loadFile(const std::string& name)
{
    const std::string path = findFile(name);
    if (path.empty())
        return nullptr;
    const auto known = cache().files.find(path);
    if (known != cache().files.end())
        return known->second;
    std::shared_ptr<FileData> file;
    if (std::unique_ptr<Entry> root = Parser(name, Files::read(path)).parse()) {
        file = std::make_shared<FileData>();
        file->name = name;
        file->root = std::move(root);
    }
    return cache().files[path] = file;
}

void forgetFiles()
{
    // Drops the theme as well, since parsed setters hold its colours. Whoever still holds a
    // FileData keeps it alive.
    cache() = {};
}

void logFault(const std::string& file, int line, const std::string& fault)
{
    Faults::report("UI file " + file + ", line " + std::to_string(line) + ": " + fault);
}

} // namespace engine::ui
