// Asks for the price that has a ruined station or boat repaired. The building takes the price and starts the
// work; coins that are missing can be made up in gems.
#pragma once

#include "Toolkit/MakeObjectInterface.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class Building;
class Stage;

class UnlockObjectUI : public UILayerModal, public MakeObjectInterface
{
public:
    /// Null for the usual file.
    static Ref<UnlockObjectUI> createFromUIFile(const char* file);
    /// What the stage's openers do; nothing on a neighbour's farm.
    static void openFor(Stage& stage, Building* building, const char* file);
    UnlockObjectUI();
    ~UnlockObjectUI() override;

    /// False for a price that is not one of coins and gems; open() then closes again.
    bool setBuilding(Building* building);
    Building* getBuilding() const;
    bool open() override;
    void objectPurchased(bool paid) override;

private:
    enum class Mode
    {
        None,
        Coin,
        Gem
    };

    void onUILoaded() override;
    bool readPrice();
    void showTexts();
    bool isBoat() const;
    void onUnlock();
    void offerShortfall();
    /// False, and the way to the gem shop, when the player has fewer.
    static bool checkGems(std::int64_t gems);
    void unlock();

    Weak<Building> m_building;
    Mode m_mode = Mode::None;
    int m_coinPrice = 0;
    int m_gemPrice = 0;
    int m_shortfallGems = 0; ///< while their dialog is open; the coin price is then what the player holds

    Named<Label> m_title{this, "title"};
    Named<Label> m_message{this, "message"};
    Named<Label> m_buttonText{this, "btn_message"};
    Named<Label> m_coinCount{this, "count"};
    Named<Label> m_gemCount{this, "count_coingem"};
};
