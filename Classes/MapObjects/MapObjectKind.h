// What a map object is. Ask `object->is(MapObjectKind::Pasture)` where only the answer is needed: that
// includes no class of another feature.
#pragma once

enum class MapObjectKind
{
    Field,
    Pasture,
    Silo,
    Barn,
    House,

    Building, ///< these are buildings too:
    Mine,
    Fisher,
    FisherHouse,
    TsuriEntrance,
    TrainStation,
    WorkerBuilding, ///< and these worker buildings:
    Apiary,
    EventBuilding,

    Decoration, ///< fences are decorations too
    Fence,
    FenceBuiltin,
    MapDeco,

    Obstacle, ///< these are obstacles too:
    Rock,
    Puddle,
    MapExpand,
    Tree, ///< and these trees:
    PreExistingTree,
    FruitTree,

    Billboard,
    BillboardEvent,
    DeliveryTent,
    Mailbox,
    MassOrderBonus,
    MysteryBox,
    MysteryObject,
    MysteryPayObject,
    OrderTruck,
    PuzzleEventObject,
    ResidentList,
    RoadsideShop,
    Roulette
};

/// Whether the first is the second, or a special form of it: a mine is a building.
bool isKindOf(MapObjectKind kind, MapObjectKind family);
