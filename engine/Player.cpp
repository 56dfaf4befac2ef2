/*
 * Moves nodes through keyed sequences, one State per player, with Player as the thin outer layer.
 * Starting a sequence puts nodes back to their laid-out values and shows the first keys; stepAll()
 * then advances the running players once per frame, each showing its channels, then playing sounds
 * and making calls, and last handling the end. Setting a node's value or calling a handler can
 * start or stop a sequence on the same player. Therefore the turn counter is compared after such
 * steps, and a loop whose turn has passed leaves without touching the state again.
 */
#include "engine/Player.h"

#include "engine/Engine.h"
#include "engine/Picture.h"
#include "engine/SequenceData.h"
#include "engine/Sound.h"
#include "engine/View.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

namespace engine {
namespace {

// In seconds. Time is a sum of frame lengths and may fall a hair short, so a key at 0.5 already
// counts at 0.4999995. Keys, sounds, calls and the end share it, so that they agree on what is
// due.
constexpr double kTolerance = 1e-6;

// A file has no numbers and yields an empty value; rest() compares it through fileOf() instead.
Numbers valueOf(const Node& node, Animated property)
{
    switch (property) {
    case Animated::Position:
        return {node.position().x, node.position().y};
    case Animated::Scale:
        return {node.scaleX(), node.scaleY()};
    case Animated::Rotation:
        return {node.rotation()};
    case Animated::Opacity:
        return {static_cast<float>(node.opacity())};
    case Animated::Color:
        return numbersOf(node.color());
    case Animated::Size:
        return {node.size().width, node.size().height};
    case Animated::Visible:
        return {node.isVisible() ? 1.0f : 0.0f};
    case Animated::File:
        return {};
    }
    return {};
}

// Rounds, then clamps, so a curve that overshoots cannot wrap around: 254.6 gives 255, 300 gives
// 255 and -3 gives 0.
std::uint8_t byteOf(float number)
{
    return static_cast<std::uint8_t>(std::clamp(std::lround(number), 0l, 255l));
}

void setValue(Node& node, Animated property, const Numbers& value)
{
    switch (property) {
    case Animated::Position:
        node.setPosition(value[0], value[1]);
        break;
    case Animated::Scale:
        node.setScale(value[0], value[1]);
        break;
    case Animated::Rotation:
        node.setRotation(value[0]);
        break;
    case Animated::Opacity:
        node.setOpacity(byteOf(value[0]));
        break;
    case Animated::Color:
        node.setColor({byteOf(value[0]), byteOf(value[1]), byteOf(value[2]), byteOf(value[3])});
        break;
    case Animated::Size:
        node.setSize({value[0], value[1]});
        break;
    case Animated::Visible:
        node.setVisible(value[0] != 0);
        break;
    case Animated::File:
        break;
    }
}

// A share outside 0 to 1 runs past the ends, which lets curves overshoot. From 10 to 30, a share
// of 0.25 gives 15.
Numbers mixed(const Numbers& from, const Numbers& to, float share)
{
    Numbers value = from;
    for (std::size_t i = 0; i < value.size(); ++i)
        value[i] += (to[i] - from[i]) * share;
    return value;
}

// Empty for a node that is neither picture nor panel, and for one that shows no texture.
std::string fileOf(const Node& node)
{
    const Texture* texture = nullptr;
    if (auto* picture = dynamic_cast<const Picture*>(&node))
        texture = picture->texture();
    else if (auto* panel = dynamic_cast<const Panel*>(&node))
        texture = panel->texture();
    return texture ? texture->name() : "";
}

// A picture is swapped rather than shown anew, so a key that changes the file leaves the node's
// size alone. The cast to void gives both branches of the choice the same type.
void showFile(Node& node, const std::string& file)
{
    if (auto* panel = dynamic_cast<Panel*>(&node))
        panel->showPicture(file);
    else if (auto* picture = dynamic_cast<Picture*>(&node))
        file.empty() ? picture->clearPicture() : void(picture->swapPicture(file));
}

// These have no values in between. Their keys take effect while showChannel() walks past them, and
// the mixing below that is skipped.
bool jumps(Animated property)
{
    return property == Animated::Visible || property == Animated::File;
}

} // namespace

// A binary search, so the sequences must be sorted by name. The result points into this data and
// is good for as long as the data lives unchanged.
const Sequence* SequenceData::find(std::string_view name) const
{
    const auto found = std::lower_bound(
        sequences.begin(), sequences.end(), name,
        [](const Sequence& sequence, std::string_view name) { return sequence.name < name; });
    return found != sequences.end() && found->name == name ? &*found : nullptr;
}

// --- One player's state ------------------------------------------------------------------------------------

struct Player::State
{
    /// What a track's node was like after reading.
    struct LaidOut
    {
        // Reads the node at once, including the size of its parent or, without one, the design
        // area. Keys resolve against this snapshot, not against what the node has become since.
        LaidOut(Node& node, Animated property)
            : value(valueOf(node, property)),
              file(property == Animated::File ? fileOf(node) : ""),
              box(node),
              parent(node.parent() ? node.parent()->size() : View::designSize())
        {
        }

