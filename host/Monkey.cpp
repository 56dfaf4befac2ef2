/*
 * Drives the running game by chance: each call of move() picks one entry from a weighted table
 * that fits what is on the screen, performs it through the functions of playing, and keeps its
 * name in a short trail. The free functions at the top read the state afresh from the visible
 * nodes and the loaded farm or house, and choose() turns that into a table. Many moves rely on
 * this choice and don't check again that there is a farm, a screen in front or something carried.
 * seekObject() leaves its find in m_object, which pullIcon() uses in a later move, and
 * pressOneOf() counts presses so that neglected buttons get their turn.
 */
#include "host/Monkey.h"

#include "Data/Object.h"
#include "Farm/Stage.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Platform/KoravelManager.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Shell/Start.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/PbTableView.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/UILayerModaless.h"
#include "Toolkit/isAnyOf.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Menu.h"
#include "engine/ScrollView.h"
#include "engine/View.h"
#include "host/FarmView.h"
#include "host/Phone.h"
#include "host/PhoneWindow.h"
#include "host/Playing.h"
#include "host/Pupil.h"
#include "host/RoomView.h"
#include "host/ShownStage.h"
#include "host/VisibleNodes.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace host {

using namespace engine;

namespace {

constexpr int kMovesPerDrawing = 50; // drawing has faults of its own
constexpr std::size_t kMovesOfTrail = 12;
// A quarter of the moves ignore what is on the screen. kPercentObedient applies to the rest, so on
// a playable stage with a led pupil about 0.75 * 0.70, or 52 percent, of all moves obey.
constexpr std::size_t kPercentSenseless = 25;
constexpr std::size_t kPercentObedient = 70;
constexpr std::size_t kFrontTargets = 8;
constexpr std::size_t kBacksPerWayOut = 8;
constexpr std::size_t kMostStrokes = 6;
constexpr int kTriesForRoom = 6;
constexpr double kEntranceSeconds = 0.4;
constexpr double kLongestHold = 2.5;
constexpr float kCarryReach = 160;
constexpr float kSweepReach = 90;
// leadsOn() matches these as whole words between underscores: "close_btn" and "btn_close" are
// retreats, but "notice" is not, although it begins with "no".
constexpr std::string_view kRetreats[] = {"close", "cancel", "no", "back", "bg"};
constexpr const char* kLandmarks[] = {"resident_list",  "delivery_tent",    "roadside_shop",
                                      "billboard",      "roulette_machine", "mailbox",
                                      "house",          "billboard_event",  "order_truck",
                                      "station_normal", "event_building",   "fishing_boat_normal"};
// In seconds, from five to a little over a day.
constexpr double kJumps[] = {5, 60, 600, 3600, 8 * 3600, 25 * 3600};
// Characters of several bytes, placeholders of format strings, quotes and brackets, a lone blank,
// a negative number, one too large for 32 bits, and a row of wide letters.
constexpr const char* kTexts[] = {
    "Sunny Hill", "햇살 농장",   "🐔🐔🐔",
    "%s%d%n {0}", "'\"\\<b>",    " ",
    "-1",         "99999999999", "WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW"};

// A box or a phone window counts as soon as it is visible, a layer of the toolkit only while it is
// open and takes input.
bool isScreen(const VisibleNode& seen)
{
    auto* screen = dynamic_cast<UILayer*>(seen.node);
    if (screen && className(*screen).ends_with("Gauge")) // it only shows
        return false;
    return isAnyOf<MsgBox, PhoneWindow>(seen.node) || (isAnyOf<UILayerModal, UILayerModaless>(seen.node) &&
                                                       screen->isOpen() && screen->isDispatchable());
}

/// What can be seen of the screen, popup or box in front; nothing while the farm lies open.
std::vector<VisibleNode> frontScreen()
{
    const std::vector<VisibleNode> all = visibleNodes();
    // Searched from the end, so that of several screens the last in the list wins.
    const auto front = std::find_if(all.rbegin(), all.rend(), isScreen);
    if (front == all.rend())
        return {};
    // The list is read as a tree written out in order: what belongs to the screen follows it and
    // is deeper. With the screen at depth 3 and then 4, 5, 4, 3, the run ends before the second 3.
    const auto isOutside = [&](const VisibleNode& seen) { return seen.depth <= front->depth; };
    // base() points one past the node found, so the step back puts the screen itself first.
    // Callers rely on front() being the screen.
    return {front.base() - 1, std::find_if(front.base(), all.end(), isOutside)};
}

std::vector<VisibleNode> inFront(bool (*fits)(const Node*))
{
    std::vector<VisibleNode> found = frontScreen();
    std::erase_if(found, [fits](const VisibleNode& seen) { return !fits(seen.node); });
    return found;
}

// A button or a table row whose name doesn't speak of going back.
bool leadsOn(const Node* node)
{
    const auto isRetreat = [&name = node->name()](std::string_view word) {
        return name == word || name.starts_with(std::string(word) + "_") ||
               name.ends_with("_" + std::string(word));
    };
    return isAnyOf<ImageButton, PbTableItem>(node) && std::ranges::none_of(kRetreats, isRetreat);
}

/// Seeds, tools, feed and recipes.
bool isIcon(const Node* node)
{
    return className(*node).ends_with("Icon");
}

// Null without a farm or while it loads. seekObject() uses the result unchecked, so its moves
// belong only in the table for the farm.
MapLayer* farmMap()
{
    return Stage::g_stage && !Stage::g_stage->isLoading() ? Stage::g_stage->mapLayer() : nullptr;
}

/// The game has gone back to its title, and will want to log in again.
bool hasRestarted()
{
    // The title alone is not enough: there must be no stage, and an access token must still be
    // held.
    return !StageInterface::m_instance && std::ranges::any_of(visibleNodes(), [](const VisibleNode& seen) {
        return isAnyOf<Start>(seen.node);
    }) && !KoravelManager::instance()->getAccessToken().empty();
}

HouseMapLayer* room()
{
    return StageHouse::g_stageHouse && !StageHouse::g_stageHouse->isLoading()
               ? StageHouse::g_stageHouse->mapLayer()
               : nullptr;
}

// Empty unless a house is loaded. The pointers are borrowed from the children of the map, so they
// are gathered anew for each use and not kept.
std::vector<HouseMapObject*> movableThings()
{
    std::vector<HouseMapObject*> things;
    if (const HouseMapLayer* here = room())
        for (const Ref<Node>& child : here->getMap()->children())
            if (auto* thing = dynamic_cast<HouseMapObject*>(child.get());
                thing && thing->isTouchable() && thing->isMovable())
                things.push_back(thing);
    return things;
}

// Looks on the farm first, then in the house; null when nothing is being moved. It also serves as
// the condition that playing::until() waits for.
PlacedObject* carriedObject()
{
    if (const MapLayer* map = farmMap())
        for (MapObject* object : map->getMapObjects())
            if (object->inMovable())
                return object;
    for (HouseMapObject* thing : movableThings())
        if (thing->inMovable())
            return thing;
    return nullptr;
}

// Something must be carried, as the pointer is used unchecked. The cast to a reference holds
// because carriedObject() returns only these two kinds.
Point placeOfCarried()
{
    PlacedObject* carried = carriedObject();
    if (const auto* object = dynamic_cast<MapObject*>(carried))
        return placeOnScreen(*object);
    return placeOnScreen(dynamic_cast<HouseMapObject&>(*carried));
}

} // namespace

