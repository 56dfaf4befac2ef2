// The stage: things that fly and sink.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Modes/Flight.h"
#include "Toolkit/InfoMsg.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/readUI.h"

#include <algorithm>

namespace {

constexpr int kSeedIconTag = 0;
constexpr int kFullScreenEffectTag = 16;
constexpr float kSparkleSeconds = 2.2f;

// Plays the sparkle at a point of the map. Without a map or without the effect's file nothing is
// shown.
void showGetItemEffectSub(MapLayer* map, Point onMap)
{
    const auto sparkle = map ? Stage::getAnimationLayerFromUIFile("effect_get_item") : nullptr;
    if (!sparkle)
        return;
    sparkle->setPosition(onMap);
    // A child of the map itself and not of the stage, so onMap is in map coordinates and the
    // sparkle moves along when the map is scrolled.
    map->getMap()->addChild(sparkle, kHighestZ);
    Player::of(sparkle)->run("idle");
    // Taken away by the clock after 2.2 seconds, whether or not the "idle" animation has an end.
    sparkle->run(sequence({delay(kSparkleSeconds), removeSelf()}));
}

/// The harvest of a field has a sound of its own.
bool isCrop(const Item& item)
{
    // A crop is known by what makes it: its makeObjectId is the id of the object "field". If the
    // data has no such object, nothing counts as a crop.
    const Object* field = DataMgr::instance()->getObject("field");
    return field && field->id == item.makeObjectId;
}

void playOnce(Layer* effect, const std::string& sequence)
{
    // removeAtEnd waits for the end of an animation. If the sequence can't be started there is no
    // end to wait for, so the effect is removed at once.
    if (Player::of(effect)->run(sequence))
        Player::of(effect)->removeAtEnd(effect);
    else
        effect->removeFromParent();
}

} // namespace

// --- Into objects ------------------------------------------------------------------------------------------

void Stage::showInput(MapObject* object, Item* item, int count, float wait)
{
    showInput(object->getInputPos(), item, count, wait);
}

void Stage::showFieldInput(MapObject* field, Item* seed, float wait)
{
    const auto layer = seed ? getAnimationLayerFromUIFile("farm_seed") : nullptr;
    auto* icon = layer ? dynamic_cast<Picture*>(layer->childByTag(kSeedIconTag)) : nullptr;
    if (!icon || !expectMap())
        return;
    icon->setTag(kNoTag); // on the stage, its tag would pass for the quit question's
    // Only the icon is moved onto the stage and sinks there. The layer it was loaded with is never
    // added.
    icon->moveInto(this, stageZ::kScreen);
    sink(icon, seed->iconFile(), m_mapLayer->getObjectUiPosOnLayer(field), wait, removeSelf());
}

// --- Out of them -------------------------------------------------------------------------------------------

void Stage::showOutput(MapObject* object, Item* item, float wait, bool gathered)
{
    if (!item)
        return;
    // Amount and experience come from the item's own data, makeCount and makeExp. The longer
    // overload is for callers with other numbers.
    showOutput(object->getOutputPos(), item, item->makeCount, item->makeExp, wait, gathered);
    if (gathered)
        showGetItemEffect(object->position(), wait);
}

void Stage::showOutput(Point at, Item* item, int count, int exp, float wait, bool gathered)
{
    if (!item)
        return;
    if (exp > 0)
        showExpEffect(at, exp, wait);

    const Reward output{.type = "ITEM", .id = item->id, .value = count};
    Flight way = InventoryGauge::wayOf(this, output, gathered);
    // Clears the sound the flight would play, so that a crop does not get the common one as well.
    if (isCrop(*item))
        way.sound = nullptr;
    way.bring(this, output, at, wait);
}

void Stage::showGetItemEffect(Point onMap, float wait)
{
    // Point and delay are copied, but the map is looked up only when the delay is over. If it has
    // gone by then, showGetItemEffectSub does nothing.
    run(sequence({delay(wait), call([=, this] { showGetItemEffectSub(expectMap(), onMap); })}));
}

void Stage::showInventoryGauge(const Item& item, int from, int to, float wait, bool gathered)
{
    InventoryGauge::countOn(this, item, from, to, wait, gathered);
}

void Stage::showKeepEffect(MapObject* object, float wait)
{
    // The shop button lights up as the flight's last action, when the icon has reached it.
    if (expectMap() && object->object())
        flyToShop(m_mapLayer->getObjectPosOnLayer(object), *object->object(), wait,
                  call([this] { m_shopBtn->highlight(); }));
}

void Stage::flyToShop(Point from, const Object& kind, float wait, Action atLast)
{
    const auto kept = getAnimationLayerFromUIFile("deco_keep_icon");
    if (!kept)
        return;
    // Goes through the direct children only: each label becomes "+1", each picture the object's
    // icon. A kind with the code "bench" would show "bench_icon.png".
    for (const Ref<Node>& child : kept->children()) {
        if (auto* label = dynamic_cast<Label*>(child.get()))
            label->setString("+1");
        else if (auto* icon = dynamic_cast<Picture*>(child.get()))
            icon->swapPicture(kind.code + "_icon.png");
    }
    // The button's position is relative to its menu. It goes through world coordinates into the
    // stage's own, because the flight is carried by the stage.
    const Point shopButton = toLocal(m_shopBtnMenu->toWorld(m_shopBtn->position()));
    Flight{.from = from, .to = shopButton, .wait = wait, .atLast = std::move(atLast)}.carry(this, kept);
    SoundMgr::instance()->playEff(kOutputSound);
}

// --- Over the whole screen ---------------------------------------------------------------------------------

void Stage::showSignDecoEffect()
{
    celebrate("sign_deco_effect_full");
}

void Stage::celebrate(const std::string& file)
{
    const auto effect = readUI<Layer>(file);
    if (!effect)
        return logError("Failed to load " + file);
    addChild(effect);
    playOnce(effect, "default");
}

void Stage::showFullScreenEffect(const std::string& file, const std::string& sequence, Point at)
{
    const auto effect = readUI<Layer>(file);
    if (!effect)
        return logError("Stage full screen effect load failed.");
    // Set before the sequence starts, so the first frame is already in the right place.
    effect->setPosition(at);
    addChild(effect, 0, kFullScreenEffectTag);
    playOnce(effect, sequence);
}
