// The pedlar who brings an offer that is made for this player. A tap shows the offer.
#pragma once

#include "MapObjects/TalkingGuest.h"

class PackageEventNPC : public TalkingGuest
{
public:
    /// Null when he cannot be loaded.
    static Ref<PackageEventNPC> load();
    PackageEventNPC() : TalkingGuest("PACKAGE_EVENT_NPC_TALK") {}

private:
    std::vector<Point> findRoute(const MapLayer& map) const override;
    std::int64_t secondsLeft() const override;
    void onTapped() override;
};
