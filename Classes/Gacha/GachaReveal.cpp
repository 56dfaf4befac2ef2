/*
 * Plays the reveal of a prize as a run of steps: waiting, drawing, shown. A touch or an empty
 * sequence name moves it on, and each path ends in show(), which calls showDetail(). Background
 * music is paused from open() to close().
 */
#include "Gacha/GachaReveal.h"

#include "Base/SoundMgr.h"
#include "Inventory/RewardKind.h"
#include "Inventory/RewardLook.h"
#include "Modes/StageInterface.h"

void GachaReveal::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
}

bool GachaReveal::open()
{
    if (!UILayerModal::open())
        return false;
    SoundMgr::instance()->pauseBgm();
    // Kept for the whole reveal, so later touches follow the same steps that it opened with.
    m_steps = steps();
    m_step = Step::Waiting;
    if (m_steps.waiting.empty())
        draw();
    else
        player()->run(m_steps.waiting);
    return true;
}

bool GachaReveal::close()
{
    if (!UILayerModal::close())
        return false;
    player()->stop(); // it must not open any more
    resumeMusic();
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshHUD(false); // the prize is no secret any more
    return true;
}

void GachaReveal::resumeMusic()
{
    SoundMgr::instance()->resumeBgm();
}

void GachaReveal::onBg()
{
    if (m_step == Step::Waiting)
        return draw();
    // From here on the draw is running: a touch cuts it short only if the kind allows that.
    if (m_step == Step::Shown || !m_steps.canSkip)
        return;
    SoundMgr::instance()->stopAllEff();
    show();
}

void GachaReveal::draw()
{
    if (m_steps.drawing.empty())
        return show();
    m_step = Step::Drawing;
    player()->run(m_steps.drawing);
    player()->onEnd([this] { show(); });
}

// Reached when the draw ends, is skipped or has no sequence. Dropping the end handler keeps the
// next sequence from leading back here.
void GachaReveal::show()
{
    m_step = Step::Shown;
    player()->onEnd({}); // when the rest of the draw is skipped
    player()->run(m_steps.shown);
    showDetail();
}

void PrizeReveal::setReward(const Reward& reward)
{
    m_reward = reward;
    RewardLook::of(reward).show(m_image, m_name, m_count);
}

void PrizeReveal::showDetail()
{
    // The type may have no known kind; the mail note is then hidden.
    const RewardKind* kind = RewardKind::find(m_reward.type);
    if (m_byMail)
        m_byMail->setVisible(kind && kind->way == RewardKind::ByMail);
}
