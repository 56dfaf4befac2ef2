// The three tools over an idle building that uses them. One sets it to work the moment it is dragged over it.
#pragma once

#include "Growing/SeedUI.h"

class ToolUI : public SeedUI
{
public:
    bool pbTouchBegan(Touch* touch) override;
    bool keepsHudAtRest() const override { return false; }

protected:
    explicit ToolUI(const char* name) : m_popupName(name) {}

private:
    void setPage() override;
    void offerItem(Touch* touch, Item* tool) override;

    const char* const m_popupName; ///< in the log
};