// Makes one move, and returns false when there is no point in another.
bool Monkey::move()
{
    // An open text box is served first, in addition to the move that follows.
    if (TextInput::editedBox())
        type();
    const Move& move = choose();
    // Noted before the move is made, so that the trail includes a move that never returns, and so
    // that tell() has an entry to add to.
    m_lastMoves.push_back(std::to_string(++m_moves) + " " + move.name);
    if (m_lastMoves.size() > kMovesOfTrail)
        m_lastMoves.pop_front();
    Log::write("Monkey, move " + m_lastMoves.back());
    (this->*move.make)();

    // Squaring favours short waits: 0.5 becomes a quarter of a second, so half of the waits are
    // shorter than that, and none reaches a full second.
    const float patience = between(0, 1);
    playing::wait(patience * patience);
    if (m_moves % kMovesPerDrawing == 0)
        playing::picture();
    // When the engine is ending, only a phone that can enter the farm again lets the monkey go on.
    // A lost monkey doesn't try.
    return !m_isLost && (!Engine::isEnding() || (m_phone && m_phone->enterFarm()));
}

std::string Monkey::trail() const
{
    std::string text = "\n  The last moves of the monkey with seed " + std::to_string(m_seed) + ":";
    for (const std::string& move : m_lastMoves)
        text += "\n    " + move;
    return text;
}

