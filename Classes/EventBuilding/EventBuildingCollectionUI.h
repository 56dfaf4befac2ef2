// The residents who change something in the event's building, whether the player has them or not.
#pragma once

#include "Buildings/WorkerCollectionUI.h"
#include "engine/Label.h"

class EventBuildingCollectionUI : public WorkerCollectionUI
{
public:
    static Ref<EventBuildingCollectionUI> createFromUIFile();
    bool open() override;

private:
    void onUILoaded() override;
    Cards cards() const override;
    std::vector<int> listResidents() override;
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) override;
    void choose(const ResidentFacts& resident) override;
};

/// A page that tells what they are good for.
class EventBuildingHelpPopup : public UILayerModal
{
public:
    static Ref<EventBuildingHelpPopup> createFromUIFile();
    bool open() override;

private:
    void onUILoaded() override;

    Named<Label> m_title{this, "title"};
    Named<Label> m_message{this, "msg"};
};
