// What a gacha of the farm can give, or a ticket that came by mail: the prizes, which of them the player has,
// and the way to the page with the odds.
#pragma once

#include "Gacha/GachaContents.h"

/// What every list of the farm's gachas tells of a prize.
class FarmGachaContents : public GachaContents
{
protected:
    static Section sectionOf(const GachaInfo& gacha, const std::string& title = {});
    void complete(GachaPrizeItem& item, const Section& section) const override;
};

class GachaDetailUI : public FarmGachaContents
{
public:
    static Ref<GachaDetailUI> createFromUIFile();
    /// Over the screens that are open. Nothing opens for a gacha without contents.
    static void present(const GachaInfo& gacha);

    void setGachaInfo(const GachaInfo* gacha);

protected:
    void onUILoaded() override;
    /// What a pull is, in general.
    virtual std::string explanation(const GachaInfo& gacha) const;
    virtual Section contentsOf(const GachaInfo& gacha) const { return sectionOf(gacha); }

private:
    void showHelp();

    Named<Node> m_probability{this, "probability"};
    Named<Node> m_ticketProbability{this, "ticketProbability"};
    const GachaInfo* m_gacha = nullptr;
};
