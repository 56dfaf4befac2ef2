/*
 * Fills small balloons that explain an item, object, currency or resident, and places them beside
 * an icon or above a point. All three kinds share one child tag, and each way of showing one first
 * removes the balloon with that tag, so they replace one another on a screen. Places are worked
 * out in world coordinates, to be kept within the visible size, and then turned into those of the
 * screen node.
 */
#include "Inventory/ItemInfo.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Data/Reward.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseRecords.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Toolkit/TimeUtil.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/View.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr Color kUsualTime{76, 31, 1, 255};
constexpr Color kShortenedOutline{0, 0, 0, 255};
constexpr int kBalloonTag = 100;
constexpr float kGapToIcon = 10;
constexpr float kGapBelow = 16; // the make time hangs there
constexpr float kOverFinger = 80;
const std::string kIconEnding = "_icon.png";

/// Empty for an id that names nothing.
std::string codeOf(int id)
{
    // Objects go before items here, while ItemInfo::refresh asks for the item first.
    if (const Object* object = DataMgr::instance()->getObject(id))
        return object->code;
    const Item* item = DataMgr::instance()->getItem(id);
    return item ? item->code : "";
}

std::string onOneLine(std::string name)
{
    // Works on its own copy. Nothing takes the place of the break: "ab\ncd" becomes "abcd".
    std::erase(name, '\n');
    return name;
}

template <class Balloon>
Ref<Balloon> load(const char* file, const char* failure)
{
    // May give null after the log entry, so callers have to check.
    const auto balloon = readUI<Balloon>(file);
    if (!balloon)
        logAssert(failure);
    return balloon;
}

/// Over that point of the world, as far as the screen allows.
void placeAbove(Node* screen, Point world, Node* balloon, Size board)
{
    // With a board of 200 by 100 in a room 800 wide, the centre stays between x 100 and 700. A
    // point at y 300 puts the centre at 366, unless the top edge is nearer. The board must not be
    // wider than the room, because std::clamp needs a lower bound that does not exceed the upper.
    const Size room = View::visibleSize();
    balloon->setPosition(
        screen->toLocal({std::clamp(world.x, board.width / 2, room.width - board.width / 2),
                         std::min(world.y + kGapBelow + board.height / 2, room.height - board.height / 2)}));
    screen->addChild(balloon, stageZ::kOverlay, kBalloonTag);
}

} // namespace

// --- Name and description ----------------------------------------------------------------------------------

Ref<ItemInfo> ItemInfo::createFromUIFile()
{
    return load<ItemInfo>("item_info", "ItemInfo loading failed.");
}

bool ItemInfo::showIfTouched(Node* screen, const Node* icon, int id, Point world)
{
    // A miss leaves a balloon that is already open untouched, so several icons can be tried in
    // turn.
    if (!icon->isShown() || !icon->hit(world))
        return false;
    hide(screen);
    const Ref<ItemInfo> balloon = createFromUIFile();
    // The icon was hit all the same, so the touch counts as used.
    if (!balloon)
        return true;
    const Rect box = icon->toWorldTransform().apply(Rect{{}, icon->size()});
    const float half = balloon->boardSize().width / 2;
    // Right of the icon if the whole board fits, else left. With the icon ending at 500 and a
    // board of 200, the right side needs 710; in a room of 700 the centre goes 110 to the left of
    // the icon's left edge.
    const bool fitsRight = box.maxX() + kGapToIcon + 2 * half <= View::visibleSize().width;
    const float x = fitsRight ? box.maxX() + kGapToIcon + half : box.minX() - kGapToIcon - half;
    balloon->setPosition(screen->toLocal({x, box.minY() + box.size.height / 2}));
    screen->addChild(balloon, 0, kBalloonTag);
    balloon->refresh(id, 0);
    return true;
}

// The percentage is what the make time is shortened by. It matters only for an unlocked item that
// shows its time.
void ItemInfo::showAbove(Node* screen, Point world, int id, int percent)
{
    hide(screen);
    const Ref<ItemInfo> balloon = createFromUIFile();
    if (!balloon)
        return;
    placeAbove(screen, world, balloon, balloon->boardSize());
    balloon->refresh(id, percent);
}

