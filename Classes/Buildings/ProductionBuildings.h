// The buildings that differ only in their look and in what the master data lets them make.
#pragma once

#include "Buildings/Building.h"

// clang-format off
class Bakery : public Building {};
// An empty body still makes a type of its own with an implicit default constructor, so each class
// here can be built only as long as Building can be constructed without arguments. None overrides
// anything: touches, queue and gathering run through Building unchanged, and a function made pure
// there would turn all of them abstract at once.
class CakeBakery : public Building {};
class ChineseFood : public Building {};
class CoffeeShop : public Building {};
class CrepeShop : public Building {};
class Dairy : public Building {};
class DonburiShop : public Building {};
class FastFood : public Building {};
class FeedMill : public Building {};
class FermentationShop : public Building {};
class FlowerShop : public Building {};
class FoodBooth : public Building {};
class FoodCart : public Building {};
class Furnace : public Building {};
class IcecreamShop : public Building {};
class ItalianRestaurant : public Building {};
class Jeweler : public Building {};
class JuiceMachine : public Building {};
class Loom : public Building {};
class SauceMaker : public Building {};
class SewingMachine : public Building {};
class SnackBar : public Building {};
class SugarPot : public Building {};
class SushiShop : public Building {};
class TeaShop : public Building {};
class Teppanyaki : public Building {};
class WagashiShop : public Building {};
// clang-format on
