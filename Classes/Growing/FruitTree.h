// A planted tree that bears fruit again and again, until it withers.
#pragma once

#include "Growing/Tree.h"
#include "engine/Log.h"

class FruitTree : public Tree
{
public:
    Kind kind() const override { return Kind::FruitTree; }
    /// It has asked the friends for help, and none has come yet.
    bool isWaitingForHelp() const { return PENDING("fruit trees: FruitTree::isWaitingForHelp"), false; }
    /// It has asked for help, and no helper has been thanked yet: it is locked before it is removed.
    bool isOpenToFriends() const { return PENDING("fruit trees: FruitTree::isOpenToFriends"), false; }
    /// The server no longer has it.
    void deleteObjectForced() { PENDING("fruit trees: FruitTree::deleteObjectForced"); }
    /// The tag that asks the friends for help is dragged over the map; true when this tree takes it.
    bool onDragHelpRequest(Touch*) { return PENDING("fruit trees: FruitTree::onDragHelpRequest"), false; }
    void fixState() { PENDING("fruit trees: FruitTree::fixState"); }
    // PENDING fruit trees: FruitTree grows, is harvested, moved and revived
};

// clang-format off
class AppleTree : public FruitTree {};
class GrapeBush : public FruitTree {};
class CoffeeTree : public FruitTree {};
class CacaoTree : public FruitTree {};
// clang-format on