// The tables are static, so the reference returned stays valid. The order of the questions below
// matters, since the first that fits decides.
const Monkey::Move& Monkey::choose()
{
    // These weights add up to 100 and read as percentages. The other tables have sums of their
    // own: furnish has 4 of 16 in the house, a quarter.
    static constexpr Move kSenseless[] = {
        {"tap", &Monkey::tap, 48},         {"double tap", &Monkey::tapTwice, 8},
        {"hold", &Monkey::hold, 5},        {"drag", &Monkey::drag, 18},
        {"pinch", &Monkey::pinch, 3},      {"back", &Monkey::pressBack, 9},
        {"jump", &Monkey::letTimeJump, 7}, {"away", &Monkey::goAway, 2}};
    static constexpr Move kOnFarm[] = {
        {"tap object", &Monkey::tapObject, 10},      {"tap visitor", &Monkey::tapVisitor, 1},
        {"tap landmark", &Monkey::tapLandmark, 5},   {"tap resident", &Monkey::tapResident, 2},
        {"press on farm", &Monkey::pressOnStage, 4}, {"carry", &Monkey::carryObject, 2},
        {"open shop", &Monkey::openShop, 2}};
    static constexpr Move kElsewhere[] = {{"press on stage", &Monkey::pressOnStage, 2},
                                          {"tap", &Monkey::tap, 1}};
    static constexpr Move kInHouse[] = {{"press on stage", &Monkey::pressOnStage, 2},
                                        {"tap", &Monkey::tap, 2},
                                        {"tap lodger", &Monkey::tapLodger, 2},
                                        {"furnish", &Monkey::furnish, 4},
                                        {"open shop", &Monkey::openShop, 2},
                                        {"move house", &Monkey::openRoomSizes, 1},
                                        {"carry", &Monkey::carryThing, 3}};
    static constexpr Move kObey{"obey", &Monkey::obey, 1};
    static constexpr Move kReturn{"return to the farm", &Monkey::returnToFarm, 1};
    static constexpr Move kCarrying[] = {
        {"set down", &Monkey::setDown, 3}, {"shift", &Monkey::shiftObject, 1}, {"press", &Monkey::agree, 1}};
    static constexpr Move kWithIcons[] = {{"pull", &Monkey::pullIcon, 4}, {"press", &Monkey::agree, 1}};
    static constexpr Move kInScreen[] = {{"press", &Monkey::agree, 9},
                                         {"tap in screen", &Monkey::tapInScreen, 2},
                                         {"scroll", &Monkey::scrollScreen, 2},
                                         {"leave", &Monkey::pressBack, 1}};

    if (below(100) < kPercentSenseless)
        return oneOf(kSenseless);
    // Asked before the stage and the screens, because at the title there is no farm to play on.
    // Without a phone there is no way back, and the case is passed over.
    if (m_phone && hasRestarted())
        return kReturn;
    if (playableStage() && below(100) < kPercentObedient && pupil::isLed())
        return kObey;
    const Nodes screen = frontScreen();
    // Nothing covers the stage. Where no stage can be played either, only senseless moves are
    // left.
    if (screen.empty())
        return farmMap()         ? oneOf(kOnFarm)
               : room()          ? oneOf(kInHouse)
               : playableStage() ? oneOf(kElsewhere)
                                 : oneOf(kSenseless);
    // What is not modaless is handled by its own buttons. Carrying and icons are considered only
    // under a modaless layer.
    if (!isAnyOf<UILayerModaless>(screen.front().node))
        return oneOf(kInScreen);
    if (carriedObject())
        return oneOf(kCarrying);
    return inFront(isIcon).empty() ? oneOf(kInScreen) : oneOf(kWithIcons);
}

// Picks in proportion to the weights; the table must not be empty.
const Monkey::Move& Monkey::oneOf(std::span<const Move> moves)
{
    std::size_t all = 0;
    for (const Move& move : moves)
        all += move.weight;
    auto move = moves.begin();
    // With the weights 3, 1, 1 the roll is 0 to 4: 0 to 2 stay on the first, 3 becomes 0 at the
    // second, and 4 becomes 0 at the third. The roll is below the sum, so the loop ends before the
    // table does.
    for (std::size_t roll = below(all); roll >= move->weight; ++move)
        roll -= move->weight;
    return *move;
}

