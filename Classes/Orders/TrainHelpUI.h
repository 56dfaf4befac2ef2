// Floats over the waiting train with the portrait of the friend who has filled a box last. A tap on the
// portrait is one on the train.
#pragma once

#include "Toolkit/UILayerModaless.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class TrainHelpUI : public UILayerModaless
{
public:
    static Ref<TrainHelpUI> createFromUIFile();

    bool open() override;
    bool close() override;
    void refresh() override;
    void update(float seconds) override;

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch*) override { return false; }
    bool showsHelpers() const override { return true; }

private:
    void checkPortrait();

    Named<Picture> m_portrait{this, "portrait"};
};
