/*
 * Shows one reward in a window with its picture, its count and a line that depends on where it
 * goes. open pauses the music and plays the window; when that ends, showDetail follows and flags
 * new mail on the HUD if the reward comes that way. The button leads to onClose, which calls the
 * selector first and closes afterwards. close relies on that order to tell whether another such
 * window has taken over.
 */
#include "Tsuri/Core/TsuriSpotResultDrop.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Data/Currency.h"
#include "Inventory/RewardLook.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

// The type is tested too, as an id by itself could belong to another kind of reward.
bool isFishBall(const Reward& reward)
{
    return reward.type.starts_with("CURRENCY") && reward.id == CURRENCY_FISH_BALL;
}

} // namespace

bool comesByTsuriMail(const Reward& reward)
{
    return reward.type.find("TSURI_") != std::string::npos || reward.type.starts_with("CURRENCY");
}

Ref<TsuriSpotResultDrop> TsuriSpotResultDrop::createFromUIFile(const Reward& reward)
{
    const Ref<TsuriSpotResultDrop> drop = readUI<TsuriSpotResultDrop>("tsuri_spot_result_fishball");
    if (drop)
        drop->setReward(reward);
    return drop;
}

void TsuriSpotResultDrop::onUILoaded()
{
    on("onOk", [this] { onClose(); });
}

void TsuriSpotResultDrop::setReward(const Reward& reward)
{
    m_reward = reward;
    RewardLook::withFace(reward).show(m_itemImage, nullptr, m_count);
    m_itemDesc->setString(
        STR::get(comesByTsuriMail(reward) ? "TSURI_ITEM_GET_TEXT_3" : "TSURI_ITEM_GET_TEXT_2"));
}

bool TsuriSpotResultDrop::open()
{
    if (!UILayerModal::open())
        return false;
    SoundMgr::instance()->pauseBgm();
    Player* player = Player::of(this);
    player->run(isFishBall(m_reward) ? "window_fishball" : "window_item");
    player->onEnd([this] { showDetail(); });
    return true;
}

void TsuriSpotResultDrop::showDetail()
{
    Player::of(this)->run("new");
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD; hud && comesByTsuriMail(m_reward))
        hud->showMailNew(true);
}

bool TsuriSpotResultDrop::close()
{
    const Node* spot = parent(); // closing takes the screen out of it
    if (!UILayerModal::close())
        return false;
    // A next drop is by now open under the same parent, so the music stays paused. It resumes when
    // no other is open, or when there was no parent to look in.
    const bool isLast = !spot || std::ranges::none_of(spot->children(), [this](const Ref<Node>& child) {
        const auto* other = dynamic_cast<TsuriSpotResultDrop*>(child.get());
        return other && other != this && other->m_open;
    });
    if (isLast)
        SoundMgr::instance()->resumeTsuriBgm();
    return true;
}

void TsuriSpotResultDrop::onClose()
{
    if (!isOpen())
        return;
    if (m_closed)
        m_closed();
    close();
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->refresh(false);
}
