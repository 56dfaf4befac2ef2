/*
 * Shows the single reward of an event object, which the stage finds by m_key; the key must
 * therefore be set before showReward(). When the show closes, the object takes itself away after
 * the prize has flown.
 */
#include "Mystery/MysteryObjectShowUI.h"

#include "Farm/Stage.h"
#include "Mystery/MysteryObject.h"

void WashedUpShow::showRewardOf(WashedUp* object, const std::string& sequence)
{
    m_object = object;
    // Without an object or a reward the list stays empty, and the sequence ending in 0 is run.
    const Reward* reward = object ? object->reward() : nullptr;
    showRewards(reward ? std::vector{*reward} : std::vector<Reward>{}, sequence);
}

void WashedUpShow::removeContainer(float seconds)
{
    // The object may have left the map during the show; then nothing remains to be taken away.
    if (WashedUp* object = m_object.get())
        object->run(sequence({delay(seconds), call([object] { object->takeAway(); })}));
}

Ref<MysteryObjectShowUI> MysteryObjectShowUI::createFromUIFile()
{
    return readUI<MysteryObjectShowUI>("event_box_show");
}

void MysteryObjectShowUI::showReward()
{
    showRewardOf(Stage::g_stage->findMysteryObject(m_key), "item_count_");
}

Ref<MysteryPayObjectShowUI> MysteryPayObjectShowUI::createFromUIFile()
{
    return readUI<MysteryPayObjectShowUI>("event_pay_box_show");
}

void MysteryPayObjectShowUI::showReward()
{
    MysteryPayObject* object = Stage::g_stage->findMysteryPayObject(m_key);
    // One reward gives "pay_item_count_1" for a locked object and "item_count_1" for a free one.
    showRewardOf(object, object && object->isLocked() ? "pay_item_count_" : "item_count_");
}
