#!/usr/bin/env python3
"""Plays the game's economy with a simple player: half an hour a day for a month.

    tools/pace.py                  the tables, then the checks
    tools/pace.py --minutes 90     a keener player
    tools/pace.py --days           every day of one player, as CSV

Prices, chalices, dragon power and dead land come from content/tables: change a cell there and run it
again. How long a player takes, and what opens when, stands here. The player buys no gems, watches no
video, leaves half of his time for the camp, spares things up for merges of five, and takes three when the board fills.
"""
import argparse
import csv
import random
import statistics
import sys
from pathlib import Path

TABLES = Path(__file__).resolve().parent.parent / "content" / "tables"


def table(name, key):
    with open(TABLES / f"_Data_{name}.csv", encoding="utf-8", newline="") as rows:
        return {row[key]: row for row in csv.DictReader(rows)}


def column(names, name, kind=int):
    """The numbers of some objects. They may stand in any table that has the column."""
    found = {}
    for file in sorted(TABLES.glob("_Data_*.csv")):
        with open(file, encoding="utf-8", newline="") as rows:
            for row in csv.DictReader(rows):
                if row.get("Prefab") in names and row.get(name):
                    found.setdefault(row["Prefab"], float(row[name]))
    return [kind(found[prefab]) for prefab in names]


LEVELS, BUILDINGS = table("Levels", "Level_ID"), table("Catalog_Build", "Save_ID")
GLOBALS = {name: row["Value"] for name, row in table("Globals", "Variable").items()}
CHALICES, CHALICE_TIME = int(GLOBALS["Base Energy Storage"]), 60 * int(GLOBALS["Energy Every N Minutes"])

PLAYERS, DAYS = 200, 30

# The road: id, minutes, merges.
START = [("Level_Start_1", 2.0, 8), ("Level_Start_2", 2.0, 10), ("Level_Start_3", 2.5, 14),
         ("Level_Start_4", 3.0, 16), ("Level_Grasslands_1", 3.5, 18), ("Level_Grasslands_2", 4.0, 20)]
ROAD = [("Level_Grasslands_3", 6, 26), ("Level_Grasslands_4", 7, 32), ("Level_Grasslands_5", 7, 34),
        ("Level_Grasslands_6", 8, 38), ("Level_Grasslands_8", 8, 40), ("Level_Grasslands_9", 9, 44),
        ("Level_Grasslands_10", 10, 50), ("Level_Outskirts_1", 9, 42), ("Level_Outskirts_2", 9, 44),
        ("Level_Outskirts_3", 10, 48), ("Level_Outskirts_5", 10, 46), ("Level_Outskirts_6", 12, 58),
        ("Level_Grove_1", 11, 52), ("Level_Grove_2", 12, 56), ("Level_Grove_4", 15, 75),
        ("Level_Grove_5", 12, 48), ("Level_Grove_6", 13, 50), ("Level_Grove_8", 15, 62), ("Level_Dawn_1", 12, 47),
        ("Level_Dawn_2", 13, 52), ("Level_Dawn_3", 14, 56), ("Level_Dawn_4", 15, 58), ("Level_Noon_1", 14, 56),
        ("Level_Noon_3", 15, 57), ("Level_Noon_4", 16, 62), ("Level_Frost_1", 11, 52), ("Level_Frost_2", 12, 56),
        ("Level_Frost_3", 13, 62), ("Level_Frost_4", 12, 50), ("Level_Frost_5", 13, 58), ("Level_Frost_6", 12, 50),
        ("Level_Blossom_1", 12, 58), ("Level_Blossom_2", 12, 50), ("Level_Blossom_3", 12, 52), ("Level_Blossom_4", 12, 51),
        ("Level_Blossom_5", 11, 47), ("Level_Blossom_6", 14, 60),
        ("Level_Coral_1", 12, 49), ("Level_Coral_2", 12, 48), ("Level_Coral_3", 12, 50),
        ("Level_Coral_4", 11, 47), ("Level_Coral_5", 12, 54), ("Level_Coral_6", 12, 48),
        ("Level_Amber_1", 12, 59), ("Level_Amber_2", 12, 62), ("Level_Amber_3", 11, 54),
        ("Level_Amber_4", 12, 68), ("Level_Amber_5", 11, 54), ("Level_Amber_6", 12, 69),
        ("Level_Night_1", 12, 69), ("Level_Night_2", 12, 58), ("Level_Night_3", 12, 62),
        ("Level_Night_4", 9, 50), ("Level_Night_5", 12, 63), ("Level_Night_6", 13, 57)]
