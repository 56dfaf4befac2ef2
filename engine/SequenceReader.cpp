/*
 * Reads the sequences of a UI part from JSON into one SequenceData. Node properties, selectors and
 * pictures are put into lists shared by all sequences, and channels and calls refer to them by
 * number. A first pass reads the sequences one after another; a second pass, which needs the
 * finished lists, adds resting tracks and checks which sequence follows. Faults go to the log and
 * reading carries on without the faulty piece where it can.
 */
#include "engine/SequenceReader.h"

#include "engine/Files.h"
#include "engine/Json.h"

#include <algorithm>

namespace engine::ui {
namespace {

// Stands for the root of the part, which gets kRoot as its number instead of a place in the list
// of names.
constexpr std::string_view kRootName = "self";
constexpr std::string_view kCommonName = "*"; // what all sequences of the part have

using KeyValue = decltype(SequenceKey::value);

// Passes emptiness on and otherwise puts the value into the variant. The type V picks the
// alternative, which is why callers wrap a bare pair of numbers as a Change or as Numbers first.
template <class V>
std::optional<KeyValue> asKey(std::optional<V> value)
{
    return value ? std::optional<KeyValue>(std::move(*value)) : std::nullopt;
}

struct AnimatedName
{
    std::string_view name;
    Animated property;
    std::optional<KeyValue> (*read)(const Json::Value& value, const Palette& palette);
};

std::optional<KeyValue> readChange(const Json::Value& value, const Palette&)
{
    const std::optional<Point> by = readPair(value);
    return asKey(by ? std::optional(Change{*by}) : std::nullopt);
}

std::optional<KeyValue> readScale(const Json::Value& value, const Palette&)
{
    const std::optional<Point> scale = readPair(value);
    return asKey(scale ? std::optional(Numbers{scale->x, scale->y}) : std::nullopt);
}

// The number goes first in the array and the other three stay 0.
std::optional<KeyValue> readOneNumber(const Json::Value& value, const Palette&)
{
    const std::optional<float> number = readNumber(value);
    return asKey(number ? std::optional(Numbers{*number}) : std::nullopt);
}

std::optional<KeyValue> readTint(const Json::Value& value, const Palette& palette)
{
    const std::optional<Color> color = readColor(value, palette);
    return asKey(color ? std::optional(numbersOf(*color)) : std::nullopt);
}

// Some properties have two names, one for a value of its own and one for a Change from the layout.
// Both lead to the same Animated and so to the same track: a sequence that gives a node both
// "offset" and "position" gets a fault for the second.
const AnimatedName kAnimatedNames[] = {
    {"position", Animated::Position,
     [](const Json::Value& v, const Palette&) { return asKey(readPlace(v)); }},
    {"offset", Animated::Position, readChange},
    {"scale", Animated::Scale, readScale},
    {"zoom", Animated::Scale, readChange},
    {"rotation", Animated::Rotation, readOneNumber},
    {"turn", Animated::Rotation, readChange},
    {"opacity", Animated::Opacity, readOneNumber},
    {"color", Animated::Color, readTint},
    {"size", Animated::Size, [](const Json::Value& v, const Palette&) { return asKey(readExtent(v)); }},
    {"visible", Animated::Visible, [](const Json::Value& v, const Palette&) { return asKey(readFlag(v)); }},
    {"file", Animated::File, [](const Json::Value& v, const Palette&) { return asKey(readText(v)); }},
};

const AnimatedName* findAnimated(std::string_view name)
{
    const auto found = std::find_if(std::begin(kAnimatedNames), std::end(kAnimatedNames),
                                    [&](const AnimatedName& known) { return known.name == name; });
    return found == std::end(kAnimatedNames) ? nullptr : found;
}

/// The place of a value in a list that holds each one once.
template <class T>
int numberOf(std::vector<T>& list, const T& value)
{
    const auto found = std::find(list.begin(), list.end(), value);
    if (found != list.end())
        return static_cast<int>(found - list.begin());
    list.push_back(value);
    return static_cast<int>(list.size()) - 1;
}

// Stable, so that entries with equal times keep the order they have in the file.
template <class T>
void sortByTime(std::vector<T>& list)
{
    std::stable_sort(list.begin(), list.end(), [](const T& a, const T& b) { return a.time < b.time; });
}

class SequenceReader
{
public:
    // Keeps references to its arguments, which must outlive the reader. The data is created here,
    // so read() returns an object even when there are no sequences.
    SequenceReader(const std::vector<std::string>& names, const Palette& palette, const FaultLog& log)
        : m_names(names), m_palette(palette), m_log(log), m_data(std::make_shared<SequenceData>())
    {
    }

