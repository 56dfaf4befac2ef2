// What is the farm's own about its tutorials: the types of steps, the screens that are in their way, and the
// map on which their popups stand.
#pragma once

#include "Tutorial/FarmCamera.h"
#include "Tutorial/TutorialMode.h"

// Consists mainly of overrides through which the shared tutorial code asks about the farm. The
// answers come from the farm's globals; the camera is the only member declared here.
class FarmTutorials : public TutorialMode
{
public:
    FarmTutorials();

    Node* stage() const override;
    int level() const override;
    Ref<TutSeq> makeStep(const std::string& type) const override;
    const char* indicatorGuideFile() const override { return "tutorial/tutorial_indicator_guide_%s.json"; }
    bool isSavingCategory(const std::string& category) const override;
    bool holdsBack(const std::string& category) override;
    void onFinished(const std::string& category) override;
    bool countsDeedsFor(const std::string& category) const override;

    bool isAtHome() const override;
    bool isInTheWay(Node* child, const std::string& category) const override;
    bool isMetAlready(const TutSeqCondition& condition) const override;
    void setFlag(const std::string& name) override;
    bool isFlagSet(const std::string& name) const override;

    // Still owned by this object: steps fetch it through mode().camera() and must not delete it.
    TutorialCamera* camera() override { return &m_camera; }
    Ref<CutscenePlayer> putUpCutscene(TutSeqCutscene& step) override;
    void showMainUI(bool show) override;
    void enableMenu(bool enable) override;

    bool indicateButton(const std::string& key, bool show) override;
    std::string listNamed(const std::string& name) const override;
    void indicateRow(const TutSeqIndicate& step) override;
    void hideRowIndicator(const std::string& list) override;

    MapView* map() const override;
    Node* targetOf(const TutSeqPopup& step) const override;

private:
    // The unfinished scene of an earlier level that must play before this category; empty if there
    // is none.
    std::string sceneOfLowerLevel(const std::string& category) const;

    // The camera keeps a reference to this object and calls back for its map, stage and menu, so
    // it must not outlive it.
    FarmCamera m_camera{*this};
};
