/*
 * Reads the gem shop's package events and works out which offer a player sees now. setInfo()
 * brings the event's fixed data, setPurchases() or setData() the player's own state, and
 * isEnable() judges by both. The two special kinds copy their current item or step into the fields
 * of the common package, such as product, gems and pictures, so that the rest of the shop can read
 * them as plain packages. These copies change only when setInheritanceData() or
 * updateCurStepInfo() runs, not with the passing of time.
 */
#include "GemShop/GemPackageEvents.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventFields.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Durations.h"

namespace {

using Step = GemPackageEventStepUpItem;

PackageReward readPackageReward(const Json::Value& entry)
{
    return {Reward::read(entry), json::text(entry, "billing_item_id"), json::number(entry, "use_gem")};
}

TargetPackageEventItem readTargetItem(const Json::Value& entry)
{
    return {.id = json::number(entry, "id"),
            .show_day = json::number(entry, "show_day"),
            .hidden_day = json::number(entry, "hidden_day"),
            .icon_img = readFileName(entry, "icon_img"),
            .detail_img = readFileName(entry, "detail_img"),
            .productId = json::text(entry, "product_GOOGLE"),
            .tag_category = json::text(entry, "tag_category"),
            .paid_gem = json::number(entry, "paid_gem"),
            .free_gem = json::number(entry, "free_gem")};
}

Step readStep(const Json::Value& entry)
{
    Step step;
    step.step = json::number(entry, "step");
    step.subImg = readFileName(entry, "sub_img");
    step.productId = json::text(entry, "product_GOOGLE");
    step.paid_gem = json::number(entry, "paid_gem");
    step.free_gem = json::number(entry, "free_gem");
    // The limit is how often this one step can be bought; the count so far comes later, with
    // setData().
    step.m_limit = json::number(entry, "count");
    return step;
}

void readLook(GemPackageEvent& package, const Json::Value& condition)
{
    package.m_iconImg = readFileName(condition, "icon_img");
    package.m_detailImg = readFileName(condition, "detail_img");
    package.m_tagCategory = json::text(condition, "tag_category");
}

} // namespace

// --- One offer ---------------------------------------------------------------------------------------------

bool GemPackageEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    // With several details, the fields of the last one stand, while the rewards of all are
    // gathered.
    for (const auto& [condition, rewards] : detailsOf(event)) {
        readLook(*this, condition);
        m_needLevel = json::number(json::member(condition, "level_info"), "level");
        m_openPeriod = json::number(condition, "open_period");
        m_productId = json::text(json::member(condition, "product_id"), "GOOGLE");
        m_paidGem = json::number(condition, "paid_gem");
        m_freeGem = json::number(condition, "free_gem");
        m_limit = json::number(condition, "count");
        m_groupId = readWord(json::member(condition, "group_id"));
        for (const Json::Value& reward : rewards)
            m_rewards.push_back(readPackageReward(reward));
    }
    return true;
}

void GemPackageEvent::setPurchases(const Json::Value& state)
{
    m_userStartTime = readTime(state, "start_time");
    m_userEndTime = readTime(state, "end_time");
    m_boughtCount = json::number(state, "count");
    m_buyTime = readTime(state, "buy_time");
}

// The tests run from the event to the player: the event itself, a bought ticket, the purchase
// limit, the player's own period, and last the target group, which matters for one event type
// only.
bool GemPackageEvent::isEnable() const
{
    if (!EventInfo::isEnable()) {
        traceNotEnabled("PACKAGE", *this);
        return false;
    }
    // Without a period of the player's own, the event's check alone decides; limit and group are
    // not looked at.
    if (m_userStartTime == 0 || m_userEndTime == 0)
        return true;
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // This must precede the limit: a ticket with limit 1 that was bought once would otherwise
    // vanish at the moment of purchase.
    if (isTicket() && m_buyTime > 0 && now < m_userEndTime)
        return true; // a bought ticket stays listed while it pays
    if (m_boughtCount >= m_limit) {
        ScreenLog::instance()->trace("PACKAGE EVENT NOT ENABLE\ncount:%d, limit:%d\n**********",
                                     m_boughtCount, m_limit);
        return false;
    }
    if (now < m_userStartTime || now > m_userEndTime)
        return false;
    return eventType != "SHOP_PACKAGE_TARGET_GROUP" || InventoryMgr::instance()->getTargetGroupId(m_groupId);
}

// --- Offers by the player's own calendar -------------------------------------------------------------------

bool TargetPackageEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const EventDetail& detail : detailsOf(event))
        for (const Json::Value& entry : json::list(detail.condition, "event_package_target_product_list"))
            m_targetItems.push_back(readTargetItem(entry));
    return true;
}

void TargetPackageEvent::setData(const Json::Value& state)
{
    traceJson("setData TargetPackageEvent", state);
    // An empty state keeps the start time and the copied fields as they were.
    if (state.empty())
        return;
    m_targetStartTime = readTime(state, "target_start_time");
    setInheritanceData();
}

bool TargetPackageEvent::isEnable() const
{
    // The common check is not enough. Between two items both of the player's times are 0, and with
    // those it says yes, so there must be an item as well.
    if (GemPackageEvent::isEnable())
        return getEnableItem() != nullptr;
    traceNotEnabled("TARGET PACKAGE", *this);
    return false;
}

std::int64_t TargetPackageEvent::getRemainTime() const
{
    return phase().secondsLeft;
}

