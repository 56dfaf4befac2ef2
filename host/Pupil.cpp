/*
 * Plays through the tutorial by doing what its fingers and screens ask for. followUntil() repeats
 * a round of waiting, checking that the finger can be seen, and making one move(). Each move takes
 * a new look() at the visible nodes and picks a single action from it, so no plan is carried from
 * one round to the next. While the stage is not playable or its touches are locked, nothing is
 * tapped.
 */
#include "host/Pupil.h"

#include "Modes/StageInterface.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/UILayerModal.h"
#include "Tutorial/CutscenePlayer.h"
#include "engine/EditBox.h"
#include "engine/Faults.h"
#include "engine/View.h"
#include "host/Angler.h"
#include "host/FingerSight.h"
#include "host/PhoneWindow.h"
#include "host/Playing.h"
#include "host/ShownStage.h"
#include "host/VisibleNodes.h"

#include <initializer_list>
#include <string_view>

namespace host::pupil {

using namespace engine;

namespace {

constexpr double kLookSeconds = 0.7;  // until what his last move has opened stands still
constexpr double kPassingSeconds = 4; // of a banner or a camera that keeps him from seeing it
constexpr double kDragSeconds = 0.4;
constexpr double kFightSeconds = 60;
constexpr float kPastTheTip = 4;
constexpr float kBesideAllPanels = 10;
constexpr int kLongestName = 32;
constexpr const char* kFarmName = "Sunny Hill";

/// What he sees, from the topmost screen upwards.
struct Sight
{
    Node* screen = nullptr; ///< that takes all touches
    Node* finger = nullptr; ///< on a button or a tool
    Node* mapFinger = nullptr;
};

Sight look()
{
    Sight sight;
    for (const VisibleNode& seen : visibleNodes()) {
        // A screen starts the sight afresh and so drops a finger found before it: of finger,
        // message box, finger, only the box and the second finger remain. A finger that is kept
        // thus comes after the last screen in the list.
        if (dynamic_cast<UILayerModal*>(seen.node) || dynamic_cast<MsgBox*>(seen.node) ||
            dynamic_cast<CutscenePlayer*>(seen.node))
            sight = {.screen = seen.node};
        else if (dynamic_cast<NodeIndicator*>(seen.node))
            sight.finger = seen.node;
    }
    // While it is out of sight, a signpost leads to it.
    if (const Node* hand = NodeUtil::getNamedNode(StageInterface::m_instance, "map_finger");
        hand && hand->isShown())
        sight.mapFinger = hand->parent();
    return sight;
}

Rect screenArea()
{
    return {{}, View::designSize()};
}

Node* ancestorNamed(Node* node, std::string_view name)
{
    while (node && node->name() != name)
        node = node->parent();
    return node;
}

bool tapFirstOf(std::initializer_list<std::string_view> buttons, const Node* screen)
{
    for (const std::string_view name : buttons) {
        const auto button = findVisible(name);
        // The button counts only if it belongs to this screen; one of the same name elsewhere is
        // passed over, and the next name is tried.
        for (const Node* owner = button ? button->node : nullptr; owner; owner = owner->parent())
            if (owner == screen)
                return playing::tap(button->area.center()), true;
    }
    return false;
}

void answerScreen(const Node* screen)
{
    if (const auto blank = findVisible("farm_name_edit");
        blank && className(*screen) == "FarmNameUIContract") {
        playing::tap(blank->area.center());
        // Clears a name already in the field, up to 32 letters, as typing would otherwise add to
        // it.
        for (int letters = 0; letters < kLongestName; ++letters)
            TextInput::press(TextInput::Key::Backspace);
        TextInput::type(kFarmName);
        TextInput::press(TextInput::Key::Return);
        playing::frame();
    }
    // The order matters: a screen with both "ok" and "close" gets "ok". With none of them, the tap
    // lands 10 points from the left edge at half height, at (10, 160) on a screen 320 high.
    if (!tapFirstOf({"btn_ok", "ok_btn", "ok", "no", "close", "close_btn"}, screen))
        playing::tap({kBesideAllPanels, screenArea().center().y});
}

/// The finger that he would follow is seen whole, or it is a fault.
void expectFingerInSight()
{
    const Sight sight = playableStage() ? look() : Sight();
    // A map finger does not count while a screen is open. The Ref keeps the node alive during the
    // frames that until() runs, even if the game removes it meanwhile.
    const Ref<Node> finger = sight.finger ? sight.finger : sight.screen ? nullptr : sight.mapFinger;
    if (finger && !playing::until([&] { return hiddenPart(*finger).empty(); }, kPassingSeconds))
        Faults::report("Of a lesson's finger, " + hiddenPart(*finger) + ".");
}

} // namespace

bool isLed()
{
    if (!playableStage())
        return false;
    const Sight sight = look();
    return sight.finger || sight.mapFinger || dynamic_cast<CutscenePlayer*>(sight.screen);
}

bool answer()
{
    PhoneWindow::closeAll();
    const StageInterface* stage = playableStage();
    const Node* screen = stage && !stage->isAllTouchLocked() ? look().screen : nullptr;
    if (screen)
        answerScreen(screen);
    return screen;
}

bool move()
{
    PhoneWindow::closeAll();
    const StageInterface* stage = playableStage();
    if (!stage || stage->isAllTouchLocked())
        return false;
    if (isFighting())
        return fightFish(kFightSeconds);
    const Sight sight = look();
    const Point belowTip{0, -kPastTheTip};
    // From the most specific to the least: a tool with a target on the map is dragged there, while
    // any other finger is tapped just below its tip. The signpost comes before the map finger
    // because it shows while that is out of sight; a later look can then tap the finger itself.
    if (const Node* tool = ancestorNamed(sight.finger, "drag_hint"); tool && sight.mapFinger)
        playing::drag(tool->toWorld(belowTip), sight.mapFinger->toWorld({}), kDragSeconds);
    else if (sight.finger)
        playing::tap(sight.finger->toWorld({}) + belowTip);
    else if (sight.screen)
        answerScreen(sight.screen);
    else if (const auto inHand = findVisible("cancel_btn"))
        playing::tap(inHand->area.center());
    else if (const auto signpost = findVisible("signpost"))
        playing::tap(signpost->area.center());
    else if (sight.mapFinger)
        playing::tap(sight.mapFinger->toWorld({}));
    else
        return false;
    return true;
}

bool followUntil(const std::function<bool()>& isSo, double seconds, const std::function<void()>& atEachLook)
{
    // Only the looks count towards the time, not the moves or the wait for a hidden finger. So 60
    // seconds allow 86 rounds of 0.7 seconds, and can last much longer.
    for (double spent = 0; spent < seconds; spent += kLookSeconds) {
        if (playing::until(isSo, kLookSeconds))
            return true;
        expectFingerInSight();
        // Called before the move, so that a picture taken here shows what he is about to respond
        // to.
        if (atEachLook)
            atEachLook();
        move();
    }
    // The last move may have brought it about, so it is asked once more.
    return isSo();
}

} // namespace host::pupil
