"""Who goes fishing: he casts at the best water that is open to him, keeps the book, buys the next better rod, and lures
the boss with his own bait. The rules are those of server/actions/TsuriCatch.cpp and server/Fishing.cpp."""
import random
from collections import Counter

from players.tables import FISH_COIN, MINUTE, read, value_of

CAST = 15  # seconds for all but the fight
HITS_PER_SECOND = 1
LONGEST_FIGHT = 45
BOSS = 999
BOSS_BAIT_PRICE = 15


class Angler:
    def __init__(self, seed):
        self.chance = random.Random(seed)
        self.level, self.exp, self.coins, self.book = 1, 0, 0, set()
        self.needs = [row["exp"] for row in read("tsuri/exp_list")]
        self.gifts = {row["user_level"]: row["reward_list"] for row in read("tsuri/levelup_reward_list")}
        self.spots = {row["spot_id"]: row for row in read("tsuri/spot_list")}
        self.fish = read("tsuri/fish_list")
        self.rules = read("catches")
        rods = {row["rod_id"]: row for row in read("tsuri/rod_list")}
        self.attack = Counter({1: max(rods[row["rod_id"]]["default_attack"] for row in read("first_tackle")["rods"])})
        self.attack[2] = self.attack[1]
        self.offers = sorted((offer["price_default"]["value"], rods[offer["goods"]["id"]]["area_code"],
                              rods[offer["goods"]["id"]]["default_attack"]) for offer in read("fishing_shop")["shop"]
                             if offer["goods"]["type"] == "TSURI_ROD" and offer["price_default"]["id"] == FISH_COIN)
        self.catches = Counter()  # since the boss was there last, by spot
        self.rods = 0

    def come(self, minutes):
        left = minutes * MINUTE
        while left > 0:
            spot = max(filter(self.is_open, self.spots), key=self.promise_of)
            fish = self.bite(spot)
            fight = self.fight(fish)
            left -= CAST + min(fight, LONGEST_FIGHT)
            if fight <= LONGEST_FIGHT:
                self.land(fish)
            self.shop()

    def is_open(self, spot):
        row = self.spots[spot]
        how, value = row["unlock_conf"]["unlock_type"], row["unlock_conf"]["unlock_value"]
        return self.level >= row["unlock_level"] and (
            how == "NONE" or how == "FISH_GATHER" and value in self.book or
            how == "SPOT_COMPLETE" and not self.missing(value))

    def missing(self, spot):
        return [fish for fish in self.fish if fish["spot_id"] == spot and fish["fish_id"] not in self.book]

    def fight(self, fish):
        water = self.spots[fish["spot_id"]]["spot_code"]
        return fish["hp"] * fish["defence"] / (self.attack[water] + self.level) / HITS_PER_SECOND

    def promise_of(self, spot):
        """Experience for his time, and twice as much where his book has gaps."""
        fish = [fish for fish in self.fish if fish["spot_id"] == spot and fish["fish_type"] == 0]
        caught = [each for each in fish if self.fight(each) <= LONGEST_FIGHT]
        per_second = sum(each["tsuri_exp"] / (CAST + self.fight(each)) for each in caught) / len(fish)
        gaps = [each for each in self.missing(spot) if self.fight(each) <= LONGEST_FIGHT]
        return per_second * (2 if gaps else 1)

    def bite(self, spot):
        here = [fish for fish in self.fish if fish["spot_id"] == spot]
        boss = next(fish for fish in here if fish["fish_type"] == BOSS)
        if self.catches[spot] >= self.spots[spot]["boss_mode_need_count"]:
            has_bait = boss["fish_id"] not in self.book and self.coins >= BOSS_BAIT_PRICE
            self.coins -= BOSS_BAIT_PRICE * has_bait
            self.catches[spot] += 1
            if self.catches[spot] == self.spots[spot]["boss_mode_need_count"] + self.spots[spot]["boss_mode_count"]:
                self.catches[spot] = 0
            if self.chance.randrange(100) < self.rules["boss_by_bait" if has_bait else "boss_by_chance"]:
                return boss
        others = [fish for fish in here if fish is not boss]
        return self.chance.choices(others, [self.rules["weight_by_rarity"][fish["rare_id"] - 1] for fish in others])[0]

    def land(self, fish):
        self.book.add(fish["fish_id"])
        spot = fish["spot_id"]
        if self.catches[spot] < self.spots[spot]["boss_mode_need_count"]:
            self.catches[spot] += 1
        self.coins += fish["tsuri_coin"]
        self.exp += fish["tsuri_exp"]
        while self.level < len(self.needs) and self.exp >= self.needs[self.level - 1]:
            self.exp -= self.needs[self.level - 1]
            self.level += 1
            self.coins += value_of(self.gifts.get(self.level, []), FISH_COIN)

    def shop(self):
        """The next better rod, for whichever water."""
        for price, water, attack in self.offers:
            if attack > self.attack[water]:
                if price <= self.coins:
                    self.coins -= price
                    self.attack[water] = attack
                    self.rods += 1
                return

    def progress(self):
        """Whatever is new to him."""
        return self.level + len(self.book) + self.rods
