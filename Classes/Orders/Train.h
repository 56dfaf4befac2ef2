// The train that comes to the station with a large order, waits there, and drives on. During a ranking event
// it is decked out.
#pragma once

#include "Orders/Visitor.h"

class TrainHelpUI;

class Train : public Visitor
{
public:
    Train();
    ~Train() override;
    bool initWithTopNode(Node* top) override;

    void come();
    void idle();
    /// Answers a tap, and goes on waiting.
    void notice();
    /// A full train celebrates before it leaves.
    void go(bool withEffect);
    void remove();
    /// At the station.
    bool isWaiting() const { return m_state == STANDING; }

    bool isSelected(Point world) override;
    void openProperUI() override;

    /// The popup with the friend who has helped last; it goes when nobody has.
    void showHelperUI();
    void hideHelperUI();

    static bool isEventOnGoing();
    /// The sequence that runs changes its look at its next turn.
    void startRankingEvent() { chainSequences(true); }
    void stopRankingEvent() { chainSequences(false); }

    static constexpr int kZOrder = 3000;
    int calcZOrder() override { return kZOrder; }
    void reverseScaleToLeft() override {}
    void reverseScaleToRight() override {}

private:
    void animate(const std::string& sequence);
    void chainSequences(bool isEvent);
    void showCompleteEffect();

    Ref<TrainHelpUI> m_helperUI;
};
