<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Land" tilewidth="64" tileheight="64" tilecount="72" columns="8">
 <image source="Land.png" width="512" height="576"/>
 <tile id="0" type="tile_grasslands_a">
  <properties>
   <property name="prefab" value="Ground_Grasslands_A"/>
  </properties>
 </tile>
 <tile id="1" type="tile_grasslands_b">
  <properties>
   <property name="prefab" value="Ground_Grasslands_B"/>
  </properties>
 </tile>
 <tile id="2" type="tile_grasslands_c">
  <properties>
   <property name="prefab" value="Ground_Grasslands_C"/>
  </properties>
 </tile>
 <tile id="3" type="tile_grasslands_d">
  <properties>
   <property name="prefab" value="Ground_Grasslands_D"/>
  </properties>
 </tile>
 <tile id="4" type="tile_premium">
  <properties>
   <property name="prefab" value="Ground_Premium"/>
  </properties>
 </tile>
 <tile id="7" type="camera start">
  <properties>
   <property name="cameraStart" value="x"/>
  </properties>
 </tile>
 <tile id="8" type="dead 1">
 </tile>
 <tile id="9" type="dead 2">
 </tile>
 <tile id="10" type="dead 3">
 </tile>
 <tile id="11" type="dead 4">
 </tile>
 <tile id="12" type="dead 5">
 </tile>
 <tile id="13" type="dead 6">
 </tile>
 <tile id="14" type="dead 7">
 </tile>
 <tile id="15" type="dead 10">
 </tile>
 <tile id="16" type="fog A">
  <properties>
   <property name="Fog" value="A"/>
  </properties>
 </tile>
 <tile id="17" type="fog B">
  <properties>
   <property name="Fog" value="B"/>
  </properties>
 </tile>
 <tile id="18" type="fog C">
  <properties>
   <property name="Fog" value="C"/>
  </properties>
 </tile>
 <tile id="19" type="fog D">
  <properties>
   <property name="Fog" value="D"/>
  </properties>
 </tile>
 <tile id="20" type="fog E">
  <properties>
   <property name="Fog" value="E"/>
  </properties>
 </tile>
 <tile id="21" type="fog F">
  <properties>
   <property name="Fog" value="F"/>
  </properties>
 </tile>
 <tile id="22" type="fog G">
  <properties>
   <property name="Fog" value="G"/>
  </properties>
 </tile>
 <tile id="23" type="fog H">
  <properties>
   <property name="Fog" value="H"/>
  </properties>
 </tile>
 <tile id="24" type="key A">
  <properties>
   <property name="KeyObject" value="Key_A"/>
  </properties>
 </tile>
 <tile id="25" type="key B">
  <properties>
   <property name="KeyObject" value="Key_B"/>
  </properties>
 </tile>
 <tile id="26" type="key C">
  <properties>
   <property name="KeyObject" value="Key_C"/>
  </properties>
 </tile>
 <tile id="27" type="key D">
  <properties>
   <property name="KeyObject" value="Key_D"/>
  </properties>
 </tile>
 <tile id="28" type="fog I">
  <properties>
   <property name="Fog" value="I"/>
  </properties>
 </tile>
 <tile id="29" type="fog J">
  <properties>
   <property name="Fog" value="J"/>
  </properties>
 </tile>
 <tile id="30" type="fog K">
  <properties>
   <property name="Fog" value="K"/>
  </properties>
 </tile>
 <tile id="32" type="tile_start_a">
  <properties>
   <property name="prefab" value="Ground_Start_A"/>
  </properties>
 </tile>
 <tile id="33" type="tile_start_b">
  <properties>
   <property name="prefab" value="Ground_Start_B"/>
  </properties>
 </tile>
 <tile id="34" type="tile_start_c">
  <properties>
   <property name="prefab" value="Ground_Start_C"/>
  </properties>
 </tile>
 <tile id="35" type="tile_start_d">
  <properties>
   <property name="prefab" value="Ground_Start_D"/>
  </properties>
 </tile>
 <tile id="36" type="tile_outskirts_a">
  <properties>
   <property name="prefab" value="Ground_Outskirts_A"/>
  </properties>
 </tile>
 <tile id="37" type="tile_outskirts_b">
  <properties>
   <property name="prefab" value="Ground_Outskirts_B"/>
  </properties>
 </tile>
 <tile id="38" type="tile_outskirts_c">
  <properties>
   <property name="prefab" value="Ground_Outskirts_C"/>
  </properties>
 </tile>
 <tile id="39" type="tile_outskirts_d">
  <properties>
   <property name="prefab" value="Ground_Outskirts_D"/>
  </properties>
 </tile>
 <tile id="40" type="tile_grove_a">
  <properties>
   <property name="prefab" value="Ground_Grove_A"/>
  </properties>
 </tile>
 <tile id="41" type="tile_grove_b">
  <properties>
   <property name="prefab" value="Ground_Grove_B"/>
  </properties>
 </tile>
 <tile id="42" type="tile_grove_c">
  <properties>
   <property name="prefab" value="Ground_Grove_C"/>
  </properties>
 </tile>
 <tile id="43" type="tile_grove_d">
  <properties>
   <property name="prefab" value="Ground_Grove_D"/>
  </properties>
 </tile>
 <tile id="44" type="tile_camp_a">
  <properties>
   <property name="prefab" value="Ground_Camp_A"/>
  </properties>
 </tile>
 <tile id="45" type="tile_camp_b">
  <properties>
   <property name="prefab" value="Ground_Camp_B"/>
  </properties>
 </tile>
 <tile id="46" type="tile_camp_c">
  <properties>
   <property name="prefab" value="Ground_Camp_C"/>
  </properties>
 </tile>
 <tile id="47" type="tile_camp_d">
  <properties>
   <property name="prefab" value="Ground_Camp_D"/>
  </properties>
 </tile>
 <tile id="48" type="tile_frost_a">
  <properties>
   <property name="prefab" value="Ground_Frost_A"/>
  </properties>
 </tile>
 <tile id="49" type="tile_frost_b">
  <properties>
   <property name="prefab" value="Ground_Frost_B"/>
  </properties>
 </tile>
 <tile id="50" type="tile_frost_c">
  <properties>
   <property name="prefab" value="Ground_Frost_C"/>
  </properties>
 </tile>
 <tile id="51" type="tile_frost_d">
  <properties>
   <property name="prefab" value="Ground_Frost_D"/>
  </properties>
 </tile>
 <tile id="52" type="tile_blossom_a">
  <properties>
   <property name="prefab" value="Ground_Blossom_A"/>
  </properties>
 </tile>
 <tile id="53" type="tile_blossom_b">
  <properties>
   <property name="prefab" value="Ground_Blossom_B"/>
  </properties>
 </tile>
 <tile id="54" type="tile_blossom_c">
  <properties>
   <property name="prefab" value="Ground_Blossom_C"/>
  </properties>
 </tile>
 <tile id="55" type="tile_blossom_d">
  <properties>
   <property name="prefab" value="Ground_Blossom_D"/>
  </properties>
 </tile>
 <tile id="56" type="tile_frost_ice">
  <properties>
   <property name="prefab" value="Ground_Frost_Ice"/>
  </properties>
 </tile>
 <tile id="57" type="tile_coral_a">
  <properties>
   <property name="prefab" value="Ground_Coral_A"/>
  </properties>
 </tile>
 <tile id="58" type="tile_coral_b">
  <properties>
   <property name="prefab" value="Ground_Coral_B"/>
  </properties>
 </tile>
 <tile id="59" type="tile_coral_c">
  <properties>
   <property name="prefab" value="Ground_Coral_C"/>
  </properties>
 </tile>
 <tile id="60" type="tile_coral_d">
  <properties>
   <property name="prefab" value="Ground_Coral_D"/>
  </properties>
 </tile>
 <tile id="61" type="tile_amber_a">
  <properties>
   <property name="prefab" value="Ground_Amber_A"/>
  </properties>
 </tile>
 <tile id="62" type="tile_amber_b">
  <properties>
   <property name="prefab" value="Ground_Amber_B"/>
  </properties>
 </tile>
 <tile id="63" type="tile_amber_c">
  <properties>
   <property name="prefab" value="Ground_Amber_C"/>
  </properties>
 </tile>
 <tile id="64" type="tile_amber_d">
  <properties>
   <property name="prefab" value="Ground_Amber_D"/>
  </properties>
 </tile>
 <tile id="65" type="tile_night_a">
  <properties>
   <property name="prefab" value="Ground_Night_A"/>
  </properties>
 </tile>
 <tile id="66" type="tile_night_b">
  <properties>
   <property name="prefab" value="Ground_Night_B"/>
  </properties>
 </tile>
 <tile id="67" type="tile_night_c">
  <properties>
   <property name="prefab" value="Ground_Night_C"/>
  </properties>
 </tile>
 <tile id="68" type="tile_night_d">
  <properties>
   <property name="prefab" value="Ground_Night_D"/>
  </properties>
 </tile>
</tileset>
