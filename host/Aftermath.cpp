/*
 * Lets the game run on after a refused move and collects what goes wrong as lines of text. Every
 * half second Newcomers logs the screens that have opened since the last look and reports the
 * unexpected ones, then the pupil answers what is open. If there is no playable stage, the phone
 * is sent back to the farm and the watching ends early. The judge's findings come last, unless the
 * way back to the farm fails.
 */
#include "host/Aftermath.h"

#include "Toolkit/MsgBox.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/isAnyOf.h"
#include "engine/Log.h"
#include "host/Judge.h"
#include "host/Phone.h"
#include "host/Playing.h"
#include "host/Pupil.h"
#include "host/ShownStage.h"
#include "host/VisibleNodes.h"

#include <algorithm>
#include <vector>

namespace host {

using namespace engine;

namespace {

constexpr double kAftermathSeconds = 12; // until what flies, counts up or waits for its turn has come
constexpr double kLookSeconds = 0.5;

std::vector<Node*> screensInTheWay()
{
    std::vector<Node*> screens;
    for (const VisibleNode& seen : visibleNodes())
        if (isAnyOf<UILayerModal, MsgBox>(seen.node))
            screens.push_back(seen.node);
    return screens;
}

std::string titleOf(const Node& screen)
{
    // openScreens() and Newcomers both build titles here, so a title noted before the move can be
    // compared with one seen after it.
    return className(screen) + ", " + textIn(screen);
}

/// Whatever comes now has been brought about by what has not happened, unless it says so.
class Newcomers
{
public:
    // The first take() marks what is open already as known, and its faults are dropped. The list
    // is held by reference and must outlive this object.
    explicit Newcomers(const std::vector<std::string>& openBefore) : m_openBefore(openBefore) { take(); }

    std::string take()
    {
        std::string faults;
        for (Node* screen : screensInTheWay()) {
            // Known screens are compared by node, not by title.
            if (std::ranges::count(m_known, screen, &Weak<Node>::get) > 0)
                continue;
            m_known.emplace_back(screen);
            const std::string title = titleOf(*screen);
            Log::write("opens: " + title);
            // A message box is never a fault. Other screens are excused by title, since one that
            // comes back may be a new node.
            if (!isAnyOf<MsgBox>(screen) && std::ranges::count(m_openBefore, title) == 0)
                faults += "\n  opens: " + title;
        }
        return faults;
    }

private:
    const std::vector<std::string>& m_openBefore;
    std::vector<Weak<Node>> m_known;
};

} // namespace

std::vector<std::string> openScreens()
{
    std::vector<std::string> titles;
    for (const Node* screen : screensInTheWay())
        titles.push_back(titleOf(*screen));
    return titles;
}

std::string aftermath(Phone& phone, const std::vector<std::string>& openBefore)
{
    playing::release();
    Newcomers screens(openBefore);
    std::string faults;
    // At most 24 looks: 12 seconds in steps of 0.5.
    for (double spent = 0; spent < kAftermathSeconds; spent += kLookSeconds) {
        playing::wait(kLookSeconds);
        if (!playableStage()) {
            if (!phone.returnToFarm())
                return faults + "\n  he does not get back to his farm";
            break;
        }
        // Looks before the pupil answers, as an answer may close a screen that has not been noted
        // yet.
        faults += screens.take();
        pupil::answer();
    }
    return faults + judge(phone);
}

} // namespace host
