"""Who keeps the house: he takes what his lodgers bring, does the missions of the day, exchanges room coins for tickets
and draws with them, lodgers first. His leaves buy room for lodgers, then furniture. The rules are those of
server/House*.cpp and server/actions/House*.cpp."""
import random
from collections import Counter

from players.tables import DAY, LEAF, ROOM_COIN, draw, goals_of, read, value_of

LEVEL = 14
TICKET = "HOUSE_SHARE_DATA"
VISITS = 4  # a day, to the lodgers of neighbours
SALE_DAY_SHIFT = 3  # the first day is a Sunday


class Householder:
    def __init__(self, seed):
        self.chance = random.Random(seed)
        self.leaves = self.room_coins = self.tickets = self.day = 0
        self.lodgers = {row["house_resident_id"]: [1, 0, 0] for row in read("first_house")["lodgers"]}
        self.kinds = {row["house_resident_id"]: row for row in read("house/house_resident_list")}
        self.slots = read("house/house_resident_slot_list")
        self.slot_grade = 0
        self.missions, self.rewards = read("house_missions"), read("house/house_daily_mission_list")
        self.factors = read("house/house_factor_list")
        self.bonus = read("house/house_json_factor_list")["HOUSE_DAILY_MISSION_ALL_COMPLETE_REWARD"]
        self.ticket = next(offer for offer in read("house_coin_shop") if offer["goods"]["type"] == TICKET)
        self.draws = {row["gacha_id"]: row for row in read("house/house_gacha_list") if not row["is_event"]}
        levels = {row["target_id"]: row["user_level"] for row in read("house/house_unlock_user_level")}
        self.furniture = sorted((row["value"], levels.get(row["object_id"], LEVEL), row["object_id"])
                                for row in read("house/house_object_price_make") if row["type_id"] == LEAF)
        self.goals = goals_of("house/house_achieve_list")
        self.deeds = Counter()

    def come(self, now, level):
        """A minute of each visit."""
        if now // DAY != self.day:
            self.day = now // DAY
            self.do_missions(level)
        self.take_rewards(now)
        self.shop(level)
        self.claim_goals()

    def gain(self, rewards):
        self.leaves += value_of(rewards, LEAF)
        self.room_coins += value_of(rewards, ROOM_COIN)
        self.deeds["HOUSE_GET_LEAF", ""] += value_of(rewards, LEAF)

    def do_missions(self, level):
        self.gain([{"type": "CURRENCY", "id": LEAF,
                    "value": VISITS * self.factors["HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_LEAF"]}])
        for slot in sorted({mission["slot"] for mission in self.missions}):
            possible = [mission for mission in self.missions
                        if mission["slot"] == slot and mission["from_level"] <= level]
            mission = self.chance.choice(possible)["mission_id"]
            self.gain([row["reward"] for row in self.rewards if row["mission_id"] == mission])
        self.gain([self.bonus])
        price = self.ticket["price_default"]["value"]
        if (self.day + SALE_DAY_SHIFT) % 7 == self.ticket.get("sale_day"):
            price -= price * self.ticket["sale_percent"] // 100
        if self.room_coins >= price:
            self.room_coins -= price
            self.tickets += 1

    def take_rewards(self, now):
        """Those live in the house who can still rise: each reward takes them towards their next grade."""
        best = sorted(self.lodgers, key=lambda lodger: (self.lodgers[lodger][0] == self.kinds[lodger]["max_grade"],
                                                        -self.reward_of(lodger)["reward"]["value"]))
        for lodger in best[:self.slots[self.slot_grade]["slot_count"]]:
            grade, gathered, since = self.lodgers[lodger]
            if now - since < self.reward_of(lodger)["time"]:
                continue
            self.gain([self.reward_of(lodger)["reward"]])
            self.lodgers[lodger] = [grade, gathered + 1, now]
            if gathered + 1 >= self.kinds[lodger]["levelup_exp"].get(str(grade), 10**6):
                self.raise_lodger(lodger)

    def reward_of(self, lodger):
        return self.kinds[lodger]["autogen_conf"][str(self.lodgers[lodger][0])]

    def raise_lodger(self, lodger):
        if self.lodgers[lodger][0] < self.kinds[lodger]["max_grade"]:
            self.lodgers[lodger][:2] = [self.lodgers[lodger][0] + 1, 0]
            self.deeds["HOUSE_RESIDENT_LEVEL_UP", ""] += 1

    def shop(self, level):
        lodgers = next(row for row in self.draws.values() if row["gacha_type"] == "HOUSE_RESIDENT")
        rooms = next(row for row in self.draws.values() if row["gacha_type"] == "HOUSE_OBJECT")
        wanted = lodgers if len(self.lodgers) < len(self.kinds) - 1 else rooms
        if self.tickets >= wanted["price"]["value"]:
            self.tickets -= wanted["price"]["value"]
            self.deeds["HOUSE_GACHA_COUNT", ""] += 1
            self.welcome(draw(self.chance, wanted["prob_info"]["prob_list"])["product"])
        upgrade = self.slots[min(self.slot_grade + 1, len(self.slots) - 1)]
        if self.slot_grade + 1 < len(self.slots) and len(self.lodgers) >= upgrade["slot_count"]:
            if self.leaves >= upgrade["price"]["value"]:
                self.leaves -= upgrade["price"]["value"]
                self.slot_grade += 1
            return
        for piece in self.furniture:
            price, from_level, _ = piece
            if from_level <= level:
                if price <= self.leaves:
                    self.leaves -= price
                    self.furniture.remove(piece)
                    self.deeds["HOUSE_GET_DECO_SHOP", ""] += 1
                return

    def welcome(self, product):
        if product["type"] != "HOUSE_RESIDENT":
            return
        if product["id"] in self.lodgers:
            self.raise_lodger(product["id"])
        else:
            self.lodgers[product["id"]] = [1, 0, 0]

    def claim_goals(self):
        """Of what he does here, the achievements that pay room coins."""
        self.deeds["HOUSE_RESIDENT_POLL_COUNT", ""] = self.slots[self.slot_grade]["slot_count"]
        for goal in self.goals:
            while goal["steps"] and self.deeds[goal["deed"], ""] >= goal["steps"][0][0]:
                self.gain(goal["steps"].pop(0)[1])

    def progress(self):
        """Whatever is new to him."""
        return (len(self.lodgers) + self.slot_grade + self.deeds["HOUSE_GET_DECO_SHOP", ""] +
                self.deeds["HOUSE_RESIDENT_LEVEL_UP", ""] + self.deeds["HOUSE_GACHA_COUNT", ""])
