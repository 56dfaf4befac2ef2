/*
 * Keeps the kinds as a tree of next wider kinds and answers whether one belongs to another by
 * climbing it.
 */
#include "MapObjects/MapObjectKind.h"

namespace {

/// The next wider kind; the kind itself where there is none.
MapObjectKind familyOf(MapObjectKind kind)
{
    using enum MapObjectKind;
    switch (kind) {
    case Mine:
    case Fisher:
    case FisherHouse:
    case TsuriEntrance:
    case TrainStation:
    case WorkerBuilding:
        return Building;
    case Apiary:
    case EventBuilding:
        return WorkerBuilding;
    case Fence:
        return Decoration;
    case FenceBuiltin:
        return Fence;
    case Rock:
    case Puddle:
    case MapExpand:
    case Tree:
        return Obstacle;
    case PreExistingTree:
    case FruitTree:
        return Tree;
    default:
        return kind;
    }
}

} // namespace

bool isKindOf(MapObjectKind kind, MapObjectKind family)
{
    // FenceBuiltin asked for Decoration climbs to Fence, then to Decoration, and matches. A kind
    // that is its own family ends the climb.
    const MapObjectKind wider = familyOf(kind);
    return kind == family || (wider != kind && isKindOf(wider, family));
}
