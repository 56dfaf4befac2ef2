/*
 * Reads small JSON files written by the tests and checks the node tree, the members bound by name
 * and the log. A ClassTable passed to the read says which C++ class stands for a name in the file;
 * inner nodes are finished before the outer ones, and a class hears of it through onUILoaded().
 * The test classes note such calls in g_events, which the fixture empties for each test. A fault
 * in an entry is logged and reading goes on, while a broken file or a missing required member
 * gives null.
 */
#include "engine/UIFile.h"

#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "tests/engine/UIFileFixture.h"

namespace {

/// What the classes below have seen, in order.
std::vector<std::string> g_events;

/// Notes when somebody shows it: for the game, that opens a screen.
class Screen : public Layer
{
public:
    // Sets the flag directly, since setVisible() would already note a "hidden".
    Screen() { setVisibleFlag(false); }

    void setVisible(bool visible) override
    {
        Layer::setVisible(visible);
        g_events.push_back(visible ? "shown" : "hidden");
    }
    void onUILoaded() override
    {
        g_events.push_back("loaded " + name());
        on("ok", [this] { pressed = -2; });
        on("ok", [this] { pressed = -1; });
        // The number in the name is handed over: tab2 calls this with 2, while plain tab finds no
        // answer.
        on("tab{n}", [this](int number) { pressed = number; });
    }

    Named<Layer> title{this, "title", kOptional};
    // Counts from 1, so items[0] is item1 and items[2] is item3.
    Numbered<Node, 3> items{this, "item{n}", 1, kOptional};
    int pressed = 0;
};

class OtherScreen : public Layer
{
};

class Demanding : public Layer
{
public:
    // Uses title without a check, which holds only because the hook does not run when a required
    // member is missing.
    void onUILoaded() override { g_events.push_back("relied on " + title->name()); }
    Named<Node> title{this, "title"};
    // Counts from 0 and is not optional, so both price0_icon and price1_icon must be there.
    Numbered<Node, 2> prices{this, "price{n}_icon", 0};
};

template <class T>
Ref<T> readAs(const std::string& file, const ClassTable& classes)
{
    // Null if the read failed or gave another class. The temporary Ref lives until the returned
    // one holds the node.
    return dynamic_cast<T*>(UIFile::read(file, classes).get());
}

/// Reads another file while its own is still being read, as lists do for their rows.
class Reader : public Layer
{
public:
    void onUILoaded() override
    {
        // Drops what is remembered while the outer file is still being read, which must not
        // disturb that read.
        UIFile::forgetAll();
        row = readAs<Screen>("row", ClassTable().add<Screen>("Screen"));
        addChild(row);
        g_events.push_back("list loaded");
    }
    Ref<Screen> row;
};

class UIFileTest : public UIFileFixture
{
protected:
    UIFileTest() { g_events.clear(); }
};

TEST_F(UIFileTest, TheSameNameIsAnotherClassInAnotherRead)
{
    put("shop", R"({"kind": "layer", "class": "Shop"})");
    EXPECT_TRUE(readAs<Screen>("shop", ClassTable().add<Screen>("Shop")));
    EXPECT_TRUE(readAs<OtherScreen>("shop.json", ClassTable().add<OtherScreen>("Shop")));
    EXPECT_FALSE(readAs<Screen>("shop", ClassTable().add<OtherScreen>("Shop")));
    EXPECT_EQ(linesWith(""), 0);
    EXPECT_TRUE(UIFile::read("shop")) << "an unknown class is read as its plain kind";
    EXPECT_EQ(linesWith("shop, line 1: unknown class \"Shop\""), 1);
}

TEST_F(UIFileTest, LoadedHooksReadFurtherFiles)
{
    put("row",
        R"({"kind": "layer", "class": "Screen", "name": "row", "children": [{"kind": "layer", "name": "title"}]})");
    put("list", R"({"kind": "layer", "class": "Screen", "name": "list", "children": [
        {"kind": "layer", "class": "Reader", "name": "item1"},
        {"kind": "layer", "name": "title"}]})");
    const auto list = readAs<Screen>("list", ClassTable().add<Screen>("Screen").add<Reader>("Reader"));
    ASSERT_TRUE(list);
    // A hook runs when its own tree is complete: row finishes inside the hook of Reader, then
    // Reader, and list last.
    EXPECT_EQ(g_events, (std::vector<std::string>{"loaded row", "list loaded", "loaded list"}));
    EXPECT_TRUE(list->title);
    EXPECT_TRUE(dynamic_cast<Reader*>(list->items[0])->row->title);
}

