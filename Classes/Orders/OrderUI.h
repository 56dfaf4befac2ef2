// One of the nine cards on the order board: who asks, what he pays, and whether all is in stock. It keeps no
// copy of its order.
#pragma once

#include "Toolkit/JellButton.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class OrderBoardUI;

class OrderUI : public Layer
{
public:
    /// While a sequence of the card runs, at its end.
    void refresh();
    void play(const std::string& name, bool hideAfter = false);
    /// Despite the name: the card stays, in the look that its sequence has ended in.
    void hide() { setVisible(true); }
    void highlight();
    void setChosen(bool isChosen) { m_selection->setVisible(isChosen); }
    void setMark(bool isReady) { m_check->setVisible(isReady); }

    int m_slot = 0;
    OrderBoardUI* m_board = nullptr; ///< its owner

private:
    void onUILoaded() override;
    void showRewards();
    bool isAvailable() const;

    Named<Node> m_selection{this, "selection"};
    Named<Label> m_coin{this, "label_coin"};
    Named<Label> m_exp{this, "label_exp"};
    Named<Label> m_marble{this, "label_marble"};
    Named<Label> m_ribbon{this, "label_ribbon"};
    Named<Label> m_eventAmount{this, "label_eventCurrency"};
    Named<Picture> m_eventIcon{this, "eventCurrency_icon"};
    Named<JellButton> m_blankButton{this, "menu_blank"};
    Named<JellButton> m_noteButton{this, "menu_note"};
    Named<Picture> m_check{this, "sprite_order_check"};
    Named<Picture> m_character{this, "character"};
};
