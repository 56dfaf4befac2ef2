// Tells of a goal that is reached in a campaign of the portal, and leads to its page. It waits until nothing
// else is being shown.
#pragma once

#include "Toolkit/UILayerModal.h"

#include <string>

class ItemGetEventUI : public UILayerModal
{
public:
    static Ref<ItemGetEventUI> createFromUIFile();
    void setEventURL(const std::string& url) { m_url = url; }

    bool open() override;
    bool isBoardTouched(Touch*) override { return true; }
    bool mustBeAnswered() const override { return true; }

private:
    void onUILoaded() override;
    void delayOpen();
    bool isSomethingInTheWay() const;

    std::string m_url;
};
