/*
 * Collects the dots that a finger passes over and compares them with the account's pattern when it
 * lifts. Touches that begin or move both feed checkNumber(), which appends to m_drawn; the end of
 * a touch compares, resets and then logs in or plays the opening sequence again. Whoever creates
 * the screen must set m_account first, since both the pattern and the login depend on it.
 */
#include "Shell/PasswordUI.h"

#include "Base/DeveloperSettings.h"
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

#include <algorithm>

Ref<PasswordUI> PasswordUI::createFromUIFile()
{
    auto screen = readUI<PasswordUI>("password_ui");
    if (!screen)
        logAssert("BeforeConstruction creation failure.");
    return screen;
}

void PasswordUI::onUILoaded()
{
    on("onClose", [this] { removeFromParent(); });
}

bool PasswordUI::onTouchBegan(Touch* touch, TouchEvent*)
{
    checkNumber(*touch);
    return true;
}

void PasswordUI::onTouchMoved(Touch* touch, TouchEvent*)
{
    checkNumber(*touch);
}

void PasswordUI::checkNumber(const Touch& touch)
{
    for (int i = 0; i < m_dots.size(); ++i)
        if (m_dots[i]->hit(touch.location())) {
            // Patterns count dots from 1, so m_dots[0] is stored as 1. Sliding from the first dot
            // to the second and back gives {1, 2}, not {1, 2, 1}.
            if (std::ranges::count(m_drawn, i + 1) == 0) {
                Player::of(m_dots[i])->run("change");
                m_drawn.push_back(i + 1);
            }
            return;
        }
}

void PasswordUI::reset()
{
    for (Layer* dot : m_dots)
        Player::of(dot)->run("reset");
    m_drawn.clear();
}

void PasswordUI::onTouchCancelled(Touch*, TouchEvent*)
{
    reset();
}

void PasswordUI::onTouchEnded(Touch*, TouchEvent*)
{
    const std::vector<int> pattern = EnvMgr::getStaticUserPassword(m_account);
    // Without the test for an empty pattern, a touch that hits no dot would match an account that
    // has none. The result is kept because reset() clears m_drawn.
    const bool isRight = !pattern.empty() && m_drawn == pattern;
    reset();
    if (isRight)
        logIn();
    else
        Player::of(this)->run("window_open");
}

void PasswordUI::logIn()
{
    ScreenLog::instance()->trace("LOGIN ID : %lld", static_cast<long long>(m_account));
    EnvMgr* session = EnvMgr::instance();
    session->userId = m_account;
    session->mid = "mid" + std::to_string(m_account);
    Comm::instance()->login(m_account, DeveloperSettings::instance()->password);
    StageInterface* stage = StageInterface::m_instance;
    if (Stage::g_stage)
        Stage::g_stage->showLogo();
    else
        stage->showLoading(false);
    stage->closeLoginUI();
    removeFromParent();
}
