// Floats over a withered tree with the portrait of the friend who has healed it. A tap by the owner accepts
// the help; a visitor is offered the way to the helper's farm.
#pragma once

#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class FruitTree;

class TreeHelpUI : public UILayerModaless
{
public:
    static Ref<TreeHelpUI> createFromUIFile();
    TreeHelpUI();
    ~TreeHelpUI() override;

    void setMapObject(FruitTree* tree);
    bool open() override;
    /// Also takes it out of the scene.
    bool close() override;
    void refresh() override;
    void update(float seconds) override;

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch*) override { return false; }
    void replyHelp();
    bool showsHelpers() const override { return true; }

private:
    void refreshPortrait();
    bool hasRoomForName() const;
    void thank();
    void offerVisit();

    Weak<FruitTree> m_tree;
    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_name{this, "name"};
    Named<Node> m_letter{this, "letter"};
};
