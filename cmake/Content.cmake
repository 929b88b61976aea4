# Turns content/ into what the game reads: the build's own content/ folder.

set(content_source ${CMAKE_SOURCE_DIR}/content)
set(content_target ${CMAKE_BINARY_DIR}/content)
set(pictures_folder ${CMAKE_BINARY_DIR}/art)
# Pixels for each unit of a drawing: sharp on a full HD screen. Ground and sky never come as near as a popup.
set(art_scale 1.5)
set(art_scale_of_ground 1)

find_program(RSVG_CONVERT rsvg-convert REQUIRED)
find_package(Python3 REQUIRED COMPONENTS Interpreter)

add_executable(pack_atlas tools/atlas/main.cpp)
target_link_libraries(pack_atlas PRIVATE PkgConfig::LIBS nlohmann_json::nlohmann_json)

# Bundles that the game fetches from the server when it first needs them: a folder of drawings, and the maps that are
# named so. All else is shipped.
set(delivered land_outskirts land_grove)
set(maps_of_land_outskirts "^maps/Level_Outskirts_")
set(maps_of_land_grove "^maps/Level_Grove_")
# Bundles that are loaded before the first table is read. They ship empty: what a later map lists under their names takes
# the place of single tables, templates or drawings, without a new version of the game.
set(core_bundles shader_bundle_updated game_data_bundle_updated localization_shared_bundle_updated
    particle_shared_bundle_updated dragon_mission_environments dragon_homes)
set(asset_map_version 1)
set(bundle_folders ${CMAKE_BINARY_DIR}/bundles)

# One atlas for each folder of drawings.
set(content_files)
set(sprite_names)
file(GLOB art_folders CONFIGURE_DEPENDS RELATIVE ${content_source}/art ${content_source}/art/*)
foreach(folder ${art_folders})
  file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${content_source}/art ${content_source}/art/${folder}/*.svg)
  if(NOT drawings)
    continue()
  endif()
  set(scale ${art_scale})
  if(folder MATCHES "^(land|sky)")
    set(scale ${art_scale_of_ground})
  endif()
  set(pictures)
  foreach(drawing ${drawings})
    cmake_path(GET drawing STEM name)
    if(name IN_LIST sprite_names)
      message(FATAL_ERROR "content/art: two drawings are named ${name}.svg")
    endif()
    list(APPEND sprite_names ${name})

    cmake_path(REPLACE_EXTENSION drawing png OUTPUT_VARIABLE picture)
    set(picture ${pictures_folder}/${picture})
    cmake_path(GET picture PARENT_PATH picture_folder)
    file(MAKE_DIRECTORY ${picture_folder})
    add_custom_command(
      OUTPUT ${picture}
      COMMAND ${RSVG_CONVERT} --zoom=${scale} --output=${picture} ${content_source}/art/${drawing}
      DEPENDS ${content_source}/art/${drawing}
      COMMENT "Drawing ${drawing}"
      VERBATIM)
    list(APPEND pictures ${picture})
  endforeach()

  set(atlas_folder ${content_target}/atlases)
  if(folder IN_LIST delivered)
    set(atlas_folder ${bundle_folders}/delivered/${folder}/atlases)
    file(GLOB shipped_before ${content_target}/atlases/${folder}.* ${content_target}/atlases/${folder}_*)
    if(shipped_before)
      file(REMOVE ${shipped_before})
    endif()
  endif()
  set(atlas ${atlas_folder}/${folder})
  set(list ${pictures_folder}/${folder}.list) # changes when a drawing comes or goes
  file(CONFIGURE OUTPUT ${list} CONTENT "${drawings}\n")
  add_custom_command(
    OUTPUT ${atlas}.png ${atlas}.json
    COMMAND ${CMAKE_COMMAND} -E make_directory ${atlas_folder}
    COMMAND pack_atlas ${scale} ${content_source}/art/${folder} ${pictures_folder}/${folder} ${atlas}
    DEPENDS pack_atlas ${pictures} ${list}
    COMMENT "Packing the atlas ${folder}"
    VERBATIM)
  list(APPEND content_files ${atlas}.png ${atlas}.json)
endforeach()

# What the desktop shows for the game.
set(icon_drawing ${content_source}/art/characters/happy.svg)
set(icon ${content_target}/icon.png)
add_custom_command(
  OUTPUT ${icon}
  COMMAND ${RSVG_CONVERT} --width=256 --keep-aspect-ratio --output=${icon} ${icon_drawing}
  DEPENDS ${icon_drawing}
  COMMENT "Drawing the icon"
  VERBATIM)
list(APPEND content_files ${icon})

# Everything else is checked and copied.
function(copy_content name target) # and its files
  list(JOIN ARGN "\n" lines)
  set(list ${CMAKE_BINARY_DIR}/${name}.list)
  file(CONFIGURE OUTPUT ${list} CONTENT "${lines}\n")
  list(TRANSFORM ARGN PREPEND ${content_source}/ OUTPUT_VARIABLE sources)
  add_custom_command(
    OUTPUT ${CMAKE_BINARY_DIR}/${name}.stamp
    COMMAND ${Python3_EXECUTABLE} ${CMAKE_SOURCE_DIR}/tools/copy_content.py ${content_source} ${target} ${list}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/${name}.stamp
    DEPENDS ${sources} ${list} ${CMAKE_SOURCE_DIR}/tools/copy_content.py
    COMMENT "Copying ${name}: tables, maps, templates, texts and sounds"
    VERBATIM)
  set(content_files ${content_files} ${CMAKE_BINARY_DIR}/${name}.stamp PARENT_SCOPE)
endfunction()

file(GLOB_RECURSE copied CONFIGURE_DEPENDS RELATIVE ${content_source} ${content_source}/*)
list(FILTER copied EXCLUDE REGEX "^art/")
foreach(bundle ${delivered})
  set(maps ${copied})
  list(FILTER maps INCLUDE REGEX ${maps_of_${bundle}})
  list(FILTER copied EXCLUDE REGEX ${maps_of_${bundle}})
  copy_content(${bundle} ${bundle_folders}/delivered/${bundle} ${maps})
endforeach()
copy_content(content ${content_target} ${copied})

list(TRANSFORM core_bundles PREPEND ${bundle_folders}/shipped/ OUTPUT_VARIABLE core_folders)
file(MAKE_DIRECTORY ${core_folders})
add_executable(pack_bundles tools/bundles/main.cpp)
target_link_libraries(pack_bundles PRIVATE engine)
set(stamp ${CMAKE_BINARY_DIR}/bundles.stamp)
add_custom_command(
  OUTPUT ${stamp}
  COMMAND pack_bundles ${asset_map_version} ${bundle_folders} ${content_target}
  COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
  DEPENDS pack_bundles ${content_files}
  COMMENT "Packing bundles"
  VERBATIM)

add_custom_target(content ALL DEPENDS ${content_files} ${stamp})
