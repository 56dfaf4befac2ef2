// A guest who strolls over the farm with an offer that ends: the time that is left stands over his head. Now
// and then, and at a tap, he waves to the player.
#pragma once

#include "Map/StrollingGuest.h"

class ObjectTalkboxDualLabel;

class TalkingGuest : public StrollingGuest
{
public:
    ~TalkingGuest() override;
    bool initWithTopNode(Node* topNode) override;
    void bye() override;

    bool isSelected(Point world) override;
    bool pbTouchEnded(Touch* touch) override;

protected:
    /// The key of what he says.
    explicit TalkingGuest(const char* words);
    void walk() override;
    /// What the player hears over his head, or nothing.
    void showTalkBox(bool show);
    /// Below 1 when there is nothing on offer.
    virtual std::int64_t secondsLeft() const = 0;
    virtual void onTapped() = 0;

private:
    const char* restingAction() const override;
    void tooltip() { restWith("animateTooltip"); }
    std::string timeLeft() const;

    const char* m_words;
    Ref<ObjectTalkboxDualLabel> m_talkBox;
};
