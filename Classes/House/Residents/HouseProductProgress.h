// The popup beside a lodger of the house, who stands still meanwhile: how long until he brings his reward.
#pragma once

#include "Modes/ProgressPopup.h"

class HouseResident;

class HouseProductProgress : public ProgressPopup
{
public:
    static Ref<HouseProductProgress> createFromUIFile();
    HouseProductProgress();
    ~HouseProductProgress() override;

    void setHouseResident(HouseResident* resident);
    bool open() override;
    bool close() override;

private:
    void onUILoaded() override;
    std::int64_t remainingSeconds() const override;
    bool isOnSubject(Point world) const override;
    void onInfoBtn();

    Ref<HouseResident> m_resident;
};
