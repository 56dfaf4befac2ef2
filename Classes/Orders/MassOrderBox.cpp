/*
 * Draws one box of the train from the entry it is given, and plays the change when that entry is
 * filled, offered to friends or thanked for. setEntry() keeps the pointer and setState() derives
 * the button, icons and animation from it, so a redraw can be repeated at will. fill(), askHelp()
 * and replyHelp() start a transition, which settleInto() recognises on the next redraw and leaves
 * running. Taps go to the owning screen, so setOwner() has to come before the first one.
 */
#include "Orders/MassOrderBox.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/SslComm.h"
#include "Farm/Stage.h"
#include "Orders/MassOrderUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/rewardStyle.h"
#include "Social/PortraitMgr.h"

#include <map>

namespace {

/// The sequences that end in a state by themselves.
const std::map<std::string, std::string> kTransitions = {
    {"to_close", "close"}, {"to_help", "help"},           {"to_complete", "mail"},
    {"to_mail", "mail"},   {"to_other_complete", "mail"},
};

bool isHome()
{
    return EnvMgr::instance()->isOwnHome();
}

} // namespace

void MassOrderBox::onUILoaded()
{
    on("tap", [this] { onTap(); });
}

void MassOrderBox::onTap()
{
    m_owner->onBoxTapped(this);
}

void MassOrderBox::setOwner(MassOrderUI* owner, int index)
{
    m_owner = owner;
    m_index = index;
}

// The entry is not copied and must stay alive until the next call; the screen passes addresses
// inside the order's own box list.
void MassOrderBox::setEntry(OrderMassItem* entry)
{
    m_entry = entry;
    setVisible(entry != nullptr);
    hideRankPoints();
    // setState() reads the entry unchecked, so null has to end here.
    if (!entry)
        return;
    m_count->setString(std::to_string(entry->m_itemCount));
    setState();
}

bool MassOrderBox::isInfoVisible() const
{
    return m_entry && !m_entry->isFilled() && (isHome() || m_entry->m_isHelp);
}

int MassOrderBox::getItemId() const
{
    return m_entry ? m_entry->m_itemId : 0;
}

std::string MassOrderBox::getItemCode() const
{
    return m_entry ? m_entry->m_itemCode : "";
}

int MassOrderBox::getTargetCount() const
{
    return m_entry->m_itemCount;
}

const std::vector<Reward>& MassOrderBox::getRewards() const
{
    return m_entry->m_rewards;
}

// --- How it looks ------------------------------------------------------------------------------------------

void MassOrderBox::setState()
{
    // An unfilled box without helper or request is open at home ("normal", "_icon.png"), but
    // locked on a visit ("other_normal", "_locked_icon.png").
    const bool isHelped = m_entry->m_helperId >= 1;
    const bool isEmpty = !isHelped && !m_entry->isFilled();
    const bool isOpen = isEmpty && isInfoVisible();
    const bool isLocked = isEmpty && !isOpen;

    // A helped box stays tappable, because a tap on it sends thanks or offers a visit.
    m_btn->setEnabled(isOpen || isHelped);
    m_check->setVisible(isOpen && m_entry->checkDeliverable());
    m_mailIcon->setVisible(isEmpty && m_entry->m_isHelp);
    m_couponEffect->setVisible(!Player::of(m_couponEffect)->running().empty());
    showIcon(isLocked ? "_locked_icon.png" : "_icon.png");
    m_bonusEffect->setVisible(false);
    if (isEmpty)
        rewardStyle::showProductGlow(m_bonusEffect, "ORDER_MASS", m_entry->m_itemId);

    if (isHelped)
        showHelped();
    else if (!isEmpty)
        settleInto("close");
    else if (m_entry->m_isHelp)
        settleInto(isHome() ? "help" : "to_other_help");
    else
        settleInto(isHome() ? "normal" : "other_normal");
}

void MassOrderBox::showHelped()
{
    showPortrait();
    if (m_entry->m_helperId == EnvMgr::instance()->userId) { // nobody thanks himself
        m_entry->m_isReplied = true;
        m_btn->setEnabled(false);
    }
    // "complete" is left for a helper at home who still awaits thanks. The player's own help was
    // marked as replied just above, so it lands in "mail".
    settleInto(m_entry->m_isReplied || !isHome() ? "mail" : "complete");
}

void MassOrderBox::showPortrait()
{
    PortraitMgr::instance()->show(m_portrait, m_entry->m_helperImgUrl, m_entry->m_helperId);
}

void MassOrderBox::showIcon(const char* ending)
{
    const std::string& code = m_entry->m_itemCode;
    m_icon->swapPicture(code.empty() ? "dummy_blank.png" : code + ending);
}

void MassOrderBox::settleInto(const std::string& state)
{
    Player* player = Player::of(this);
    const std::string running = player->running();
    const auto transition = kTransitions.find(running);
    // A transition counts as the state it ends in. With "to_close" running, a request for "close"
    // changes nothing and the sequence plays on; with "normal" running, it starts "close".
    if (state != (transition == kTransitions.end() ? running : transition->second))
        player->run(state);
}

void MassOrderBox::showPriceEffect(CURRENCY_TYPE currency, PriceEffect::EFFECT_TYPE type)
{
    m_couponEffect->setCurrencyEffect(currency, type);
    m_couponEffect->run();
}

void MassOrderBox::showRankPoints(int points)
{
    m_rankPointNode->setVisible(true);
    m_rankPointDialog->setScore(points);
    Player::of(m_rankPointDialog)->run("open");
}

// --- What happens to it ------------------------------------------------------------------------------------

void MassOrderBox::fill()
{
    const EnvMgr* session = EnvMgr::instance();
    // Turned off at once, which is also what setState() will decide for a box the player filled
    // himself.
    m_btn->setEnabled(false);
    m_entry->m_deliveredTime = session->serverNow();
    if (isHome() && !m_entry->m_isHelp) {
        Player::of(this)->run("to_close");
        return;
    }

    // At home this is reached when the player fills a box he had asked help for. He becomes his
    // own helper, which showHelped() treats as needing no thanks.
    m_entry->m_helperId = session->userId;
    m_entry->m_helperImgUrl = session->myImageUrl;
    showPortrait();
    m_mailIcon->setVisible(false);
    Player::of(this)->run(isHome() ? "to_complete" : "to_other_complete");
    SslComm::instance()->followTrainHelp();
    if (!isHome())
        Stage::g_stage->refreshHelp();
}

void MassOrderBox::askHelp()
{
    OrderMgr::instance()->m_orderMass.requestHelp(m_entry->m_slot);
    m_owner->refresh();
    // Started last, because refresh() may settle this box into another sequence. Later redraws
    // take "to_help" for "help" and let it play.
    Player::of(this)->run("to_help");
}

void MassOrderBox::replyHelp()
{
    m_reply->setString(STR::get("MASS_ORDER_HELP_MESSAGE"));
    Player::of(this)->run("to_mail");
    // Keeps the next setState() in "mail", where "to_mail" ends, instead of going back to
    // "complete".
    m_entry->m_isReplied = true;
}
