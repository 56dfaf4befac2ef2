// Asks whether the player really wants to leave his account, to delete it, or to keep one that he has
// deleted.
#pragma once

#include "Shell/QuestionPopup.h"
#include "engine/Label.h"

class UnlinkZunoPopup : public QuestionPopup
{
public:
    enum UnlinkType : int
    {
        LOGOUT = 1,
        WITHDRAW,
        WITHDRAW_CHECK
    };

    /// Null when its UI file is missing.
    static Ref<UnlinkZunoPopup> createFromUIFile();
    void setContent(UnlinkType type);

private:
    void onOk() override;
    void onCancel() override;

    Named<Label> m_text{this, "text"};
    UnlinkType m_type = LOGOUT;
};
