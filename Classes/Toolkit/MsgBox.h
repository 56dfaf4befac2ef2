// The game's message box: a message with one button or two, if wanted with a title, a price and what the
// player has. It takes every touch until it is answered, and then goes by itself. A message that still waits
// for its answer is not shown a second time.
//
//     MsgBox::show(STR::get("FULL"));
//     MsgBox::show(STR::get("SELL_ALL"), MsgBox::OK_CANCEL, [this] { sellAll(); });
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <functional>
#include <string>

class MsgBox : public Layer
{
public:
    enum TYPE : int
    {
        OK,
        OK_CANCEL,
        OK_CANCEL_CURRENCY,
        TSURI_CONTINUE,
        OK_CURRENCY_NOTITLE,
        GACHA_INFO,
        BOTTOM, ///< leaves the upper part of the screen free
        BOTTOM_HOUSE_CHANGE
    };
    using Answer = std::function<void()>;

    /// On the stage, or on the running scene before there is one. Null when the message waits already.
    static MsgBox* show(const std::string& message, TYPE type = OK, Answer ok = {}, Answer cancel = {});

    /// For boxes with a title, with captions of their own, or in another place. Not in the scene yet; null as
    /// above.
    static Ref<MsgBox> createWithFormat(const std::string& message, TYPE type = OK,
                                        const std::string& title = {}, const std::string& yes = {},
                                        const std::string& no = {});
    void setSelector(Answer ok, Answer cancel = {});
    void showOnStage();

    /// Empty: the box has none.
    void setTitle(const std::string& title);
    void setMessage(const std::string& text);
    /// The title is one point larger.
    void setFontSize(float size);
    void setCurrency(int currency, int needed, int have, bool small);
    void setEventCurrency(int currency, int needed, int have, bool small);
    void setHaveGem(int have);
    void setCutSceneMsg(const std::string& text);

    void onExit() override;
    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }

private:
    void onUILoaded() override;
    void onOk();
    void onCancel();
    void answer(const Answer& chosen);
    void showCurrency(const std::string& icon, int needed, int have);

    Named<Label> m_title{this, "title"};
    Named<Label> m_text{this, "text"};
    Named<ImageButton> m_bg{this, "bg"};
    Named<Label> m_yesCaption{this, "str_yes"};
    Named<Label> m_noCaption{this, "str_no"};
    Named<Picture> m_currencyIcon{this, "currency_icon", kOptional};
    Named<Label> m_currencyValue{this, "currency_value", kOptional};
    Named<Label> m_currencyHave{this, "currency_have", kOptional};
    Named<Label> m_cutSceneMsg{this, "cut_scene_msg", kOptional};

    std::string m_message;
    Answer m_ok;
    Answer m_cancel;
};
