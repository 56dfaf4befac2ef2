// A UI file as the reader uses it: parsed, with its styles and repetitions worked out, and shared by all
// reads.
#pragma once

#include "engine/SequenceData.h"
#include "engine/UIFile.h"

#include <memory>

namespace engine::ui {

/// Gives a node one property.
using Setter = std::function<void(Node&)>;

struct PropertyRule
{
    std::string_view name;
    /// An empty setter: a value that the property cannot take.
    std::function<Setter(const Json::Value&, const Palette&)> read;
};

struct Kind
{
    std::string_view name;
    Ref<Node> (*create)();
    /// Whether a class of the program can stand for this kind.
    bool (*fits)(const Node*);
    bool fillsParent = false; ///< without a size of its own
    bool isCentered = false;  ///< without a place of its own
    std::vector<PropertyRule> rules;
    /// Properties that the parser takes by itself.
    std::vector<std::string_view> structure;

    /// Stands for the root of another file.
    bool isFile() const { return !create; }

    /// Null for an unknown name.
    static const Kind* find(std::string_view name);
    /// Properties of every node.
    static const std::vector<PropertyRule>& commonRules();
};

struct Entry;

/// The names inside a file, or inside a node marked "part", and the sequences that move them.
struct PartData
{
    std::vector<const Entry*> named; ///< in the order of the file
    std::shared_ptr<const SequenceData> sequences;
};

struct Entry
{
    const Kind* kind = nullptr;
    std::string file;
    int line = 0;
    std::string name;
    int nameNumber = -1; ///< in the list of its part
    std::string className;
    std::unique_ptr<PartData> part; ///< of a part's root

    std::vector<Setter> setters;
    std::optional<bool> visible;
    std::optional<Extent> size;
    std::optional<Extent> contentSize;
    std::optional<Place> position;
    std::vector<std::pair<std::string, Json::Value>> custom;
    std::string textKey;
    std::string selector;
    std::unique_ptr<Entry> normal, selected, disabled; ///< the looks of a button
    std::vector<std::unique_ptr<Entry>> children;

    bool hasLooks() const { return normal || selected || disabled; }
};

struct FileData
{
    std::string name; ///< for the log
    std::unique_ptr<Entry> root;
};

/// From the cache, or parsed now. Null for a missing or broken file, which is logged.
std::shared_ptr<const FileData> loadFile(const std::string& name);
std::string findFile(const std::string& name);
void forgetFiles();

/// One line for the log: what is wrong, and where.
void logFault(const std::string& file, int line, const std::string& fault);

} // namespace engine::ui
