#include "engine/UIFile.h"

#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Log.h"
#include "engine/Menu.h"
#include "engine/UIFileData.h"
#include "engine/View.h"

#include <algorithm>
#include <charconv>

namespace engine {
namespace {

/// The entry whose node is being offered to its screen, for faults that only the screen can see.
struct Offer
{
    const std::string* file = nullptr;
    int line = 0;
};
Offer g_offer;

void setExtent(Node& node, Size size)
{
    if (auto* label = dynamic_cast<Label*>(&node))
        label->setDimensions(size);
    else
        node.setSize(size);
}

void setCustom(const NodeLoader& loader, Node* node, const std::string& name, const Json::Value& value)
{
    if (value.isInt())
        loader.setInteger(node, name, value.asInt());
    else if (value.isString())
        loader.setText(node, name, value.asString());
    else
        loader.setOther(node, name, value);
}

} // namespace

/// One read: builds the nodes of a file and of the files nested in it.
class UIFileBuilder
{
public:
    UIFileBuilder(const ClassTable& classes, UIFile::Bind bind) : m_classes(classes), m_bind(bind) {}

    Ref<Node> build(const ui::FileData& file)
    {
        Ref<Node> root = buildFile(file, {.size = View::designSize()});
        std::vector<Ref<Player>> players;
        for (PlayerPart& part : m_players) {
            Node* const partRoot = part.root;
            partRoot->setAttachment(players.emplace_back(make<Player>(std::move(part))));
        }
        for (const Ref<Player>& player : players)
            player->runAutoPlay();
        return root;
    }

private:
    /// Where a node comes to stand.
    struct Spot
    {
        Node* parent = nullptr;             ///< null for roots, and for the looks of buttons
        Size size = {};                     ///< of the parent
        const ui::Entry* nesting = nullptr; ///< what put this file here: its properties go to the file's root
        bool isLook = false;
    };

    /// The part that is being built.
    struct Part
    {
        const ui::PartData& data;
        std::vector<Node*> named;
        std::vector<std::pair<ImageButton*, const std::string*>> selectors;
    };

    Ref<Node> buildFile(const ui::FileData& file, const Spot& spot)
    {
        m_files.push_back(&file);
        Part* const outerPart = m_part;
        Ref<Node> root = buildNode(*file.root, spot);
        m_part = outerPart;
        m_files.pop_back();
        return root;
    }

    Ref<Node> buildNested(const ui::Entry& entry, const Spot& spot)
    {
        const std::shared_ptr<const ui::FileData> file = ui::loadFile(entry.file);
        if (!file)
            return nullptr;
        if (std::ranges::find(m_files, file.get()) != m_files.end()) {
            ui::logFault(fileName(), entry.line, "the file contains itself");
            return nullptr;
        }
        const Ref<Node> root = buildFile(*file, {spot.parent, spot.size, &entry, spot.isLook});
        buildChildren(entry, *root);
        return root;
    }

    Ref<Node> buildNode(const ui::Entry& entry, const Spot& spot)
    {
        if (entry.kind->isFile())
            return buildNested(entry, spot);
        const NodeLoader* loader = nullptr;
        const Ref<Node> node = create(entry, loader);
        setProperties(entry, *node, loader);
        if (spot.nesting)
            setProperties(*spot.nesting, *node, loader);
        setSize(entry, *node, spot);
        enlist(spot.nesting ? *spot.nesting : entry, node);

        if (entry.part)
            buildPart(entry, *node, spot);
        else
            buildContent(entry, *node, spot);
        if (auto* listener = loader ? dynamic_cast<LoadedListener*>(node.get()) : nullptr)
            listener->onUIFileLoaded(node);
        return node;
    }

    /// The loader stays null for a plain node.
    Ref<Node> create(const ui::Entry& entry, const NodeLoader*& loader) const
    {
        if (entry.className.empty())
            return entry.kind->create();
        const NodeLoader* const found = m_classes.find(entry.className);
        const Ref<Node> node = found ? found->create() : nullptr;
        if (!node) {
            if (found || !m_classes.allowsUnknown())
                ui::logFault(fileName(), entry.line,
                             (found ? "refused by class \"" : "unknown class \"") + entry.className + "\"");
            return entry.kind->create();
        }
        if (!entry.kind->fits(node))
            ui::logFault(fileName(), entry.line,
                         className(*node) + " does not fit the kind \"" + std::string(entry.kind->name) +
                             "\"");
        loader = found;
        return node;
    }

    static void setProperties(const ui::Entry& entry, Node& node, const NodeLoader* loader)
    {
        for (const ui::Setter& setter : entry.setters)
            setter(node);
        // Screens take the virtual setter for being opened.
        if (entry.visible)
            node.setVisibleFlag(*entry.visible);
        if (loader)
            for (const auto& [name, value] : entry.custom)
                setCustom(*loader, &node, name, value);
        if (!entry.name.empty())
            node.setName(entry.name);
    }

    static void setSize(const ui::Entry& entry, Node& node, const Spot& spot)
    {
        const std::optional<ui::Extent>& own =
            spot.nesting && spot.nesting->size ? spot.nesting->size : entry.size;
        if (own)
            setExtent(node, own->resolve(spot.size));
        else if (entry.kind->fillsParent || (spot.isLook && !spot.size.isEmpty()))
            node.setSize(spot.size);
    }

    /// Notes the node for what the part around it does with names and selectors.
    void enlist(const ui::Entry& entry, Node* node)
    {
        if (!m_part)
            return;
        if (entry.nameNumber >= 0)
            m_part->named[entry.nameNumber] = node;
        if (auto* button = entry.selector.empty() ? nullptr : dynamic_cast<ImageButton*>(node))
            m_part->selectors.emplace_back(button, &entry.selector);
    }