# Beside the road, open after the level named first: three timed wins, then the calm level.
TIMED = {"Level_Grasslands_6": ("Level_Grasslands_7", 7, 36), "Level_Outskirts_3": ("Level_Outskirts_4", 9, 46),
         "Level_Grove_2": ("Level_Grove_3", 10, 54), "Level_Grove_6": ("Level_Grove_7", 10, 46),
         "Level_Noon_1": ("Level_Noon_2", 10, 48)}

def with_chalices(level):
    return (level[0], int(LEVELS[level[0]]["Energy_Cost"]), *level[1:])


START, ROAD = [with_chalices(level) for level in START], [with_chalices(level) for level in ROAD]
TIMED = {after: with_chalices(level) for after, level in TIMED.items()}

# What the camp's dragon power opens; and the lands that want a key, which stays on the keyhole.
MEADOW = [(1, "first clouds"), (3, "high meadow"), (6, "low meadow"), (12, "sunny slope")]   # its first land, in steps
GATES = [(2, "daily streak"), (5, "dragon book"), (8, "friends"), (14, "quest ship"), (15, "cloud isle"),
         (18, "South Shore"), (25, "quick events"), (35, "parachutes"), (42, "West Wood"), (60, "dragon missions"),
         (70, "live event"), (85, "egg bank"), (115, "dragon house"), (135, "season"), (150, "dens"),
         (190, "East Cliffs"), (225, "camp event"), (280, "North Gardens")]
GATES = sorted(GATES + MEADOW)
KEYS = {"Rain Hollow": ("Mushroom", 3), "Old Orchard": ("Green_Tree", 6), "Crystal Steps": ("Crystal", 6)}

# Land: living tiles, then dead tiles by dead level (1, 2, ...).
LAND = {"meadow": (57, [16]), "first clouds": (15, [10, 5]), "high meadow": (15, [11, 8, 2]),
        "low meadow": (6, [0, 14, 16]), "sunny slope": (3, [0, 10, 12]),
        "Rain Hollow": (8, [10, 24]), "South Shore": (8, [0, 16, 40]),
        "West Wood": (8, [0, 0, 20, 40]), "Old Orchard": (8, [0, 0, 10, 40]), "East Cliffs": (8, [0, 0, 0, 40, 20]),
        "Crystal Steps": (8, [0, 0, 0, 30, 30]), "North Gardens": (8, [0, 0, 0, 10, 50, 20])}
DEAD_HP = [int(row["Dead_HP"]) for row in table("Tiles_Land", "Dead_Level").values()]  # life that a tile needs

# Breeds: how often their eggs come, and after how many levels won.
BREEDS = {"Crimson": (4, 0), "Leaf": (3, 4), "Water": (3, 6), "Violet": (1, 6), "Stone": (2, 13), "Mushroom": (1, 19)}
POWER = column([f"Dragon_Crimson_{level}" for level in range(5)], "Dragon_Power")  # the same for all breeds
WORK = [0, 12, 16, 22, 30]                      # harvests until a dragon sleeps; 6 more when newly hatched
SLEEP = [0] + column([f"MonsterHouse_{level}" for level in range(1, 5)], "Float_Register_2", float)  # minutes a dragon

# Chains: levels, first level that dragons harvest (NEVER: none), what a harvest gives (with its weight).
NEVER = 9
CHAINS = {
    "Dreamflower": (7, 2, {"Dreamflower": 6, "Life_Orb": 2, "coin": 2}),
    "Green_Tree": (7, 4, {"Fruit": 5, "Green_Tree": 2, "coin": 3}),
    "Grass": (5, 3, {"Dreamflower": 6, "Grass": 2, "Mushroom": 2}),
    "Mushroom": (6, 4, {"coin": 7, "Mushroom": 3}),
    "Living_Stone": (6, 3, {"stone": 6, "Living_Stone": 2, "Crystal": 1}),
    "Crystal": (6, 4, {"Life_Orb": 7, "Crystal": 3}),
    "Elder_Tree": (5, 3, {"coin": 5, "Elder_Tree": 2, "chest": 1}),
    "Fruit": (4, NEVER, {}),
    "Life_Orb": (5, NEVER, {}),
}
# What three of a chain's last level become, so that nothing stays without use. A breed: a nest with five of its eggs.
LAST = {"Dreamflower": "Violet", "Green_Tree": "Leaf", "Mushroom": "Mushroom", "Living_Stone": "Stone",
        "Crystal": "Water", "Grass": ("Green_Tree", 5), "Elder_Tree": "chest", "Life_Orb": "egg"}
