"""Who keeps the farm: he harvests and sows, feeds his animals, keeps the workshops, mine and fisher busy, fills what
the board, the visitors and the train ask for, and buys whatever is new. The rules are those of server/: Orders.cpp,
OrderBoard.cpp, Visitors.cpp, Train.cpp, Production.cpp and Market.cpp."""
import random
from collections import Counter, defaultdict

from players.tables import COIN, DAY, HOUR, MINUTE, constant, draw, read

STEP = 20  # seconds for what one pair of hands does at a time
WAKES = 8 * HOUR
COINS_PER_EXP = constant("Orders.cpp", r"kCoinsPerExp = (\d+)")
GATHERINGS_FOR_A_FIND = constant("actions/Finds.cpp", r"kGatheringsForAFind = (\d+)")
SOLD_AFTER = HOUR * constant("Market.h", r"kNeighboursDelay = (\d+) \* kHour")
FIELD, STATION, MINE, FISHER, BAIT_MAKER, BOAT = 500001, 500049, 500050, 500037, 500064, 500067
RUINS = {STATION: 17, MINE: 24, BOAT: 30}
FISHER_LEVEL = 22
STAND_SLOTS, STAND_LEVEL, RIBBON_LEVEL, LAND_LEVEL = 4, 7, 10, 22
ONE_RIBBON_IN = constant("actions/OrderBoard.cpp", r"kOneRibbonIn = (\d+)")
CALLS = constant("actions/Train.cpp", r"kMostCalls = (\d+)")
SEEDS, STORE = 4, 10  # of each, that he likes to have
PLOTS = 54  # their ids begin with that
TRAIN_COINS = "ORDER_MASS_DELIVER_GET_COIN"
ORDERED = ("CROP", "FRUIT", "FOOD", "ORE", "METAL", "JEWEL")


def beauties():
    """What he buys once, when there is nothing new that works for him: (level, coins, items)."""
    prices = {row["object_id"]: row for row in read("base/object_price_make") if row["type_id"] == COIN}
    levels = {row["target_id"]: row["user_level"] for row in read("base/unlock_user_level") if "target_id" in row}
    for row in read("base/object"):
        if row["object_type"] in ("DECORATION", "HOUSE_EXTERIOR") and row["object_id"] in prices:
            yield levels.get(row["object_id"], 1), prices[row["object_id"]]["value"], {}
    plots = defaultdict(dict)
    for row in read("base/object_price_delete"):
        if row["object_id"] // 10000 == PLOTS:
            plots[row["object_id"]][row["type_id"]] = row["value"]
    for needs in plots.values():
        yield LAND_LEVEL, needs.pop(COIN), needs
    for row in read("base/house_list"):
        if row["price"]["id"] == COIN and row["price"]["value"]:
            yield 8, row["price"]["value"], {}
    for row in read("house/houseinfo_list"):
        yield row["unlockLevel"], row["prdValue"], {}
    levels = {row["target_id"]: row["user_level"] for row in read("house/house_unlock_user_level")}
    for row in read("house/house_object_price_make"):
        if row["type_id"] == COIN:
            yield levels.get(row["object_id"], 14), row["value"], {}


def dearest_draw():
    """For who has bought all else: (coins, level)."""
    return max((row["price"]["value"], row["unlock_level"]) for row in read("base/gacha_list")
               if not row["is_event"] and row["price"]["id"] == COIN)


