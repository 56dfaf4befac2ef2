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

/// Screens that stand in the player's way, from back to front.
std::vector<VisibleNode> openScreens()
{
    std::vector<VisibleNode> screens = visibleNodes();
    std::erase_if(screens, [](const VisibleNode& seen) { return !isAnyOf<UILayerModal, MsgBox>(seen.node); });
    return screens;
}

/// Whatever comes now has been brought about by what has not happened, unless it says so.
class Newcomers
{
public:
    Newcomers() { take(); }

    std::string take()
    {
        std::string faults;
        for (const VisibleNode& screen : openScreens()) {
            if (std::ranges::count(m_known, screen.node, &Weak<Node>::get) > 0)
                continue;
            m_known.emplace_back(screen.node);
            const std::string line = className(*screen.node) + " opens: " + textIn(*screen.node);
            Log::write(line);
            if (!isAnyOf<MsgBox>(screen.node))
                faults += "\n  " + line;
        }
        return faults;
    }

private:
    std::vector<Weak<Node>> m_known;
};

} // namespace

std::string aftermath(Phone& phone)
{
    playing::release();
    Newcomers screens;
    std::string faults;
    for (double spent = 0; spent < kAftermathSeconds; spent += kLookSeconds) {
        playing::wait(kLookSeconds);
        if (!playableStage()) {
            if (!phone.returnToFarm())
                return faults + "\n  he does not get back to his farm";
            break;
        }
        faults += screens.take();
        pupil::answer();
    }
    return faults + judge(phone);
}

} // namespace host