REST = [0, 0] + column([f"Dreamflower_{level}" for level in range(2, 8)], "Harvest_Timeout_Seconds")  # by level
FLOWER_LIFE = [0, 0, 2.5, 6, 15, 45, 125, 340]  # life set free by a new flower of that level
ORB_LIFE = [0, 3, 12, 45, 160, 560]
FRUIT_PRICE = dict(zip((3, 4), column(["Fruit_3", "Fruit_4"], "Sell_Value")))

GOAL_GEMS = int(table("Loot_Lists", "List_ID")["Gift_Camp_Goal"]["Count_1"])
CASE_PRICE = column(["Green_Tree_4"], "Dupe_Cost")[0]
EGGS = table("Catalog_Shop", "Save_ID")
SHOP = {breed: tuple(int(EGGS[f"egg_{breed.lower()}"][name]) for name in ("Cost", "Perma_Increment", "Stars_to_Unlock"))
        for breed in ("Crimson", "Leaf", "Water", "Violet")}                    # coins, dearer by, stars


def building_price(name, owned):
    return int(BUILDINGS[name]["Cost"]) + int(BUILDINGS[name]["Cost_Increment"]) * owned


def egg_price(breed, bought):
    return min(int(EGGS[f"egg_{breed.lower()}"]["Cost_Cap"]), SHOP[breed][0] + SHOP[breed][1] * bought)


def home_price(homes): return building_price("Dragon_Home", sum(3 ** (level - 1) for level in homes))
def temple_price(temples): return building_price("Temple", temples)
def storage_price(storages): return building_price("Gold_Storage", storages)