// Completes the entry that move() has just added. The log line is written earlier and lacks the
// detail.
void Monkey::tell(const std::string& detail)
{
    m_lastMoves.back() += " " + detail;
}

// --- Without sense -----------------------------------------------------------------------------------------

void Monkey::tap()
{
    playing::tap(target());
}

void Monkey::tapTwice()
{
    // Drawn once and kept, since a second call of target() could give another place.
    const Point at = target();
    playing::tap(at);
    playing::tap(at);
}

void Monkey::hold()
{
    playing::press(target());
    playing::wait(between(0.3f, 2));
    if (below(2) == 0)
        playing::move(anywhere(), 0.3);
    playing::release();
}

void Monkey::drag()
{
    const Point from = target();
    const Point to = below(2) == 0 ? target() : anywhere();
    playing::drag(from, to, between(0.1f, 0.8f));
}

void Monkey::pinch()
{
    const Point middle = anywhere();
    // The exponent lies evenly around 0, so the factor runs from about 0.35 to 2.8, and halving is
    // as likely as doubling.
    playing::pinch(middle, std::exp2(between(-1.5f, 1.5f)), 0.3);
}

// A visible button "no" is tapped in seven of eight cases on a playable stage; elsewhere the
// question is left for later moves.
void Monkey::pressBack()
{
    PhoneWindow::pressBack();
    playing::wait(kEntranceSeconds);
    // It seldom takes the way out of the game: a new start forgets what the judge could have found.
    if (const auto stay = findVisible("no"); stay && playableStage() && below(kBacksPerWayOut) != 0)
        playing::tap(stay->area.center());
}

void Monkey::type()
{
    TextInput::type(kTexts[below(std::size(kTexts))]);
    // Without Return the box may stay in use, and then move() types into it again.
    if (below(2) == 0)
        TextInput::press(TextInput::Key::Return);
}

void Monkey::letTimeJump()
{
    playing::letTimeJump(someTime());
}

void Monkey::goAway()
{
    if (m_phone)
        m_phone->stayAway(someTime());
}

// --- On the farm -------------------------------------------------------------------------------------------

/// Each type has the same chance, however many fields or workshops there are.
bool Monkey::seekObject(bool movableOnly)
{
    std::map<std::string, std::vector<std::string>> namesByType;
    std::map<std::string, int> counts;
    // The number counts the objects of one code that pass the filter, so the second is named with
    // "#2" at its end.
    for (MapObject* object : farmMap()->getMapObjects())
        if (const Object* kind = object->object();
            kind && object->isVisible() && (!movableOnly || object->isMovable()))
            namesByType[kind->type].push_back("object:" + kind->code + "#" +
                                              std::to_string(++counts[kind->code]));
    if (namesByType.empty())
        return false;
    // First a type, then one of its names: with forty objects of one type and a single one of
    // another, that single one still comes up half the time.
    const auto& names =
        std::next(namesByType.begin(), static_cast<std::ptrdiff_t>(below(namesByType.size())))->second;
    m_object = names[below(names.size())];
    tell(m_object);
    // True means that findObject() has just found the name, which is why callers may use its
    // result unchecked.
    return lookAt(m_object) && findObject(m_object);
}

void Monkey::tapObject()
{
    if (!seekObject(false))
        return;
    playing::tap(placeOnScreen(*findObject(m_object)));
    playing::wait(kEntranceSeconds);
}

// Taps only what lookAt() can reach and what is then visible. It leaves m_object alone, so a later
// pullIcon() still aims at the object sought before.
void Monkey::tapOnMap(const std::string& name)
{
    tell(name);
    if (const auto seen = lookAt(name) ? findVisible(name) : std::nullopt) {
        playing::tap(seen->area.center());
        playing::wait(kEntranceSeconds);
    }
}

void Monkey::tapVisitor()
{
    tapOnMap("visitor:" + std::to_string(1 + below(3)));
}

void Monkey::tapResident()
{
    const auto& residents = ResidentMgr::instance()->placed();
    // Without residents, or for one without info, the move does nothing.
    if (const ResidentInfo* kind = residents.empty() ? nullptr : residents[below(residents.size())]->info())
        tapOnMap("resident:" + kind->name);
}

