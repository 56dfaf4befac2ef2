// The popups of the fishing shop: one sells a rod, one exchanges goods for fish balls, and a small one asks
// or tells what is bought. Each keeps the number of the offer, for the list may come anew meanwhile.
#pragma once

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

/// The player chooses how many he takes. It stays until the server has answered.
class TsuriShopFishBallPopup : public UILayerModal
{
public:
    static Ref<TsuriShopFishBallPopup> createFromUIFile();
    void setItem(int shopId);
    bool open() override;

private:
    void onUILoaded() override;
    void setCount(int count);
    void purchase();

    Named<Picture> m_image{this, "spr_item"};
    Named<Node> m_resident{this, "resident"};
    Named<Label> m_pack{this, "lbl_pack"};
    Named<Label> m_itemName{this, "lbl_item_name"};
    Named<Label> m_bought{this, "lbl_count"};
    Named<Label> m_price{this, "lbl_fishball"};
    Named<Label> m_count{this, "lbl_buycount"};
    Named<Label> m_before{this, "lbl_befishball"};
    Named<Label> m_after{this, "lbl_affishball"};
    Named<JellButton> m_add{this, "count_add"};
    Named<JellButton> m_sub{this, "count_sub"};
    int m_shopId = 0;
    int m_chosen = 1;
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
    bool isQuestion() const { return m_type == QUESTION; }
    bool open() override;

    bool isBoardTouched(Touch*) override { return true; }

private:
    void onUILoaded() override;

    Named<Picture> m_icon{this, "sprite_item"};
    Named<Label> m_count{this, "label_count"};
    Named<Label> m_title{this, "title"};
    Named<Label> m_text{this, "text"};
    TYPE m_type = NOTICE;
    std::function<void()> m_onOk;
};
