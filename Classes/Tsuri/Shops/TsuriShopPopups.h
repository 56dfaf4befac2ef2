// The popups of the fishing shop: one sells a rod, one exchanges goods for fish balls, and a small one asks
// or tells what is bought. Each keeps the number of the offer, for the list may come anew meanwhile.
#pragma once

#include "Shops/ExchangePopup.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <functional>
#include <string>

class TsuriShopItem;

class TsuriShopRodPopup : public UILayerModal
{
public:
    static Ref<TsuriShopRodPopup> createFromUIFile();
    void setItem(int shopId);
    bool open() override;

private:
    void onUILoaded() override;
    void onBuy();

    Named<Label> m_name{this, "lbl_sao"};
    Named<Picture> m_grade{this, "spr_grade"};
    Named<Picture> m_rarityBg{this, "rod_rarity_bg"};
    Named<Picture> m_image{this, "spr_sao"};
    Named<Label> m_maxLevel{this, "lbl_maxlevel"};
    Named<Label> m_description{this, "lbl_description"};
    Named<Label> m_type{this, "type"};
    Named<Picture> m_color{this, "spr_color"};
    Named<Label> m_attack{this, "attack"};
    Named<Label> m_critical{this, "critical"};
    Named<Label> m_durability{this, "lbl_durability"};
    Named<Label> m_price{this, "price"};
    Named<Picture> m_priceIcon{this, "price_icon"};
    int m_shopId = 0;
};

class TsuriShopFishBallPopup : public ExchangePopup
{
public:
    static Ref<TsuriShopFishBallPopup> createFromUIFile();
    TsuriShopFishBallPopup() : ExchangePopup({"lbl_fishball", "lbl_befishball", "lbl_affishball"}) {}

private:
    std::optional<EventShopOffer> offerOf(int shopId) const override;
    void order(int shopId, int count) override;
};

class TsuriShopMsgBox : public UILayerModal
{
public:
    enum TYPE
    {
        NOTICE,
        QUESTION
    };
    /// An empty text leaves it the usual one of its type; an empty icon, none.
    static Ref<TsuriShopMsgBox> createWithFormat(TYPE type, const std::string& icon, int count,
                                                 const std::string& name, const std::string& text);
    void setSelector(std::function<void()> onOk) { m_onOk = std::move(onOk); }
    /// For a question.
    void showPrice(const ObjectPrice& price);
    bool isQuestion() const { return m_type == QUESTION; }
    bool open() override;

    bool isBoardTouched(Touch*) override { return true; }

private:
    void onUILoaded() override;

    Named<Picture> m_icon{this, "sprite_item"};
    Named<Label> m_count{this, "label_count"};
    Named<Label> m_title{this, "title"};
    Named<Label> m_text{this, "text"};
    Named<Node> m_cost{this, "cost"};
    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Label> m_price{this, "price"};
    TYPE m_type = NOTICE;
    std::function<void()> m_onOk;
};