        Numbers value;
        std::string file;
        ui::Box box;
        Size parent;
    };

    /// How far a channel of the running sequence is.
    struct Progress
    {
        // While it is -1, the channel is on its way from the laid-out value to the first key.
        int passed = -1; ///< the last key
        // Whether from and to are filled in. Clearing it makes the next showChannel() work them
        // out again, as setRoot() needs.
        bool knowsEnds = false;
        Numbers from{}; ///< at that key
        Numbers to{};   ///< at the next
        // What the channel worked out last, which need not be what the node has now.
        Numbers shown{};
    };

    // The running sequence is a pointer into this data, so the player holds a share of it.
    std::shared_ptr<const SequenceData> data;
    Weak<Node> root;
    std::vector<Ref<Node>> nodes; // of the tracks; null for the root
    std::vector<LaidOut> laidOut; // of the same
    std::vector<PressHandler> handlers;
    std::vector<Ref<Texture>> textures; // held, so that no purge makes a running sequence load them again
    std::map<std::string, std::string> chains;

    const Sequence* running = nullptr;
    std::vector<Progress> progress; // of its channels
    double time = 0;
    float speed = 1;
    std::size_t nextSound = 0;
    std::size_t nextCall = 0;
    std::uint64_t startFrame = 0;
    int turn = 0; // counts starts and stops, for whoever calls out and wants to go on

    bool isActive = false; // whether stepAll() knows the player
    std::function<void()> onEnd;
    bool staysOnEnd = false;
    // Weak, so a node that has gone before the end is simply not removed.
    Weak<Node> removedAtEnd;

    explicit State(PlayerPart part);
    // The root is followed without a test; run() and step() check that it is still there.
    Node& nodeOf(int track) const { return data->tracks[track].node == kRoot ? *root : *nodes[track]; }

    void start(const Sequence& sequence, float atSpeed);
    void rest(int track);
    bool show();
    void showChannel(const Channel& channel, Progress& progress);
    Numbers valueOfKey(const Channel& channel, int key) const;
    bool playAndCall();
    void step(double seconds);
    void finish(double left);