class Player:
    def __init__(self, seed, minutes):
        self.r, self.seconds = random.Random(seed), minutes * 60
        self.coins, self.stone, self.gems, self.chalices = 95, 30, 200, CHALICES + 8
        self.coin_cap, self.stone_cap = 500, 250
        self.things = {(c, l): 0 for c in CHAINS for l in range(1, CHAINS[c][0] + 1)}
        self.dragons = {(b, l): 0 for b in BREEDS for l in range(5)}
        self.homes, self.temples, self.gold_stores, self.stone_stores = [1], 0, 0, 0
        self.dead, self.living, self.healed, self.life = [], 0, 0, 0.0
        self.opened, self.gate = {}, 0
        self.road, self.won, self.timed = list(ROAD), [], []
        self.stars = self.missing_stars = self.camp_stars = self.toward_star = 0
        self.bought = dict.fromkeys(SHOP, 0)
        self.days = []
        self.today = {}
        self.add_land("meadow")
        for chain, level, n in (("Dreamflower", 1, 8), ("Green_Tree", 1, 5), ("Green_Tree", 4, 2), ("Grass", 1, 7),
                                ("Grass", 3, 2), ("Mushroom", 1, 6), ("Living_Stone", 3, 2)):
            self.things[chain, level] = n
        self.dragons["Crimson", 0] = 6

    def count(self, what, n=1):
        self.today[what] = self.today.get(what, 0) + n

    # --- land and board
    def add_land(self, name):
        living, dead = LAND[name]
        self.living += living
        self.dead = sorted(self.dead + [DEAD_HP[i] for i, n in enumerate(dead) for _ in range(n)])

    def occupied(self):
        features = 2 + sum(name not in LAND for name in self.opened)      # plinths and beacons, 2 x 2
        return (sum(self.things.values()) + sum(self.dragons[b, 0] for b in BREEDS) + len(self.homes)
                + self.gold_stores + self.stone_stores + 4 * (self.temples + features))

    def power(self): return sum(POWER[l] * n for (b, l), n in self.dragons.items())
    def hatched(self): return sum(n for (b, l), n in self.dragons.items() if l)

    def earn(self, what, n):
        self.count("earned " + what, n)
        if what == "gems":
            self.gems += n
            return
        amount, cap = (self.coins, self.coin_cap) if what == "coins" else (self.stone, self.stone_cap)
        self.count("lost", max(0, amount + n - cap))
        amount = min(cap, amount + n)
        if what == "coins":
            self.coins = amount
        else:
            self.stone = amount

    def known_breed(self):
        known = {b: weight for b, (weight, levels) in BREEDS.items() if len(self.won) >= levels}
        return self.r.choices(list(known), list(known.values()))[0]

    def get(self, what, n=1):
        for _ in range(n):
            if what == "coin":
                self.earn("coins", self.r.choice((1, 4, 4)))
            elif what == "stone":
                self.earn("stone", self.r.choice((1, 1, 4)))
            elif what == "egg":
                self.dragons[self.known_breed(), 0] += 1
            elif what == "chest":
                for thing in self.r.choices(("coin", "stone", "egg", "Dreamflower", "Crystal"), (5, 3, 1, 2, 1), k=3):
                    self.get(thing)
                self.earn("gems", int(self.r.random() < 0.25))
            else:
                self.things[what, 1] += 1

    def heal(self, life):
        self.life += life
        while self.dead and self.life >= self.dead[0]:
            self.life -= self.dead.pop(0)
            self.living += 1
            self.healed += 1
            if self.r.random() < 0.35:            # a thing lay on it
                if self.r.random() < 0.2:
                    self.get(self.r.choice(("egg", "chest")))
                else:
                    chain = self.r.choice(("Dreamflower", "Green_Tree", "Mushroom", "Living_Stone", "Grass")
                                          + ("Elder_Tree",) * ("West Wood" in self.opened))
                    self.things[chain, self.r.randint(1, 4)] += 1

    def get_last(self, what):
        if what in BREEDS:
            self.dragons[what, 0] += 5
        elif isinstance(what, tuple):
            self.things[what] += 1
        else:
            self.get(what)

    # --- what the player does
    def merge_all(self, time):
        again = True
        while again and time > 0:
            again = False
            tight = self.occupied() > 0.7 * self.living
            for table in (self.things, self.dragons):
                for chain, level in list(table):
                    if level == (4 if table is self.dragons else CHAINS[chain][0]):
                        if table is self.things and chain in LAST and table[chain, level] >= 3:
                            table[chain, level] -= 3
                            self.get_last(LAST[chain])
                        continue
                    few = tight if table is self.things else level == 0 and self.power() < 15
                    while table[chain, level] >= (3 if few else 5) and time > 0:
                        used, made = (5, 2) if table[chain, level] >= 5 else (3, 1)
                        table[chain, level] -= used
                        table[chain, level + 1] += made
                        time -= 5
                        again = True
                        self.toward_star += 1
                        self.count("merges")
                        if chain == "Dreamflower":
                            self.heal(made * FLOWER_LIFE[level + 1])
        return time

    def camp(self, time):
        work = sum(WORK[l] * n for (b, l), n in self.dragons.items())
        while time > 0:                           # one round is a minute
            before, merges, babies = time, self.today.get("merges", 0), self.hatched()
            ripe = {k: n for k, n in self.things.items() if n and k[1] >= CHAINS[k[0]][1]}
            batch = int(min(work, 20, sum(n * 60 / REST[l] for (c, l), n in ripe.items())))     # three at once: 20
            if self.living - self.occupied() <= 5:
                batch = 0
            for chain, _ in self.r.choices(list(ripe), list(ripe.values()), k=batch) if batch else ():
                gives = CHAINS[chain][2]
                self.get(self.r.choices(list(gives), list(gives.values()))[0])
            self.count("harvests", batch)
            time = self.merge_all(time)
            if self.hatched():
                mean = sum(WORK[l] * n for (b, l), n in self.dragons.items()) / self.hatched()
                work += mean * sum(1 / SLEEP[home] for home in self.homes) - batch
                work += 18 * max(0, self.hatched() - babies)
            for level, life in enumerate(ORB_LIFE):
                if level and self.things["Life_Orb", level] > 2:
                    self.heal(life * self.things["Life_Orb", level])
                    self.things["Life_Orb", level] = 0
            for level, price in FRUIT_PRICE.items():
                self.earn("coins", price * self.things["Fruit", level])
                self.things["Fruit", level] = 0
            self.get("coin", self.temples)
            self.spend()
            self.open_things()
            self.count("idle", batch == 0 and self.today.get("merges", 0) == merges)
            time = min(time, before - 60)

    def spend(self):
        if self.hatched() > 5 * sum(self.homes):
            if self.stone >= home_price(self.homes):
                self.pay_stone(home_price(self.homes))
                self.homes.append(1)
                if self.homes.count(1) == 3:
                    self.homes = [h for h in self.homes if h > 1] + [2]
        elif self.stone >= temple_price(self.temples):
            self.pay_stone(temple_price(self.temples))
            self.temples += 1
        if self.coins > 0.7 * self.coin_cap and self.stone >= storage_price(self.gold_stores):
            self.pay_stone(storage_price(self.gold_stores))
            self.gold_stores += 1
            self.coin_cap += 150
        if self.stone > 0.7 * self.stone_cap and self.coins >= storage_price(self.stone_stores):
            self.coins -= storage_price(self.stone_stores)
            self.stone_stores += 1
            self.stone_cap += 100
        while True:
            price, breed = min((egg_price(b, self.bought[b]), b) for b in SHOP if self.stars >= SHOP[b][2])
            if self.coins < price:
                break
            self.coins -= price
            self.bought[breed] += 1
            self.count("bought")
            self.dragons[breed, 0] += 1

    def pay_stone(self, price):
        self.stone -= price
        self.count("built")

    def open_things(self):
        while self.gate < len(GATES) and self.power() >= GATES[self.gate][0]:
            self.open_one(GATES[self.gate][1])
            self.gate += 1
        for name, key in KEYS.items():
            if name not in self.opened and self.things[key]:
                self.things[key] -= 1
                self.open_one(name)
        while self.toward_star >= 25 + 2 * self.camp_stars:
            self.toward_star -= 25 + 2 * self.camp_stars
            self.camp_stars += 1
            self.get("chest")
            self.earn("gems", GOAL_GEMS)

    def open_one(self, name):
        self.opened[name] = len(self.days) + 1
        if name in LAND:
            self.add_land(name)

    def win(self, level, first=True):
        name, chalices, minutes, merges = level
        stars = self.r.choice((2, 2, 3)) if first else min(1, self.missing_stars)
        self.stars += stars
        self.missing_stars += 3 - stars if first else -stars
        self.get("coin", merges // 4)
        if len(self.won) >= 6:                    # from Level_Grasslands_3 on: things to take home and a timed chest
            self.get("egg", 1 + (self.r.random() < 0.3))
            self.dragons[self.known_breed(), 1] += 1     # one that hatched there comes along
            self.get("coin", 3)
            self.get("stone", 2)
            self.get("Crystal")
            self.get("chest")
        return self.pass_time(30 + minutes * 60 * self.r.uniform(0.8, 1.25))  # 30: stars, rewards, map

    def pass_time(self, seconds):
        self.chalices = max(self.chalices, min(CHALICES, self.chalices + seconds / CHALICE_TIME))
        return seconds

    def play_levels(self, day, time):
        played = 0
        for_camp = self.seconds / 2 - 60          # he likes both
        while True:
            timed = bool(self.timed) and played == 0 and (not self.road or day % 2 == 0)
            level = self.timed[0][0] if timed else self.road[0] if self.road else self.r.choice(ROAD)
            if played and time < level[2] * 60 + for_camp:
                break
            if self.chalices < level[1]:
                self.count("stopped")
                break
            self.chalices -= level[1]
            played += 1
            if timed and self.timed[0][1] < 3:
                time -= self.pass_time(30 + level[2] * 60)
                if self.r.random() < 0.7:         # else out of time
                    self.timed[0][1] += 1
                    self.stars += 1
                    self.get("chest", 2)
                    self.earn("gems", 10 * (self.timed[0][1] == 3))
                continue
            time -= self.win(level, first=timed or bool(self.road))
            if timed:
                self.won.append(self.timed.pop(0)[0][0])
            elif self.road:
                self.won.append(self.road.pop(0)[0])
                if self.won[-1] in TIMED:
                    self.timed.append([TIMED[self.won[-1]], 0])
        self.count("played", played)
        return time

    def claim_daily(self, day):
        if "daily streak" in self.opened:
            self.get(self.r.choice(("egg", "egg", "chest", "Dreamflower")))
            self.earn("gems", 20 * (day % 7 == 0))
        if "quest ship" in self.opened:           # wants things of middle levels
            self.get("egg", 2)
            for wanted in (("Fruit", 1), ("Mushroom", 2), ("Green_Tree", 2)):
                self.things[wanted] = max(0, self.things[wanted] - 3)
        for name, reward in (("cloud isle", "chest"), ("dragon missions", "egg"), ("live event", "chest")):
            if name in self.opened:
                self.get(reward)
        if self.gems > 100 and day % 2:           # a glass case: the same thing once more
            self.gems -= CASE_PRICE
            self.things["Green_Tree", 4] += 1

    def play_day(self, day):
        self.today = {}
        time = self.seconds
        if day == 1:
            for level in START:
                time -= self.win(level)
                self.chalices -= level[1]
                self.won.append(level[0])
            self.count("played", len(START))
        else:
            self.chalices = max(self.chalices, CHALICES)
            self.claim_daily(day)
            time = self.play_levels(day, time - 60)
        self.camp(time)
        self.days.append({
            "day": day, "levels": len(self.won), "ahead": len(self.road), "stars": self.stars + self.camp_stars,
            "power": self.power(), "dragons": self.hatched(), "healed": self.healed, "dead": len(self.dead),
            "full %": 100 * self.occupied() / self.living, "most alike": max(self.things.values()),
            "coins": self.coins, "stone": self.stone, "gems": self.gems, "chalices": self.chalices,
            "eggs bought": sum(self.bought.values()), "homes": sum(self.homes), "temples": self.temples,
            "earned coins": 0, "earned stone": 0, "earned gems": 0, "harvests": 0, "merges": 0, "played": 0,
            "idle": 0, "lost": 0, "bought": 0, "built": 0, "stopped": 0, **self.today})


def longest_pause(uses):
    return max(map(len, "".join("x" if n else "." for n in uses).split("x")))


def check(players, minutes):
    """What the plan promises. Each line is a promise that was broken."""
    broken = []
    news = sorted(statistics.median(p.opened.get(name, 99) for p in players)
                  for name in [g[1] for g in GATES if g not in MEADOW] + list(KEYS))
    if news[-1] > DAYS:
        broken.append("something never opens within the month")
    if max(news.count(day) for day in news) > 2 * max(1, minutes / 30):
        broken.append("more than two new things in half an hour")
    if max(b - a for a, b in zip(news, news[1:])) > 3:
        broken.append("more than three days without a new thing")
    days = [d for p in players for d in p.days]
    if any(d["stopped"] for d in days):
        broken.append("chalices stop a player who wants to go on")
    if statistics.median(p.days[13]["ahead"] for p in players) < 1:
        broken.append("the last level is won within two weeks")
    if max(d["idle"] for d in days) > 3:
        broken.append("more than three idle minutes in the camp")
    if any(statistics.median(p.days[day]["dead"] for p in players) < 5 for day in range(DAYS)):
        broken.append("no dead land left to heal")
    if statistics.median(d["most alike"] for d in days if d["day"] > 20) > 8:
        broken.append("things pile up without use")
    if max(d["full %"] for d in days) > 75:
        broken.append("the camp drowns")
    if sum(d["lost"] for d in days) > 0.02 * sum(d["earned coins"] + d["earned stone"] for d in days):
        broken.append("full purses lose more than 2 of 100 coins and stones")
    for purse, use, most in (("coins", "bought", 3), ("stone", "built", 7)):
        if max(longest_pause([d[use] for d in p.days]) for p in players) > most:
            broken.append(f"more than {most} days in which {purse} buy nothing")
    return broken


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("--minutes", type=int, default=30, help="play time of a day")
    options.add_argument("--days", action="store_true", help="every day of one player, as CSV")
    options = options.parse_args()
    players = []
    for seed in range(1 if options.days else PLAYERS):
        players.append(Player(seed, options.minutes))
        for day in range(1, DAYS + 1):
            players[-1].play_day(day)
    if options.days:
        keys = list(players[0].days[0])
        print(",".join(keys))
        for day in players[0].days:
            print(",".join(f"{day[k]:g}" for k in keys))
        return 0
    shown = ["levels", "stars", "power", "healed", "full %", "harvests", "merges", "earned coins", "coins",
             "earned stone", "stone", "gems", "chalices"]
    print("| day | " + " | ".join(shown) + " |\n|" + "---|" * (len(shown) + 1))
    for day in (1, 2, 3, 5, 7, 10, 14, 21, 30):
        print(f"| {day} | " + " | ".join(f"{statistics.median(p.days[day - 1][k] for p in players):.0f}" for k in shown) + " |")
    print("\nopens on day (early, middle, late player)")
    for what, name in GATES + [(f"{c}_{l}", name) for name, (c, l) in KEYS.items()]:
        when = sorted(p.opened.get(name, 99) for p in players)
        print(f"{what!s:>14}  {name:16}", *(f"{when[len(when) * part // 10]:3}" for part in (1, 5, 9)))
    broken = check(players, options.minutes)
    print("\n" + ("\n".join("BROKEN: " + line for line in broken) or "All promises hold."))
    return bool(broken)


if __name__ == "__main__":
    sys.exit(main())
