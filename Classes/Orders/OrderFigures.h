// The figures of what a board order pays, as its card and the board's panel show them while events run.
#pragma once

#include "Engine.h"

#include <string>

class Order;
struct Reward;

/// The first of its goods that earns a bonus now, or −1.
int bonusItemOf(const Order& order);
/// The end of the names of the board's sequences for it: "_marble", "_ribbon", "_theme_gacha" or none.
std::string lookOf(const Order& order);

struct OrderFigures
{
    /// Experience, coins, marbles and ribbons.
    void show(const Order& order) const;
    /// False for a reward that is none of an event's.
    bool showEventReward(const Reward& reward, const std::string& amount) const;

    Label* exp;
    Label* coin;
    Label* marble;
    Label* ribbon;
    Label* eventAmount;
    Picture* eventIcon;
};