class Farmer:
    """A thing that makes something is a list of (done at, item) for what is in its queue."""

    def __init__(self, tables, seed):
        self.tables, self.chance = tables, random.Random(seed)
        self.now, self.level, self.exp, self.coins = WAKES, 1, 0, 1000
        self.stock = Counter({100001: 1, 100002: 3, 100026: 3})
        self.things = defaultdict(list, {FIELD: [[(0, 100001)] for _ in range(6)], 500002: [[]]})
        self.sites = []  # when each is ready, and what it becomes
        self.orders, self.visitors, self.train = [], [], None
        self.stand = []  # when each listing is sold, and for how much
        self.beauties = sorted(beauties(), key=lambda beauty: beauty[1])
        self.draw = dearest_draw()
        self.deeds = Counter()  # as achievements count them
        self.ribbons, self.ribbon_order = Counter(), None
        self.finds, self.gatherings = read("finds"), 0
        self.tools = {MINE: read("mine"), FISHER: read("fisher")}
        self.known_goods = None, []
        self.afar = set(filter(self.is_from_afar, tables.items))
        self.asked, self.filled = Counter(), Counter()  # orders, by whether they want something of these

    # --- What he has -------------------------------------------------------------------------------------

    def progress(self):
        """Whatever is new to him."""
        return self.level + sum(map(len, self.things.values())) - len(self.beauties)

    def gain(self, exp, coins=0):
        self.exp += exp
        self.coins += coins
        while self.level < len(self.tables.needs) and self.exp >= self.tables.needs[self.level - 1]:
            self.exp -= self.tables.needs[self.level - 1]
            self.level += 1
            for item, count in self.tables.gifts[self.level]:
                self.stock[item] += count

    def is_open(self, item):
        return self.tables.item_level.get(item, 1) <= self.level

    def can_make(self, item, seen=()):
        row = self.tables.items[item]
        return item in seen or (self.is_open(item) and bool(self.things[row.get("make_object_id")]) and
                                all(self.can_make(part, (*seen, item)) for part in self.tables.recipes[item]))

    def orderable(self):
        state = self.level, sum(map(bool, self.things.values()))
        if self.known_goods[0] != state:
            self.known_goods = state, [item for item, row in self.tables.items.items() if row.get("type") in ORDERED and
                                       not row["item_code"].endswith("_feed") and self.can_make(item)]
        return list(self.known_goods[1])

    def is_from_afar(self, item):
        """From the mine or the sea, or made of something from there."""
        maker = self.tables.items[item].get("make_object_id")
        return maker in (MINE, FISHER) or any(part != item and self.is_from_afar(part)
                                              for part in self.tables.recipes[item])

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
        for kind, level in RUINS.items():
            if self.level >= level and not self.things[kind] and kind not in (site for _, site in self.sites):
                wishes.append((self.tables.price(kind, 0), kind))
        if self.level >= FISHER_LEVEL and not self.things[FISHER]:
            self.things[FISHER], self.things[BAIT_MAKER] = [[]], [[]]  # they open by themselves
        if not wishes:
            self.treat_himself()
        for price, kind in sorted(wishes):
            if price > self.coins:
                return
            self.coins -= price
            seconds = self.tables.kinds[kind].get("build_time")
            if seconds is None:
                self.things[kind].append([])
            else:
                self.sites.append((self.now + seconds, kind))

    def treat_himself(self):
        for beauty in self.beauties:
            level, coins, items = beauty
            if level <= self.level and coins <= self.coins and all(self.stock[item] >= count
                                                                   for item, count in items.items()):
                self.coins -= coins
                self.stock.subtract(items)
                self.beauties.remove(beauty)
                return
        coins, level = self.draw
        if not self.beauties and level <= self.level and coins <= self.coins:
            self.coins -= coins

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
                    self.keep(self.tables.items[queue.pop(0)[1]])

    def keep(self, row):
        item, count = row["item_id"], row.get("make_count", 1)
        self.stock[item] += count
        self.gain(row.get("make_exp", 0))
        maker = self.tables.kinds[row["make_object_id"]]["object_type"]
        self.deeds["ITEM_GATHER_COUNT_OBJECT_TYPE", maker] += 1
        self.deeds["ITEM_GATHER_COUNT_ITEM_ID", str(item)] += count
        self.gatherings += 1
        if self.gatherings % GATHERINGS_FOR_A_FIND == 0:
            finds = [find["item_id"] for find in self.finds if self.is_open(find["item_id"])]
            self.stock[finds[self.gatherings // GATHERINGS_FOR_A_FIND % len(finds)]] += 1

    def send_out(self):
        """To mine and fisher, with what brings most of what is lacking."""
        lack = self.wanted()

        def promise(tool):
            return tool["count"] * sum(lot["weight"] * max(0, self.urgency(lot["item_id"], lack))
                                       for lot in tool["brings"]) / sum(lot["weight"] for lot in tool["brings"])
        for place, tools in self.tools.items():
            for queue in self.things[place]:
                possible = [tool for tool in tools if tool.get("is_free") or self.stock[tool["ing_item_id"]] > 0]
                if queue or not possible:
                    continue
                tool = max(possible, key=promise)
                self.stock[tool["ing_item_id"]] -= not tool.get("is_free")
                done = self.now + self.tables.items[tool["ing_item_id"]]["use_time"]
                queue += [(done, draw(self.chance, tool["brings"])["item_id"]) for _ in range(tool["count"])]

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
            if kind in self.tools:
                continue
            places = row.get("slot_min", 3) if row["object_type"] in ("BUILDING", "FIXED_BUILDING") else 1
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

        best = max(possible, key=lambda item: self.urgency(item, lack), default=None)
        return best if best and (self.urgency(best, lack) > 0 or self.tables.items[best]["type"] == "CROP") else None

    def urgency(self, item, lack):
        return (lack[item] + STORE - self.stock[item]) * self.tables.worth(item)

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
            self.asked[not self.afar.isdisjoint(goods)] += 1
            self.promise_ribbon(next(iter(goods)))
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
            self.calls = 0

    def promise_ribbon(self, item):
        """For who makes that, with one order at a time."""
        maker = self.tables.items[item].get("make_object_id")
        steps = self.tables.masteries.get(self.tables.kinds[maker].get("mastery_id"))
        wants = steps and self.level >= RIBBON_LEVEL and self.ribbons[maker] < sum(steps)
        has_one = any(order is self.ribbon_order for order in self.orders)
        if wants and not has_one and self.chance.randrange(ONE_RIBBON_IN) == 0:
            self.ribbon_order = self.orders[-1]

    def fill(self, requests, deed):
        """One, if he has what it asks for."""
        for index, (goods, (exp, coins), due) in enumerate(requests):
            if due <= self.now and all(self.spare(item) >= count for item, count in goods.items()):
                for item, count in goods.items():
                    self.stock[item] -= count
                if requests[index] is self.ribbon_order:
                    self.earn_ribbon(next(iter(goods)))
                if requests is self.orders:
                    self.filled[not self.afar.isdisjoint(goods)] += 1
                del requests[index]
                self.gain(exp, coins)
                self.deeds[deed, ""] += coins if deed == TRAIN_COINS else 1
                return

    def sell(self):
        self.fill(self.orders, "ORDER_DELIVER_COUNT")
        self.fill(self.visitors, "ORDER_NPC_DELIVER_COUNT")
        if self.train and self.train[0] <= self.now:
            self.fill(self.train[1], TRAIN_COINS)
            if not self.train[1]:
                self.train = (self.now - 16 * HOUR, [])
                self.deeds["ORDER_MASS_DELIVER_COUNT", ""] += 1

    def earn_ribbon(self, item):
        maker = self.tables.items[item]["make_object_id"]
        self.ribbons[maker] += 1
        steps = self.tables.masteries[self.tables.kinds[maker]["mastery_id"]]
        self.deeds["MASTERY_MAX_COUNT", ""] += self.ribbons[maker] == sum(steps)

    def ask_for_help(self):
        """Neighbours fill what he has called them for; the rewards of those boxes are theirs."""
        boxes = self.train[1]
        while boxes and self.calls < CALLS:
            boxes.pop()
            self.calls += 1

    def leave(self):
        """What he has too much of goes onto the stand, and the dullest order into the bin."""
        self.coins += sum(coins for done, coins in self.stand if done <= self.now)
        self.stand = [listing for listing in self.stand if listing[0] > self.now]
        spare = sorted((min(10, self.stock[item] - 15) * self.tables.worth(item), item)
                       for item in self.orderable() if self.stock[item] > 15)
        free = STAND_SLOTS - len(self.stand) if self.level >= STAND_LEVEL else 0
        for coins, item in spare[len(spare) - min(free, len(spare)):]:
            self.stock[item] -= min(10, self.stock[item] - 15)
            self.stand.append((self.now + SOLD_AFTER, coins))
            self.deeds["ROADSHOP_REGISTER_COUNT", ""] += 1
        keeps = self.ribbon_order and self.now - self.ribbon_order[2] < DAY
        if dull := [order for order in self.orders if not (keeps and order is self.ribbon_order)]:
            self.orders.remove(dull[0])
        if self.train and self.train[0] <= self.now:
            self.ask_for_help()
        self.visitors = self.visitors[1:]

    def come(self, minutes):
        until = self.now + minutes * MINUTE
        while self.now < until:
            self.open_buildings()
            self.gather()
            self.send_out()
            self.receive()
            self.sell()
            self.shop()
            self.use(until)
            self.now += STEP
        self.leave()