void ItemInfo::hide(Node* screen)
{
    screen->removeChildByTag(kBalloonTag);
}

// Tries the id as an item, then as an object, and at last as a currency. For an item, the level is
// checked before the time, so a locked one shows the level it needs instead of its description and
// time. Tools show no time even if they have one.
void ItemInfo::refresh(int id, int percent)
{
    const Item* item = DataMgr::instance()->getItem(id);
    if (!item) {
        if (!refreshObject(id))
            refreshCurrency(id);
    } else if (InventoryMgr::instance()->getLevel() < item->unlockLevel) {
        refresh(item->getName(), fillText(STR::get("NEXT_UNLOCK_ITEM"), {item->unlockLevel}));
    } else if (item->makeTime < 1 || item->type == Item::TOOL) {
        refresh(item->getName(), item->getDescription());
    } else {
        showTimed(item->getName(), item->getDescription(), item->makeTime, percent);
    }
}

// Build times are shown without any shortening. False tells refresh to go on with the currencies.
bool ItemInfo::refreshObject(int id)
{
    const Object* object = DataMgr::instance()->getObject(id);
    if (!object)
        return false;
    if (object->buildTime < 1)
        refresh(object->getName(), object->getDescription());
    else
        showTimed(object->getName(), object->getDescription(), object->buildTime, 0);
    return true;
}

void ItemInfo::refreshCurrency(int id)
{
    // No lookup can fail here: the id serves directly as the number of the text.
    refresh(STR::get(id), STR::getDescription(id));
}

void ItemInfo::refresh(const std::string& name, const std::string& description)
{
    m_name->setString(name);
    m_desc->setString(description);
    // Clears what an earlier showTimed may have left in the label.
    m_time->setString("");
    Player::of(this)->run("only_desc");
}

void ItemInfo::residentRefresh(const std::string& name, const std::string& description)
{
    m_name->setString(name);
    m_residentDesc->setString(description);
    Player::of(this)->run("resident_desc");
}

void ItemInfo::showTimed(const std::string& name, const std::string& description, int seconds, int percent)
{
    m_name->setString(name);
    m_desc->setString(description);
    showTime(*m_time, seconds, percent);
    Player::of(this)->run("default");
}

void ItemInfo::showTime(Label& label, int seconds, int percent)
{
    // What is saved is rounded up, as in the queue of a building.
    const auto saved = static_cast<int>((std::int64_t{seconds} * percent + 99) / 100);
    // 30 seconds at 25 percent: (750 + 99) / 100 gives 8 saved, so 22 are shown. The product is
    // taken in 64 bits, as long times would overflow an int.
    label.setString(TimeUtil::toString(seconds - saved));
    highlight(label, percent != 0);
}

void ItemInfo::highlight(Label& label, bool isChanged)
{
    label.setTextColor(isChanged ? kShortenedTime : kUsualTime);
    // Both ways are needed, since a label that is used again would otherwise keep its outline.
    if (isChanged)
        label.setOutline(kShortenedOutline);
    else
        label.removeEffects();
}

// --- A row of icons ----------------------------------------------------------------------------------------

Ref<ItemInfoList> ItemInfoList::createFromUIFile()
{
    return load<ItemInfoList>("limit_item_info", "ItemInfoList loading failed.");
}

void ItemInfoList::showAbove(Node* screen, Point world, const std::vector<std::string>& ids)
{
    ItemInfo::hide(screen);
    if (const Ref<ItemInfoList> balloon = createFromUIFile()) {
        // Filled before it is placed, because refresh runs the animation for the number of icons
        // and the board is measured after that.
        balloon->refresh(ids);
        placeAbove(screen, world, balloon, balloon->m_board->boundingBox().size);
    }
}