TEST_F(UIFileTest, MembersThatDoNotFitAreLoggedAndReadingGoesOn)
{
    const Ref<Node> root = read(R"({"kind": "layer", "class": "Screen", "children": [
        {"kind": "layer", "name": "title"},
        {"kind": "node", "name": "item2"},
        {"kind": "node", "name": "item4"},
        {"kind": "node",
         "name": "title"},
        {"kind": "layer", "name": "item2"}]})",
                                ClassTable().add<Screen>("Screen"));
    auto* screen = dynamic_cast<Screen*>(root.get());
    ASSERT_TRUE(screen);
    EXPECT_EQ(screen->title, root->children()[0]) << "a node is no layer";
    EXPECT_EQ(screen->items[1], root->children()[4]) << "the second one counts";
    EXPECT_FALSE(screen->items[0]);
    EXPECT_EQ(linesWith("test, line 5: \"title\""), 1);
    EXPECT_EQ(linesWith("test, line 7: \"item2\" is there twice"), 1);
    // item4 is beyond the three items and is passed over silently, so it adds no third line.
    EXPECT_EQ(linesWith(""), 2);
}

TEST_F(UIFileTest, AClassThatLacksAMemberNeverRuns)
{
    const std::string title = R"({"name": "title"})";
    const std::string prices = R"({"name": "price{n}_icon", "repeat": {"count": 2, "from": 0}})";
    // The repeat makes price0_icon and price1_icon. The second case has a price1 without "_icon".
    // In the third the names go to the Screen around it, because Demanding is not marked as a
    // part.
    const std::pair<std::string, const char*> cases[] = {
        {R"("part": true, "children": [)" + prices + "]", "lacks \"title\""},
        {R"("part": true, "children": [{"name": "price0_icon"}, {"name": "price1"}, )" + title + "]",
         "lacks \"price1_icon\""},
        {R"("children": [)" + title + "," + prices + "]", "lacks \"title\"; is it a \"part\"?"},
    };
    const auto readWith = [&](const std::string& inner) {
        return read(R"({"kind": "layer", "class": "Screen", "children": [{"class": "Demanding", )" + inner +
                        "}]}",
                    ClassTable().add<Screen>("Screen").add<Demanding>("Demanding"));
    };
    for (const auto& [inner, fault] : cases) {
        Log::clear();
        EXPECT_FALSE(readWith(inner)) << fault;
        EXPECT_EQ(linesWith(fault), 1) << fault;
        EXPECT_TRUE(g_events.empty()) << fault;
    }
    EXPECT_TRUE(readWith(R"("part": true, "children": [)" + title + "," + prices + "]"));
    EXPECT_EQ(g_events, (std::vector<std::string>{"relied on title", "loaded "}));
}

TEST_F(UIFileTest, TextsAreFoundByTheirKeyAtEachRead)
{
    static std::string word;
    put("test", R"({"kind": "label", "text": "@EXPAND"})");
    const auto shown = [] {
        // The key arrives without its @. The function returns a reference, so word is static and
        // outlives the call.
        const auto textOf = [](std::string_view key) -> const std::string& {
            EXPECT_EQ(key, "EXPAND");
            return word;
        };
        // The lambda returns a string by value, so the caller has its own before the label goes
        // with the temporary Ref.
        return dynamic_cast<Label&>(*UIFile::read("test", UIFile::Reading{.textOf = textOf})).text();
    };
    word = "Expand";
    EXPECT_EQ(shown(), "Expand");
    word = "";
    EXPECT_EQ(shown(), "EXPAND") << "better than nothing";
}

TEST_F(UIFileTest, ReadingShowsNoScreen)
{
    const Ref<Node> root = read(R"({"kind": "layer", "class": "Screen", "children": [
        {"kind": "layer", "class": "Screen", "visible": true, "name": "open"},
        {"kind": "layer", "class": "Screen", "visible": false}],
        "sequences": {"a": {"open.visible": false}}})",
                                ClassTable().add<Screen>("Screen"));
    EXPECT_FALSE(root->isVisible()) << "what the file leaves out stays as the class made it";
    // Sequence "a" would hide it, but reading runs no sequence. The file's visibility is also
    // applied without setVisible(), so neither "shown" nor "hidden" is noted.
    EXPECT_TRUE(root->children()[0]->isVisible());
    EXPECT_EQ(g_events, (std::vector<std::string>{"loaded open", "loaded ", "loaded "}));
}