void Monkey::tapLodger()
{
    const auto& lodgers = HouseResidentMgr::instance()->getHouseResidents();
    if (const HouseResident* lodger = lodgers.empty() ? nullptr : lodgers[below(lodgers.size())])
        playing::tap(placeOnScreen(*lodger));
}

void Monkey::tapLandmark()
{
    tapOnMap(std::string("object:") + kLandmarks[below(std::size(kLandmarks))]);
}

/// The buttons at the edges of the screen, and the balloons and signs on the map.
void Monkey::pressOnStage()
{
    Nodes buttons = visibleNodes();
    std::erase_if(buttons, [](const VisibleNode& seen) { return !isAnyOf<ImageButton>(seen.node); });
    if (!buttons.empty())
        pressOneOf(buttons, "the stage");
}

void Monkey::carryObject()
{
    // Only movable objects are sought, as others could not be picked up.
    if (!seekObject(true))
        return;
    const Point from = placeOnScreen(*findObject(m_object));
    playing::press(from);
    // The finger stays down until the object is lifted, or for 2.5 seconds at most. The drag and
    // the release follow in either case, so no finger is left on the screen.
    playing::until(carriedObject, kLongestHold);
    playing::move(near(from, kCarryReach), 0.3);
    playing::release();
}

void Monkey::shiftObject()
{
    const Point from = placeOfCarried();
    playing::drag(from, near(from, kCarryReach), 0.3);
}

/// On a crowded farm it takes some tries to find room.
void Monkey::setDown()
{
    // Asks anew after each shift whether anything is still carried, because shiftObject() needs
    // it. After six tries the button is pressed even if the place is still invalid.
    for (int tries = kTriesForRoom; tries > 0 && carriedObject() && carriedObject()->isInvalidPos(); --tries)
        shiftObject();
    if (const auto button = findVisible("ok_btn"))
        playing::tap(button->area.center());
}

void Monkey::openShop()
{
    if (const auto button = findVisible("shop_btn"))
        playing::tap(button->area.center());
    playing::wait(kEntranceSeconds);
}

void Monkey::openRoomSizes()
{
    if (const auto button = findVisible("expand_btn"))
        playing::tap(button->area.center());
    playing::wait(kEntranceSeconds);
}

// --- In the house ------------------------------------------------------------------------------------------

/// Takes anything that can be set down, from the store or for money, as the shop would hand it out.
void Monkey::furnish()
{
    const auto& kinds = HouseMgr::instance()->m_objects;
    // The room that a gacha shows has no shop.
    if (kinds.empty() || !StageHouse::isOwnHouse() ||
        StageHouse::g_stageHouse->shown<HouseGachaThemePreview>())
        return pressOnStage();
    const HouseObject& kind =
        std::next(kinds.begin(), static_cast<std::ptrdiff_t>(below(kinds.size())))->second;
    // Told before the checks, so the trail names the kind even if it is not offered.
    tell(kind.code);
    const auto& counts = HouseInventoryMgr::instance()->getObjectCounts();
    const auto owned = counts.find(kind.id);
    const bool isStored = owned != counts.end() && owned->second.mappable > 0;
    // Only the first unlock counts: a kind that opens at level 12 is not for sale at level 10, but
    // is still offered if one is in store. A visible kind without unlocks is for sale at any
    // level.
    const bool isForSale =
        kind.visible && // some come only from lodgers
        (kind.unlocks.empty() || kind.unlocks.front().level <= InventoryMgr::instance()->getLevel());
    if (!kind.isFloorOrWall() && (isForSale || isStored))
        offerThing(kind.code, anywhere());
}

void Monkey::carryThing()
{
    const std::vector<HouseMapObject*> things = movableThings();
    // A room without movable things gets some first.
    if (things.empty())
        return furnish();
    const Point from = placeOnScreen(*things[below(things.size())]);
    playing::press(from);
    playing::until(carriedObject, kLongestHold);
    playing::move(near(from, kCarryReach), 0.3);
    playing::release();
}

void Monkey::obey()
{
    pupil::move();
    playing::wait(kEntranceSeconds);
}

void Monkey::returnToFarm()
{
    // choose() offers this move only with a phone. A failure makes move() return false.
    m_isLost = !m_phone->returnToFarm();
}

// --- In the screen that is in front ------------------------------------------------------------------------

