// The farm. It brings the player from the login into his farm and shows his money over it.
#pragma once

#include "Farm/StageInterface.h"
#include "Inventory/FarmHost.h"
#include "engine/UIFile.h"

#include <string>

class HudIcon;
class MoneyHUD;

class Stage : public StageInterface, public FarmHost, public MemberAssigner
{
public:
    /// The scene with a new stage, which is the current one from now on. Null when it cannot be built.
    static Ref<Scene> scene();
    /// Null while no farm is there.
    static Stage* g_stage;
    Stage();
    ~Stage() override;
    bool init() override;

    // --- From the login to the farm ------------------------------------------------------------------------
    /// The title of the game stands over the farm until the master data is there.
    void showLogo();
    void hideLogo();
    bool onUserLoggedIn() override;
    bool onDdrInitialized() override;
    bool onDdrDownloaded() override;
    void onDdrExtracted() override;

    // --- Away and back -------------------------------------------------------------------------------------
    void onEnterBackground();
    void onEnterForeground(double secondsAway);

    // --- The end -------------------------------------------------------------------------------------------
    void onKeyReleased(Key key) override;
    void msgAndRestart(const std::string& message, const std::string& log) override;
    void logAndRestart(const std::string& clientMessage, const std::string& serverMessage) override;
    void shutDown() override;
    void clear() override;

    // --- What the wallet asks for --------------------------------------------------------------------------
    void refreshHUD(bool skipCounting) override;
    void refreshOrders() override;
    void showStoreStatus(Item::INVENTORY_TYPE store) override;
    void openInventoryFullNotice(Item::INVENTORY_TYPE store) override;
    bool isPlantedCrop(int itemId) const override;
    void readyMysteryBoxOpen() override;

    // --- Screens -------------------------------------------------------------------------------------------
    void onCloseUI(UILayer* screen) override;
    void openGemShopUI() override;
    void refreshGemShopUI(bool loaded) override;
    void openInsufficientDiaUI() override;
    void refreshShop(bool refreshList) override;
    void refreshBanner() override;

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;

private:
    void initMap();
    void initUI();
    /// Tells how far the packs are while they are in this phase.
    void showProgress(int phase, const char* textKey);
    void restart(const std::string& message);

    Ref<HudIcon> m_levelIcon;
    Ref<MoneyHUD> m_moneyHUD;
};
