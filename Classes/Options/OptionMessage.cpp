/*
 * Shows the switches for messages and flips the player's wishes in EnvMgr when one is tapped. Each
 * tap changes the field, notes the change in MessageWishes and redraws from the fields, so that a
 * button shows the stored wish and not a state of its own. Closing the screen sends the wishes and
 * refreshes the options beneath it.
 */
#include "Options/OptionMessage.h"

#include "Base/EnvMgr.h"
#include "Options/MessageWishes.h"
#include "Options/Option.h"
#include "Platform/KoravelManager.h"

#include <iterator>

namespace {

constexpr int kWaitingOpacity = 110;

/// Of a kind of message; its bit is set in EnvMgr::pushOff while the player does not want it.
struct MessageKind
{
    int bit;
    const char* selector;
};
// The place in this list must match m_kinds, but it is not the bit: the last entry, at index 7,
// uses bit 10, which is the mask 1024.
constexpr MessageKind kKinds[] = {{1, "on_crop_btn"},        {2, "on_livestock_btn"},
                                  {3, "on_tree_btn"},        {4, "on_train_arrived_btn"},
                                  {5, "on_train_leave_btn"}, {6, "on_long_logout_btn"},
                                  {9, "on_train_help_btn"},  {10, "on_detective_ready_btn"}};

} // namespace

void MessageOption::onUILoaded()
{
    on("on_push_message_btn", [this] { onPushMessageBtn(); });
    on("on_zuno_message_btn", [this] { onZunoMessageBtn(); });
    for (int i = 0; i < static_cast<int>(std::size(kKinds)); ++i)
        on(kKinds[i].selector, [this, i] { onKindBtn(i); });
    refresh();
}

void MessageOption::refresh()
{
    const EnvMgr* wishes = EnvMgr::instance();
    const bool areKnown = MessageWishes::ofSession().areKnown();
    setOpacity(areKnown ? 255 : kWaitingOpacity);
    // Until the wishes are known a button is disabled and unchecked, whatever EnvMgr holds.
    // Optional buttons that the UI file lacks come here as null.
    const auto show = [=](CheckButton* button, bool isOn) {
        if (!button)
            return;
        button->setEnabled(areKnown);
        button->setChecked(areKnown && isOn);
    };
    show(m_push, wishes->pushActivate);
    show(m_messenger, wishes->linkMessage);
    // The shift binds tighter than the &. With pushOff 10, which is bits 1 and 3, crops and trees
    // are unchecked and the others checked.
    for (std::size_t i = 0; i < std::size(kKinds); ++i)
        show(m_kinds[i], (wishes->pushOff & 1 << kKinds[i].bit) == 0);
}

void MessageOption::onPushMessageBtn()
{
    EnvMgr::instance()->pushActivate ^= true;
    MessageWishes::ofSession().noteChange();
    refresh();
}

void MessageOption::onZunoMessageBtn()
{
    EnvMgr::instance()->linkMessage ^= true;
    MessageWishes::ofSession().noteChange();
    refresh();
}

void MessageOption::onKindBtn(int kind)
{
    // Flips this one bit: trees (bit 3) turn a pushOff of 10 into 2, and a second tap makes it 10
    // again.
    EnvMgr::instance()->pushOff ^= 1 << kKinds[kind].bit;
    MessageWishes::ofSession().noteChange();
    refresh();
}

void OptionMessageItem::onPushMessageBtn()
{
    // The wish is flipped here first, so the line below passes on the new value.
    MessageOption::onPushMessageBtn();
    KoravelManager::instance()->koravelPushSetStatus(EnvMgr::instance()->pushActivate);
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<OptionMessage> OptionMessage::createFromUIFile()
{
    return readUI<OptionMessage>("setting_message",
                                 ClassTable().add<OptionMessageItem>("option_message_item"));
}

void OptionMessage::onUILoaded()
{
    on("onClose", [this] { close(); });
}

bool OptionMessage::close()
{
    // Read before closing, which may take the screen off its parent. It is null when the parent is
    // not an Option.
    auto* options = dynamic_cast<Option*>(parent());
    if (!UILayerModal::close())
        return false;
    MessageWishes::ofSession().send();
    if (options)
        options->refresh(); // its panel shows the same
    return true;
}
