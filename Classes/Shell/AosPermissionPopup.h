// Tells the player that the game cannot go on without a permission, and asks what to do.
#pragma once

#include "Shell/QuestionPopup.h"

#include <functional>

class AosPermissionPopup : public QuestionPopup
{
public:
    enum TYPE : int
    {
        OK_CANCEL,
        OK
    };

    /// Null when its UI file is missing.
    static Ref<AosPermissionPopup> createWithFormat(TYPE type);

    /// Either may be empty.
    void setSelector(std::function<void()> ok, std::function<void()> cancel);

private:
    void onOk() override { closeWith(m_ok); }
    void onCancel() override { closeWith(m_cancel); }
    void closeWith(const std::function<void()>& answer);

    std::function<void()> m_ok;
    std::function<void()> m_cancel;
};
