#!/usr/bin/env python3
"""How fast does a player get on? Plays the sample data as somebody does who comes six times a day for ten minutes: to
farm and house and, once he has a boat, on one visit a day to the fishing grounds. Prints where he stands each day, and
when what he looks forward to comes.

    pace.py [--days N] [--seeds N] [--coming 6x10] [--check]

With --check he plays for half a year. Whatever then comes on another day than it should is marked, and the command
fails."""
import argparse
import sys
from concurrent.futures import ProcessPoolExecutor
from statistics import median

from players import angler, farmer, householder
from players.tables import DAY, HOUR, MINUTE, Tables, read

# Level, what it opens, and the day on which it should, give or take one in twenty.
GOALS = [(8, "the first draw", 1), (14, "the house", 3), (17, "the train", 5), (22, "land", 9), (30, "the sea", 18),
         (40, "the fermentation shop", 34), (50, "the last level", 57)]
SEVENTH_LODGER = range(30, 61)  # whom the last achievement of lodgers needs
DAYS, WEEK, HALF_A_YEAR = 60, 7, 182
WAKES, SLEEPS = 8 * HOUR, 23 * HOUR
LEAST_WITH_FINDS = 0.85  # of the share of the other orders
MOST_SAVED = 700_000  # the dearest house costs 600,000
COLUMNS = ["level", "coins", "orders", "fishing", "fish", "lodgers", "draws", "furniture"]


class Player:
    """One who comes so often, for so many minutes, and notes each evening where he stands."""

    def __init__(self, seed, days, visits, minutes):
        self.seed, self.diary = seed, []
        self.farm, self.house, self.sea = farmer.Farmer(Tables(), seed), householder.Householder(seed), None
        for day in range(days):
            for visit in range(visits):
                self.farm.now = day * DAY + WAKES + visit * (SLEEPS - WAKES) // max(visits - 1, 1)
                self.come(minutes, visit == visits // 2)
            self.diary.append(self.where_he_stands())

    def come(self, minutes, goes_fishing):
        if self.farm.level >= householder.LEVEL:
            self.house.come(self.farm.now, self.farm.level)
            self.farm.now += MINUTE
            minutes -= 1
        if self.farm.things[farmer.BOAT] and goes_fishing:
            self.sea = self.sea or angler.Angler(self.seed)
            self.sea.come(minutes)
        else:
            self.farm.come(minutes)

    def where_he_stands(self):
        farm, house, sea = self.farm, self.house, self.sea
        return {"level": farm.level, "coins": farm.coins, "orders": farm.deeds["ORDER_DELIVER_COUNT", ""],
                "fishing": sea.level if sea else 0, "fish": len(sea.book) if sea else 0,
                "lodgers": len(house.lodgers), "draws": house.deeds["HOUSE_GACHA_COUNT", ""],
                "furniture": house.deeds["HOUSE_GET_DECO_SHOP", ""],
                "news": {"farm": farm.progress(), "house": house.progress(), "sea": sea.progress() if sea else 0},
                "deeds": farm.deeds + house.deeds}


def day_of(players, is_reached):
    """On which half of them have; the day after the last, if they have not."""
    return median(next((day for day, entry in enumerate(player.diary, 1) if is_reached(entry)), len(player.diary) + 1)
                  for player in players)


# --- What should be so: a line for each, and whether it is ------------------------------------------------------------

def arrivals(players):
    for level, what, planned in GOALS:
        day = day_of(players, lambda entry: entry["level"] >= level)
        yield f"{what}, level {level}: day {day:.0f}, planned {planned}", abs(day - planned) <= max(1, planned / 20)
    day = day_of(players, lambda entry: entry["lodgers"] >= 7)
    yield f"the seventh lodger: day {day:.0f}", day in SEVENTH_LODGER


def rests(players):
    """How long nothing is new, from the day on which a part of the game has opened."""
    def longest(player, part):
        rest = most = 0
        news = [entry["news"][part] for entry in player.diary[:DAYS]]
        for before, after in zip(news, news[1:]):
            rest = rest + 1 if before and after == before else 0
            most = max(most, rest)
        return most

    for part in ("farm", "house", "sea"):
        days = median(longest(player, part) for player in players)
        yield f"{part}: nothing new for {days:.0f} days at most", days < WEEK


def orders(players):
    def share(farm, wants):  # in his first days nobody asks for finds
        return farm.filled[wants] / farm.asked[wants] if farm.asked[wants] else 1

    finds, others = (median(share(player.farm, wants) for player in players) for wants in (True, False))
    yield (f"orders filled: {finds:.0%} of those with ore or fish, {others:.0%} of the others",
           finds >= LEAST_WITH_FINDS * others)


def savings(players):
    """Coins do not pile up for want of something to buy."""
    most = median(max(entry["coins"] for entry in player.diary) for player in players)
    yield f"the most coins that he ever has: {most:.0f}", most < MOST_SAVED


def last_steps(players):
    """Of the farm's achievements, but for those that these players do nothing for."""
    for goal in read("base/achieve_list"):
        deed = next((deed for deed in ((goal["type"], goal["condition"]), (goal["type"], ""))
                     if deed in players[0].diary[-1]["deeds"]), None)
        if deed:
            day = day_of(players, lambda entry: entry["deeds"][deed] >= goal["goal3"])
            yield f"achievement {goal['achieveId']}, {' '.join(deed)}: day {day:.0f}", day <= HALF_A_YEAR


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument("--days", type=int, default=DAYS)
    arguments.add_argument("--seeds", type=int, default=3)
    arguments.add_argument("--coming", default="6x10", help="so many times a day for so many minutes")
    arguments.add_argument("--check", action="store_true")
    options = arguments.parse_args()
    days = HALF_A_YEAR if options.check else options.days
    habits = [days, *map(int, options.coming.split("x"))]
    with ProcessPoolExecutor(4) as pool:
        players = [*pool.map(Player, range(options.seeds), *([habit] * options.seeds for habit in habits))]

    print("day", *(f"{column:>9}" for column in COLUMNS))
    for day in range(min(days, options.days)):
        figures = (median(player.diary[day][column] for player in players) for column in COLUMNS)
        print(f"{day + 1:3}", *(f"{figure:9.0f}" for figure in figures))

    is_fine = True
    for rule in (arrivals, rests, orders, savings, *([last_steps] if options.check else [])):
        for line, is_so in rule(players):
            print(line if is_so else f"!! {line}")
            is_fine &= is_so
    sys.exit(options.check and not is_fine)


if __name__ == "__main__":
    main()
