/*
 * Shows the water, colour and order chosen for a list of rods, and hands each new choice to the
 * TsuriSortInterface given to attach(). A header opens its own choices and hides the other two. A
 * tapped choice first changes the bar, then chosen() plays the sound and closes the choices, and
 * last the screen is called to list its rods again. The bar stores no choice itself beyond what
 * its labels and buttons show.
 */
#include "Tsuri/Gear/TsuriSortUI.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Tsuri/Core/TsuriInfo.h"
#include "Tsuri/Gear/RodLook.h"

#include <initializer_list>
#include <iterator>

namespace {

/// By TSURI_ROD_SORT.
constexpr struct
{
    // The first part of a button's name: "new" stands for the two buttons "new_up" and "new_down".
    const char* selector;
    const char* text;
} kSorts[] = {{"new", "TSURI_NEW"},
              {"rare", "TSURI_RANK"},
              {"atk", "TSURI_POWER_EN"},
              {"crt", "TSURI_CRITICAL_EN"},
              {"level", "TSURI_LEVEL"}};

} // namespace

void TsuriSortUI::onUILoaded()
{
    on("on_spot_type_btn", [this] { toggle(m_spotTypes); });
    on("on_color_btn", [this] { toggle(m_colors); });
    on("on_sort_btn", [this] { toggle(m_sorts); });

    const auto chooseSpotType = [this](int spotType) {
        return [this, spotType] {
            setSelectedSpotType(spotType);
            chosen();
            m_sortInterface->setSpotTypeFilter(spotType);
        };
    };
    on("spot_type_all", chooseSpotType(TSURI_WATER_ANY));
    on("spot_type_river", chooseSpotType(TSURI_WATER_RIVER));
    on("spot_type_sea", chooseSpotType(TSURI_WATER_SEA));

    // Takes the number of the tapped button directly, so that one handler serves all the numbered
    // colours; chooseSpotType has to build a handler for each water.
    const auto chooseColor = [this](int colorId) {
        setSelectedColor(colorId);
        chosen();
        m_sortInterface->setColorFilter(colorId);
    };
    on("color{n}", chooseColor);
    on("color_all", [chooseColor] { chooseColor(RodOrder::kAllColors); });

    // The row number is also the sort type sent to the screen, so moving a row of kSorts changes
    // what its buttons mean.
    for (int type = 0; type < std::ssize(kSorts); ++type)
        for (const bool ascend : {true, false}) {
            const std::string selector = std::string(kSorts[type].selector) + (ascend ? "_up" : "_down");
            on(selector.c_str(), [this, type, ascend] {
                setSortType(type);
                setSortAscend(ascend);
                chosen();
                m_sortInterface->setSortType(type, ascend);
            });
        }
    closePanel();
}

void TsuriSortUI::attach(TsuriSortInterface* screen, const RodOrder& chosen)
{
    // Has to happen before the first choice is tapped, as the handlers use this pointer unchecked.
    // The setters below do not call the screen, so attaching causes no listing.
    m_sortInterface = screen;
    setSelectedSpotType(chosen.spotType);
    setSelectedColor(chosen.colorId);
    setSortType(chosen.sortType);
    setSortAscend(chosen.ascend);
}

// --- What is chosen ----------------------------------------------------------------------------------------
// A disabled button shows the present choice.

void TsuriSortUI::setSelectedSpotType(int spotType)
{
    m_selectedSpotType->setString(RodLook::waterName(spotType));
    m_spotTypeAll->setEnabled(spotType != TSURI_WATER_ANY);
    m_spotTypeRiver->setEnabled(spotType != TSURI_WATER_RIVER);
    m_spotTypeSea->setEnabled(spotType != TSURI_WATER_SEA);
}

void TsuriSortUI::setSelectedColor(int colorId)
{
    // A number outside 0 to 8 counts as all colours. With 3, the picture ends in "color_3.png",
    // button 3 is disabled, and "color_all" can be tapped.
    const bool isOne = colorId >= 0 && colorId < kColors;
    m_allColors->setVisible(!isOne);
    m_selectedColor->setVisible(isOne);
    if (isOne)
        m_selectedColor->swapPicture(make_string::format("tsuri_tool_box_item_color_%d.png", colorId));
    m_colorAll->setEnabled(isOne);
    for (int color = 0; color < kColors; ++color)
        m_colorButtons[static_cast<std::size_t>(color)]->setEnabled(color != colorId);
}

void TsuriSortUI::setSortType(int sortType)
{
    // An unknown type leaves the label as it was and never reads past kSorts.
    if (sortType >= 0 && sortType < std::ssize(kSorts))
        m_selectedSortType->setString(STR::get(kSorts[sortType].text));
}

void TsuriSortUI::setSortAscend(bool ascend)
{
    m_selectedOrder->swapPicture(ascend ? "sort_btn_icon_up.png" : "sort_btn_icon_down.png");
}

// --- The choices -------------------------------------------------------------------------------------------

void TsuriSortUI::toggle(Node* choices)
{
    // A second tap on the same header closes its choices without a sound.
    if (choices->isVisible())
        return closePanel();
    SoundMgr::instance()->playEff("common_ui_touch.mp3");
    openOnly(choices);
}

void TsuriSortUI::openOnly(const Node* choices)
{
    // With nullptr no list matches, which is how closePanel() hides all three.
    for (Node* list : {m_spotTypes.get(), m_colors.get(), m_sorts.get()})
        list->setVisible(list == choices);
}

void TsuriSortUI::chosen()
{
    SoundMgr::instance()->playEff("ui_tab_touch.mp3");
    closePanel();
}
