// Where the train stops. It is a ruin until the player pays for its repair, then a building site. Once open,
// it leads to the train's order or to a preview of the next, and wears balloons for what can be done there.
#pragma once

#include "Buildings/RepairedBuilding.h"

class MassOrderNotice;
class ResidentReward;

class TrainStation : public RepairedBuilding
{
public:
    static constexpr int kLevel = 17;

    TrainStation();
    ~TrainStation() override;
    Kind kind() const override { return Kind::TrainStation; }

    void unlock(const std::vector<UnlockValue>& prices, bool withGem) override;

    /// It stands behind the track, and the train has an order below those of all rows.
    int calcZOrder() override;
    void onTouched(Touch* touch) override;

    static bool isTrainWaiting();
    /// For a train that comes or goes.
    void alarm();

    /// Each of these brings its balloon up to date: a friend's call for help, a box that the stock would
    /// fill, an advert that calls the next train.
    void animateNotice();
    void showFillableNotice();
    void showAdNotice();
    void hideFillableNotice();
    void hideAdNotice();

private:
    void offerRepair() override;

    Ref<MassOrderNotice> m_helpNotice;
    Ref<ResidentReward> m_completeNotice;
};
