// The step "condition": holds its script until the player has done something, or until its time is over.
#pragma once

#include "Toolkit/UILayerEventMgr.h"
#include "Tutorial/TutSeq.h"
#include "Tutorial/TutorialDeed.h"

#include <cstdint>
#include <string>

class TutSeqCondition : public TutSeq, public ScreenCondition
{
public:
    enum class Answer
    {
        Unconcerned,
        Counted, ///< it waits for more of the kind, and no later condition gets this one
        Met
    };

    ~TutSeqCondition() override;
    bool load(const Json::Value& element) override;
    bool execute() override;
    void complete() override;
    void executeAfterLevelSkip() override;
    void reset() override;
    void abandon() override;
    void cancelTimeToEnd() override;
    bool isGate() const override { return true; }

    Answer hear(const TutorialDeed& deed);

    /// In the place of a resident.
    static constexpr int kAnybody = -1;

    TutorialDeed awaited;
    int objectMappedCount = 0;
    std::string classId; ///< of a screen
    bool classOpen = false;
    std::int64_t visitUserId = 0;
    float timeToEnd = -1;
    /// False for a deed that may mean something else before the script has come to it.
    bool countsAhead = true;

private:
    void stopListening();

    ActionId m_timeOut = 0;
    int m_itemsReady = 0;
    int m_objectsReady = 0;
    bool m_isListening = false;
};