void Monkey::agree()
{
    // Buttons that lead on are preferred. If there are none, a tap or the back key, with equal
    // chance, keeps the monkey from being stuck in a screen that can only be closed.
    const Nodes buttons = inFront(leadsOn);
    if (buttons.empty())
        return below(2) == 0 ? tap() : pressBack();
    pressOneOf(buttons, className(*frontScreen().front().node));
}

// Draws two buttons and takes the one pressed less often; a tie keeps the first. Of two buttons,
// the neglected one wins in three of four cases, unless both draws hit the other. The list must
// not be empty.
void Monkey::pressOneOf(const Nodes& buttons, const std::string& screen)
{
    // The screen is part of the key, so a "close" in one screen is counted apart from a "close" in
    // another. Buttons of the same name in one screen share a count.
    const auto nameOf = [&](const VisibleNode* button) { return button->node->name() + " in " + screen; };
    const VisibleNode* button = &buttons[below(buttons.size())];
    if (const VisibleNode* other = &buttons[below(buttons.size())];
        m_memory[nameOf(other)] < m_memory[nameOf(button)])
        button = other;
    ++m_memory[nameOf(button)];
    tell(nameOf(button));
    playing::tap(button->area.center());
    playing::wait(kEntranceSeconds);
}

// Aims at any visible part, not only at buttons. There must be a screen in front.
void Monkey::tapInScreen()
{
    const Nodes screen = frontScreen();
    tell(className(*screen.front().node));
    playing::tap(within(screen[below(screen.size())]));
}

void Monkey::scrollScreen()
{
    const Nodes lists = inFront(isAnyOf<ScrollView>);
    if (lists.empty())
        return agree();
    const VisibleNode& list = lists[below(lists.size())];
    const Point from = within(list);
    const Point to = within(list);
    // One to six quick strokes along the same line, so that they add up in one direction.
    for (std::size_t strokes = 1 + below(kMostStrokes); strokes > 0; --strokes)
        playing::drag(from, to, 0.1);
    playing::wait(kEntranceSeconds);
}

/// Over the object whose popup it is, and on across its neighbours.
void Monkey::pullIcon()
{
    const Nodes icons = inFront(isIcon);
    tell(className(*frontScreen().front().node) + " to " + m_object);
    playing::press(icons[below(icons.size())].area.center());
    // The object was sought in an earlier move and may be gone by now, or none was sought yet;
    // then the icon goes anywhere.
    const MapObject* object = findObject(m_object);
    Point to = object ? placeOnScreen(*object) : anywhere();
    playing::move(to, 0.3);
    // None to two more sweeps, each starting where the last one ended, all with the same finger
    // still down.
    for (std::size_t sweeps = below(3); sweeps > 0; --sweeps)
        playing::move(to = near(to, kSweepReach), 0.2);
    playing::release();
}

// --- Chance ------------------------------------------------------------------------------------------------

float Monkey::between(float least, float most)
{
    constexpr std::size_t kSteps = 1000;
    // A thousand even steps: 500 gives the middle, and the upper bound itself is never reached.
    return std::lerp(least, most, static_cast<float>(below(kSteps)) / kSteps);
}

Point Monkey::anywhere()
{
    return {between(0, View::designSize().width), between(0, View::designSize().height)};
}

Point Monkey::near(Point place, float reach)
{
    // Half as far up and down as sideways: a reach of 160 gives up to 160 across and 80 in height.
    // The result is not kept within the screen.
    return place + Point{between(-reach, reach), between(-reach, reach) / 2};
}

Point Monkey::within(const VisibleNode& seen)
{
    return seen.area.origin + Point{between(0, seen.area.size.width), between(0, seen.area.size.height)};
}

Point Monkey::target()
{
    std::vector<Point> places;
    for (const VisibleNode& seen : visibleNodes())
        if (isAnyOf<ImageButton, EditBox, ScrollView, LayerTouch>(seen.node))
            places.push_back(seen.area.center());
    // One time in six any place will do, so that spots without a button are tried too.
    if (places.empty() || below(6) == 0)
        return anywhere();
    // What is in front has the best chance not to be covered.
    const std::size_t among = below(2) == 0 ? std::min(places.size(), kFrontTargets) : places.size();
    // Counted from the end, where the nodes in front are: with 20 places and 8 to choose among,
    // the index is 12 to 19.
    return places[places.size() - 1 - below(among)];
}

double Monkey::someTime()
{
    return kJumps[below(std::size(kJumps))];
}

} // namespace host
