/*
 * Builds the farm's cutscene screen from a UI file, with OrderCharacterUI added to the classes the
 * reader knows. Once the file is loaded, it swaps in the pictures of the event currencies.
 */
#include "Tutorial/TutorialCutscene.h"

#include "Orders/OrderItemUI.h"
#include "Toolkit/currencyIcons.h"
#include "engine/Picture.h"

namespace {

constexpr std::pair<const char*, int> kEventCurrencyIcons[] = {{"limitedshop_item1", 6},
                                                               {"limitedshop_item2", 5}};

} // namespace

Ref<TutorialCutscene> TutorialCutscene::createFromUIFile(const std::string& file, TutSeqCutscene* step)
{
    return read<TutorialCutscene>(file, step, classes().add<OrderCharacterUI>("OrderCharacterUI"));
}

void TutorialCutscene::onUILoaded()
{
    CutscenePlayer::onUILoaded();
    // A UI file need not have these icons; those it lacks are passed over.
    for (const auto& [name, currency] : kEventCurrencyIcons)
        if (auto* icon = member<Picture>(name))
            icon->swapPicture(currencyIcons::ofEventCurrency(currency, false));
}
