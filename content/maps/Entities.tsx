<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Entities" tilewidth="64" tileheight="64" tilecount="48" columns="8">
 <image source="Entities.png" width="512" height="384"/>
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
 <tile id="32" type="chest_1">
  <properties>
   <property name="prefab" value="Chest_1"/>
  </properties>
 </tile>
 <tile id="33" type="chest_2">
  <properties>
   <property name="prefab" value="Chest_2"/>
  </properties>
 </tile>
 <tile id="34" type="chest_3">
  <properties>
   <property name="prefab" value="Chest_3"/>
  </properties>
 </tile>
 <tile id="35" type="fruit_tree">
  <properties>
   <property name="prefab" value="Fruit_Tree"/>
  </properties>
 </tile>
 <tile id="40" type="coin_1">
  <properties>
   <property name="prefab" value="Coin_1"/>
  </properties>
 </tile>
 <tile id="41" type="coin_2">
  <properties>
   <property name="prefab" value="Coin_2"/>
  </properties>
 </tile>
 <tile id="42" type="coin_3">
  <properties>
   <property name="prefab" value="Coin_3"/>
  </properties>
 </tile>
</tileset>
