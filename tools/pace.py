#!/usr/bin/env python3
"""How fast does a player rise? Plays the sample data as somebody does who comes six times a day for ten
minutes, and prints the day on which he reaches each level.

    pace.py [--seeds N] [--coming 6x10] [--check]

He harvests and sows, feeds his animals, keeps the workshops busy, fills what the board, the visitors and the
train ask for, and buys whatever is new. The rules are those of server/: Orders.cpp, OrderBoard.cpp,
Visitors.cpp and Train.cpp. With --check, the goals below must come on their days, give or take one."""
import argparse
import json
import pathlib
import random
import re
import statistics
import sys
from collections import Counter, defaultdict

SAMPLE = pathlib.Path(__file__).parents[1] / "Resources/sample"
# Level, what it opens, and the day on which it should.
GOALS = [(8, "the first draw", 1), (14, "the house", 3), (17, "the train", 5), (22, "land", 9), (30, "the sea", 19)]

DAY, HOUR, MINUTE = 86400, 3600, 60
STEP = 20  # seconds for what one pair of hands does at a time
WAKES, SLEEPS = 8 * HOUR, 23 * HOUR
COINS_PER_EXP = int(re.search(r"kCoinsPerExp = (\d+)",
                              (SAMPLE / "../../server/Orders.cpp").resolve().read_text())[1])
FIELD, STATION, COIN = 500001, 500049, 2
LISTINGS, STAND_LEVEL = 4, 7
SEEDS, STORE = 4, 10  # of each, that he likes to have


def read(name):
    text = (SAMPLE / f"{name}.json").read_text()
    return json.loads(re.sub(r'("(?:[^"\\]|\\.)*")|//[^\n]*', lambda m: m[1] or "", text))


class Tables:
    def __init__(self):
        self.items = {row["item_id"]: row for row in read("base/item")}
        self.kinds = {row["object_id"]: row for row in read("base/object")}
        self.needs = [row["exp"] for row in read("base/exp")]
        self.recipes = defaultdict(dict)
        for row in read("base/item_ingredient"):
            self.recipes[row["item_id"]][row["ing_item_id"]] = row["ing_item_count"]
        self.made_by = defaultdict(list)
        for item in self.items.values():
            self.made_by[item.get("make_object_id")].append(item["item_id"])
        self.item_level, self.may_own, self.board = {}, defaultdict(list), []
        for row in read("base/unlock_user_level"):
            if row["type"] == "ITEM":
                self.item_level[row["target_id"]] = row["user_level"]
            elif row["type"] == "OBJECT":
                self.may_own[row["target_id"]].append((row["user_level"], row["count"]))
            elif row["type"] == "ORDER_COUNT":
                self.board.append((row["user_level"], row["count"]))
        self.prices = defaultdict(list)
        for row in read("base/object_price_make"):
            if row["type"] == "CURRENCY" and row["type_id"] == COIN:
                self.prices[row["object_id"]].append(row)
        self.gifts = defaultdict(list)
        for row in read("base/reward_user_level"):
            if row["type"] == "ITEM":
                self.gifts[row["user_level"]].append((row["id"], row["value"]))

    def worth(self, item):
        return self.items[item]["market_price_default"]

    def price(self, kind, owned):
        for row in self.prices[kind]:
            if row.get("object_count_min", 1) <= owned + 1 <= row.get("object_count_max", 10**6):
                return row["value"] + row.get("increase", 0) * owned
        return None


