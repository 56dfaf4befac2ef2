/*
 * Fills the popup for a resident gacha with its description, once the inherited loading is done.
 */
#include "Gacha/ResidentBuyUI.h"

#include "Base/STR.h"

Ref<ResidentBuyUI> ResidentBuyUI::createFromUIFile(const GachaInfo& gacha)
{
    return create<ResidentBuyUI>("resident_gacha_popup", gacha);
}

void ResidentBuyUI::onUILoaded()
{
    FarmGachaPull::onUILoaded();
    m_description->setString(STR::getDescription("RESIDENT_GACHA"));
}
