#pragma once

#include "engine/base/Enum.h"

namespace game {

// The columns of the object table, in their order.
ENUM(Data_Object_Definitions, int, Chain_Order, Prediscovered_, iLvl, Prefab, W, H, Visible_Level, Is_Egg,
     Is_Dead, Rarity, ZPush, DAPL, Saves, Can_Drag, Allow_Drop_Far_Out_Of_Bounds, Can_Select,
     Hide_Selection_Info_and_Highlight, UI_, Can_Spawn_Directly, Unlock_Hours, Track_Creation_in_Home_Levels,
     Can_Steal, Force_Home_, Bring_Home_Cost, Dupe_Chance, Dupe_Cost, Event_Dupe_Chance, Event_Dupe_Cost,
     Sort_Order, Creation_Score, Sell_Value, Event_Sell_Value, Disc_Reward_Level, Confirm_Sell_,
     Stop_Sell_if_Last_of_Category, Strength, Float_Register_2, Float_Register_3, Uses_Dynamic_Strength,
     Dragon_Power, Win_Proxy, Egg_Proxy___Min_DP, Level_Egg_Home_Proxy, LEHP_T2, Chain_Bonus_Loot_Drop,
     SFX_Unique_Appear, On_Created__Custom_Function, On_Created__Dialog_ID, On_Destroyed__Custom_Function,
     Adjacent_Tile_Restored_Callback, Stores_Currency_Enum, Level_End_Loot_Swap, HP, Enemy_Breakable,
     Dragon_Breakable, Break__Count_Range, Break__Breaks_Into, Destroyed_VFX, Destroyed_SFX,
     Auto_Tap_After_Num_Seconds, Tap_Arrow_, Tap_Confirm_, On_Tap__Gem_Cost, On_Tap__Create,
     On_Tap__Use_Loot_Orb, On_Tap__Creation_Count, On_Tap__Num_Taps, On_Tap__Recharge_Every_N_Seconds,
     OT__Bonus_List, OT__Bonus_Loot, OT__Bonus_Loot_Count, OT__BL2, OT__BL2_Chance, OT__BL2_Count,
     On_Tap__Shrink, On_Tap__Die, On_Tap__Custom_Script, On_Tap__Particles, On_Tap__Audio,
     On_Selected__Game_Tip, Off_Grid, On_Creation__Keep_At_Birth_Point,
     On_Created_by_Other_Object__Spawn_at_Root, Immune_to_Death_Component, Lifetime_Range, Insta_Death_on_Die,
     Loot_Spawn_Nearby, Loot_Spawn_Count_Range, Loot_Spawn_Cycle_Charges, Loot_Spawn_Suppress_Swoop,
     Loot_Spawn_SFX, Loot_Spawn_Pulse_Time_Range, Loot_Spawn_Radius, Loot_Spawn_Show_Progress_Bar,
     Max_Concurrent_Harvesters, Harvest_Loot, Harvest_Requires_Dead_Land, Harvest_Seconds,
     Harvest_Timeout_Seconds, Harvest_Charges, Stop_Home_Harvest_, On_Harvest__Shrink,
     Lifetime___Tap___Harvest__On_Die, Non_Catalog_Build_Seconds, Categories, VideoBooth_Enabled,
     VideoBooth_Ugui_Vfx_Prefab, Key___Name, Key___Name___Plural, Key___Desc, Key___Action, Key___Chain,
     Key___Text2, Key___Display_Category, Key___Name_Short, Key___Name_Short_Plural, Mood_Points,
     FlyBy_SetOffer_Weight, FlyBy_SetOffer_CampGemCost, FlyBy_SetOffer_EventGemCost, FlyBy_ItemOffer_Weight,
     FlyBy_ItemOffer_GemCost, FlyByShopTags)

} // namespace game