    std::shared_ptr<const SequenceData> read(const Json::Value& json)
    {
        // A null value is accepted and simply has no members. Other kinds must be stopped here, as
        // member names can be asked of objects and null alone.
        if (!json.isNull() && !json.isObject())
            m_log(json, "\"sequences\" must be an object");
        else
            for (const std::string& name : json.getMemberNames()) // in ascending order
                if (name != kCommonName)
                    readSequence(name, json[name], json::member(json, kCommonName));
        // Has to wait until all sequences are read: a later one may add tracks that an earlier one
        // leaves at rest, and "next" may name a sequence that comes later.
        for (Sequence& sequence : m_data->sequences) {
            findResting(sequence);
            m_data->infos.push_back({sequence.name, sequence.length});
            if (!sequence.next.empty() && !m_data->find(sequence.next))
                m_log(json[sequence.name], "no sequence \"" + sequence.next + "\"");
        }
        return m_data;
    }

private:
    void readSequence(const std::string& name, const Json::Value& json, const Json::Value& common)
    {
        // The reference holds while this sequence is read, because nothing else is appended to the
        // list until the function returns.
        Sequence& sequence = m_data->sequences.emplace_back();
        sequence.name = name;
        // The entry stays in the list, empty but with its name, so a "next" that points to it
        // still finds it.
        if (!json.isObject()) {
            m_log(json, "a sequence must be an object");
            return;
        }
        for (auto member = json.begin(); member != json.end(); ++member)
            readMember(sequence, member.name(), *member);
        // Members under "*" fill in what the sequence does not have itself, compared by the whole
        // key: an own "title.opacity" replaces the common one. Own members come first, and
        // readKeys() keeps the first of two that meet on one track.
        for (auto member = common.begin(); member != common.end(); ++member)
            if (!json.isMember(member.name()))
                readMember(sequence, member.name(), *member);
        sortByTime(sequence.sounds);
        sortByTime(sequence.calls);
        // A length of 0 counts as not given. With the last key at 0.5 and a sound at 0.8, the
        // sequence lasts 0.8 seconds. The lists must be sorted by now, since lastTime() looks at
        // their ends.
        if (sequence.length == 0)
            sequence.length = lastTime(sequence);
    }

    void readMember(Sequence& sequence, const std::string& key, const Json::Value& value)
    {
        // Splits at the last dot, so node names may contain dots themselves: "menu.title.scale" is
        // the property "scale" of the node "menu.title".
        const std::size_t dot = key.rfind('.');
        if (dot != std::string::npos)
            readKeys(sequence, key.substr(0, dot), key.substr(dot + 1), value);
        else if (key == "length")
            sequence.length = static_cast<float>(json::real(value));
        else if (key == "next")
            sequence.next = json::text(value);
        else if (key == "sounds")
            readSounds(sequence, value);
        else if (key == "calls")
            readCalls(sequence, value);
        else if (key == "autoPlay")
            m_data->autoPlay = json::flag(value) ? sequence.name : m_data->autoPlay;
        else
            m_log(value, "unknown member \"" + key + "\" of a sequence");
    }

    void readKeys(Sequence& sequence, const std::string& node, const std::string& property,
                  const Json::Value& json)
    {
        const AnimatedName* animated = findAnimated(property);
        if (!animated) {
            m_log(json, "sequences cannot change \"" + property + "\"");
            return;
        }
        const std::vector<SequenceKey> keys = readKeyList(*animated, json);
        // Stopping here keeps the rule that a channel has at least one key, on which lastTime()
        // relies, and adds no track for a property without usable keys.
        if (keys.empty())
            return;
        // Finds or makes the track of one node and gives this sequence a channel for it, unless it
        // already has one. Tracks are shared between sequences, while the check for a double is
        // made within this one.
        const auto add = [&](int number) {
            const int track = numberOf(m_data->tracks, Track{number, animated->property});
            if (isAnimated(sequence, track))
                m_log(json, "\"" + node + "\" gets its " + property + " twice");
            else
                sequence.channels.push_back({track, keys});
        };
        if (node == kRootName) {
            add(kRoot);
            return;
        }
        bool isKnown = false;
        // Does not stop at the first match: nodes that share a name are all animated, each with a
        // track and a copy of the keys. The number is the index in the list of names.
        for (std::size_t i = 0; i < m_names.size(); ++i) {
            if (m_names[i] == node) {
                add(static_cast<int>(i));
                isKnown = true;
            }
        }
        if (!isKnown)
            m_log(json, "no node \"" + node + "\"");
    }

