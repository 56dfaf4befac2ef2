// The list of a ranking: the leaders, or those around the player, whose own place stands above it. It shows
// what the last answer has brought; its screen names the event and reloads it.
#pragma once

#include "Events/RankingInfo.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "engine/Label.h"
#include "engine/Picture.h"

class RankingPageItem : public Layer
{
public:
    void setItemInfo(const RankingPerson& person);
    /// Offers the way to his farm, if he is not the player himself.
    void setVisitable(bool isVisitable);

private:
    void onUILoaded() override;
    void onVisit();

    Named<Label> m_rank{this, "label_rank"};
    Named<Label> m_farmName{this, "label_farmname"};
    Named<Label> m_score{this, "label_score"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Node> m_ownMark{this, "own_mark"};
    RankingPerson m_person;
};

class RankingPage : public Layer
{
public:
    /// Without the list, only the player's own place is shown anew.
    void reload(bool headerOnly, bool scrollToMine);

    int eventId = 0;

private:
    void onUILoaded() override;
    void onRankType();
    void refreshRankType(const RankingInfo& event);
    void scrollToMyRank(const RankingInfo& event);
    void refreshVisitStatus(RankingPageItem* touched);

    Named<Label> m_rank{this, "label_rank"};
    Named<Label> m_farmName{this, "label_farmname"};
    Named<Label> m_score{this, "label_score"};
    Named<JellButton> m_rankType{this, "btn_rank_type"};
    Named<Layer> m_frame{this, "table_rank"};
    Ref<ItemList<RankingPageItem>> m_list;
    bool m_showsNearest = false;
};
