/*
 * Runs the loading screen: its percentage and gauge, the title, the tip and the walking resident.
 * When it goes from hidden to shown, setVisible() starts the count from 0, chooses a resident and
 * puts him on. The count goes up by chance, not by real progress, until a caller sets a percentage
 * without animation. Texts and tips depend on whether the game is in fishing mode.
 */
#include "Shell/LoadingLayer.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/ResidentInfo.h"
#include "Inventory/InventoryMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/readUI.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "engine/Clock.h"
#include "engine/Player.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kResidentTag = 1643;
constexpr int kMostDraws = 20;
constexpr float kCountSeconds = 0.05f;
constexpr float kGaugeWidth = 170;
constexpr float kGaugeHeight = 8;
constexpr float kLeastGaugeWidth = 3;
constexpr std::uint32_t kLoadingTexts = 7;
constexpr std::uint32_t kTsuriLoadingTexts = 6;

bool isFishing()
{
    return GameApp::instance() && GameApp::instance()->isTsuriMode();
}

} // namespace

Ref<LoadingLayer> LoadingLayer::createFromUIFile()
{
    return readUI<LoadingLayer>("loading");
}

void LoadingLayer::onUILoaded()
{
    on("onLoading", [this] { onLoading(); });
    // This button may be missing from the UI file; the other parts are used unchecked and must be
    // there.
    if (m_bgMenu)
        NodeUtil::coverScreen(m_bgMenu);
    NodeUtil::coverScreen(m_bg);
    showPercent();
    refreshTip();
    setTitle("");
}

void LoadingLayer::onLoading()
{
    ScreenLog::instance()->log(kLogTrace, "Loading touched.");
}

// --- Shown and hidden --------------------------------------------------------------------------------------

void LoadingLayer::setVisible(bool visible)
{
    // Only a change from hidden to shown passes the checks below, so a repeated setVisible(true)
    // neither restarts the count nor swaps the resident.
    const bool wasShown = !std::exchange(m_isFirstCall, false) && isVisible();
    Layer::setVisible(visible);
    if (!visible) {
        m_residentParent->removeChildByTag(kResidentTag);
        return;
    }
    if (wasShown)
        return;
    Input::cancelFingers(); // what they hold lies behind it
    setPercent(0, true);
    chooseResident();
    showResident();
}

void LoadingLayer::chooseResident()
{
    // A saved name goes before the draw, even when residents are turned off, and is emptied here
    // so that it serves one showing only.
    if (!g_residentUiNameSaved.empty()) {
        m_residentName = std::exchange(g_residentUiNameSaved, "");
        return;
    }
    if (!m_showsResident)
        return;
    m_residentName.clear();
    // A resident's UI file may not exist, so it draws again, up to 20 times. If none is found the
    // name stays empty and showResident() hides the place.
    for (int draw = 0; draw < kMostDraws; ++draw) {
        const std::string file = drawResident();
        if (file.empty())
            return logAssert("resident info empty");
        if (UIFile::exists(file)) {
            m_residentName = file;
            return;
        }
    }
}

std::string LoadingLayer::drawResident() const
{
    const ResidentInfo* resident = DataMgr::instance()->getRandResidentInfo();
    return resident ? resident->uiFile : "";
}

void LoadingLayer::showResident()
{
    m_residentParent->removeChildByTag(kResidentTag);
    const Ref<Node> resident = m_residentName.empty() ? nullptr : readUI<Layer>(m_residentName);
    m_residentParent->setVisible(resident);
    if (!resident)
        return;
    Player::of(resident)->run("walk");
    m_residentParent->addChild(resident, 0, kResidentTag);
}

// --- What it says ------------------------------------------------------------------------------------------

void LoadingLayer::setPercent(int percent, bool animate)
{
    // A value out of range is dropped, not clamped: the old percentage and a running count stay as
    // they were.
    if (percent < 0 || percent > 100) {
        ScreenLog::instance()->log(kLogTrace, "percent range over : %d", percent);
        return;
    }
    m_percent = percent;
    showPercent();
    if (animate)
        schedule("count", every(kCountSeconds), [this](float) { updatePercent(); });
    else
        unscheduleAll();
}

void LoadingLayer::updatePercent()
{
    // Adds 0 to 4 every 0.05 seconds, so a step may add nothing. From 98 a draw of 4 would give
    // 102, which is cut to 100, and there the count stops.
    m_percent = std::min(m_percent + static_cast<int>(Random::below(5)), 100);
    if (m_percent == 100)
        unschedule("count");
    showPercent();
}

void LoadingLayer::showPercent()
{
    m_percentLabel->setString(make_string::format("%d%%", m_percent));
    // At 50 percent the gauge is 85 wide. At 1 percent it would be 1.7, so the least width of 3 is
    // used.
    m_gauge->setSize(
        {std::max(kGaugeWidth * static_cast<float>(m_percent) / 100, kLeastGaugeWidth), kGaugeHeight});
}

void LoadingLayer::setTitle(const std::string& text)
{
    std::string title = text;
    if (title.empty()) {
        const char* key = isFishing() ? "TSURI_LOADING_TEXT_%u" : "LOADING_TEXT_%u";
        // The texts are numbered from 1, hence the 1 added to a draw that starts at 0.
        title = STR::get(
            make_string::format(key, 1 + Random::below(isFishing() ? kTsuriLoadingTexts : kLoadingTexts)));
    }
    // Dots run behind the text. Each title has them all, some unseen, so that the text stands still.
    constexpr int kDots = 2;
    // Title 0 hides both dots, title 1 hides the last one and title 2 shows both. Hidden dots are
    // transparent but still take up their width.
    for (int shown = 0; shown <= kDots; ++shown) {
        Label* label = m_titles[shown];
        label->setString(title + std::string(kDots, '.'));
        for (int dot = shown; dot < kDots; ++dot)
            label->setCharacterColor(label->characterCount() - kDots + dot, {0, 0, 0, 0});
    }
}

void LoadingLayer::removeTitle()
{
    for (Label* label : m_titles)
        label->removeFromParent();
}

void LoadingLayer::setTip(const std::string& text)
{
    // An empty text leaves the earlier tip standing.
    if (!text.empty())
        m_tip->setString(text);
}

void LoadingLayer::refreshTip()
{
    setTip(isFishing() ? STR::getTsuriTip(TsuriInventoryMgr::instance()->getLevel())
                       : STR::getTip(InventoryMgr::instance()->getLevel()));
}
