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
    int dialogZ() const override;

    /// Credits a prize and lets it fly to where it is counted. One that waits in the mailbox only flies
    /// there.
    void showEffect(Point from, const std::string& type, std::int64_t id, int count, bool toMail, float wait);
    /// Into the gauge. The modes know better for what they count themselves.
    std::optional<Flight> wayOf(const Reward& prize, bool byMail) override;
    virtual void showFarmInventoryGauge(int fromCount, int toCount, float wait);
    /// An icon has reached the gauge.
    virtual void playFarmAcquisitionSound() {}

    // --- Gems ----------------------------------------------------------------------------------------------
    void openGemShopUI() override;
    void refreshGemShopUI(bool byEvent) override;
    void openInsufficientDiaUI() override;

protected:
    /// When the game has logged in again in this mode, no farm has brought the money, nor what was paid for.
    static void catchUpAfterLogin();
    /// Tells now and then what the player owns and does.
    void scheduleReports();

private:
    Weak<FarmInventoryGauge> m_farmInventoryGauge;
};
