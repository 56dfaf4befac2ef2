// The gachas on offer, card beside card. A tap on a card opens the popup that asks for a pull. Farm, fishing
// and house each have such a shop, and say for themselves what is on offer, what a card tells and what a tap
// opens.
#pragma once

#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"

#include <functional>
#include <string>
#include <vector>

class EventInfo;
class GachaInfo;

/// Such as "The coupon jar".
std::string titleOf(const GachaInfo& gacha);

/// What a card tells besides the gacha's picture.
struct GachaOffer
{
    enum State
    {
        Open,
        Locked,   ///< until the player has a higher level
        UsedUp,   ///< its event allows no further pull
        Collected ///< the player has all that can come out of it; a tap tells him so
    };
    State state = Open;
    std::string name = {};
    std::string tag = {};  ///< "HOT", "NEW", "EVENT" or another text for none
    std::string left = {}; ///< a line about the pulls and the time that are left, or about a discount
    std::string priceIcon = {};
    std::string price = {};
    std::string ticketIcon = {}; ///< of the tickets that pay; empty while something else does
    std::string tickets = {};    ///< how many the player has

    void lockUntil(int level);
    /// So many pulls are left.
    void limitTo(int pulls);
    /// What an event leaves that allows only some pulls, or gives nothing twice. False while there is none.
    bool tellLimit(int gachaId);
    /// When it goes, or its terms, if an event brings them.
    void tellEnd(int gachaId);
};

/// One card. It is used again for others, so show() sets or hides all that it has.
class GachaStripCard : public Layer
{
public:
    virtual void show(const GachaInfo& gacha, const GachaOffer& offer);
    std::function<void()> onTapped;

private:
    void onUILoaded() override;

    Named<ImageButton> m_button{this, "gacha_btn"};
    Named<Picture> m_picture{this, "picture"};
    Named<Label> m_name{this, "name"};
    Named<Node> m_priceTag{this, "price_tag"};
    Named<Label> m_price{this, "price"};
    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Picture> m_hot{this, "hot"};
    Named<Picture> m_new{this, "new"};
    Named<Picture> m_event{this, "event"};
    Named<Label> m_soldOut{this, "sold_out"};
    Named<Node> m_countNode{this, "count_node"};
    Named<Label> m_countLeft{this, "count_left"};
    Named<Node> m_ticketNode{this, "ticket_node"};
    Named<Picture> m_ticketIcon{this, "ticket_icon"};
    Named<Label> m_ticketCount{this, "ticket_count"};
    Point m_iconPlace;
};

class GachaStrip : public UILayerModal
{
public:
    /// Also asks the store what gems cost: whoever lacks them finds the shop ready.
    bool open() override;
    /// Asks anew what is on offer. The strip stays where it is. It does so by itself when an event begins or
    /// ends.
    void refresh() override;
    /// Where gachas are shown, whatever the mode: asks anew what is on offer, and what is left of it.
    static void refreshShown();
    void scrollToGachaId(int gachaId);
    /// The finger of a lesson, under that key; null takes it away.
    void pointAt(const GachaInfo* gacha, const std::string& key);
    /// The server's code for a gacha that has ended or is empty.
    static constexpr int kIsOver = 90004;
    /// Tells the player, and refreshes what is shown.
    static void tellIsOver();

    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }
    bool dimsForChildren() const override { return false; }

protected:
    /// The UI file of a card, whose class is a GachaStripCard or one that shows more.
    explicit GachaStrip(std::string cardFile, const NodeLoader* card = loaderFor<GachaStripCard>())
        : m_cardFile(std::move(cardFile)), m_card(card)
    {
    }
    void onUILoaded() override;

    virtual std::vector<const GachaInfo*> listGachas() const = 0;
    virtual GachaOffer offerOf(const GachaInfo& gacha) const = 0;
    virtual void openPopup(const GachaInfo& gacha) = 0;
    /// Those that change the strip when they begin or end, also the ones to come.
    virtual std::vector<const EventInfo*> listEvents() const = 0;

private:
    void onTapped(const GachaInfo& gacha);
    void addTimerByEvent();

    std::string m_cardFile;
    const NodeLoader* m_card;
    Named<Node> m_tableBoxes{this, "table_boxes"};
    Ref<ItemList<GachaStripCard>> m_cards;
    std::vector<const GachaInfo*> m_gachas;
};