TEST_F(UIFileTest, PlacesAndSizesFollowTheParent)
{
    struct Case
    {
        const char* properties;
        Rect inParent;
    };
    // The parent is 200 x 100.
    const Case cases[] = {
        {R"("size": [20, 10], "position": [50, "50%"])", {50, 50, 20, 10}},
        {R"("size": [20, 10], "position": ["100%-20", "50%+5"], "anchor": 1)", {160, 45, 20, 10}},
        {R"("size": ["50%", "100%-20"], "position": "center")", {50, 10, 100, 80}},
        {R"("size": [20, 10], "position": ["left 4", "top 3"], "anchor": [1, 0.5])", {4, 87, 20, 10}},
        {R"("size": [20, 10], "position": ["right", "bottom -3"], "anchor": 0.5)", {180, -3, 20, 10}},
        {R"("size": [20, 10], "position": ["center+10", "center-5"], "scale": [-2, 0.5])", {90, 42.5, 40, 5}},
    };
    // With anchor 1 the point (180, 55) is the top right corner of the box: 180 - 20 = 160 and 55
    // - 10 = 45. Words such as left, top and center place the box itself whatever its anchor: "top
    // 3" gives 100 - 3 - 10 = 87. A scale counts by its amount, not its sign: -2 makes the box 40
    // wide, so "center+10" starts at 110 - 20 = 90.
    for (const Case& c : cases) {
        const Ref<Node> root =
            read(std::string(R"({"size": [200, 100], "children": [{)") + c.properties + "}]}");
        const Rect box = root->children()[0]->boundingBox();
        EXPECT_EQ(box, c.inParent) << c.properties << ": " << box.minX() << " " << box.minY() << " "
                                   << box.size.width << " " << box.size.height;
    }
    EXPECT_EQ(linesWith(""), 0);
    EXPECT_EQ(read(R"({"kind": "layer"})")->size(), (Size{500, 300})) << "a screen fills the design area";
}

TEST_F(UIFileTest, StylesGiveWhatTheEntryLeavesOut)
{
    put("theme", R"({"colors": {"ink": "#5a3a22"}, "styles": {
        "box": {"kind": "layer", "size": 40, "color": "ink", "custom": {"a": 1},
                "children": [{"name": "shadow", "size": 5}, {"name": "shine", "size": 5}]},
        "big-box": {"style": "box", "size": 80, "sequences": {"pop": {"shadow.scale": 2}}}}})");
    // Values go from box to big-box to the entry, and the last one wins: size 40 becomes 80, ink
    // becomes #11223344. The entry's shine merges into the style's child of that name, so there
    // are three children, not four.
    const Ref<Node> box = read(R"({"style": "big-box", "color": "#11223344",
        "children": [{"name": "text", "style": "box"}, {"name": "shine", "tag": 7}], "sequences": {"pop": {"text.scale": 3}}})");
    EXPECT_TRUE(dynamic_cast<Layer*>(box.get()));
    EXPECT_EQ(box->size(), (Size{80, 80}));
    EXPECT_EQ(box->color(), (Color{0x11, 0x22, 0x33, 0x44}));
    ASSERT_EQ(box->children().size(), 3u);
    EXPECT_EQ(box->children()[0]->name(), "shadow") << "the style's own children lie behind";
    EXPECT_EQ(box->children()[1]->tag(), 7) << "a child of the style, changed by its name";
    EXPECT_EQ(box->children()[1]->size(), (Size{5, 5}));
    EXPECT_EQ(box->children()[2]->color(), (Color{0x5a, 0x3a, 0x22}));
    // Both halves of "pop" run: the style's part scales shadow, the entry's part scales text.
    Player::of(box)->run("pop");
    EXPECT_EQ(box->children()[0]->scale(), 2);
    EXPECT_EQ(box->children()[2]->scale(), 3);
}

