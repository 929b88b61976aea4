<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Entities" tilewidth="64" tileheight="64" tilecount="64" columns="8">
 <image source="Entities.png" width="512" height="512"/>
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
   <property name="prefab" value="Flower_1"/>
  </properties>
 </tile>
 <tile id="9" type="flower_2">
  <properties>
   <property name="prefab" value="Flower_2"/>
  </properties>
 </tile>
 <tile id="10" type="flower_3">
  <properties>
   <property name="prefab" value="Flower_3"/>
  </properties>
 </tile>
 <tile id="11" type="flower_4">
  <properties>
   <property name="prefab" value="Flower_4"/>
  </properties>
 </tile>
 <tile id="12" type="flower_5">
  <properties>
   <property name="prefab" value="Flower_5"/>
  </properties>
 </tile>
 <tile id="13" type="flower_6">
  <properties>
   <property name="prefab" value="Flower_6"/>
  </properties>
 </tile>
 <tile id="14" type="flower_7">
  <properties>
   <property name="prefab" value="Flower_7"/>
  </properties>
 </tile>
 <tile id="16" type="tree_1">
  <properties>
   <property name="prefab" value="Tree_1"/>
  </properties>
 </tile>
 <tile id="17" type="tree_2">
  <properties>
   <property name="prefab" value="Tree_2"/>
  </properties>
 </tile>
 <tile id="18" type="tree_3">
  <properties>
   <property name="prefab" value="Tree_3"/>
  </properties>
 </tile>
 <tile id="19" type="tree_4">
  <properties>
   <property name="prefab" value="Tree_4"/>
  </properties>
 </tile>
 <tile id="20" type="tree_5">
  <properties>
   <property name="prefab" value="Tree_5"/>
  </properties>
 </tile>
 <tile id="21" type="tree_6">
  <properties>
   <property name="prefab" value="Tree_6"/>
  </properties>
 </tile>
 <tile id="22" type="tree_7">
  <properties>
   <property name="prefab" value="Tree_7"/>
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
 <tile id="56" type="dragon_crimson_1">
  <properties>
   <property name="prefab" value="Dragon_Crimson_1"/>
  </properties>
 </tile>
 <tile id="57" type="dragon_leaf_1">
  <properties>
   <property name="prefab" value="Dragon_Leaf_1"/>
  </properties>
 </tile>
 <tile id="58" type="dragon_water_1">
  <properties>
   <property name="prefab" value="Dragon_Water_1"/>
  </properties>
 </tile>
 <tile id="59" type="dragon_violet_1">
  <properties>
   <property name="prefab" value="Dragon_Violet_1"/>
  </properties>
 </tile>
 <tile id="60" type="dragon_home_1">
  <properties>
   <property name="prefab" value="Dragon_Home_1"/>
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
</tileset>
