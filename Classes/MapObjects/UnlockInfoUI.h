// The bubble that tells at which level something unlocks, and fades by itself. There is only one: each hint
// moves and refills it. It moves with the map, but keeps its size at any zoom.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <string>

class UnlockInfoUI : public Layer
{
public:
    /// At the target, moved by an offset in the map's units. Without a level it says that the thing is
    /// locked.
    static bool show(int level, Node* target, Point offset);
    static bool show(const std::string& text, Node* target, Point offset);
    /// Null until the first hint, and once it has left the map.
    static inline Weak<UnlockInfoUI>& g_unlockInfoUI = classWide<Weak<UnlockInfoUI>>();

    void setUnlockLevel(int level);
    void setMsg(const std::string& text);
    /// Starts to fade anew.
    void show();

    void onExit() override;
    void update(float seconds) override;

private:
    static UnlockInfoUI* hintFor(const Node* target);
    void showAt(const Node& target, Point offset);
    void keepSize();

    Named<Label> m_message{this, "msg"};
    Named<Node> m_top{this, "top_node"};
    Named<Node> m_board{this, "board"};
};
