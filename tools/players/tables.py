"""The sample data as the players of pace.py know it, and what they count time in."""
import json
import pathlib
import re
from collections import defaultdict

ROOT = pathlib.Path(__file__).resolve().parents[2]
MINUTE, HOUR, DAY = 60, 3600, 86400
COIN, FISH_COIN, LEAF, ROOM_COIN = 2, 10, 17, 19


def read(name):
    text = (ROOT / f"Resources/sample/{name}.json").read_text()
    return json.loads(re.sub(r'("(?:[^"\\]|\\.)*")|//[^\n]*', lambda m: m[1] or "", text))


def constant(source, pattern):
    """A number of the server's rules."""
    return int(re.search(pattern, (ROOT / "server" / source).read_text())[1])


def value_of(rewards, currency):
    return sum(reward["value"] for reward in rewards if (reward["type"], reward["id"]) == ("CURRENCY", currency))


def draw(chance, lots):
    return chance.choices(lots, [lot["weight"] for lot in lots])[0]


def goals_of(name):
    """The achievements of the house or of fishing, each with its steps: so many, and what that pays."""
    goals = []
    for row in read(name):
        detail = row["achieve_detail"]
        steps = [(count, detail["reward"][str(step)]) for step, count in enumerate(detail["condition"]["step"], 1)]
        goals.append({"deed": row["achieve_type"], "steps": steps})
    return goals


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
        self.masteries = {row["template_id"]: [step["need_ribon_count"] for step in row["grade_info"]]
                          for row in read("base/mastery")}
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
