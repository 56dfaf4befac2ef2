/*
 * Shows a lost fish by its rarity, length and colour, without a name, and passes the pressed
 * button on to the function set for it.
 */
#include "Tsuri/Core/TsuriSpotResultFailure.h"

#include "Tsuri/Core/TsuriMgr.h"

#include <utility>

Ref<TsuriSpotResultFailure> TsuriSpotResultFailure::createFromUIFile()
{
    return readUI<TsuriSpotResultFailure>("tsuri_spot_result_failure");
}

void TsuriSpotResultFailure::onUILoaded()
{
    on("onOk", [this] { answer(m_ok); });
    on("onCancel", [this] { answer(m_cancel); });
}

void TsuriSpotResultFailure::setSelector(std::function<void()> ok, std::function<void()> cancel)
{
    m_ok = std::move(ok);
    m_cancel = std::move(cancel);
}

void TsuriSpotResultFailure::refreshUI(int fishId, int length)
{
    // fishId must be one that TsuriMgr knows.
    const FishInfo& fish = *TsuriMgr::instance()->getFishInfo(fishId);
    m_rarity->setString(std::to_string(fish.rare_id));
    m_length->setString(std::to_string(length) + "cm");
    m_color->swapPicture("tsuri_tool_box_item_color_" + std::to_string(fish.color_id) + ".png");
}

void TsuriSpotResultFailure::answer(const std::function<void()>& chosen)
{
    // A second press after closing is ignored, so the chosen function is not run again.
    if (!isOpen())
        return;
    if (chosen)
        chosen();
    close();
}
