// Tells the player his new level, what it unlocks and what it gives him. It waits until nothing else asks for
// his attention, and only its button closes it. Then the level takes effect on the farm.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <set>
#include <string>
#include <vector>

class LevelUpNoticeCell;

struct UnlockIconInfo
{
    std::string kind; ///< "OBJECT", "ITEM" or "CURRENCY"
    int id = 0;
    int count = 0; ///< of an unlocked object: how many more the player may own
    int value = 0; ///< how many he is given
    bool unlocked = false;

    bool operator==(const UnlockIconInfo&) const = default;
};

class LevelUpNotice : public UILayerModal
{
public:
    static Ref<LevelUpNotice> createFromUIFile(int level);
    ~LevelUpNotice() override;

    /// False while it has to wait; it tries again by itself.
    bool open() override;
    bool close() override;

    /// Objects, then items, then what is only given. A gift of what is unlocked with it shares its entry.
    static std::vector<UnlockIconInfo> getUnlockedInfo(int level);
    /// For a level that was reached on a visit: the map plays the script when the player is back. The
    /// pattern has "%s" for the language.
    static void queueLevelUpCutscene(int level, const std::string& scriptPattern);

    bool isBoardTouched(Touch*) override { return true; }
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch*) override { return hideBalloon(), true; }
    bool pbTouchCancelled(Touch*) override { return hideBalloon(), true; }
    void onTouchLost() override { hideBalloon(); }
    bool mustBeAnswered() const override { return true; }
    bool waitsForItsTurn() const override { return true; }

    /// False while a notice waits or is open. Tutorials that would begin meanwhile put their categories here.
    static inline bool& g_levelUpNoticed = classWide(true);
    static inline auto& g_queuedTutorials = classWide<std::set<std::string>>();

private:
    void onUILoaded() override;
    void setLevel(int level);
    void showList(std::vector<UnlockIconInfo> entries);
    bool mustWait() const;
    void cheer();
    void hideBalloon();
    void onOk();

    Named<Label> m_levelLabel{this, "level_label"};
    Named<JellButton> m_okBtn{this, "ok_btn"};
    Named<Layer> m_tableLayer{this, "table_layer"};
    Ref<ItemList<LevelUpNoticeCell>> m_rows;
    int m_level = 0;
    bool m_holdsBack = false; ///< from its first try to open until it closes
};