    void buildPart(const ui::Entry& entry, Node& root, const Spot& spot)
    {
        Part part{*entry.part, std::vector<Node*>(entry.part->named.size()), {}};
        Part* const outer = std::exchange(m_part, &part);
        buildContent(entry, root, spot);
        m_part = outer;
        std::vector<PressHandler> calls;
        if (m_bind == UIFile::Bind::Members) {
            offerMembers(part, &root);
            calls = resolveSelectors(part, &root);
        }
        m_players.push_back({part.data.sequences, &root, std::move(part.named), std::move(calls)});
    }

    void buildContent(const ui::Entry& entry, Node& node, const Spot& spot)
    {
        buildLooks(entry, node);
        const std::optional<ui::Place>& place =
            spot.nesting && spot.nesting->position ? spot.nesting->position : entry.position;
        if (place)
            node.setPosition(place->resolve(spot.size, ui::Box(node)));
        if (spot.parent)
            spot.parent->addChild(&node);

        auto* scroll = entry.contentSize ? dynamic_cast<ScrollView*>(&node) : nullptr;
        if (scroll)
            scroll->setContentSize(entry.contentSize->resolve(node.size()));
        buildChildren(entry, scroll ? *scroll->content() : node);
    }

    void buildChildren(const ui::Entry& entry, Node& parent)
    {
        for (const auto& child : entry.children)
            buildNode(*child, {&parent, parent.size()});
    }

    void buildLooks(const ui::Entry& entry, Node& node)
    {
        auto* button = entry.hasLooks() ? dynamic_cast<ImageButton*>(&node) : nullptr;
        if (!button)
            return;
        const Spot look{.size = node.size(), .isLook = true};
        if (entry.normal)
            button->setNormalImage(buildNode(*entry.normal, look));
        if (entry.selected)
            button->setSelectedImage(buildNode(*entry.selected, look));
        if (entry.disabled)
            button->setDisabledImage(buildNode(*entry.disabled, look));
    }

    void offerMembers(const Part& part, Node* root) const
    {
        auto* assigner = dynamic_cast<MemberAssigner*>(root);
        if (!assigner)
            return;
        for (std::size_t i = 0; i < part.named.size(); ++i) {
            if (!part.named[i])
                continue;
            const ui::Entry& entry = *part.data.named[i];
            const Offer outer = std::exchange(g_offer, {&fileName(), entry.line});
            assigner->onAssignUIFileMember(root, entry.name, part.named[i]);
            g_offer = outer;
        }
    }

    /// Gives the buttons theirs, and answers those of the sequences.
    static std::vector<PressHandler> resolveSelectors(const Part& part, Node* root)
    {
        std::vector<PressHandler> calls;
        auto* resolver = dynamic_cast<SelectorResolver*>(root);
        if (!resolver)
            return calls;
        for (const auto& [button, selector] : part.selectors)
            button->setHandler(resolver->onResolveUIFileSelector(root, *selector));
        for (const std::string& selector : part.data.sequences->selectors)
            calls.push_back(resolver->onResolveUIFileCallback(root, selector));
        return calls;
    }

    const std::string& fileName() const { return m_files.back()->name; }

    const ClassTable& m_classes;
    const UIFile::Bind m_bind;
    std::vector<const ui::FileData*> m_files; // the one that is being built, behind those around it
    Part* m_part = nullptr;
    std::vector<PlayerPart> m_players; // inner ones first
};

// --- Reading -----------------------------------------------------------------------------------------------

Ref<Node> UIFile::read(const std::string& file, const ClassTable& classes, Bind bind)
{
    // Held here: a loaded hook may empty the cache.
    const std::shared_ptr<const ui::FileData> data = ui::loadFile(file);
    if (data)
        return UIFileBuilder(classes, bind).build(*data);
    if (!exists(file))
        Log::write("No UI file " + file);
    return nullptr;
}

bool UIFile::exists(const std::string& file)
{
    return !ui::findFile(file).empty();
}

void UIFile::forgetAll()
{
    ui::forgetFiles();
}

// --- Classes and names -------------------------------------------------------------------------------------

PressHandler SelectorResolver::onResolveUIFileCallback(Node*, const std::string&)
{
    return {};
}

void NodeLoader::setInteger(Node*, const std::string&, int) const {}
void NodeLoader::setText(Node*, const std::string&, const std::string&) const {}
void NodeLoader::setOther(Node*, const std::string&, const Json::Value&) const {}

const NodeLoader* ClassTable::find(const std::string& name) const
{
    const auto found = m_loaders.find(name);
    return found == m_loaders.end() ? nullptr : found->second;
}

int numberBehind(std::string_view beginning, std::string_view name)
{
    if (!name.starts_with(beginning) || name.size() == beginning.size())
        return -1;
    const std::string_view digits = name.substr(beginning.size());
    int number = -1;
    const auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return fault == std::errc() && end == digits.data() + digits.size() ? number : -1;
}

bool Member::assign(const std::string& name, Node* node) const
{
    const int index = m_count > 0 ? numberBehind(m_name, name) - m_first : 0;
    if (m_count > 0 ? index < 0 || index >= m_count : name != m_name)
        return false;
    const Outcome outcome = m_assign(m_fields, index, node);
    if (node)
        node->setName(name);
    if (outcome != Outcome::Bound)
        ui::logFault(g_offer.file ? *g_offer.file : "?", g_offer.line,
                     "\"" + name + "\" " +
                         (outcome == Outcome::Twice ? "is there twice"
                                                    : "is no " + className(*node) + " for its screen"));
    return true;
}

bool assignMember(const std::string& name, Node* node, std::initializer_list<Member> members)
{
    for (const Member& member : members)
        if (member.assign(name, node))
            return true;
    return false;
}

} // namespace engine
