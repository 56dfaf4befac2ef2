/*
 * Keeps a row of buttons beside the thing that is being moved and turns their events into calls on
 * it. The thing has to be set before open(), which uses it unchecked to show its guide and then
 * runs the sequence that the subclass names. close() lets go of it, after which the handlers here
 * do nothing.
 */
#include "Map/EditBar.h"

#include "Base/STR.h"
#include "Map/PlacedObject.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/NodeIndicator.h"
#include "engine/View.h"

#include <algorithm>
#include <utility>

namespace {

constexpr Point kRefusalOffset{0, -50};
constexpr float kMoneyBarHeight = 50;

} // namespace

EditBar::EditBar() : m_okIndicator(this, "ok_indicator") {}

EditBar::~EditBar() = default;

void EditBar::onUILoaded()
{
    UILayerModaless::onUILoaded();
    on("onFlip", [this] { onFlipBtn(); });
    on("onBox", [this] { onBoxBtn(); });
    on("ok", [this] { onOkBtn(); });
    on("cancel", [this] { onCancelBtn(); });
}

void EditBar::setMapObject(PlacedObject* object)
{
    m_object = object;
}

bool EditBar::open()
{
    if (!UILayerModaless::open())
        return false;
    m_object->showEditGuide(true);
    player()->run(layoutName());
    return true;
}

bool EditBar::close()
{
    if (!UILayerModaless::close())
        return false;
    std::exchange(m_object, nullptr)->showEditGuide(false);
    return true;
}

IndicatorNode* EditBar::okIndicator() const
{
    return m_okIndicator;
}

void EditBar::moveTo(Point place, float heightOfThing)
{
    setPosition(place);
    const Size screen = View::designSize(), row = m_buttons->size();
    const float highest = screen.height - kMoneyBarHeight - row.height;
    // On a screen 640 high with a row of 80, highest is 510. A thing 200 high at y = 570 would be
    // covered by 60, more than its quarter of 50, so the row goes to 570 - 200 - 80 = 290.
    const bool coversIt = heightOfThing > 0 && place.y - highest > heightOfThing / 4;
    const Point onScreen{std::clamp(place.x, row.width / 2, screen.width - row.width / 2),
                         coversIt ? place.y - heightOfThing - row.height : std::min(place.y, highest)};
    m_buttons->setPosition(onScreen - place);
}

// --- Buttons -----------------------------------------------------------------------------------------------

void EditBar::onFlipBtn()
{
    if (m_object)
        m_object->setFlip(!m_object->isFlipped());
}

void EditBar::onOkBtn()
{
    // The local reference keeps the thing alive even if the call leads to close(), which empties
    // m_object.
    if (const Ref<PlacedObject> object = m_object; object && !object->confirmMovable())
        InfoUI::say(position() + kRefusalOffset, STR::get("INVALID_POSITION"));
}

void EditBar::onCancelBtn()
{
    if (const Ref<PlacedObject> object = m_object)
        object->revertMovable();
}
