/*
 * Reads the terms and the state of the mystery events from JSON. setInfo() takes the terms from
 * the condition of the event's last detail, while setData() refills two sets of standing objects,
 * one for the player's own farm and one for visits. The same readers serve both sets, as only the
 * key prefix differs. here() then picks the set by the farm shown at the moment of the call.
 */
#include "Mystery/MysteryEvents.h"

#include "Base/EnvMgr.h"
#include "Events/EventFields.h"

namespace {

/// The keys of the two sets differ by their prefix.
void readSet(MysteryObjectData& set, const Json::Value& state, const std::string& prefix)
{
    // The set is emptied first, so an object that the new state no longer names is gone. With the
    // prefix "others_" the time is read from "others_next_regen_time".
    set.clear();
    set.nextRegenTime = readTime(state, prefix + "next_regen_time");
    set.nextRegenKey = json::number(state, prefix + "next_regen_key");
    for (const auto& [key, object] : numberedMembers(state, prefix + "reward"))
        set.reward[key] = Reward::read(object);
}

void readPaidSet(MysteryPayObjectData& set, const Json::Value& state, const std::string& prefix)
{
    // This must come first: its clear() is virtual and also sets freeCount to 0, which would wipe
    // a count read earlier.
    readSet(set, state, prefix);
    set.freeCount = json::number(state, prefix + "free_count");
    // Each reward that was read gets its lock written anew, so a lock left over from an earlier
    // object with the same key cannot show through.
    for (const auto& [key, object] : numberedMembers(state, prefix + "reward"))
        set.locked[key] = json::flag(object, "locked");
}

} // namespace

void MysteryObjectData::clear()
{
    nextRegenTime = 0;
    nextRegenKey = 0;
    reward.clear();
}

void MysteryPayObjectData::clear()
{
    MysteryObjectData::clear();
    freeCount = 0;
}

bool MysteryEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    const EventDetail detail = lastDetailOf(event);
    m_level = json::number(detail.condition, "level");
    m_maxRegenCount = json::number(detail.condition, "max_regen_count");
    m_othersMaxRegenCount = json::number(detail.condition, "others_max_regen_count");
    m_regenTime = readTime(detail.condition, "regen_time");
    m_othersRegenTime = readTime(detail.condition, "others_regen_time");
    return true;
}

// Decided anew at each call. A reference kept from before a change of farm would still point to
// the other set.
MysteryObjectData& MysteryObjectEvent::here()
{
    return EnvMgr::instance()->isOwnHome() ? m_data : m_dataOthers;
}

void MysteryObjectEvent::setData(const Json::Value& state)
{
    traceJson("setData MysteryObjectEvent", state);
    // An empty state changes nothing; both sets stay as they were. To empty them there is
    // userDataReset().
    if (state.empty())
        return;
    readSet(m_data, state, "");
    readSet(m_dataOthers, state, "others_");
}

void MysteryObjectEvent::userDataReset()
{
    m_data.clear();
    m_dataOthers.clear();
}

bool MysteryPayObjectEvent::setInfo(const Json::Value& event)
{
    traceJson("MysteryPayObjectEvent", event);
    // The base reads the shared terms first. If it refuses the event, the unlock terms keep their
    // old values.
    if (!MysteryEvent::setInfo(event))
        return false;
    const EventDetail detail = lastDetailOf(event);
    m_unlockFreeCount = json::number(detail.condition, "unlock_free_count");
    m_unlockPrice = json::number(detail.condition, "unlock_price");
    return true;
}

MysteryPayObjectData& MysteryPayObjectEvent::here()
{
    return EnvMgr::instance()->isOwnHome() ? m_data : m_dataOthers;
}

void MysteryPayObjectEvent::setData(const Json::Value& state)
{
    traceJson("setData MysteryPayObjectEvent", state);
    if (state.empty())
        return;
    readPaidSet(m_data, state, "");
    readPaidSet(m_dataOthers, state, "others_");
}

void MysteryPayObjectEvent::userDataReset()
{
    m_data.clear();
    m_dataOthers.clear();
}