    /// [[0, 1], [0.5, 1.2, "out"]], or one value that holds from the start.
    std::vector<SequenceKey> readKeyList(const AnimatedName& animated, const Json::Value& json)
    {
        std::vector<SequenceKey> keys;
        // The first element decides which form this is: [3, 4] is one value held from time 0,
        // while [[0, 1], [0.5, 1.2]] is a list of two keys. An empty array is passed on as a
        // value, which also keeps json[0] from being asked of it.
        if (!json.isArray() || json.empty() || !json[0].isArray()) {
            addKey(keys, animated, 0, json, Json::Value::nullSingleton());
            return keys;
        }
        for (const Json::Value& key : json) {
            if (!key.isArray() || key.size() < 2 || !key[0].isNumeric())
                m_log(json, "a key is [seconds, value, ease]");
            else
                addKey(keys, animated, key[0].asFloat(), key[1], key[2]);
        }
        // Keys may stand in the file in any order, but a channel holds them by time.
        sortByTime(keys);
        return keys;
    }

    void addKey(std::vector<SequenceKey>& keys, const AnimatedName& animated, float time,
                const Json::Value& value, const Json::Value& ease)
    {
        const std::optional<KeyValue> read = animated.read(value, m_palette);
        // Without an ease the key gets a default Curve. A name that readCurve() does not know
        // leaves this empty, and the key is dropped.
        const std::optional<Curve> curve = ease.isNull() ? Curve() : readCurve(json::text(ease));
        if (!read || !curve) {
            m_log(value, std::string(read ? "unknown ease" : "wrong value") + " for \"" +
                             std::string(animated.name) + "\"");
            return;
        }
        // Collects each picture once for the whole part. A missing file is reported, yet its key
        // and its place in the list remain; an empty name is no fault.
        if (animated.property == Animated::File) {
            const std::string& file = std::get<std::string>(*read);
            numberOf(m_data->pictures, file);
            if (!file.empty() && !Files::exists(file))
                m_log(value, "no file \"" + file + "\"");
        }
        keys.push_back({time, *read, *curve});
    }

    void readSounds(Sequence& sequence, const Json::Value& json)
    {
        for (const Json::Value& sound : json) {
            // Trailing elements may be left out: [0.5, "click.ogg"] plays at 0.5 seconds with
            // pitch 1, pan 0 and gain 1.
            const auto number = [&](Json::ArrayIndex i, float otherwise) {
                return sound.size() > i ? static_cast<float>(json::real(sound[i])) : otherwise;
            };
            if (!sound.isArray() || sound.size() < 2 || !sound[1].isString())
                m_log(json, "a sound is [seconds, file, pitch, pan, gain]");
            else
                sequence.sounds.push_back(
                    {number(0, 0), sound[1].asString(), number(2, 1), number(3, 0), number(4, 1)});
        }
    }

    void readCalls(Sequence& sequence, const Json::Value& json)
    {
        for (const Json::Value& call : json) {
            if (!call.isArray() || call.size() != 2 || !call[1].isString())
                m_log(json, "a call is [seconds, selector]");
            else
                sequence.calls.push_back({static_cast<float>(json::real(call[0])),
                                          numberOf(m_data->selectors, call[1].asString())});
        }
    }

    // The latest time of a key, sound or call, or 0 if there are none. Looks only at the last
    // entry of each list, so it needs them sorted.
    static float lastTime(const Sequence& sequence)
    {
        float last = 0;
        for (const Channel& channel : sequence.channels)
            last = std::max(last, channel.keys.back().time);
        if (!sequence.sounds.empty())
            last = std::max(last, sequence.sounds.back().time);
        if (!sequence.calls.empty())
            last = std::max(last, sequence.calls.back().time);
        return last;
    }

    // Notes the tracks that other sequences of the part animate and this one leaves alone. It must
    // run after the last sequence has been read, or tracks added later would be missed.
    void findResting(Sequence& sequence)
    {
        for (int track = 0; track < static_cast<int>(m_data->tracks.size()); ++track)
            if (!isAnimated(sequence, track))
                sequence.resting.push_back(track);
    }

    static bool isAnimated(const Sequence& sequence, int track)
    {
        return std::any_of(sequence.channels.begin(), sequence.channels.end(),
                           [&](const Channel& channel) { return channel.track == track; });
    }

    const std::vector<std::string>& m_names;
    const Palette& m_palette;
    const FaultLog& m_log;
    std::shared_ptr<SequenceData> m_data;
};

} // namespace

std::shared_ptr<const SequenceData> readSequences(const Json::Value& json,
                                                  const std::vector<std::string>& names,
                                                  const Palette& palette, const FaultLog& log)
{
    // The reader lives for this call alone, so its references to the arguments hold; the data
    // outlives it through the shared pointer.
    return SequenceReader(names, palette, log).read(json);
}

} // namespace engine::ui
