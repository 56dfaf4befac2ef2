// A planted tree that bears fruit three times and withers. A friend can heal it for one more harvest; after
// that it is only cut down. Each of its five looks is a UI file of its own.
#pragma once

#include "Growing/Tree.h"

class TreeHelpUI;

class FruitTree : public Tree
{
public:
    /// From SAPLING to WITHERED the number is also that of the look's file.
    enum STATE : int
    {
        RESTING,
        SAPLING,
        GROWN,
        IN_BLOOM,
        RIPE,
        WITHERED,
        REMOVED
    };

    FruitTree();
    ~FruitTree() override;
    Kind kind() const override { return Kind::FruitTree; }
    STATE state() const { return m_state; }
    /// Harvests so far.
    int age() const { return m_age; }

    void serialize(Json::Value& record) override;
    void deserialize(const Json::Value& record) override;
    /// Makes up for a start of growth that never reached the server.
    void fixState();

    // --- Growing -------------------------------------------------------------------------------------------
    void onCreated() override;
    bool makeItem(Item* fruit, bool withGems, bool) override;
    std::int64_t finishItem(bool withGems) override;
    bool onDragHarvest(Touch* touch, Node* popup) override;

    // --- Touches and looks ---------------------------------------------------------------------------------
    bool isTouchable() override;
    void onTouched(Touch* touch) override;
    bool isMovable() override;
    void setMovable() override;
    void doNextAni() override;
    void bounce() override;

    // --- Help ----------------------------------------------------------------------------------------------
    /// The tag that asks the friends for help is dragged over the map; true when this tree takes it.
    bool onDragHelpRequest(Touch* touch);
    /// It has asked the friends for help, and none has come yet.
    bool isWaitingForHelp() const { return m_isHelp && m_helperId == 0; }
    /// It has asked for help, and no helper has been thanked yet: it is locked before it is removed.
    bool isOpenToFriends() const { return m_isHelp && !(m_helperId != 0 && m_isReplied); }
    void showHelperUI();
    /// The owner accepts the help, and the tree bears once more.
    void sendHelpReply();
    std::int64_t helperId() const { return m_helperId; }
    const std::string& helperNickname() const { return m_helperNickname; }
    const std::string& helperImgUrl() const { return m_helperImgUrl; }
    /// May be null.
    Node* getHelperUIPosNode() const { return m_helperUIPos; }

    // --- Its end -------------------------------------------------------------------------------------------
    bool isDeletable() override { return m_state == WITHERED; }
    bool deleteObject(bool withGems) override;
    /// The server no longer has it.
    void deleteObjectForced();
    void onExit() override;

private:
    void treeChange(STATE look);
    void takeLookOf(FruitTree& loaded);
    void startFruit();
    void regrow();
    void watchGrowth();
    void checkGrowth();

    void onTouchedWithered();
    void animateWithered();
    bool awaitsThanks() const { return m_helperId != 0 && !m_isReplied; }
    void askToHeal();
    void heal();
    void revive();
    void animateRevival();
    void dropHelpUI();
    bool cutDown(bool withGems);

    STATE m_state = RESTING;
    int m_age = 0;
    bool m_isHelp = false;
    std::int64_t m_helperId = 0;
    std::string m_helperNickname;
    std::string m_helperImgUrl;
    bool m_isReplied = false;
    bool m_decayPending = false;
    Named<Node> m_helperUIPos{this, "helper_ui_pos", kOptional};
    Weak<TreeHelpUI> m_helpUI;
};

// clang-format off
class AppleTree : public FruitTree {};
class GrapeBush : public FruitTree {};
class CoffeeTree : public FruitTree {};
class CacaoTree : public FruitTree {};
// clang-format on
