// The animated finger of tutorials and guides, with a registry by key, so that a later step can hide it.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Player.h"

#include <map>
#include <string>

class IndicatorOwner;

class NodeIndicator : public Layer
{
public:
    /// Not attached yet. With a key, it takes the place of the finger that is shown under the same key.
    static Ref<NodeIndicator> createFromUIFile(Point position, const std::string& key = {});

    /// False when no finger is shown under the key.
    static bool hideWithGlobalKey(const std::string& key);
    static bool findGlobalKey(const std::string& key);
    static std::map<std::string, NodeIndicator*>& getIndicatorMap();

    const std::string& key() const { return m_key; }
    /// Told when the finger goes.
    void setOwner(IndicatorOwner* owner) { m_owner = owner; }
    /// Takes the finger away; its key and its owner know at once.
    void retire();
    ~NodeIndicator() override;

private:
    void registerUnder(const std::string& key);
    void forget();

    std::string m_key;
    IndicatorOwner* m_owner = nullptr;
};

/// Whoever shows a finger: rows of lists, nodes of screens.
class IndicatorOwner
{
public:
    virtual ~IndicatorOwner();
    virtual void indicatorDestroyed() { m_indicator = nullptr; }
    /// Empty when no finger is held.
    std::string getIndicatorKey() const;

protected:
    friend class NodeIndicator;
    void holdIndicator(NodeIndicator* finger);
    NodeIndicator* m_indicator = nullptr;
};

/// A node at which a finger can point.
class IndicatorNode : public Node, public IndicatorOwner
{
public:
    virtual void indicate(bool show, Point position = {}, const std::string& key = {});
    void createIndicator(Point position, const std::string& key) { indicate(true, position, key); }
    void destroyIndicator() { indicate(false); }
};

/// Plays the sequence named after a step: "0", "1" … "1,000".
class ProgressIndicator : public Layer
{
public:
    void setProgress(int step);
};
