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
#include "engine/Picture.h"

#include <functional>
#include <string>

class MsgBox : public Layer, public MemberAssigner, public SelectorResolver, public LoadedListener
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
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override;
    void onUIFileLoaded(Node* node) override;

private:
    void onOk();
    void onCancel();
    void answer(const Answer& chosen);
    void showCurrency(const std::string& icon, int needed, int have);

    Ref<Label> m_title;
    Ref<Label> m_text;
    Ref<ImageButton> m_bg;
    Ref<Label> m_okCaption;
    Ref<Label> m_yesCaption;
    Ref<Label> m_noCaption;
    Ref<Picture> m_currencyIcon;
    Ref<Label> m_currencyValue;
    Ref<Label> m_currencyHave;
    Ref<Label> m_cutSceneMsg;

    std::string m_message;
    Answer m_ok;
    Answer m_cancel;
};
