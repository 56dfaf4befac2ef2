// Offers a reward for a look at the game's page in the store.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class ReviewEventUI : public UILayerModal
{
public:
    static Ref<ReviewEventUI> createFromUIFile();

    void refresh() override;
    bool open() override;

private:
    void onUILoaded() override;
    void onReview();

    Named<Label> m_message{this, "message"};
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_count{this, "count"};
};