// Walks through the items' periods, each some days shown and then some hidden, and gives the item
// on show with the seconds until it goes. In a hidden stretch the item is null and the seconds run
// to the end of that stretch. Take item A with 3 days shown and 2 hidden, then B with 4 and 1.
// After 6 days, A's 5 are taken off, and on day 1 of B 3 days are left.
TargetPackageEvent::Phase TargetPackageEvent::phase() const
{
    if (m_targetStartTime != 0) {
        std::int64_t elapsed = EnvMgr::instance()->serverNow() - m_targetStartTime;
        for (const TargetPackageEventItem& item : m_targetItems) {
            const std::int64_t shown = item.show_day * kDay;
            const std::int64_t period = shown + item.hidden_day * kDay;
            // The last item repeats for ever. In the example, 17 days leave 12 for B, and 12 % 5
            // gives 2, so B has 2 days left. The test of the period prevents a division by zero.
            if (&item == &m_targetItems.back() && period > 0 && elapsed > 0)
                elapsed %= period;
            if (elapsed < shown)
                return {&item, shown - elapsed};
            if (elapsed < period)
                return {nullptr, period - elapsed};
            elapsed -= period;
        }
    }
    // Without a start time, or when no period takes in the moment, the event's own time left is
    // given.
    return {nullptr, EventInfo::getRemainTime()};
}

const TargetPackageEventItem* TargetPackageEvent::setInheritanceData()
{
    const auto [item, secondsLeft] = phase();
    // With no item on show, an empty one stands in, which clears the product and pictures of the
    // item before.
    const TargetPackageEventItem shown = item ? *item : TargetPackageEventItem();
    m_productId = shown.productId;
    m_iconImg = shown.icon_img;
    m_detailImg = shown.detail_img;
    m_tagCategory = shown.tag_category;
    m_paidGem = shown.paid_gem;
    m_freeGem = shown.free_gem;
    // A limit of 1 with nothing bought lets a shown item pass the common limit check.
    m_needLevel = m_limit = item ? 1 : 0;
    m_boughtCount = 0;
    m_userStartTime = item ? m_targetStartTime : 0;
    // The phase gives a duration, while the common fields want a point in time, so the server's
    // present time is added.
    m_userEndTime = item ? EnvMgr::instance()->serverNow() + secondsLeft : 0;
    return item;
}

// --- Steps -------------------------------------------------------------------------------------------------

bool GemPackageEventStepUp::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    // Cleared so that reading the event again does not double the steps.
    m_steps.clear();
    for (const auto& [condition, reward] : detailsOf(event)) {
        readLook(*this, condition);
        m_needLevel = json::number(condition, "level");
        for (const Json::Value& entry : json::list(condition, "package_info"))
            m_steps.push_back(readStep(entry));
        for (const Json::Value& entry : json::list(reward, "reward_list")) {
            // Rewards come in a list of their own and are joined by step number, so the steps must
            // be read first. A reward for an unknown step, or with a value of 0 or less, is
            // dropped.
            Step* step = findEntry(m_steps, json::number(entry, "step"), &Step::step);
            if (step && json::number(entry, "value") > 0)
                step->m_reward = readPackageReward(entry);
        }
    }
    m_limit = static_cast<int>(m_steps.size());
    // updateCurStepInfo() takes the first step that is not sold out, which is the lowest only in a
    // sorted list.
    std::ranges::stable_sort(m_steps, {}, &Step::step);
    updateCurStepInfo();
    return true;
}

void GemPackageEventStepUp::setData(const Json::Value& state)
{
    if (state.empty())
        return;
    m_userStartTime = readTime(state, "start_time");
    m_userEndTime = readTime(state, "end_time");
    const Json::Value& counts = json::member(state, "step");
    // The period has been taken over by now; without counts, the steps keep theirs.
    if (counts.isNull())
        return;
    for (Step& step : m_steps) {
        step.m_boughtCount = json::number(json::member(counts, std::to_string(step.step)), "count");
        step.m_soldOut = step.m_boughtCount >= step.m_limit;
    }
    updateCurStepInfo();
}

// Neither the player's period nor the counts are asked, so a ladder that is sold out still counts
// as enabled.
bool GemPackageEventStepUp::isEnable() const
{
    if (EventInfo::isEnable() && !m_steps.empty())
        return true;
    traceNotEnabled("PACKAGE", *this);
    return false;
}

// Null once all is sold out, since m_curStep then lies past the last step.
Step* GemPackageEventStepUp::getCurrentStepInfo()
{
    return findEntry(m_steps, m_curStep, &Step::step);
}

bool GemPackageEventStepUp::isAllSoldOut() const
{
    // This is also true of a ladder without steps.
    return std::ranges::all_of(m_steps, &Step::m_soldOut);
}

// Counts the purchase at once, without new data from the server. A step with limit 2 that was
// bought once goes to 2, is sold out, and the next becomes current; with limit 3 it would stay.
void GemPackageEventStepUp::purchasedComplete()
{
    const auto isOnSale = [](const Step& step) {
        return !step.m_soldOut && step.m_boughtCount < step.m_limit;
    };
    if (const auto step = std::ranges::find_if(m_steps, isOnSale); step != m_steps.end())
        step->m_soldOut = ++step->m_boughtCount >= step->m_limit;
    updateCurStepInfo();
}

void GemPackageEventStepUp::updateCurStepInfo()
{
    const Step* step = findEntry(m_steps, false, &Step::m_soldOut);
    if (!step) {
        // With steps 1 to 3 sold out the current one becomes 4, so the dialog draws all three as
        // sold out. The product and gems stay those of the step before.
        m_curStep = m_steps.empty() ? 1 : m_steps.back().step + 1;
        return;
    }
    m_curStep = step->step;
    m_paidGem = step->paid_gem;
    m_freeGem = step->free_gem;
    m_productId = step->productId;
}
