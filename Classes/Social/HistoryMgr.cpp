/*
 * Turns the server's history reply into sorted counters, and a counter into the texts of its row.
 * Comm::processUserHistoryGet hands each successful element to setHistory, which replaces the
 * whole list, sorts it and refreshes a profile that is open. The rows then call getIFromType for
 * icon, title and text. Whether the history is still new depends only on the existence of a small
 * file, which saveNewMark writes.
 */
#include "Social/HistoryMgr.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/CommReply.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Social/ProfileUI.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

constexpr const char* kSeenFile = "historynew";
constexpr std::int64_t kMostShown = 999'999'999;
constexpr std::int64_t kIncomeWithPlus = 9'999'999'999;

// Count and Rank put the number into a text from STR, but a Rank of zero or less shows "-". Income
// shows the bare number.
enum class Form
{
    Count,
    Rank,
    Income
};

/// Their texts are numbered in this order.
constexpr struct Counter
{
    const char *type, *icon;
    Form form = Form::Count;
} kCounters[] = {
    {"cumulation_order_npc_deliver_count", "common_icon_small_zunofriends.png"},
    {"cumulation_order_count", "profile_icon_truck.png"},
    {"cumulation_order_mass_deliver_count", "common_icon_small_train.png"},
    {"cumulation_help_tree_count", "common_icon_small_tree_help.png"},
    {"cumulation_friend_help_order_mass_count", "common_icon_small_train_help.png"},
    {"cumulation_unique_help_count", "common_icon_small_friendship.png"},
    {"cumulation_visitor_count", "profile_icon_visit.png"},
    {"cumulation_order_mass_top_ranking", "common_icon_small_rainking_point.png", Form::Rank},
    {"cumulation_order_every_count_top_ranking", "common_icon_small_delivery_rainking_point.png", Form::Rank},
    {"cumulation_item_gather_count", "common_icon_small_item.png"},
    {"cumulation_daily_missoin_complete_count", "common_icon_small_roulette_point.png"},
    {"cumulation_roadshop_margin", "profile_icon_income.png", Form::Income}};

} // namespace

void Comm::processUserHistoryGet(Json::Value& value)
{
    traceReply("processUserHistoryGet", value);
    for (const Json::Value& element : json::list(value, "result_list")) {
        // The first failure ends the loop, though elements before it have been stored. With a
        // stage the failure is logged there; without one it is passed over in silence.
        if (json::flag(element, "result"))
            HistoryMgr::instance()->setHistory(element);
        else if (Stage* stage = Stage::g_stage)
            return stage->logAndRestart("processUserHistoryGet failure.", json::text(element, "message"));
        else
            return;
    }
}

void HistoryMgr::setHistory(const Json::Value& element)
{
    const auto& order = DataMgr::jsonFactors().profileHistoryOrderSeq;
    m_history.clear();
    // Members without the prefix, such as "result", are skipped. A key that the master data does
    // not order gets 0, and so comes before those with a positive place.
    for (const std::string& key : element.getMemberNames())
        if (key.find("cumulation_") != std::string::npos)
            m_history.push_back({key, json::integer(element, key), order.contains(key) ? order.at(key) : 0});
    // Stable, so that counters with the same place keep the order in which they were read.
    std::ranges::stable_sort(m_history, {}, &HistoryInfo::orderSeq);

    if (const StageInterface* stage = StageInterface::m_instance)
        for (const Ref<Node>& child : stage->heldChildren())
            if (auto* profile = dynamic_cast<ProfileUI*>(child.get()))
                profile->refreshHistory(false);
}

HistoryMgr::Row HistoryMgr::getIFromType(const std::string& type, std::int64_t count)
{
    const Counter* counter =
        std::ranges::find_if(kCounters, [&](const Counter& known) { return type == known.type; });
    if (counter == std::end(kCounters)) {
        if (!type.empty())
            logAssert("UnKnow History type.");
        return {};
    }
    // The number is the place in kCounters, counted from one: "cumulation_order_count" stands
    // second and gives CUMULATIVE_SCORE_TEXT_2. A new entry anywhere but at the end shifts the
    // texts of those after it.
    const std::string key = "CUMULATIVE_SCORE_TEXT_" + std::to_string(counter - kCounters + 1);
    // The count has 64 bits and formatNumber gets an int, so it is clamped before the cast:
    // 3,000,000,000 would not fit, and is formatted as 999,999,999.
    const std::string number =
        make_string::formatNumber(static_cast<int>(std::clamp(count, -kMostShown, kMostShown)));
    Row row{counter->icon, STR::get(key), "-"};
    if (counter->form == Form::Income)
        row.text = number + (count >= kIncomeWithPlus ? "+" : "");
    else if (counter->form == Form::Count || count > 0)
        row.text = fillText(STR::getDescription(key), {number});
    return row;
}

bool HistoryMgr::getNewMark()
{
    return !FileMgr::instance()->isExist("", kSeenFile);
}

void HistoryMgr::saveNewMark()
{
    FileMgr::instance()->saveFile("", kSeenFile, "1");
}
