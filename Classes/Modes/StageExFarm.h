// What the fishing grounds and the house have in common: things for the farm arrive there too, and fly into a
// gauge that counts them.
#pragma once

#include "Modes/StageInterface.h"

class FarmInventoryGauge;

class StageExFarm : public StageInterface
{
public:
    bool init() override;
    /// Builds the gauge. The modes add their own HUD.
    virtual bool initUI();

    /// The id is that of an object or an item. Call it before the player is given the amount.
    virtual void showFarmAcquisition(Point from, int id, const std::string& icon, int amount, float wait);
    virtual void showFarmInventoryGauge(int fromCount, int toCount, float wait);
    /// An icon has reached the gauge.
    virtual void playFarmAcquisitionSound() {}

    // --- Gems ----------------------------------------------------------------------------------------------
    void openGemShopUI() override;
    void refreshGemShopUI(bool byEvent) override;
    void openInsufficientDiaUI() override;

protected:
    /// Tells now and then what the player owns and does.
    void scheduleReports();

private:
    Weak<FarmInventoryGauge> m_farmInventoryGauge;
};
