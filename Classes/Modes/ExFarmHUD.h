// What the HUDs of the fishing grounds and of the house have in common: they come and go as a whole, mark
// what is new among the gachas, and have a place for one banner.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/NewMark.h"
#include "engine/Menu.h"
#include "engine/Named.h"

#include <cstdint>
#include <string_view>

class ExFarmHUD : public Layer
{
public:
    /// This mark outlasts the game.
    void showGachaNewMark(bool isNew);
    /// These two look again by themselves when something begins or ends.
    virtual void refreshGachaNewMark() = 0;
    virtual void refreshBanner() = 0;

protected:
    /// The flag is that of the gacha's mark. Only banners with this link are shown.
    ExFarmHUD(const char* gachaFlag, std::string_view bannerLink);
    void onUILoaded() override;

    /// Without its banner, which the mode refreshes where it belongs.
    void comeIn(const char* sequence);
    void goAway(const char* sequence);
    bool isShown() const { return m_isShown; }
    void refreshGachaMark(bool hasNews, std::int64_t changesAt);

    /// The banner comes while the player can have what it tells of, and is due itself.
    void showBanner(bool isOnOffer, std::int64_t secondsUntilChange);
    virtual void openOffer() = 0;

    Named<Menu> m_bannerMenu{this, "banner_menu"};
    Named<NewMark> m_gachaNew{this, "gacha_new"};

private:
    void fillBanner(int index);
    void onBanner();

    const char* m_gachaFlag;
    std::string_view m_bannerLink;
    Named<JellButton> m_bannerBtn{this, "banner_btn1"};
    Named<NewMark> m_bannerNew{this, "banner_new1"};
    bool m_isShown = false;
};