TEST_F(UIFileTest, NamesInsideAPartBelongToIt)
{
    put("mark",
        R"({"kind": "layer", "class": "Screen", "name": "own", "size": 10, "children": [{"kind": "layer", "name": "title"}]})");
    const Ref<Node> root = read(R"({"kind": "layer", "class": "Screen", "children": [
        {"kind": "layer", "class": "Screen", "part": true, "name": "item1", "children": [{"name": "item3"}]},
        {"kind": "nested", "file": "mark", "name": "item2", "size": 30, "position": ["right", "top"], "z": 3, "tag": 0,
         "children": [{"name": "item3"}]}]})",
                                ClassTable().add<Screen>("Screen"));
    auto* screen = dynamic_cast<Screen*>(root.get());
    ASSERT_TRUE(screen);
    EXPECT_FALSE(screen->title);
    // Both item3 entries stand in the outer file. The one inside the part belongs to the part, but
    // the one given to the nested entry belongs to the outer Screen, although its parent is the
    // nested node.
    EXPECT_EQ(screen->items[2]->parent(), screen->items[1]);
    EXPECT_EQ(dynamic_cast<Screen&>(*screen->items[0]).items[2]->parent(), screen->items[0]);

    auto* mark = dynamic_cast<Screen*>(screen->items[1]);
    ASSERT_TRUE(mark);
    EXPECT_FALSE(mark->items[2]);
    // The outer entry's name and size win over those in the file mark: 30 x 30 at the top right of
    // 500 x 300 starts at 470, 270.
    EXPECT_EQ(mark->boundingBox(), (Rect{470, 270, 30, 30}));
    EXPECT_EQ(mark->title->size(), (Size{30, 30}))
        << "its inside follows the size that the outer file gave it";
    EXPECT_EQ(root->childByTag(0), mark);
    EXPECT_EQ(mark->z(), 3);
    for (Node* part : {root.get(), screen->items[0], screen->items[1]})
        EXPECT_TRUE(Player::of(part));
}

TEST_F(UIFileTest, ButtonsFindTheirHandlerAndAMenu)
{
    const Ref<Node> root = read(R"({"kind": "layer", "class": "Screen", "children": [
        {"kind": "button", "name": "ok", "selector": "ok", "size": [60, 20], "position": [100, 100],
         "normal": {"kind": "node", "children": [{"name": "caption", "position": "center"}]}},
        {"kind": "button", "name": "tab2", "selector": "tab2"},
        {"kind": "node", "name": "between"},
        {"kind": "menu", "children": [{"kind": "button", "name": "tab", "selector": "tab"}]}]})",
                                ClassTable().add<Screen>("Screen"));
    auto& screen = dynamic_cast<Screen&>(*root);
    const auto press = [&](const char* name) {
        dynamic_cast<ImageButton&>(*named(root, name)).activate();
        // Resets pressed, so a press without a handler shows as 0 and not as the number before it.
        return std::exchange(screen.pressed, 0);
    };
    EXPECT_EQ(press("ok"), -1) << "the later answer";
    EXPECT_EQ(press("tab2"), 2);
    EXPECT_EQ(press("tab"), 0);
    EXPECT_EQ(linesWith("Screen does not answer \"tab\""), 1);

    // ok and tab2 are neighbours and get one menu made for them; between and the menu written in
    // the file are the other two children.
    ASSERT_EQ(root->children().size(), 3u);
    EXPECT_TRUE(dynamic_cast<Menu*>(root->children()[0].get()));
    EXPECT_EQ(root->children()[0]->children().size(), 2u) << "neighbours share a menu";
    // A button's position is its middle: 100 - 60 / 2 = 70 and 100 - 20 / 2 = 90.
    EXPECT_EQ(named(root, "ok")->boundingBox(), (Rect{70, 90, 60, 20}));
    EXPECT_EQ(named(root, "caption")->toWorld({}), (Point{100, 100}));
}

