// One page of the billboard, with six adverts. Each leads to the stand of its seller.
#pragma once

#include "Toolkit/JellButton.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <cstdint>

struct NItem;

class NewsletterItem : public Layer
{
public:
    /// Blank past the end of the market's adverts.
    void show(std::size_t index);
    void refreshPortrait();
    /// A blank one stays blank.
    void runAnimation(const std::string& name);
    void restoreScale() { m_btn->revertScale(); }

private:
    void onUILoaded() override;
    void onNewsSelected();
    /// Null when blank, or when the list has been replaced since.
    NItem* advert() const;

    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_itemName{this, "item_name"};
    Named<Label> m_count{this, "count"};
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_price{this, "price"};
    Named<Picture> m_needHelp{this, "need_help"};
    Named<Node> m_visited{this, "visited"};
    Named<JellButton> m_btn{this, "btn"};
    std::size_t m_index = 0;
    std::int64_t m_userId = 0;
};

class NewsletterLayer : public Layer
{
public:
    static Ref<NewsletterLayer> createFromUIFile();

    void refresh();
    void refreshPortrait();
    /// On each row that shows an advert.
    void runAnimaition(const std::string& name);

    int page = 0; ///< from 1

private:
    static constexpr std::size_t kRows = 6;

    Numbered<NewsletterItem, kRows> m_items{this, "item{n}"};
};
