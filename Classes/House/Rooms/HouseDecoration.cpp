/*
 * Decides which furniture answers a touch and where each piece lies in the drawing order; what
 * belongs to the house itself is filtered out both when a touch begins and when it lands.
 */
#include "House/Rooms/HouseDecoration.h"

#include "House/Rooms/HouseMapLayer.h"

namespace {

constexpr int kBackdropZ = 10;
constexpr float kZPerColumn = 1000;

} // namespace

bool HouseDecoration::isBackdrop() const
{
    return codeContains("mapbg");
}

bool HouseDecoration::belongsToHouse() const
{
    return isBackdrop();
}

bool HouseRugDeco::belongsToHouse() const
{
    return codeContains("frontdoor") || HouseDecoration::belongsToHouse();
}

bool HouseDecoration::pbTouchBegan(Touch* touch)
{
    return !belongsToHouse() && HouseMapObject::pbTouchBegan(touch);
}

void HouseDecoration::onTouched(Touch*)
{
    if (belongsToHouse())
        return;
    bounce();
    playTouchSound();
}

void HouseDecoration::playTouchSound()
{
    playHere("object_touch.mp3", m_touchSound);
}

int HouseDecoration::calcZOrder()
{
    if (isBackdrop())
        return kBackdropZ;
    // By its row, as far as its layer says: rugs lie below all rows of furniture.
    const auto columns = static_cast<float>(m_room ? m_room->getMapWidth() : 0);
    const float row = m_place.tile.y + m_footprint.width / 2 + m_footprint.height / 2;
    // The column weighs most, then the row: with 20 columns, tile x 5, row 5 and m_layerSeq 10 it
    // is 15000 + 50, plus 1 for the odd column, so 15051.
    return static_cast<int>((columns - m_place.tile.x) * kZPerColumn + row * static_cast<float>(m_layerSeq)) +
           static_cast<int>(m_place.tile.x) % 2;
}