void ItemInfoList::refresh(const std::vector<std::string>& ids)
{
    // Ids beyond the icons of the layout are dropped. The animations are named after the count, so
    // an empty list runs "0".
    const int count = std::min(static_cast<int>(ids.size()), m_icons.size());
    Player::of(this)->run(std::to_string(count));
    // Goes over all icons, not just the used ones, so that the rest are hidden.
    for (int i = 0; i < m_icons.size(); ++i) {
        const std::string code = i < count ? codeOf(std::atoi(ids[i].c_str())) : "";
        // The code is tested first, so no picture is looked up for an empty one. A code "corn"
        // asks for "corn_icon.png", and an icon whose picture cannot be swapped in is hidden.
        m_icons[i]->setVisible(!code.empty() && m_icons[i]->swapPicture(code + kIconEnding));
    }
}

// --- One reward --------------------------------------------------------------------------------------------

Ref<ItemInfoDeco> ItemInfoDeco::createFromUIFile()
{
    return load<ItemInfoDeco>("item_info_deco", "ItemInfoDeco loading failed.");
}

bool ItemInfoDeco::canShow(const std::string& rewardType)
{
    constexpr std::string_view kTypes[] = {"OBJECT", "HOUSE_OBJECT", "RESIDENT", "HOUSE_RESIDENT"};
    return std::ranges::count(kTypes, rewardType) > 0;
}

void ItemInfoDeco::showAbove(Node* screen, Point finger, const std::string& rewardType, int id)
{
    // Comes before the type is checked: a reward that cannot be explained still closes the old
    // balloon.
    ItemInfo::hide(screen);
    const Ref<ItemInfoDeco> balloon = canShow(rewardType) ? createFromUIFile() : nullptr;
    if (!balloon)
        return;
    // Covers RESIDENT and HOUSE_RESIDENT; canShow has let through only these and the two object
    // types.
    if (rewardType.ends_with("RESIDENT"))
        balloon->refreshResident(id);
    else
        balloon->refreshObject(id);
    const Size board = balloon->boardSize(), room = View::visibleSize();
    // Unlike placeAbove, the distance goes to the centre of the board whatever its height: a
    // finger at y 300 puts it at 380, unless the top edge limits it.
    balloon->setPosition(screen->toLocal({std::clamp(finger.x, board.width / 2, room.width - board.width / 2),
                                          std::min(finger.y + kOverFinger, room.height - board.height / 2)}));
    screen->addChild(balloon, stageZ::kOverlay, kBalloonTag);
}

void ItemInfoDeco::explain(const Reward* reward, Point finger)
{
    StageInterface* stage = StageInterface::m_instance;
    // No reward under the finger means that the balloon goes away.
    if (reward)
        showAbove(stage, finger, reward->type, static_cast<int>(reward->id));
    else
        ItemInfo::hide(stage);
}

void ItemInfoDeco::refreshResident(int id)
{
    // The farm's residents go before those of the house, and each kind takes its name from its own
    // texts. An id found in neither leaves the balloon as it was loaded.
    if (const ResidentInfo* resident = DataMgr::instance()->getResidentInfo(id))
        show(onOneLine(STR::get(id)), resident->uiFile);
    else if (const HouseResidentInfo* lodger = HouseMgr::instance()->getHouseResidentInfo(id))
        show(onOneLine(STR::getHouse(id)), lodger->uiFile);
}

bool ItemInfoDeco::refreshObject(int id)
{
    const Object* object = DataMgr::instance()->getObject(id);
    // What the farm does not know may be an object of the house; false only if neither has it.
    if (!object)
        return refreshHouseObject(id);
    show(object->getName(), object->uiFile);
    return true;
}

void ItemInfoDeco::refreshHouseResident(int id)
{
    // Their names come with the texts of the house; a general text of that number goes first.
    if (const HouseResidentInfo* lodger = HouseMgr::instance()->getHouseResidentInfo(id))
        show(onOneLine(STR::get(id).empty() ? STR::getHouse(id) : STR::get(id)), lodger->uiFile);
}

bool ItemInfoDeco::refreshHouseObject(int id)
{
    const HouseObject* object = HouseMgr::instance()->getObject(id);
    if (object)
        show(object->getName(), object->uiFile);
    return object;
}

void ItemInfoDeco::show(const std::string& name, const std::string& uiFile)
{
    Player::of(this)->run("default");
    m_name->setString(name);
    // Without a picture the icon is hidden and the name stands alone.
    m_icon->setVisible(m_icon->swapPicture(uiFile + kIconEnding));
}