class Farm:
    """A thing that makes something is a list of (done at, item) for what is in its queue."""

    def __init__(self, tables, seed):
        self.tables, self.chance = tables, random.Random(seed)
        self.now, self.level, self.exp, self.coins = WAKES, 1, 0, 1000
        self.stock = Counter({100001: 1, 100002: 3, 100026: 3})
        self.things = defaultdict(list, {FIELD: [[(0, 100001)] for _ in range(6)], 500002: [[]]})
        self.sites = []  # when each is ready, and what it becomes
        self.orders, self.visitors, self.train = [], [], None
        self.reached = {1: 0}

    # --- What he has -------------------------------------------------------------------------------------

    def gain(self, exp, coins=0):
        self.exp += exp
        self.coins += coins
        while self.exp >= self.tables.needs[self.level - 1]:
            self.exp -= self.tables.needs[self.level - 1]
            self.level += 1
            self.reached[self.level] = self.now
            for item, count in self.tables.gifts[self.level]:
                self.stock[item] += count

    def is_open(self, item):
        return self.tables.item_level.get(item, 1) <= self.level

    def can_make(self, item, seen=()):
        row = self.tables.items[item]
        return item in seen or (self.is_open(item) and bool(self.things[row.get("make_object_id")]) and
                                all(self.can_make(part, (*seen, item)) for part in self.tables.recipes[item]))

    def orderable(self):
        return [item for item, row in self.tables.items.items()
                if row.get("type") in ("CROP", "FRUIT", "FOOD", "ORE", "METAL", "JEWEL") and
                not row["item_code"].endswith("_feed") and row.get("make_time") and self.can_make(item)]

    # --- Buying ------------------------------------------------------------------------------------------

    def shop(self):
        """The cheapest first; nothing else while he saves for it."""
        wishes = []
        for kind, steps in self.tables.may_own.items():
            row = self.tables.kinds[kind]
            if row["object_type"] not in ("FIELD", "PEN", "ANIMAL", "BUILDING", "TREE"):
                continue
            owned = len(self.things[kind]) + sum(made == kind for _, made in self.sites)
            price = self.tables.price(kind, owned)
            pen = row.get("parent_object_id", 0)
            fits = not pen or owned < 5 * len(self.things[pen])
            if price is not None and fits and owned < sum(count for level, count in steps if level <= self.level):
                wishes.append((price, kind))
        if self.level >= 17 and not self.things[STATION] and STATION not in (kind for _, kind in self.sites):
            wishes.append((self.tables.price(STATION, 0), STATION))
        for price, kind in sorted(wishes):
            if price > self.coins:
                return
            self.coins -= price
            seconds = self.tables.kinds[kind].get("build_time")
            if seconds is None:
                self.things[kind].append([])
            else:
                self.sites.append((self.now + seconds, kind))

    def open_buildings(self):
        ready = [kind for done, kind in self.sites if done <= self.now]
        self.sites = [site for site in self.sites if site[0] > self.now]
        for kind in ready:
            self.things[kind].append([])
            self.gain(self.tables.kinds[kind].get("open_exp", 0))

    # --- Making ------------------------------------------------------------------------------------------

    def gather(self):
        for queues in list(self.things.values()):
            for queue in queues:
                while queue and queue[0][0] <= self.now:
                    row = self.tables.items[queue.pop(0)[1]]
                    self.stock[row["item_id"]] += row.get("make_count", 1)
                    self.gain(row.get("make_exp", 0))

    def wanted(self):
        """What orders lack, and what that is made of; then a little of everything."""
        lack = Counter()

        def want(item, count):
            missing = count - max(0, self.stock[item] - lack[item])
            lack[item] += count
            if missing > 0 and item not in self.tables.recipes[item]:
                rounds = -(-missing // self.tables.items[item].get("make_count", 1))
                for part, each in self.tables.recipes[item].items():
                    want(part, each * rounds)

        boxes = self.train[1] if self.train and self.train[0] <= self.now else []
        for goods, *_ in [*self.orders, *self.visitors, *boxes]:
            for item, count in goods.items():
                want(item, count)
        return lack

    def use(self, until):
        lack = self.wanted()
        for kind, queues in list(self.things.items()):
            row = self.tables.kinds[kind]
            places = row.get("slot_min", 3) if row["object_type"] == "BUILDING" else 1
            items = [item for item in self.tables.made_by[kind] if self.is_open(item)]
            for queue in queues:
                while len(queue) < places and (item := self.choose(items, lack, until)):
                    for part, count in self.tables.recipes[item].items():
                        self.stock[part] -= count
                    lack[item] -= self.tables.items[item].get("make_count", 1)
                    start = max(self.now, queue[-1][0] if queue else 0)
                    queue.append((start + self.tables.items[item]["make_time"], item))

    def spare(self, item, sown=False):
        """He keeps some of each crop to sow."""
        return self.stock[item] - (SEEDS if self.tables.items[item]["type"] == "CROP" and not sown else 0)

    def choose(self, items, lack, until):
        """What is lacking most, for what it is worth. While he is here, a field bears what he sees ripen."""
        possible = [item for item in items
                    if all(self.spare(part, part == item) >= count
                           for part, count in self.tables.recipes[item].items())]
        if possible and self.tables.items[possible[0]]["type"] == "CROP":
            left = until - self.now - 2 * MINUTE  # the last thing that he sows is for his absence
            possible = [item for item in possible if self.tables.items[item]["make_time"] <= left] or possible

        def urgency(item):
            return (lack[item] + STORE - self.stock[item]) * self.tables.worth(item)

        best = max(possible, key=urgency, default=None)
        return best if best and (urgency(best) > 0 or self.tables.items[best]["type"] == "CROP") else None

    # --- Selling -----------------------------------------------------------------------------------------

    def goods(self, kinds, worth_each, most=10):
        items, goods = self.orderable(), {}
        while len(goods) < kinds and items:
            item = items.pop(self.chance.randrange(len(items)))
            full = min(max(worth_each // self.tables.worth(item), 1), most)
            goods[item] = full - self.chance.randrange((full + 1) // 2)
        return goods

    def reward(self, goods, coins, exp):
        worth = sum(self.tables.worth(item) * count for item, count in goods.items())
        return max(1, worth * exp // (100 * COINS_PER_EXP)), worth * coins // 100

    def receive(self):
        worth_each = 20 + 6 * self.level
        slots = sum(count for level, count in self.tables.board if level <= self.level)
        while len(self.orders) < slots:
            goods = self.goods(1 + self.chance.randrange(min(2 + self.level // 8, 6)), worth_each)
            for_coins = self.chance.randrange(61)
            self.orders.append((goods, self.reward(goods, 130 + for_coins, 210 - 2 * for_coins), self.now + 10))
        if not self.visitors and self.level >= 4:
            for index in range(3):
                goods = self.goods(1, worth_each)
                self.visitors.append((goods, self.reward(goods, 110 + self.chance.randrange(41), 100),
                                      self.now + 120 + 20 * index))
        if self.things[STATION] and (not self.train or self.now > self.train[0] + 16 * HOUR):
            rows = min(2 + (self.level - 17) // 8, 4)
            boxes = []
            for item, count in self.goods(3, 8 * self.level, 15).items():
                boxes += [({item: count}, self.reward({item: count}, 120, 100), 0)] * rows
            self.train = (self.now + (3 * HOUR if self.train else 0), boxes)

    def fill(self, requests):
        """One, if he has what it asks for."""
        for index, (goods, (exp, coins), due) in enumerate(requests):
            if due <= self.now and all(self.spare(item) >= count for item, count in goods.items()):
                for item, count in goods.items():
                    self.stock[item] -= count
                del requests[index]
                self.gain(exp, coins)
                return

    def sell(self):
        self.fill(self.orders)
        self.fill(self.visitors)
        if self.train and self.train[0] <= self.now:
            self.fill(self.train[1])
            if not self.train[1]:
                self.train = (self.now - 16 * HOUR, [])

    def leave(self):
        """What he has too much of goes onto the stand, and the dullest order into the bin."""
        spare = sorted((min(10, self.stock[item] - 15) * self.tables.worth(item), item)
                       for item in self.orderable() if self.stock[item] > 15)
        for coins, item in spare[-LISTINGS:] if self.level >= STAND_LEVEL else []:
            self.stock[item] -= min(10, self.stock[item] - 15)
            self.coins += coins
        if self.orders:
            self.orders.pop(0)
        self.visitors = self.visitors[1:]

    def come(self, minutes):
        until = self.now + minutes * MINUTE
        while self.now < until:
            self.open_buildings()
            self.gather()
            self.receive()
            self.sell()
            self.shop()
            self.use(until)
            self.now += STEP
        self.leave()


def play(tables, seed, visits, minutes, top):
    farm = Farm(tables, seed)
    for day in range(60):
        for visit in range(visits):
            farm.now = day * DAY + WAKES + visit * (SLEEPS - WAKES) // max(visits - 1, 1)
            farm.come(minutes)
            if farm.level >= top:
                return farm
    return farm


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument("--seeds", type=int, default=5)
    arguments.add_argument("--coming", default="6x10", help="so many times a day for so many minutes")
    arguments.add_argument("--check", action="store_true")
    options = arguments.parse_args()
    visits, minutes = map(int, options.coming.split("x"))
    tables = Tables()
    farms = [play(tables, seed, visits, minutes, GOALS[-1][0]) for seed in range(options.seeds)]

    def day_of(level):
        return statistics.median(farm.reached.get(level, 99 * DAY) for farm in farms) // DAY + 1

    for level in range(2, GOALS[-1][0] + 1):
        goal = next((f"  {what}: day {day}" for at, what, day in GOALS if at == level), "")
        print(f"level {level:2}  day {day_of(level):2.0f}{goal}")
    late = [level for level, _, day in GOALS if abs(day_of(level) - day) > 1]
    if options.check and late:
        sys.exit(f"Not on its day: level {', '.join(map(str, late))}. Change base/exp.json.")


if __name__ == "__main__":
    main()