    static std::vector<State*>& active();
    static void fetchAhead(std::size_t stepping);
};

Player::State::State(PlayerPart part)
    : data(std::move(part.data)), root(part.root), handlers(std::move(part.handlers))
{
    for (const Track& track : data->tracks) {
        Ref<Node> node = track.node == kRoot ? part.root : part.named[track.node];
        // An empty node stands in, so that nodes and laidOut keep the same indices as the tracks.
        if (!node) // its file is missing, which was logged
            node = make<Node>();
        laidOut.emplace_back(*node, track.property);
        // The player hangs on the root as its attachment, and a strong reference back would keep
        // both alive for good.
        nodes.push_back(track.node == kRoot ? nullptr : node);
    }
    for (const std::string& picture : data->pictures)
        textures.push_back(Textures::load(picture));
}

/// Shows the first keys. What the sequence leaves alone goes back to where the file put it.
void Player::State::start(const Sequence& sequence, float atSpeed)
{
    // Raising the turn also tells a loop further up the call stack that its sequence has been
    // replaced.
    const int ownTurn = ++turn;
    // All of the running state is set before the first node is touched, because a node's reaction
    // may call run() or stop() and must find it complete.
    running = &sequence;
    speed = atSpeed;
    time = 0;
    nextSound = 0;
    nextCall = 0;
    startFrame = Engine::frameCount();
    progress.assign(sequence.channels.size(), {});

    for (const int track : sequence.resting) {
        rest(track);
        if (turn != ownTurn)
            return;
    }
    for (std::size_t i = 0; i < sequence.channels.size(); ++i) {
        // Each channel needs at least one key. If the first one lies after 0, the node goes back
        // to its laid-out value now; a key at 0 sets it in show() anyway.
        const Channel& channel = sequence.channels[i];
        if (channel.keys.front().time > 0)
            rest(channel.track);
        if (turn != ownTurn)
            return;
        // Comes after the check of the turn, because a nested start has filled progress anew for
        // another sequence.
        progress[i].shown = laidOut[channel.track].value;
    }
    show();
}

void Player::State::rest(int track)
{
    const auto [node, property] = data->tracks[track];
    // The program places the root, and opens and closes screens by showing it.
    if (node == kRoot && (property == Animated::Position || property == Animated::Visible))
        return;
    // Writes only what differs, so a node that is already visible or shows the right file is not
    // made to react again.
    const LaidOut& old = laidOut[track];
    if (property == Animated::File && fileOf(nodeOf(track)) != old.file)
        showFile(nodeOf(track), old.file);
    else if (valueOf(nodeOf(track), property) != old.value)
        setValue(nodeOf(track), property, old.value);
}

/// False when a node's answer was to start or stop a sequence.
bool Player::State::show()
{
    // After a change of turn, running may be null and progress may belong to another sequence, so
    // the loop must not go on.
    const int ownTurn = turn;
    for (std::size_t i = 0; i < progress.size(); ++i) {
        showChannel(running->channels[i], progress[i]);
        if (turn != ownTurn)
            return false;
    }
    return true;
}

void Player::State::showChannel(const Channel& channel, Progress& progress)
{
    const auto& keys = channel.keys;
    const int last = static_cast<int>(keys.size()) - 1;
    const Animated property = data->tracks[channel.track].property;
    Node& node = nodeOf(channel.track);

    const int ownTurn = turn;
    bool isAtNewKey = false;
    // With keys at 0, 0.1 and 0.2, a frame from 0.05 to 0.25 passes two of them. Files and
    // visibility are set at both, while for numbers only the last one matters below.
    while (progress.passed < last && keys[progress.passed + 1].time <= time + kTolerance) {
        const int key = ++progress.passed;
        isAtNewKey = true;
        // Every one counts, also when a long frame passes several: screens react to being shown.
        if (property == Animated::File)
            showFile(node, std::get<std::string>(keys[key].value));
        else if (property == Animated::Visible)
            node.setVisible(std::get<bool>(keys[key].value));
        // A nested start refills the vector that progress refers into, so neither it nor the time
        // may be used from here.
        if (turn != ownTurn)
            return;
    }
    // Once the last key has been shown, the channel lets go of the node and the program may move
    // it while other channels run on.
    if (jumps(property) || (progress.passed == last && !isAtNewKey))
        return;

    // The ends are resolved only when a key is passed or they have been forgotten. The exchange
    // stands first so that the flag is set in either case. At the last key both ends are that key.
    if (!std::exchange(progress.knowsEnds, true) || isAtNewKey) {
        progress.from =
            progress.passed < 0 ? laidOut[channel.track].value : valueOfKey(channel, progress.passed);
        progress.to = valueOfKey(channel, std::min(progress.passed + 1, last));
    }
    Numbers value = progress.from;
    if (progress.passed < last) {
        const SequenceKey& next = keys[progress.passed + 1];
        // Between keys at 1 and 3, a time of 1.5 gives a share of 0.25, bent by the curve of the
        // key ahead. The divisor is above zero, because the key ahead lies beyond the tolerance
        // and the one behind does not.
        const double from = progress.passed < 0 ? 0 : keys[progress.passed].time;
        const auto share = static_cast<float>((time - from) / (next.time - from));
        value = mixed(value, progress.to, next.curve.at(share));
    }
    // Between equal keys the program may set its own value.
    if (std::exchange(progress.shown, value) != value || isAtNewKey)
        setValue(node, property, value);
}

Numbers Player::State::valueOfKey(const Channel& channel, int key) const
{
    // Places, changes and extents are relative to the snapshot, so turns of a loop do not add up.
    // Files and visibility hold no numbers and must not get here; showChannel() returns before
    // that.
    const LaidOut& old = laidOut[channel.track];
    const auto& value = channel.keys[key].value;
    if (const auto* place = std::get_if<ui::Place>(&value)) {
        const Point position = place->resolve(old.parent, old.box);
        return {position.x, position.y};
    }
    if (const auto* change = std::get_if<Change>(&value)) {
        // A change multiplies a scale but is added to other values: a laid-out scale of 2 changed
        // by 1.5 becomes 3, a position of 100 changed by 20 becomes 120.
        if (data->tracks[channel.track].property == Animated::Scale)
            return {old.value[0] * change->by.x, old.value[1] * change->by.y};
        return {old.value[0] + change->by.x, old.value[1] + change->by.y};
    }
    if (const auto* extent = std::get_if<ui::Extent>(&value)) {
        const Size size = extent->resolve(old.parent);
        return {size.width, size.height};
    }
    return std::get<Numbers>(value);
}

/// False when a call was to start or stop a sequence.
bool Player::State::playAndCall()
{
    const int ownTurn = turn;
    // Stops at the first sound that is not yet due, so sounds, like the calls below, must be
    // sorted by time. A long frame plays the ones it has passed together.
    for (; nextSound < running->sounds.size() && running->sounds[nextSound].time <= time + kTolerance;
         ++nextSound) {
        const SequenceSound& sound = running->sounds[nextSound];
        Effects::play(sound.file, {sound.pitch, sound.pan, sound.gain});
    }
    while (nextCall < running->calls.size() && running->calls[nextCall].time <= time + kTolerance) {
        // The index moves on before the handler runs, because a handler that starts a sequence
        // sets it back to 0 for that one. A selector without a handler is passed over.
        const auto selector = static_cast<std::size_t>(running->calls[nextCall++].selector);
        if (selector < handlers.size() && handlers[selector])
            handlers[selector](root);
        if (turn != ownTurn)
            return false;
    }
    return true;
}

/// Those that run a sequence, in the order of starting.
std::vector<Player::State*>& Player::State::active()
{
    // Not freed, so a player that dies late in the program's shutdown still finds the list.
    static auto* players = new std::vector<State*>;
    return *players;
}

/// On a full farm, waiting for memory is most of what a step costs: first comes a player's state, then what
/// that points to.
void Player::State::fetchAhead(std::size_t stepping)
{
    constexpr std::size_t kState = 6, kNodes = 3; // players ahead
    constexpr std::size_t kCacheLine = 64;
    const std::vector<State*>& players = active();
    if (stepping + kState < players.size())
        for (std::size_t byte = 0; byte < sizeof(State); byte += kCacheLine)
            __builtin_prefetch(reinterpret_cast<const char*>(players[stepping + kState]) + byte);
    if (stepping + kNodes < players.size()) {
        // This player's own state was asked for three steps earlier, so reading its pointers
        // should no longer wait. A prefetch is only a hint, and the null that stands for the root
        // does no harm.
        const State& next = *players[stepping + kNodes];
        __builtin_prefetch(next.progress.data());
        for (const Node* node : next.nodes)
            __builtin_prefetch(node);
    }
}

void Player::State::step(double seconds)
{
    // While the root is not running, time stands still and the sequence later goes on from the
    // same place.
    if (!running || !root || !root->isRunning())
        return;
    // What starts before the players' place in a frame is first drawn as it starts.
    const bool isFresh = startFrame == Engine::frameCount();
    if (!isFresh)
        time += seconds * speed;
    // Time is cut back to the length so that the last keys are hit exactly. With a length of 1 and
    // a time of 1.03, 0.03 is left over for finish(). A fresh sequence cannot end in its first
    // frame, even if its length is 0.
    const double left = time - running->length;
    const bool isOver = !isFresh && left + kTolerance >= 0;
    if (isOver)
        time = running->length;
    // The last keys, sounds and calls come before the end is reported. If one of them started or
    // stopped a sequence, this one no longer has an end to report.
    if (!show() || !playAndCall() || !isOver)
        return;

    finish(std::max(left, 0.0));
}

/// The time left over belongs to what follows, so that loops keep their beat.
void Player::State::finish(double left)
{
    // Cleared before the completion call, which therefore sees no running sequence. The reference
    // stays good because it points into data.
    const Sequence& ended = *std::exchange(running, nullptr);
    const int ownTurn = ++turn;
    // Taken out before the completion call, so that a removeAtEnd() made inside it waits for the
    // next end. The strong reference keeps the node alive until it is removed.
    const Ref<Node> removed = std::exchange(removedAtEnd, {}).get();
    // Called from a local copy, since the function may set another onEnd and would otherwise
    // destroy itself while it runs.
    const std::function<void()> done = staysOnEnd ? onEnd : std::exchange(onEnd, nullptr);
    if (done)
        done();
    if (removed)
        removed->removeFromParent();

    // Looked up after the completion call, so a chain set there already counts. A chained name
    // takes precedence over the one in the file.
    const auto chained = chains.find(ended.name);
    const Sequence* const next = data->find(chained == chains.end() ? ended.next : chained->second);
    // What the completion call started or stopped wins over the planned successor.
    if (turn != ownTurn || !next)
        return;
    // A loop keeps its speed; another sequence begins at 1. The start raises the turn by exactly
    // one, so a higher count means that a node's reaction has taken over.
    start(*next, next == &ended ? speed : 1);
    if (turn != ownTurn + 1)
        return;
    // The first keys have been shown at 0 and now the time jumps to what was left. Sounds and
    // calls in that stretch follow with the next step, and so does the next end, even if the
    // sequence is shorter than a frame.
    time = std::min(left, static_cast<double>(next->length));
    show();
}

// --- The player --------------------------------------------------------------------------------------------

Player::Player(PlayerPart part) : m_state(std::make_unique<State>(std::move(part))) {}

Player::~Player()
{
    // The list holds plain pointers, so the state has to leave it before it is freed.
    if (m_state->isActive)
        std::erase(State::active(), m_state.get());
}

Player* Player::of(const Node* root)
{
    return root ? dynamic_cast<Player*>(root->attachment()) : nullptr;
}

bool Player::run(const std::string& name, float speed)
{
    const Sequence* const sequence = m_state->data->find(name);
    if (!sequence || !m_state->root)
        return false;
    // Stays set while the player is in the list, so a run() from its own completion call does not
    // enter it twice.
    if (!std::exchange(m_state->isActive, true))
        State::active().push_back(m_state.get());
    m_state->start(*sequence, speed);
    return true;
}

bool Player::runAlone(const std::string& name)
{
    // Checked first, so an unknown name does not end the root's actions.
    if (has(name) && m_state->root)
        m_state->root->stopActions();
    return run(name);
}

void Player::runAutoPlay()
{
    run(m_state->data->autoPlay);
}

void Player::stop()
{
    // Makes loops that are still on the call stack leave. The player drops out of the list at the
    // end of a stepAll(), and a function set by onEnd() stays for the next sequence that ends.
    ++m_state->turn;
    m_state->running = nullptr;
}

bool Player::has(const std::string& name) const
{
    return m_state->data->find(name);
}

float Player::length(const std::string& name) const
{
    const Sequence* const sequence = m_state->data->find(name);
    return sequence ? sequence->length : 0;
}

const std::vector<SequenceInfo>& Player::sequences() const
{
    return m_state->data->infos;
}

std::string Player::running() const
{
    return m_state->running ? m_state->running->name : "";
}

void Player::onEnd(std::function<void()> done)
{
    m_state->onEnd = std::move(done);
    m_state->staysOnEnd = false;
}

// Shares one place with onEnd(), so setting either replaces the other.
void Player::onEveryEnd(std::function<void()> done)
{
    m_state->onEnd = std::move(done);
    m_state->staysOnEnd = true;
}

void Player::removeAtEnd(Node* node)
{
    // Holds one node; a second call before the end replaces the first.
    m_state->removedAtEnd = node;
}

void Player::chain(const std::string& name, const std::string& next)
{
    m_state->chains[name] = next;
}

void Player::setRoot(Node* root)
{
    // The root's tracks take a new snapshot from the new node, so relative keys count from where
    // it stands now. With null the old snapshots stay, and step() does nothing until there is a
    // root again.
    m_state->root = root;
    for (std::size_t i = 0; root && i < m_state->laidOut.size(); ++i)
        if (const auto [node, property] = m_state->data->tracks[i]; node == kRoot)
            m_state->laidOut[i] = State::LaidOut(*root, property);
    for (State::Progress& progress : m_state->progress)
        progress.knowsEnds = false;
}

Node* Player::root() const
{
    return m_state->root;
}

// A file that plays several times is listed as often, and an unknown name gives an empty list.
std::vector<std::string> Player::soundsOf(const std::string& name) const
{
    std::vector<std::string> files;
    if (const Sequence* const sequence = m_state->data->find(name))
        for (const SequenceSound& sound : sequence->sounds)
            files.push_back(sound.file);
    return files;
}

void Player::stepAll(double seconds)
{
    // Those that start meanwhile have shown their first keys already.
    std::vector<State*>& players = State::active();
    const std::size_t count = players.size();
    // Goes by index because a step may start another player, and the vector may then move its
    // contents.
    for (std::size_t i = 0; i < count; ++i) {
        State::fetchAhead(i);
        players[i]->step(seconds);
    }
    // Cleared out after the loop, so that indices hold while stepping. Resetting the flag lets a
    // later run() enter the player again.
    std::erase_if(players, [](State* player) {
        player->isActive = player->running;
        return !player->isActive;
    });
}

} // namespace engine
