// The dialogs that show what a package of the gem shop brings. None buys anything: a yes is passed on to
// whoever opened it.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <functional>

class GemPackageEvent;
struct GemShopItem;

class PackageDialog : public UILayerModal
{
public:
    using Agreed = std::function<void()>;

protected:
    void onUILoaded() override;
    void onOk();
    void showEnd(const GemPackageEvent& package);

    Agreed m_agreed;
    Named<Label> m_timeLeft{this, "time_left"};
};

class GemPackageBuyUI : public PackageDialog
{
public:
    static Ref<GemPackageBuyUI> createFromUIFile();
    void setInfo(const GemShopItem* item, Agreed agreed);

private:
    Named<Label> m_price{this, "price"};
    Named<Label> m_note{this, "note"};
    Named<Picture> m_image{this, "image"};
};

/// Gems day after day.
class EverydayDiaTicketBuyUI : public PackageDialog
{
public:
    static Ref<EverydayDiaTicketBuyUI> createFromUIFile();
    void setInfo(const GemShopItem* item, Agreed agreed);

private:
    Named<Label> m_price{this, "price"};
    Named<ImageButton> m_ok{this, "btn_ok"};
};

class GemPackageBuyUIStepUpItem : public Layer
{
public:
    /// The index counts from 0.
    void setinfo(int eventId, int stepIndex, std::function<void()> buy);

private:
    void onUILoaded() override;
    void onPurchased();

    bool m_isOnSale = false;
    std::function<void()> m_buy;
    Named<Label> m_price{this, "price"};
    Named<Picture> m_bg{this, "bg"};
};

/// Offers that open one after the other.
class GemPackageBuyUIStepUp : public PackageDialog
{
public:
    static Ref<GemPackageBuyUIStepUp> createFromUIFile();
    void setInfo(const GemShopItem* item, Agreed agreed);

private:
    Numbered<GemPackageBuyUIStepUpItem, 5> m_steps{this, "step{n}"};
    Named<Picture> m_bg{this, "bg"};
};
