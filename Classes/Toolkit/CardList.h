// A list of goods, or of what the player owns: a card for each entry, several side by side. A UI file
// places it, and the screen says what its cards are.
//
//     using RodList = CardList<RodCard, TsuriRod>;              // a class of the file
//     m_rods->setCards({.item = "rod_card", .perRow = 3}, "TSURI_TOOL_ROD",
//                      [this](RodCard& card, const TsuriRod& rod) { card.setRodInfo(rod, m_spotId); });
//     m_rods->onChosen([this](const TsuriRod& rod) { openRod(rod.instance_id); });
//     m_rods->show(std::move(rods), m_rods->kFromStart);
#pragma once

#include "Toolkit/ItemList.h"

#include <functional>
#include <utility>
#include <vector>

template <class Card, class Entry>
class CardList : public Layer, public IndicatorCallback
{
public:
    enum Place
    {
        kFromStart,
        kWhereItWas
    };

    /// Again, for cards of another kind: the list is empty then. Lessons know the list's finger by its key.
    void setCards(ListLayout cards, std::string fingerKey,
                  std::function<void(Card& card, const Entry& entry)> fill)
    {
        if (m_list)
            m_list->removeFromParent();
        m_entries.clear();
        m_fingerKey = std::move(fingerKey);
        m_fill = std::move(fill);
        m_list = make<ItemList<Card>>(this, std::move(cards));
        if constexpr (requires(Card & card) { card.showPressed(true); })
            m_list->onPress([](Card& card, bool isDown) { card.showPressed(isDown); });
        m_list->onTap([this](Card&, int index) {
            const Entry chosen = at(index); // it may have the list show others
            if (m_chosen)
                m_chosen(chosen);
        });
    }
    void onChosen(std::function<void(const Entry& entry)> chosen) { m_chosen = std::move(chosen); }

    void show(std::vector<Entry> entries, Place place)
    {
        m_entries = std::move(entries);
        m_list->show(m_entries.size(), [this](Card& card, int index) { m_fill(card, at(index)); });
        if (place == kFromStart)
            m_list->scrollTo(0);
    }
    const std::vector<Entry>& entries() const { return m_entries; }
    /// The cards in view show what has changed about their entries.
    void refresh() { m_list->refresh(); }

    void scrollTo(int index) { m_list->scrollTo(index); }
    Point offset() const { return m_list->offset(); }
    void setOffset(Point offset) { m_list->setOffset(offset); }
    /// To the last entry for which this holds. Without one, the list stays where it is.
    template <class Predicate>
    void scrollToLast(Predicate holds)
    {
        for (int index = static_cast<int>(m_entries.size()) - 1; index >= 0; --index)
            if (holds(at(index)))
                return m_list->scrollTo(index);
    }
    /// Where a finger last came down or was lifted, in the world.
    Point lastTouch() const { return m_list->lastTouch(); }
    /// Null for one out of view.
    Card* card(int index) const { return m_list->item(index); }

    /// A lesson points at this entry. When it stands alone, no other can be chosen meanwhile.
    void activateIndicator(int index, bool alone = false)
    {
        m_list->pointAt(index, m_fingerKey, alone ? this : nullptr);
    }
    void deactivateIndicator() { m_list->stopPointing(); }
    bool isIndicatorActivated() const { return pointedAt() != kNoRow; }
    int pointedAt() const { return m_list->pointedAt(); }
    void indicatorDissappeared() override {}
    void disabledItemTouched() override {}

private:
    const Entry& at(int index) const { return m_entries[static_cast<std::size_t>(index)]; }

    Ref<ItemList<Card>> m_list;
    std::vector<Entry> m_entries;
    std::string m_fingerKey;
    std::function<void(Card& card, const Entry& entry)> m_fill;
    std::function<void(const Entry& entry)> m_chosen;
};
