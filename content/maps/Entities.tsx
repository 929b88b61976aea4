<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Entities" tilewidth="64" tileheight="64" tilecount="208" columns="8">
 <image source="Entities.png" width="512" height="1664"/>
 <tile id="0" type="egg_crimson">
  <properties>
   <property name="prefab" value="Dragon_Crimson_0"/>
  </properties>
 </tile>
 <tile id="1" type="egg_leaf">
  <properties>
   <property name="prefab" value="Dragon_Leaf_0"/>
  </properties>
 </tile>
 <tile id="2" type="egg_water">
  <properties>
   <property name="prefab" value="Dragon_Water_0"/>
  </properties>
 </tile>
 <tile id="3" type="egg_violet">
  <properties>
   <property name="prefab" value="Dragon_Violet_0"/>
  </properties>
 </tile>
 <tile id="7" type="filler">
  <properties>
   <property name="IsFiller" value="x"/>
  </properties>
 </tile>
 <tile id="8" type="flower_1">
  <properties>
   <property name="prefab" value="Dreamflower_1"/>
  </properties>
 </tile>
 <tile id="9" type="flower_2">
  <properties>
   <property name="prefab" value="Dreamflower_2"/>
  </properties>
 </tile>
 <tile id="10" type="flower_3">
  <properties>
   <property name="prefab" value="Dreamflower_3"/>
  </properties>
 </tile>
 <tile id="11" type="flower_4">
  <properties>
   <property name="prefab" value="Dreamflower_4"/>
  </properties>
 </tile>
 <tile id="12" type="flower_5">
  <properties>
   <property name="prefab" value="Dreamflower_5"/>
  </properties>
 </tile>
 <tile id="13" type="flower_6">
  <properties>
   <property name="prefab" value="Dreamflower_6"/>
  </properties>
 </tile>
 <tile id="14" type="flower_7">
  <properties>
   <property name="prefab" value="Dreamflower_7"/>
  </properties>
 </tile>
 <tile id="16" type="tree_1">
  <properties>
   <property name="prefab" value="Green_Tree_1"/>
  </properties>
 </tile>
 <tile id="17" type="tree_2">
  <properties>
   <property name="prefab" value="Green_Tree_2"/>
  </properties>
 </tile>
 <tile id="18" type="tree_3">
  <properties>
   <property name="prefab" value="Green_Tree_3"/>
  </properties>
 </tile>
 <tile id="19" type="tree_4">
  <properties>
   <property name="prefab" value="Green_Tree_4"/>
  </properties>
 </tile>
 <tile id="20" type="tree_5">
  <properties>
   <property name="prefab" value="Green_Tree_5"/>
  </properties>
 </tile>
 <tile id="21" type="tree_6">
  <properties>
   <property name="prefab" value="Green_Tree_6"/>
  </properties>
 </tile>
 <tile id="22" type="tree_7">
  <properties>
   <property name="prefab" value="Green_Tree_7"/>
  </properties>
 </tile>
 <tile id="24" type="mushroom_1">
  <properties>
   <property name="prefab" value="Mushroom_1"/>
  </properties>
 </tile>
 <tile id="25" type="mushroom_2">
  <properties>
   <property name="prefab" value="Mushroom_2"/>
  </properties>
 </tile>
 <tile id="26" type="mushroom_3">
  <properties>
   <property name="prefab" value="Mushroom_3"/>
  </properties>
 </tile>
 <tile id="27" type="mushroom_4">
  <properties>
   <property name="prefab" value="Mushroom_4"/>
  </properties>
 </tile>
 <tile id="28" type="mushroom_5">
  <properties>
   <property name="prefab" value="Mushroom_5"/>
  </properties>
 </tile>
 <tile id="29" type="mushroom_6">
  <properties>
   <property name="prefab" value="Mushroom_6"/>
  </properties>
 </tile>
 <tile id="32" type="crystal_1">
  <properties>
   <property name="prefab" value="Crystal_1"/>
  </properties>
 </tile>
 <tile id="33" type="crystal_2">
  <properties>
   <property name="prefab" value="Crystal_2"/>
  </properties>
 </tile>
 <tile id="34" type="crystal_3">
  <properties>
   <property name="prefab" value="Crystal_3"/>
  </properties>
 </tile>
 <tile id="35" type="crystal_4">
  <properties>
   <property name="prefab" value="Crystal_4"/>
  </properties>
 </tile>
 <tile id="36" type="crystal_5">
  <properties>
   <property name="prefab" value="Crystal_5"/>
  </properties>
 </tile>
 <tile id="37" type="crystal_6">
  <properties>
   <property name="prefab" value="Crystal_6"/>
  </properties>
 </tile>
 <tile id="40" type="coin_1">
  <properties>
   <property name="prefab" value="Magic_Coin_1_Root"/>
  </properties>
 </tile>
 <tile id="41" type="coin_2">
  <properties>
   <property name="prefab" value="Magic_Coin_2_Root"/>
  </properties>
 </tile>
 <tile id="42" type="coin_3">
  <properties>
   <property name="prefab" value="Magic_Coin_3_Root"/>
  </properties>
 </tile>
 <tile id="43" type="coin_4">
  <properties>
   <property name="prefab" value="Magic_Coin_4_Root"/>
  </properties>
 </tile>
 <tile id="44" type="coin_5">
  <properties>
   <property name="prefab" value="Magic_Coin_5_Root"/>
  </properties>
 </tile>
 <tile id="45" type="coin_6">
  <properties>
   <property name="prefab" value="Magic_Coin_6_Root"/>
  </properties>
 </tile>
 <tile id="48" type="chest_1">
  <properties>
   <property name="prefab" value="Chest_1"/>
  </properties>
 </tile>
 <tile id="49" type="chest_2">
  <properties>
   <property name="prefab" value="Chest_2"/>
  </properties>
 </tile>
 <tile id="50" type="chest_3">
  <properties>
   <property name="prefab" value="Chest_3"/>
  </properties>
 </tile>
 <tile id="51" type="fruit_tree">
  <properties>
   <property name="prefab" value="Fruit_Tree"/>
  </properties>
 </tile>
 <tile id="52" type="rock">
  <properties>
   <property name="prefab" value="Rock"/>
  </properties>
 </tile>
 <tile id="53" type="rock_2x2">
  <properties>
   <property name="prefab" value="Rock_2x2"/>
  </properties>
 </tile>
 <tile id="54" type="statue_2x2">
  <properties>
   <property name="prefab" value="Statue_2x2"/>
  </properties>
 </tile>
 <tile id="55" type="gate_of_healing">
  <properties>
   <property name="prefab" value="Gate_Of_Healing"/>
  </properties>
 </tile>
 <tile id="56" type="dragon_crimson_1_head">
  <properties>
   <property name="prefab" value="Dragon_Crimson_1"/>
  </properties>
 </tile>
 <tile id="57" type="dragon_leaf_1_head">
  <properties>
   <property name="prefab" value="Dragon_Leaf_1"/>
  </properties>
 </tile>
 <tile id="58" type="dragon_water_1_head">
  <properties>
   <property name="prefab" value="Dragon_Water_1"/>
  </properties>
 </tile>
 <tile id="59" type="dragon_violet_1_head">
  <properties>
   <property name="prefab" value="Dragon_Violet_1"/>
  </properties>
 </tile>
 <tile id="60" type="dragon_home_1">
  <properties>
   <property name="prefab" value="MonsterHouse_1"/>
  </properties>
 </tile>
 <tile id="61" type="temple_1">
  <properties>
   <property name="prefab" value="Temple_1"/>
  </properties>
 </tile>
 <tile id="62" type="sign">
  <properties>
   <property name="prefab" value="Tip_Sign"/>
  </properties>
 </tile>
 <tile id="64" type="stone_1">
  <properties>
   <property name="prefab" value="Stone_1_Root"/>
  </properties>
 </tile>
 <tile id="65" type="stone_2">
  <properties>
   <property name="prefab" value="Stone_2_Root"/>
  </properties>
 </tile>
 <tile id="66" type="stone_3">
  <properties>
   <property name="prefab" value="Stone_3_Root"/>
  </properties>
 </tile>
 <tile id="67" type="grass_1">
  <properties>
   <property name="prefab" value="Grass_1"/>
  </properties>
 </tile>
 <tile id="68" type="grass_2">
  <properties>
   <property name="prefab" value="Grass_2"/>
  </properties>
 </tile>
 <tile id="69" type="grass_3">
  <properties>
   <property name="prefab" value="Grass_3"/>
  </properties>
 </tile>
 <tile id="70" type="grass_4">
  <properties>
   <property name="prefab" value="Grass_4"/>
  </properties>
 </tile>
 <tile id="71" type="grass_5">
  <properties>
   <property name="prefab" value="Grass_5"/>
  </properties>
 </tile>
 <tile id="72" type="living_stone_1">
  <properties>
   <property name="prefab" value="Living_Stone_1"/>
  </properties>
 </tile>
 <tile id="73" type="living_stone_2">
  <properties>
   <property name="prefab" value="Living_Stone_2"/>
  </properties>
 </tile>
 <tile id="74" type="living_stone_3">
  <properties>
   <property name="prefab" value="Living_Stone_3"/>
  </properties>
 </tile>
 <tile id="75" type="living_stone_4">
  <properties>
   <property name="prefab" value="Living_Stone_4"/>
  </properties>
 </tile>
 <tile id="76" type="living_stone_5">
  <properties>
   <property name="prefab" value="Living_Stone_5"/>
  </properties>
 </tile>
 <tile id="77" type="living_stone_6">
  <properties>
   <property name="prefab" value="Living_Stone_6"/>
  </properties>
 </tile>
 <tile id="78" type="fruit_1">
  <properties>
   <property name="prefab" value="Fruit_1"/>
  </properties>
 </tile>
 <tile id="79" type="fruit_2">
  <properties>
   <property name="prefab" value="Fruit_2"/>
  </properties>
 </tile>
 <tile id="80" type="fruit_3">
  <properties>
   <property name="prefab" value="Fruit_3"/>
  </properties>
 </tile>
 <tile id="81" type="fruit_4">
  <properties>
   <property name="prefab" value="Fruit_4"/>
  </properties>
 </tile>
 <tile id="82" type="elder_tree_1">
  <properties>
   <property name="prefab" value="Elder_Tree_1"/>
  </properties>
 </tile>
 <tile id="83" type="elder_tree_2">
  <properties>
   <property name="prefab" value="Elder_Tree_2"/>
  </properties>
 </tile>
 <tile id="84" type="elder_tree_3">
  <properties>
   <property name="prefab" value="Elder_Tree_3"/>
  </properties>
 </tile>
 <tile id="85" type="elder_tree_4">
  <properties>
   <property name="prefab" value="Elder_Tree_4"/>
  </properties>
 </tile>
 <tile id="86" type="elder_tree_5">
  <properties>
   <property name="prefab" value="Elder_Tree_5"/>
  </properties>
 </tile>
 <tile id="87" type="gold_storage_1">
  <properties>
   <property name="prefab" value="GoldStorage_1"/>
  </properties>
 </tile>
 <tile id="88" type="gold_storage_2">
  <properties>
   <property name="prefab" value="GoldStorage_2"/>
  </properties>
 </tile>
 <tile id="89" type="gold_storage_3">
  <properties>
   <property name="prefab" value="GoldStorage_3"/>
  </properties>
 </tile>
 <tile id="90" type="gold_storage_4">
  <properties>
   <property name="prefab" value="GoldStorage_4"/>
  </properties>
 </tile>
 <tile id="91" type="gold_storage_5">
  <properties>
   <property name="prefab" value="GoldStorage_5"/>
  </properties>
 </tile>
 <tile id="92" type="stone_storage_1">
  <properties>
   <property name="prefab" value="StoneStorage_1"/>
  </properties>
 </tile>
 <tile id="93" type="stone_storage_2">
  <properties>
   <property name="prefab" value="StoneStorage_2"/>
  </properties>
 </tile>
 <tile id="94" type="stone_storage_3">
  <properties>
   <property name="prefab" value="StoneStorage_3"/>
  </properties>
 </tile>
 <tile id="95" type="stone_storage_4">
  <properties>
   <property name="prefab" value="StoneStorage_4"/>
  </properties>
 </tile>
 <tile id="96" type="stone_storage_5">
  <properties>
   <property name="prefab" value="StoneStorage_5"/>
  </properties>
 </tile>
 <tile id="97" type="dragon_home_4">
  <properties>
   <property name="prefab" value="MonsterHouse_4"/>
  </properties>
 </tile>
 <tile id="98" type="fallen_star_0">
  <properties>
   <property name="prefab" value="Fallen_Star_0"/>
  </properties>
 </tile>
 <tile id="99" type="fallen_star_1">
  <properties>
   <property name="prefab" value="Fallen_Star_1"/>
  </properties>
 </tile>
 <tile id="100" type="fallen_star_2">
  <properties>
   <property name="prefab" value="Fallen_Star_2"/>
  </properties>
 </tile>
 <tile id="101" type="fallen_star_3">
  <properties>
   <property name="prefab" value="Fallen_Star_3"/>
  </properties>
 </tile>
 <tile id="102" type="fallen_star_4">
  <properties>
   <property name="prefab" value="Fallen_Star_4"/>
  </properties>
 </tile>
 <tile id="103" type="fallen_star_5">
  <properties>
   <property name="prefab" value="Fallen_Star_5"/>
  </properties>
 </tile>
 <tile id="104" type="rock_crack_1x1">
  <properties>
   <property name="prefab" value="Rock_Crack_1x1"/>
  </properties>
 </tile>
 <tile id="105" type="rock_crack_2x1">
  <properties>
   <property name="prefab" value="Rock_Crack_2x1"/>
  </properties>
 </tile>
 <tile id="106" type="rock_crack_2x2">
  <properties>
   <property name="prefab" value="Rock_Crack_2x2"/>
  </properties>
 </tile>
 <tile id="107" type="premium_1">
  <properties>
   <property name="prefab" value="Premium_1_Root"/>
  </properties>
 </tile>
 <tile id="108" type="premium_2">
  <properties>
   <property name="prefab" value="Premium_2_Root"/>
  </properties>
 </tile>
 <tile id="109" type="healer">
  <properties>
   <property name="prefab" value="Healer"/>
  </properties>
 </tile>
 <tile id="110" type="portal_piece">
  <properties>
   <property name="prefab" value="Portal_Piece"/>
  </properties>
 </tile>
 <tile id="111" type="portal">
  <properties>
   <property name="prefab" value="Portal"/>
  </properties>
 </tile>
 <tile id="112" type="temple_ruins">
  <properties>
   <property name="prefab" value="Temple_Ruins_2x2"/>
  </properties>
 </tile>
 <tile id="113" type="life_orb_1">
  <properties>
   <property name="prefab" value="Life_Orb_1_Root"/>
  </properties>
 </tile>
 <tile id="114" type="life_orb_2">
  <properties>
   <property name="prefab" value="Life_Orb_2_Root"/>
  </properties>
 </tile>
 <tile id="115" type="life_orb_3">
  <properties>
   <property name="prefab" value="Life_Orb_3_Root"/>
  </properties>
 </tile>
 <tile id="116" type="life_orb_4">
  <properties>
   <property name="prefab" value="Life_Orb_4_Root"/>
  </properties>
 </tile>
 <tile id="117" type="life_orb_5">
  <properties>
   <property name="prefab" value="Life_Orb_5_Root"/>
  </properties>
 </tile>
 <tile id="118" type="life_basket">
  <properties>
   <property name="prefab" value="Life_Basket"/>
  </properties>
 </tile>
 <tile id="119" type="chest_old">
  <properties>
   <property name="prefab" value="Chest_Old"/>
  </properties>
 </tile>
 <tile id="120" type="nest_crimson">
  <properties>
   <property name="prefab" value="Dragon_Crimson_Nest"/>
  </properties>
 </tile>
 <tile id="121" type="nest_leaf">
  <properties>
   <property name="prefab" value="Dragon_Leaf_Nest"/>
  </properties>
 </tile>
 <tile id="122" type="nest_violet">
  <properties>
   <property name="prefab" value="Dragon_Violet_Nest"/>
  </properties>
 </tile>
 <tile id="123" type="nest_water">
  <properties>
   <property name="prefab" value="Dragon_Water_Nest"/>
  </properties>
 </tile>
 <tile id="124" type="nest_stone">
  <properties>
   <property name="prefab" value="Dragon_Stone_Nest"/>
  </properties>
 </tile>
 <tile id="125" type="nest_mushroom">
  <properties>
   <property name="prefab" value="Dragon_Mushroom_Nest"/>
  </properties>
 </tile>
 <tile id="126" type="dragon_crimson_2_head">
  <properties>
   <property name="prefab" value="Dragon_Crimson_2"/>
  </properties>
 </tile>
 <tile id="127" type="dragon_crimson_3_head">
  <properties>
   <property name="prefab" value="Dragon_Crimson_3"/>
  </properties>
 </tile>
 <tile id="128" type="dragon_crimson_4_head">
  <properties>
   <property name="prefab" value="Dragon_Crimson_4"/>
  </properties>
 </tile>
 <tile id="129" type="dragon_leaf_2_head">
  <properties>
   <property name="prefab" value="Dragon_Leaf_2"/>
  </properties>
 </tile>
 <tile id="130" type="dragon_leaf_3_head">
  <properties>
   <property name="prefab" value="Dragon_Leaf_3"/>
  </properties>
 </tile>
 <tile id="131" type="dragon_leaf_4_head">
  <properties>
   <property name="prefab" value="Dragon_Leaf_4"/>
  </properties>
 </tile>
 <tile id="132" type="dragon_water_2_head">
  <properties>
   <property name="prefab" value="Dragon_Water_2"/>
  </properties>
 </tile>
 <tile id="133" type="dragon_water_3_head">
  <properties>
   <property name="prefab" value="Dragon_Water_3"/>
  </properties>
 </tile>
 <tile id="134" type="dragon_water_4_head">
  <properties>
   <property name="prefab" value="Dragon_Water_4"/>
  </properties>
 </tile>
 <tile id="135" type="dragon_violet_2_head">
  <properties>
   <property name="prefab" value="Dragon_Violet_2"/>
  </properties>
 </tile>
 <tile id="136" type="dragon_violet_3_head">
  <properties>
   <property name="prefab" value="Dragon_Violet_3"/>
  </properties>
 </tile>
 <tile id="137" type="dragon_violet_4_head">
  <properties>
   <property name="prefab" value="Dragon_Violet_4"/>
  </properties>
 </tile>
 <tile id="138" type="egg_stone">
  <properties>
   <property name="prefab" value="Dragon_Stone_0"/>
  </properties>
 </tile>
 <tile id="139" type="dragon_stone_1_head">
  <properties>
   <property name="prefab" value="Dragon_Stone_1"/>
  </properties>
 </tile>
 <tile id="140" type="dragon_stone_2_head">
  <properties>
   <property name="prefab" value="Dragon_Stone_2"/>
  </properties>
 </tile>
 <tile id="141" type="dragon_stone_3_head">
  <properties>
   <property name="prefab" value="Dragon_Stone_3"/>
  </properties>
 </tile>
 <tile id="142" type="dragon_stone_4_head">
  <properties>
   <property name="prefab" value="Dragon_Stone_4"/>
  </properties>
 </tile>
 <tile id="143" type="egg_mushroom">
  <properties>
   <property name="prefab" value="Dragon_Mushroom_0"/>
  </properties>
 </tile>
 <tile id="144" type="dragon_mushroom_1_head">
  <properties>
   <property name="prefab" value="Dragon_Mushroom_1"/>
  </properties>
 </tile>
 <tile id="145" type="dragon_mushroom_2_head">
  <properties>
   <property name="prefab" value="Dragon_Mushroom_2"/>
  </properties>
 </tile>
 <tile id="146" type="dragon_mushroom_3_head">
  <properties>
   <property name="prefab" value="Dragon_Mushroom_3"/>
  </properties>
 </tile>
 <tile id="147" type="dragon_mushroom_4_head">
  <properties>
   <property name="prefab" value="Dragon_Mushroom_4"/>
  </properties>
 </tile>
 <tile id="148" type="egg_sun">
  <properties>
   <property name="prefab" value="Dragon_Sun_0"/>
  </properties>
 </tile>
 <tile id="149" type="dragon_sun_1_head">
  <properties>
   <property name="prefab" value="Dragon_Sun_1"/>
  </properties>
 </tile>
 <tile id="150" type="dragon_sun_2_head">
  <properties>
   <property name="prefab" value="Dragon_Sun_2"/>
  </properties>
 </tile>
 <tile id="151" type="dragon_sun_3_head">
  <properties>
   <property name="prefab" value="Dragon_Sun_3"/>
  </properties>
 </tile>
 <tile id="152" type="dragon_sun_4_head">
  <properties>
   <property name="prefab" value="Dragon_Sun_4"/>
  </properties>
 </tile>
 <tile id="153" type="egg_star">
  <properties>
   <property name="prefab" value="Dragon_Star_0"/>
  </properties>
 </tile>
 <tile id="154" type="dragon_star_1_head">
  <properties>
   <property name="prefab" value="Dragon_Star_1"/>
  </properties>
 </tile>
 <tile id="155" type="dragon_star_2_head">
  <properties>
   <property name="prefab" value="Dragon_Star_2"/>
  </properties>
 </tile>
 <tile id="156" type="dragon_star_3_head">
  <properties>
   <property name="prefab" value="Dragon_Star_3"/>
  </properties>
 </tile>
 <tile id="157" type="dragon_star_4_head">
  <properties>
   <property name="prefab" value="Dragon_Star_4"/>
  </properties>
 </tile>
 <tile id="158" type="zomblin_1_head">
  <properties>
   <property name="prefab" value="Zomblin_1_Root"/>
  </properties>
 </tile>
 <tile id="159" type="zomblin_cave">
  <properties>
   <property name="prefab" value="Burrow"/>
  </properties>
 </tile>
 <tile id="160" type="wishing_well">
  <properties>
   <property name="prefab" value="WishingWell"/>
  </properties>
 </tile>
 <tile id="161" type="boon_plinth">
  <properties>
   <property name="prefab" value="BoonPlinth"/>
  </properties>
 </tile>
 <tile id="162" type="starter_chest">
  <properties>
   <property name="prefab" value="Gold_Chest_1"/>
  </properties>
 </tile>
 <tile id="163" type="zomblin_2_head">
  <properties>
   <property name="prefab" value="Zomblin_2_Root"/>
  </properties>
 </tile>
 <tile id="164" type="zomblin_1_head">
  <properties>
   <property name="prefab" value="Zomblin_3_Root"/>
  </properties>
 </tile>
 <tile id="165" type="zomblin_2_head">
  <properties>
   <property name="prefab" value="Zomblin_4_Root"/>
  </properties>
 </tile>
 <tile id="166" type="zomblin_1_head">
  <properties>
   <property name="prefab" value="Zomblin_5_Root"/>
  </properties>
 </tile>
 <tile id="167" type="zomblin_2_head">
  <properties>
   <property name="prefab" value="Zomblin_Cow_Root"/>
  </properties>
 </tile>
 <tile id="168" type="dragon_star_3_head">
  <properties>
   <property name="prefab" value="Dragon_Asleep_3"/>
  </properties>
 </tile>
 <tile id="169" type="dragon_violet_2_head">
  <properties>
   <property name="prefab" value="Dragon_Asleep_2"/>
  </properties>
 </tile>
 <tile id="170" type="sea_flower_light">
  <properties>
   <property name="prefab" value="Sea_Flower_Light"/>
  </properties>
 </tile>
 <tile id="171" type="sea_flower_crystal">
  <properties>
   <property name="prefab" value="Sea_Flower_Crystal"/>
  </properties>
 </tile>
 <tile id="172" type="sea_flower_egg">
  <properties>
   <property name="prefab" value="Sea_Flower_Egg"/>
  </properties>
 </tile>
 <tile id="173" type="boat">
  <properties>
   <property name="prefab" value="Boat"/>
  </properties>
 </tile>
 <tile id="174" type="ram_ship">
  <properties>
   <property name="prefab" value="RAM_Ship"/>
  </properties>
 </tile>
 <tile id="175" type="jellyfish_1">
  <properties>
   <property name="prefab" value="Jellyfish_1"/>
  </properties>
 </tile>
 <tile id="176" type="jellyfish_2">
  <properties>
   <property name="prefab" value="Jellyfish_2"/>
  </properties>
 </tile>
 <tile id="177" type="whale">
  <properties>
   <property name="prefab" value="Whale"/>
  </properties>
 </tile>
 <tile id="185" type="leaf_pile_1">
  <properties>
   <property name="prefab" value="Leaf_Pile_1"/>
  </properties>
 </tile>
 <tile id="186" type="leaf_pile_2">
  <properties>
   <property name="prefab" value="Leaf_Pile_2"/>
  </properties>
 </tile>
 <tile id="187" type="leaf_pile_3">
  <properties>
   <property name="prefab" value="Leaf_Pile_3"/>
  </properties>
 </tile>
 <tile id="188" type="pumpkin_1">
  <properties>
   <property name="prefab" value="Pumpkin_1"/>
  </properties>
 </tile>
 <tile id="189" type="pumpkin_2">
  <properties>
   <property name="prefab" value="Pumpkin_2"/>
  </properties>
 </tile>
 <tile id="190" type="pumpkin_3">
  <properties>
   <property name="prefab" value="Pumpkin_3"/>
  </properties>
 </tile>
 <tile id="191" type="pumpkin_4">
  <properties>
   <property name="prefab" value="Pumpkin_4"/>
  </properties>
 </tile>
 <tile id="195" type="wish_bloom">
  <properties>
   <property name="prefab" value="Wish_Bloom"/>
  </properties>
 </tile>
 <tile id="196" type="star_dust">
  <properties>
   <property name="prefab" value="Star_Dust"/>
  </properties>
 </tile>
 <tile id="197" type="seed_lantern">
  <properties>
   <property name="prefab" value="Seed_Lantern"/>
  </properties>
 </tile>
 <tile id="198" type="night_bud_1">
  <properties>
   <property name="prefab" value="Night_Bud_1"/>
  </properties>
 </tile>
 <tile id="199" type="night_bud_2">
  <properties>
   <property name="prefab" value="Night_Bud_2"/>
  </properties>
 </tile>
 <tile id="200" type="night_bud_3">
  <properties>
   <property name="prefab" value="Night_Bud_3"/>
  </properties>
 </tile>
 <tile id="201" type="bottomless_nut">
  <properties>
   <property name="prefab" value="Bottomless_Nut"/>
  </properties>
 </tile>
</tileset>
