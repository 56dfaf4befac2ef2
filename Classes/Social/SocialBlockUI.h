// Where the player blocks followers for thirty days, and lifts blocks. The server gives both lists page by
// page; a pull past the last row asks for the next.
#pragma once

#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <cstdint>

struct Blocked;

/// A row of either list. That of a follower has no time.
class SocialBlockItem : public Layer
{
public:
    void setBlockedInfo(int index);
    void setUnblockedInfo(int index);
    void refreshPortrait();
    /// True when the block has lapsed.
    bool refreshUnblockTime();
    std::int64_t userId() const { return m_userId; }

    /// Whole days, or below one the hours, at least 1.
    static std::string timeToString(std::int64_t seconds);

private:
    void onUILoaded() override;
    void show(const Blocked* user, bool isBlocked);
    const Blocked* record() const;
    void onOk();
    static void doBlock(std::int64_t userId);
    static void doUnblock(std::int64_t userId);

    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_farmName{this, "farmname"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_desc{this, "desc", kOptional};

    std::int64_t m_userId = 0;
    bool m_isBlocked = false;
};

/// What both lists do alike.
class SocialPagedTableLayer : public Layer
{
public:
    /// The view stays on its rows.
    void reload();
    void refreshPortrait();
    /// Asks for the next page, if there is one.
    void requestList();

    bool m_requesting = false;

protected:
    explicit SocialPagedTableLayer(bool ofBlocked) : m_ofBlocked(ofBlocked) {}
    void onUILoaded() override;

    Ref<ItemList<SocialBlockItem>> m_tableView;

private:
    int held() const;

    const bool m_ofBlocked;
};

class SocialUnblockTableLayer : public SocialPagedTableLayer
{
public:
    SocialUnblockTableLayer() : SocialPagedTableLayer(false) {}
};

class SocialBlockTableLayer : public SocialPagedTableLayer
{
public:
    SocialBlockTableLayer() : SocialPagedTableLayer(true) {}

private:
    void onUILoaded() override;
    /// Takes out those in view whose block has lapsed. The server does the same unasked.
    void updateFrame();
};

class SocialBlockUI : public UILayerModal
{
public:
    static Ref<SocialBlockUI> createFromUIFile();

    bool open() override;
    void refresh() override;
    /// After a reply, good or not, and after every change of the lists.
    void refreshData();
    void refreshPortrait();
    void onLeaving() override;

private:
    void onUILoaded() override;
    void showTab(bool blocked);
    void showCount();

    Named<ImageButton> m_followerBtn{this, "follower_btn"};
    Named<ImageButton> m_blockBtn{this, "block_btn"};
    Named<SocialUnblockTableLayer> m_followers{this, "table_layer_follower"};
    Named<SocialBlockTableLayer> m_blocked{this, "table_layer_block"};
    Named<Label> m_count{this, "lbl_blockcount"};
};
