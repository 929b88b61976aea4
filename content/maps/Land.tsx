<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Land" tilewidth="64" tileheight="64" tilecount="32" columns="8">
 <image source="Land.png" width="512" height="256"/>
 <tile id="0" type="tile_grass_a">
  <properties>
   <property name="prefab" value="Ground_Grass_A"/>
  </properties>
 </tile>
 <tile id="1" type="tile_grass_b">
  <properties>
   <property name="prefab" value="Ground_Grass_B"/>
  </properties>
 </tile>
 <tile id="2" type="tile_grass_c">
  <properties>
   <property name="prefab" value="Ground_Grass_C"/>
  </properties>
 </tile>
 <tile id="3" type="tile_grass_d">
  <properties>
   <property name="prefab" value="Ground_Grass_D"/>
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
</tileset>
