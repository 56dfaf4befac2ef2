// The missions that open the secret shop. What has been done since the last visit is stamped here, one after
// the other; with the last stamp the shop is open.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

struct SecretShopEventMission;

class SecretShopMissionItem : public Layer
{
public:
    /// Null hides the row.
    void setInfo(const SecretShopEventMission* mission);
    /// Stamps a mission that is complete by now, and goes on with the next row.
    void showAni();

private:
    void openShopCutscene();

    Named<Label> m_description{this, "description"};
    Named<Label> m_accrue{this, "accrue"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Node> m_gaugeNode{this, "gauge_node"};
    Named<Picture> m_icon{this, "mission_icon"};
    int m_missionId = 0; ///< 0 for none
};

class SecretShopMissionUI : public UILayerModal
{
public:
    static constexpr int kMostRows = 3;

    static Ref<SecretShopMissionUI> createFromUIFile();
    bool open() override;
    void refresh() override { setMission(); }
    void setMission();
    /// Goes on with the next row.
    void showStamp();

private:
    void onUILoaded() override;

    Numbered<SecretShopMissionItem, kMostRows> m_missions{this, "mission{n}"};
    int m_stampCount = 0; ///< the rows that have had their turn
};

/// Over everything, when the last mission has been stamped. It goes by itself.
class SecretShopMissionEffect : public UILayerModal
{
public:
    static Ref<SecretShopMissionEffect> createFromUIFile();
    bool open() override;
    bool isBoardTouched(Touch*) override { return true; }

private:
    void onEndEffect();
};
