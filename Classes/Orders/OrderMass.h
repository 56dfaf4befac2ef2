// The order of the train: up to twelve boxes, which the player fills himself or leaves to friends.
#pragma once

#include "Data/Reward.h"
#include "Orders/Train.h"

#include <array>
#include <span>
#include <vector>

class OrderMassItem
{
public:
    /// Replaces all that it held.
    void setFromJson(const Json::Value& record);
    /// Whether the goods are in stock.
    bool checkDeliverable() const;

    bool exists() const { return m_itemId != 0; }
    bool isFilled() const { return m_deliveredTime != 0; }
    bool awaitsHelp() const { return m_isHelp && m_helperId == 0; }
    bool wasHelped() const { return m_isHelp && m_helperId != 0; }

    int m_slot = 0; ///< from 1
    int m_itemId = 0;
    std::string m_itemCode; ///< empty for an unknown item
    int m_itemCount = 0;
    std::vector<Reward> m_rewards;
    bool m_isHelp = false;    ///< friends were asked to fill it
    bool m_isReplied = false; ///< the one who did was thanked
    std::int64_t m_helperId = 0;
    std::string m_helperImgUrl;
    std::int64_t m_deliveredTime = 0;
    int m_boughtCount = 0; ///< of its goods, those for which gems have just made up
};

class OrderMass
{
public:
    static constexpr int kMaxBoxes = 12;
    static constexpr int kMaxHelps = 3;

    /// All but the boxes.
    void setFromJson(const Json::Value& record);
    void resetItems();
    /// Those of "order_items", each into the box of its "slot".
    void readBoxes(const Json::Value& record);
    /// Null for a number outside 1 to 12.
    OrderMassItem* box(int number);
    /// From the first box up to the first that does not exist.
    std::span<const OrderMassItem> boxesInUse() const;

    bool isHelpPossible() const;
    /// Boxes that wait for a friend's help, and those that have had it; 3 at most.
    int getHelpCount() const;
    int getHelpedCount() const;
    /// These two tell the server.
    void requestHelp(int number);
    void replyHelp(int number);

    /// Whether the stock would fill some empty box.
    bool isBoxFillable() const;
    /// Whether it is full, and the player's own.
    bool isDeliverable() const;
    /// Whether no box is filled or asks for help.
    bool isAllBoxClean() const;
    bool isTrainWaiting() const;
    /// For the whole train, without what events add.
    int getExp() const;

    std::int64_t m_serverActionId = 0; ///< 0: there is none
    std::string m_status;
    std::vector<Reward> m_rewards; ///< for the whole train
    std::int64_t m_regTime = 0;    ///< arrival
    std::int64_t m_limitTime = 0;  ///< departure
    int m_boxCount = 0;
    std::array<OrderMassItem, kMaxBoxes> m_boxes;
    Ref<Train> m_train; ///< until it leaves
};
