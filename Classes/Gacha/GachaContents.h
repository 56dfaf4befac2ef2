// Lists what can come out of a gacha: a note with its picture, then the prizes, two or four side by side.
// While a finger rests on one that stands on the farm or lives there, a balloon shows it.
//
// Each mode says what it lists and adds to a prize what only it knows:
//
//     showContents({.icon = "gacha_icon_01.png", .text = STR::get("GACHA_INFO_TEXT")}, {{.prizes =
//     gacha.probList}});
#pragma once

#include "Data/GachaInfo.h"
#include "Residents/ResidentBonusUI.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"

/// One prize, with the stars of who can move in, and a mark on what a balloon explains. It is used again for
/// others, so show() hides all that the list adds afterwards.
class GachaPrizeItem : public Layer
{
public:
    void show(const GachaOutputInfo& prize);
    /// In place of the name with the amount.
    void setName(const std::string& name) { m_name->setString(name); }
    /// After the name, such as what is free of charge.
    void addToName(const std::string& text);
    void showStars(const std::string& file) { m_rank->setVisible(m_rank->showPicture(file)); }
    /// "rare" and "super rare" as the prize has it.
    void showRarity();
    void showOwned(bool isOwned);
    ResidentBonusUI& bonus() const { return *m_bonus; }
    const GachaOutputInfo& prize() const { return m_prize; }

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_rank{this, "rank"};
    Named<Picture> m_rare{this, "rare"};
    Named<Picture> m_superRare{this, "s_rare"};
    Named<Label> m_name{this, "name"};
    Named<Node> m_detail{this, "nod_detail"};
    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    GachaOutputInfo m_prize;
};

/// A note, a title or some prizes, by its file.
class GachaContentsRow : public Layer
{
public:
    static constexpr int kMostPrizes = 4;

    Named<Picture> icon{this, "icon", kOptional};
    Named<Label> text{this, "message", kOptional};
    Numbered<GachaPrizeItem, kMostPrizes> items{this, "item{n}", 1, kOptional};
};

class GachaContents : public UILayerModal
{
public:
    /// Reads the rows again: the player may have won something meanwhile.
    void refresh() override { m_rows->refresh(); }

protected:
    struct Note
    {
        std::string icon;
        std::string text;
    };
    struct Section
    {
        std::string title = {}; ///< empty: none
        std::vector<GachaOutputInfo> prizes = {};
        std::string rowFile = "gacha_shop_item_list_04_item_row"; ///< a GachaContentsRow
        std::size_t inRow = 4;
        const GachaInfo* gacha = nullptr;
    };

    /// Answers "onClose".
    void onUILoaded() override;
    /// Those of the rows' files. The items may be of a class that shows more.
    virtual ClassTable rowClasses() const;
    void showContents(Note note, std::vector<Section> sections);
    /// Adds to a prize what the mode knows of it.
    virtual void complete(GachaPrizeItem&, const Section&) const {}

private:
    struct Row
    {
        std::string file;
        const Section* section = nullptr;
        std::size_t first = 0; ///< of its prizes
    };
    void fill(GachaContentsRow& row, const Row& shown) const;
    void showBalloon();
    void hideBalloon();

    Named<Node> m_tableLayer{this, "table_layer"};
    Ref<ItemList<GachaContentsRow>> m_rows;
    Note m_note;
    std::vector<Section> m_sections;
    std::vector<Row> m_layout;
};
