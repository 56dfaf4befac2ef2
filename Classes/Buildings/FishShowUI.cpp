/*
 * Shows one caught fish by name and picture, and on a tap has the fisher gather it and closes.
 */
#include "Buildings/FishShowUI.h"

#include "Buildings/Fisher.h"
#include "Data/Item.h"
#include "Toolkit/NodeUtil.h"

namespace {
constexpr const char* kAppearing = "item_count_1";
}

Ref<FishShowUI> FishShowUI::createFromUIFile()
{
    return readUI<FishShowUI>("fisher_tobbin_get_show");
}

void FishShowUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    NodeUtil::coverScreen(m_background);
}

void FishShowUI::setInfo(Item* fish, MapObject* fisher)
{
    // Held weakly, so the popup does not keep the fisher alive; onBg() takes a strong reference
    // first.
    m_fisher = dynamic_cast<Fisher*>(fisher);
    if (!fish)
        return;
    m_name->setString(fish->getName());
    m_icon->swapPicture(fish->iconFile());
}

bool FishShowUI::open()
{
    return UILayerModal::open() && player()->run(kAppearing);
}

void FishShowUI::onBg()
{
    // Taps do nothing until the opening animation has ended.
    if (player()->running() == kAppearing)
        return;
    if (const Ref<Fisher> fisher{m_fisher})
        fisher->gatherItem(true);
    close();
}
