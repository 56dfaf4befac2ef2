// What the achievements of farm, fishing and house look like: the banner, the list with its rows, and the
// popup that claims a step. Each mode derives from these, and adds its records, its rewards and its stage.
#pragma once

#include "Base/STR.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <optional>
#include <queue>
#include <string>

/// One step of one achievement.
struct AchieveLook
{
    std::string stepBadge() const;

    std::string icon;
    NamedText text; ///< the description has "%d" for the goal
    int step = 0;   ///< from 1
};

/// How far a goal has come, as "3/10" and as a gauge that is hidden until something is done.
void showProgress(Label& figures, Panel& gauge, int value, int goal);
/// Where the rewards of a claim set out.
Point middleOfScreen();

/// Plays once and leaves. It takes no touches, and waits for a screen, a fight, what people say and whatever
/// else is being announced. One of these that comes while it is shown sends it away; it comes again unless it
/// has been read, or the server has refused the deed.
class AchieveBanner : public Layer
{
public:
    /// What it tells of. An id, since a reply may rebuild the records meanwhile.
    struct Reached
    {
        int achieveId = 0;
        int step = 0;
    };

    explicit AchieveBanner(const char* sequence = "open") : m_sequence(sequence) {}
    using Node::run;
    /// Now, or as soon as nothing is in the way.
    void run();
    void delayOpen();
    void close();

protected:
    void show(const AchieveLook& look, Picture& icon, Picture& badge);
    void tell(const std::string& message, const std::string& title);
    virtual void onEnded() = 0;
    virtual bool isStillReached(Reached) const { return true; }

private:
    friend class AchieveBannerQueue;

    bool isSomethingInTheWay() const;

    Reached m_reached;
    const char* m_sequence;
    Named<Label> m_message{this, "msg"};
    Named<Label> m_title{this, "title"};
};

/// Banners are shown one at a time. A stage keeps this, so that it ends with the banner that is shown.
class AchieveBannerQueue
{
public:
    using Reached = AchieveBanner::Reached;

    /// True when it has to wait, and is kept for next().
    bool holdBack(Reached reached);
    void show(Ref<AchieveBanner> banner, Reached reached, Node& stage, int z = kOverScreens);
    /// For when a banner has ended: what has waited longest.
    std::optional<Reached> next();

private:
    static constexpr int kOverScreens = 98;

    Weak<AchieveBanner> m_shown;
    std::queue<Reached> m_waiting;
};

class AchieveRow : public Layer
{
protected:
    /// The step that is being worked on; the last one, once all are claimed.
    void show(const AchieveLook& look, int value, int goal, bool isAllClaimed);

    Named<Picture> m_badge{this, "step_num_icon"};

private:
    Named<Picture> m_icon{this, "step_cup_icon"};
    Named<Label> m_name{this, "name", kOptional};
    Named<Label> m_description{this, "description"};
    Named<Label> m_accrue{this, "accrue"};
    Named<Panel> m_gauge{this, "gauge"};
};

class AchieveListScreen : public UILayerModal
{
public:
    /// With the popup that claims, if that is open.
    bool close() override;

protected:
    void onUILoaded() override;
    void showCount(int done, int all);

    Named<Layer> m_tableLayer{this, "table_layer"};

private:
    Named<Label> m_count{this, "count"};
};

/// Offers gems for sharing the achievement, too.
class AchieveClaimPopup : public UILayerModal
{
public:
    bool open() override;

protected:
    void onUILoaded() override;
    void show(const AchieveLook& look, int gemsForSharing);
    /// Once, just before the popup closes.
    virtual void claim(bool isShared) = 0;

private:
    void onOk();
    void onCheckBtn();

    Named<Label> m_name{this, "type_text"};
    Named<Picture> m_icon{this, "type_image"};
    Numbered<Picture, 3> m_badges{this, "step_num_icon_{n}"};
    Named<CheckButton> m_checkBtn{this, "check_btn"};
    Named<Label> m_sharingGems{this, "time_line_gem"};
};
