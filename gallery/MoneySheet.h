// A sheet of the toolkit's page.
#pragma once

#include "Data/Currency.h"
#include "engine/UIFile.h"

#include <string>

class HudIcon;
class MoneyHUD;
class PriceEffect;

namespace gallery {

class MoneySheet : public engine::Node,
                   public engine::MemberAssigner,
                   public engine::SelectorResolver,
                   public engine::LoadedListener
{
public:
    MoneySheet();
    ~MoneySheet() override;

    bool onAssignUIFileMember(engine::Node* target, const std::string& name, engine::Node* node) override;
    engine::PressHandler onResolveUIFileSelector(engine::Node* target, const std::string& name) override;
    void onUIFileLoaded(engine::Node* node) override;

private:
    void earn(CURRENCY_TYPE currency, const std::string& icon, engine::Node* button);
    void onEarnCoins(engine::Node* button);
    void onEarnGems(engine::Node* button);
    void onLearn();
    void onPay();

    engine::Ref<engine::Node> m_board;
    engine::Ref<MoneyHUD> m_bar;
    engine::Ref<HudIcon> m_level;
    engine::Ref<PriceEffect> m_price;
    bool m_isPaid = false;
};

} // namespace gallery
