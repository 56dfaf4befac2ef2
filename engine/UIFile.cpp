/*
 * Builds a tree of nodes from the data of a UI file and of the files nested in it. UIFileBuilder
 * goes down the entries: it creates a node, sets its properties and size, places it in its parent,
 * builds its children, and only then calls its loaded hook. An entry with a part opens a scope
 * that collects named nodes and button selectors, which are then bound to the members and answers
 * of the part's root. One lacking required member makes the whole read give null. Players are
 * attached and started when the tree is complete.
 */
#include "engine/UIFile.h"

#include "engine/Answers.h"
#include "engine/Faults.h"
#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/UIFileData.h"
#include "engine/View.h"

#include <algorithm>

namespace engine {
namespace {

void setExtent(Node& node, Size size)
{
    if (auto* label = dynamic_cast<Label*>(&node))
        label->setDimensions(size);
    else
        node.setSize(size);
}

// The int test comes first and takes any whole number that fits. What is neither that nor a
// string, such as 2.5, true or a list, goes on unchanged to setOther().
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
    explicit UIFileBuilder(const UIFile::Reading& reading) : m_reading(reading) {}

    Ref<Node> build(const ui::FileData& file)
    {
        Ref<Node> root =
            buildFile(file, {.size = m_reading.area.isEmpty() ? View::designSize() : m_reading.area});
        if (m_isIncomplete)
            return nullptr;
        std::vector<Ref<Player>> players;
        for (PlayerPart& part : m_players) {
            // Read before the part is moved into its player.
            Node* const partRoot = part.root;
            partRoot->setAttachment(players.emplace_back(make<Player>(std::move(part))));
        }
        // Started in a second round, so that a sequence that runs at once finds the players of all
        // parts in place.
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
        // Indexed by Entry::nameNumber; null where no node came about, as for a nested file that
        // did not load.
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

    // The root of the nested file takes the entry's place. The entry's own children are added to
    // it afterwards, when that file is finished and popped, so their names and faults belong to
    // the outer part and file.
    Ref<Node> buildNested(const ui::Entry& entry, const Spot& spot)
    {
        const std::shared_ptr<const ui::FileData> file = ui::loadFile(entry.file);
        if (!file)
            return nullptr;
        // m_files holds the files around this entry, so A in B in A is caught, while a file nested
        // twice side by side is let through.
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
        // Comes second, so what the nesting entry says wins over the file's own root.
        if (spot.nesting)
            setProperties(*spot.nesting, *node, loader);
        setSize(entry, *node, spot);
        // Must come before buildPart() switches m_part: the root of a part is named in the part
        // around it.
        enlist(spot.nesting ? *spot.nesting : entry, node);

        if (entry.part)
            buildPart(entry, *node, spot, loader);
        else {
            buildContent(entry, *node, spot);
            finish(entry, *node);
        }
        return node;
    }

    /// The loader stays null for a plain node.
    Ref<Node> create(const ui::Entry& entry, const NodeLoader*& loader)
    {
        // The class given by the caller is for the root of the outermost file only, and goes
        // before the class name written there.
        const bool isGivenRoot = m_reading.root && &entry == m_files.front()->root.get();
        if (entry.className.empty() && !isGivenRoot)
            return entry.kind->create();
        const NodeLoader* const found = isGivenRoot ? m_reading.root : findClass(entry.className);
        const Ref<Node> node = found ? found->create() : nullptr;
        if (!node) {
            // Other classes are replaced by a plain node of the kind, but without the root that
            // the caller asked for the whole read gives null.
            m_isIncomplete |= isGivenRoot;
            if (found || !allowsUnknown())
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

    bool allowsUnknown() const { return m_reading.classes[0] && m_reading.classes[0]->allowsUnknown(); }

    std::string textOf(const std::string& key) const
    {
        const std::string text = m_reading.textOf ? m_reading.textOf(key) : "";
        return text.empty() ? key : text;
    }

    const NodeLoader* findClass(const std::string& name) const
    {
        // The first table that knows the name wins, so the order in Reading::classes matters; null
        // tables are passed over.
        for (const ClassTable* table : m_reading.classes)
            if (const NodeLoader* found = table ? table->find(name) : nullptr)
                return found;
        return nullptr;
    }

    void setProperties(const ui::Entry& entry, Node& node, const NodeLoader* loader) const
    {
        for (const ui::Setter& setter : entry.setters)
            setter(node);
        if (auto* label = entry.textKey.empty() ? nullptr : dynamic_cast<Label*>(&node))
            label->setString(textOf(entry.textKey));
        // Screens take the virtual setter for being opened.
        if (entry.visible)
            node.setVisibleFlag(*entry.visible);
        // After the common setters, so a class can have the last word. A node that fell back to
        // the plain kind has no loader, and these values are dropped.
        if (loader)
            for (const auto& [name, value] : entry.custom)
                setCustom(*loader, &node, name, value);
        if (!entry.name.empty())
            node.setName(entry.name);
    }

    // The nesting entry's size goes before the file's own. A look without a size takes that of its
    // button: 120 by 40 in a button of 120 by 40. If the button's size is empty, the look is left
    // as it is.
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

    // The order matters: the content fills the part, binding needs its nodes, finish() checks the
    // members and calls the loaded hook, and selectors are resolved last. Inner parts run through
    // all this during buildContent(), so their players are noted first.
    void buildPart(const ui::Entry& entry, Node& root, const Spot& spot, bool hasClass)
    {
        Part part{*entry.part, std::vector<Node*>(entry.part->named.size()), {}};
        Part* const outer = std::exchange(m_part, &part);
        buildContent(entry, root, spot);
        m_part = outer;
        bindMembers(part, root);
        finish(entry, root);
        std::vector<PressHandler> calls;
        // Where unknown classes are allowed, a root without a class has nobody to answer, so its
        // selectors are left alone without a fault.
        if (!m_isIncomplete && (hasClass || !allowsUnknown()))
            calls = resolveSelectors(part, entry, root);
        m_players.push_back({part.data.sequences, &root, std::move(part.named), std::move(calls)});
    }

    void bindMembers(const Part& part, Node& root) const
    {
        for (const NodeSlots* slots = root.m_slots; slots; slots = slots->m_next) {
            for (std::size_t i = 0; i < part.named.size(); ++i) {
                const ui::Entry& entry = *part.data.named[i];
                Node* const node = part.named[i];
                Ref<Node>* const slot = node ? slots->slotFor(entry.name) : nullptr;
                if (!slot)
                    continue;
                // A node that does not fit is not stored; if nothing else fills a required slot,
                // finish() fails the read. Of two nodes with one name the later stays.
                if (!slots->m_fits(node))
                    logFault(entry, "\"" + entry.name + "\" is no " + className(*node) + " for its screen");
                else if (std::exchange(*slot, node))
                    logFault(entry, "\"" + entry.name + "\" is there twice");
            }
        }
    }

    /// Classes use their members without guards, so none of their code runs once one is lacking.
    void finish(const ui::Entry& entry, Node& node)
    {
        for (const NodeSlots* slots = node.m_slots; slots; slots = slots->m_next) {
            for (int i = 0; i < slots->m_count && slots->m_need == Need::Required; ++i) {
                if (slots->m_nodes[i])
                    continue;
                logFault(entry, className(node) + " lacks \"" + slots->nameOf(i) + "\"" +
                                    (entry.part ? "" : "; is it a \"part\"?"));
                // Stays set: nodes finished later get no loaded hook either, and build() returns
                // null. Inner nodes finished before have had theirs.
                m_isIncomplete = true;
            }
        }
        if (!m_isIncomplete)
            node.onUILoaded();
    }

    void buildContent(const ui::Entry& entry, Node& node, const Spot& spot)
    {
        buildLooks(entry, node);
        const std::optional<ui::Place>& place =
            spot.nesting && spot.nesting->position ? spot.nesting->position : entry.position;
        // The place depends on the parent's size and the node's own box, so the size must be set
        // by now.
        if (place)
            node.setPosition(place->resolve(spot.size, ui::Box(node)));
        if (spot.parent)
            spot.parent->addChild(&node);

        auto* scroll = entry.contentSize ? dynamic_cast<ScrollView*>(&node) : nullptr;
        if (scroll)
            scroll->setContentSize(entry.contentSize->resolve(node.size()));
        // Children of a scroll view go into its content node and measure themselves against it, so
        // the content size is set first.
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

    /// Gives the buttons theirs, and answers those of the sequences.
    std::vector<PressHandler> resolveSelectors(const Part& part, const ui::Entry& entry, Node& root) const
    {
        const std::unique_ptr<Answers> answers = std::move(root.m_answers);
        const auto answer = [&](const std::string& selector) {
            PressHandler handler = answers ? answers->find(selector) : PressHandler();
            if (!handler)
                logFault(entry, className(root) + " does not answer \"" + selector + "\"");
            return handler;
        };
        for (const auto& [button, selector] : part.selectors)
            button->setHandler(answer(*selector));
        std::vector<PressHandler> calls;
        // An unanswered selector still adds an empty handler, so calls[i] belongs to selectors[i].
        for (const std::string& selector : part.data.sequences->selectors)
            calls.push_back(answer(selector));
        return calls;
    }

    void logFault(const ui::Entry& entry, const std::string& fault) const
    {
        ui::logFault(fileName(), entry.line, fault);
    }

    const std::string& fileName() const { return m_files.back()->name; }

    const UIFile::Reading& m_reading;
    bool m_isIncomplete = false;              // a class lacks what it cannot work without
    std::vector<const ui::FileData*> m_files; // the one that is being built, behind those around it
    Part* m_part = nullptr;
    std::vector<PlayerPart> m_players; // inner ones first
};

// --- Reading -----------------------------------------------------------------------------------------------

Ref<Node> UIFile::read(const std::string& file, const ClassTable& classes)
{
    return read(file, {.classes = {&classes}});
}

Ref<Node> UIFile::read(const std::string& file, const Reading& reading)
{
    // Held here: a loaded hook may empty the cache.
    const std::shared_ptr<const ui::FileData> data = ui::loadFile(file);
    if (data)
        return UIFileBuilder(reading).build(*data);
    // Tells a missing file from one that is there but gave no data; only the first is reported
    // here.
    if (!exists(file))
        Faults::report("No UI file " + file);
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

void NodeLoader::setInteger(Node*, const std::string&, int) const {}
// Like setInteger(), does nothing by default: a loader overrides just the types it takes, and
// other custom values are dropped without a fault.
void NodeLoader::setText(Node*, const std::string&, const std::string&) const {}
void NodeLoader::setOther(Node*, const std::string&, const Json::Value&) const {}

const NodeLoader* ClassTable::find(const std::string& name) const
{
    const auto found = m_loaders.find(name);
    return found == m_loaders.end() ? nullptr : found->second;
}

} // namespace engine
