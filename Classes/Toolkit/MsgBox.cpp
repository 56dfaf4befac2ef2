/*
 * Builds a box from a UI file, fills in its texts and runs the sequence that arranges it for its
 * type. The box is remembered as soon as it is made, which lets a repeated message be refused
 * before it is on the stage. Either button leads to answer(), which forgets the remembered box,
 * starts the removal and then calls the chosen callback. A box that leaves the scene unanswered
 * clears the memory in onExit().
 */
#include "Toolkit/MsgBox.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/ScreenHost.h"
#include "Toolkit/currencyIcons.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/Scene.h"

#include <iterator>
#include <utility>

namespace {

constexpr int kZ = 99;

struct Layout
{
    const char* file;
    const char* sequence;
};

// Indexed by MsgBox::TYPE, so the rows must keep the order of the enum; BOTTOM, for example, is 6
// and picks the seventh row.
constexpr Layout kLayouts[] = {
    {"message_box", "ok"},
    {"message_box", "ok_cancel"},
    {"message_box", "ok_cancel_currency"},
    {"message_box_tsuri_continue", "ok_cancel_currency_continue"},
    {"message_box", "ok_currency_notitle"},
    {"message_box_gacha_info", "ok"},
    {"message_box_bottom", "ok_cancel"},
    {"message_box_bottom_house_change", "ok_cancel"},
};
constexpr Layout kUnknown{"message_box", ""};
constexpr Layout kUpgrade{"message_box_update", "ok"};

const Layout& layoutFor(const std::string& message, int type)
{
    // This message outranks the type that was asked for. The result refers to one of the constants
    // themselves, because createWithFormat() compares its address.
    if (!message.empty() && message == STR::get("SERVER_UPGRADE"))
        return kUpgrade;
    return type >= 0 && type < static_cast<int>(std::size(kLayouts)) ? kLayouts[type] : kUnknown;
}

/// The box that was made last, until any box is answered.
Weak<MsgBox>& lastBox()
{
    // Never deleted, so it is still valid for a box that is destroyed while the program shuts
    // down.
    static auto* box = new Weak<MsgBox>;
    return *box;
}

} // namespace

MsgBox* MsgBox::show(const std::string& message, TYPE type, Answer ok, Answer cancel)
{
    const Ref<MsgBox> box = createWithFormat(message, type);
    if (!box)
        return nullptr;
    box->setSelector(std::move(ok), std::move(cancel));
    box->showOnStage();
    return box;
}

Ref<MsgBox> MsgBox::createWithFormat(const std::string& message, TYPE type, const std::string& title,
                                     const std::string& yes, const std::string& no)
{
    // Only the latest box is compared, and empty messages are never refused. Because the reference
    // is weak, a box that was destroyed without being shown blocks nothing.
    if (const MsgBox* last = lastBox(); last && !message.empty() && last->m_message == message)
        return nullptr;
    const Layout& layout = layoutFor(message, type);
    auto box = readUI<MsgBox>(layout.file);
    if (!box)
        return nullptr;
    lastBox() = box;
    // The message is stored apart from the label, so a later setMessage() changes what is read but
    // not what counts as a repeat.
    box->m_message = message;
    box->setMessage(message);
    box->setTitle(title);
    // An empty caption keeps the text that the UI file gives the button.
    if (!yes.empty())
        box->m_yesCaption->setString(yes);
    if (!no.empty())
        box->m_noCaption->setString(no);

    // An unknown type is logged and the box is still returned, but no sequence is run on it.
    if (&layout == &kUnknown)
        logAssert("Invalid MsgBox type");
    else
        Player::of(box)->run(layout.sequence);
    return box;
}

void MsgBox::showOnStage()
{
    if (ScreenHost* stage = ScreenHost::current())
        stage->hostLayer()->addChild(this, kZ);
    else if (Scene* scene = Scene::running())
        scene->addChild(this, kZ);
}

// --- What it shows -----------------------------------------------------------------------------------------

void MsgBox::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onCancel", [this] { onCancel(); });
    // Together with onTouchBegan(), which accepts every touch, this keeps touches from what lies
    // below.
    enableTouch();
    NodeUtil::coverScreen(m_bg);
}

void MsgBox::setTitle(const std::string& title)
{
    m_title->setString(title);
    m_title->setVisible(!title.empty());
}

void MsgBox::setMessage(const std::string& text)
{
    m_text->setString(text);
}

void MsgBox::setFontSize(float size)
{
    m_title->setFontSize(size + 1);
    m_text->setFontSize(size);
}

void MsgBox::setCurrency(int currency, int needed, int have, bool small)
{
    showCurrency(currencyIcons::ofCurrency(currency, small), needed, have);
}

void MsgBox::setEventCurrency(int currency, int needed, int have, bool small)
{
    showCurrency(currencyIcons::ofEventCurrency(currency, small), needed, have);
}

void MsgBox::showCurrency(const std::string& icon, int needed, int have)
{
    // Not every layout has the currency nodes. They are optional, so the call does nothing for
    // those that are absent.
    if (m_currencyIcon)
        m_currencyIcon->swapPicture(icon);
    if (m_currencyValue)
        m_currencyValue->setString(std::to_string(needed));
    setHaveGem(have);
}

void MsgBox::setHaveGem(int have)
{
    if (m_currencyHave)
        m_currencyHave->setString("(" + STR::get("STOCKED_COUNT") + std::to_string(have) + ")");
}

void MsgBox::setCutSceneMsg(const std::string& text)
{
    if (m_cutSceneMsg)
        m_cutSceneMsg->setString(text);
}

// --- The answer --------------------------------------------------------------------------------------------

void MsgBox::setSelector(Answer ok, Answer cancel)
{
    // Both answers are replaced: calling this with only ok also clears an earlier cancel.
    m_ok = std::move(ok);
    m_cancel = std::move(cancel);
}

void MsgBox::onOk()
{
    answer(m_ok);
}

void MsgBox::onCancel()
{
    answer(m_cancel);
}

void MsgBox::answer(const Answer& chosen)
{
    // The argument refers to a member, and a callback that calls setSelector() would otherwise
    // overwrite the function while it runs.
    const Answer callback = chosen; // it may set others
    // Cleared before the callback, so that the callback can show the same message again.
    lastBox() = nullptr;
    run(removeSelf());
    if (callback)
        callback();
}

void MsgBox::onExit()
{
    Layer::onExit();
    // A newer box may have been made meanwhile, and its entry must stay.
    if (lastBox() == this)
        lastBox() = nullptr;
}
