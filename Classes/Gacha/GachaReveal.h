// Shows what a pull has brought: a machine that waits for a touch or starts by itself, turns, and opens. It
// only shows. The reply has credited the prize, whatever is tapped or closed here.
//
// The steps are sequences of the UI file, whose names each kind may change:
//
//     waits for a touch  →  draws  →  showDetail()
#pragma once

#include "Data/Reward.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <string>

class GachaReveal : public UILayerModal
{
public:
    /// The music pauses until it closes.
    bool open() override;
    bool close() override;
    /// Starts the draw, or skips the rest of it. The screen closes by its buttons only.
    void onBg() override;

protected:
    struct Steps
    {
        std::string waiting = "01_window_open";    ///< empty: the draw starts at once
        std::string drawing = "03_gacha_progress"; ///< empty: the prize is seen at once
        std::string shown = "new";
        bool canSkip = true;
    };
    /// Asked when the screen opens.
    virtual Steps steps() const { return {}; }
    /// The prize is seen. Comes once, and never after the screen has closed.
    virtual void showDetail() {}
    bool isShown() const { return m_step == Step::Shown; }
    /// That of the mode.
    virtual void resumeMusic();

    /// Answers "onClose" with close().
    void onUILoaded() override;

private:
    enum class Step
    {
        Waiting,
        Drawing,
        Shown
    };
    void draw();
    void show();

    Steps m_steps;
    Step m_step = Step::Waiting;
};

/// The reveal of a prize that is no resident: picture, name and count.
class PrizeReveal : public GachaReveal
{
public:
    void setReward(const Reward& reward);

protected:
    explicit PrizeReveal(const char* image = "item_image", const char* name = "name",
                         const char* count = "count")
        : m_image(this, image), m_name(this, name), m_count(this, count)
    {
    }
    const Reward& reward() const { return m_reward; }
    /// On the farm, a prize may wait in the mailbox.
    void showDetail() override;

    Named<Label> m_byMail{this, "by_mail", kOptional};

private:
    Named<Picture> m_image;
    Named<Label> m_name;
    Named<Label> m_count;
    Reward m_reward;
};
