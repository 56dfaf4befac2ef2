// The boards with a reward for each of seven days on which the player comes. A tap anywhere claims today's.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class LoginDays;

/// One day. A day that the board does not have stays empty.
class LoginBonusItem : public Layer
{
public:
    void setInfo(const LoginDays& board, int index);
    /// As a day that is over, as today, or as one to come.
    void mark(const LoginDays& board);

private:
    Named<Label> m_name{this, "name"};
    Named<Label> m_today{this, "today"};
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_count{this, "count"};
    Named<Label> m_countToday{this, "count_today"};
    int m_day = 0;
};

/// For everybody, and for those who come back.
class LoginBoard : public UILayerModal
{
public:
    /// False while no such event runs.
    bool open() override;
    bool isBoardTouched(Touch*) override { return false; }
    void onBg() override;
    bool mustBeAnswered() const override { return true; }

protected:
    static constexpr int kDays = 7;

    /// Null while it does not run.
    virtual const LoginDays* event() const = 0;
    virtual void onTapped() = 0;

private:
    Numbered<LoginBonusItem, kDays> m_days{this, "item{n}"};
};

class LoginBonusUI : public LoginBoard
{
public:
    static Ref<LoginBonusUI> createFromUIFile();

    bool open() override;
    bool close() override;
    bool opensNext() const override { return true; }

private:
    const LoginDays* event() const override;
    void onTapped() override { close(); }

    Named<Label> m_remainTime{this, "remain_time"};
};
