/*
 * Holds the terms and the progress of the sticker mission, each read from its own JSON value, and
 * counts points in between.
 */
#include "MiniEvents/StickerEvent.h"

#include "Events/EventFields.h"
#include "Modes/StageInterface.h"

bool StickerEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    const EventDetail detail = lastDetailOf(event);
    level = json::number(detail.condition, "level");
    pointsNeeded = json::number(detail.condition, "count");
    packageId = readWord(json::member(detail.reward, "package_id"));
    linkUrl = json::text(detail.reward, "link_url");
    return true;
}

void StickerEvent::setData(const Json::Value& state)
{
    getAlready = json::flag(state, "get_already");
    points = json::number(state, "count");
}

void StickerEvent::addPoint()
{
    // Points stop once the reward has been received, but a call with the goal reached still
    // refreshes the banner.
    if (!getAlready)
        ++points;
    if (getMissionCompleted() && StageInterface::m_instance)
        StageInterface::m_instance->refreshBanner();
}