TEST_F(UIFileTest, RepeatedEntriesCountUpAndStepOn)
{
    const Ref<Node> root = read(R"({"kind": "layer", "class": "Screen", "children": [
        {"name": "item{n}", "position": [10, "top 5"], "size": 2, "children": [{"name": "in{n}"}],
         "repeat": {"count": 3, "columns": 2, "step": [30, -20]}}]})",
                                ClassTable().add<Screen>("Screen"));
    const auto& items = dynamic_cast<Screen&>(*root).items;
    // "top 5" with height 2 gives 300 - 5 - 2 = 293. The second entry is one step to the right at
    // 10 + 30; with two columns the third begins a new row at 293 - 20 = 273.
    EXPECT_EQ(items[0]->position(), (Point{10, 293}));
    EXPECT_EQ(items[1]->position(), (Point{40, 293}));
    EXPECT_EQ(items[2]->position(), (Point{10, 273}));
    EXPECT_TRUE(named(items[2], "in3"));
}

TEST_F(UIFileTest, CustomPropertiesReachTheClassByTheirType)
{
    struct Loader : NodeLoader
    {
        Ref<Node> create() const override { return make<Node>(); }
        void setInteger(Node*, const std::string& name, int value) const override
        {
            g_events.push_back(name + std::to_string(value));
        }
        void setText(Node*, const std::string& name, const std::string& value) const override
        {
            g_events.push_back(name + value);
        }
        void setOther(Node*, const std::string& name, const Json::Value& value) const override
        {
            g_events.push_back(name + std::to_string(value.size()));
        }
    };
    // A whole number and a text have setters of their own, and the list goes to setOther(). The
    // empty text is still handed over.
    read(R"({"class": "A", "custom": {"count": 7, "list": [1, 2], "sound": ""}})",
         ClassTable().add<Loader>("A"));
    EXPECT_EQ(g_events, (std::vector<std::string>{"count7", "list2", "sound"}));
}

TEST_F(UIFileTest, EachFaultIsLoggedWithItsLine)
{
    // The first sequence fails for want of "part"; those after it set it, so that only their own
    // fault is left. "top 3" fails because it stands in the place of x.
    const char* const faults[] = {
        R"("kind": "sprite")",
        R"("postion": 3)",
        R"("position": ["top 3", 0])",
        R"("size": "left 3")",
        R"("position": "50%+")",
        R"("opacity": "half")",
        R"("color": "#12")",
        R"("color": "mauve")",
        R"("style": "absent")",
        R"("kind": "nested", "file": "absent")",
        R"("kind": "picture", "file": "absent.png")",
        R"("children": [7])",
        R"("repeat": {"count": 99999999999})",
        R"("sequences": {"a": {"self.scale": 1}})",
        R"("part": true, "sequences": {"a": {"absent.scale": 1}})",
        R"("part": true, "sequences": {"a": {"self.text": 1}})",
        R"("part": true, "sequences": {"a": {"self.scale": [[0, 1], [1, 2, "slowly"]]}})",
        R"("part": true, "sequences": {"a": {"next": "absent"}})",
        R"("part": true, "sequences": {"a": {"self.offset": 1, "self.position": 1}})",
    };
    for (const std::string fault : faults) {
        Log::clear();
        // The fault stands alone on the second line and a good entry follows, which shows both
        // that the log names the right place and that reading goes on.
        const Ref<Node> root = read("{\"children\": [\n{" + fault + "},\n{\"name\": \"after\"}]}");
        ASSERT_TRUE(root) << fault;
        EXPECT_TRUE(named(root, "after")) << fault;
        EXPECT_EQ(linesWith("test, line 2: "), 1) << fault;
        EXPECT_EQ(linesWith(""), 1) << fault << ": " << Log::lines().back();
    }
}

TEST_F(UIFileTest, BrokenFilesGiveNull)
{
    // The last file consists of nothing but itself and gives null. Further down the same reference
    // is only a child, so it costs a log line each time but the root survives.
    for (const char* json :
         {"", "{", "[]", "{\"children\": [}", "{\"kind\": \"nested\", \"file\": \"test\"}"}) {
        Log::clear();
        EXPECT_FALSE(read(json)) << json;
        EXPECT_EQ(linesWith("test"), 1) << json;
    }
    Log::clear();
    EXPECT_FALSE(UIFile::read("absent"));
    EXPECT_EQ(linesWith("absent"), 1);

    Log::clear();
    const std::string itself = R"({"kind": "nested", "file": "test"})";
    EXPECT_TRUE(read(R"({"children": [)" + itself + ", " + itself + "]}")) << "a file within itself ends";
    EXPECT_EQ(linesWith("itself"), 2);
}

} // namespace
