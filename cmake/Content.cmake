# Turns content/ into what the game reads: the build's own content/ folder.

set(content_source ${CMAKE_SOURCE_DIR}/content)
set(content_target ${CMAKE_BINARY_DIR}/content)
set(pictures_folder ${CMAKE_BINARY_DIR}/art)
# Pixels for each unit of a drawing: sharp on a full HD screen.
set(art_scale 1.5)

find_program(RSVG_CONVERT rsvg-convert REQUIRED)
find_package(Python3 REQUIRED COMPONENTS Interpreter)

add_executable(pack_atlas tools/atlas/main.cpp)
target_link_libraries(pack_atlas PRIVATE PkgConfig::LIBS nlohmann_json::nlohmann_json)

# One atlas for each folder of drawings.
set(content_files)
set(sprite_names)
file(GLOB art_folders CONFIGURE_DEPENDS RELATIVE ${content_source}/art ${content_source}/art/*)
foreach(folder ${art_folders})
  file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${content_source}/art ${content_source}/art/${folder}/*.svg)
  if(NOT drawings)
    continue()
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
      COMMAND ${RSVG_CONVERT} --zoom=${art_scale} --output=${picture} ${content_source}/art/${drawing}
      DEPENDS ${content_source}/art/${drawing}
      COMMENT "Drawing ${drawing}"
      VERBATIM)
    list(APPEND pictures ${picture})
  endforeach()

  set(atlas ${content_target}/atlases/${folder})
  set(list ${pictures_folder}/${folder}.list) # changes when a drawing comes or goes
  file(CONFIGURE OUTPUT ${list} CONTENT "${drawings}\n")
  add_custom_command(
    OUTPUT ${atlas}.png ${atlas}.json
    COMMAND ${CMAKE_COMMAND} -E make_directory ${content_target}/atlases
    COMMAND pack_atlas ${art_scale} ${content_source}/art/${folder} ${pictures_folder}/${folder} ${atlas}
    DEPENDS pack_atlas ${pictures} ${list}
    COMMENT "Packing the atlas ${folder}"
    VERBATIM)
  list(APPEND content_files ${atlas}.png ${atlas}.json)
endforeach()

# Everything else is checked and copied.
file(GLOB_RECURSE copied CONFIGURE_DEPENDS RELATIVE ${content_source} ${content_source}/*)
list(FILTER copied EXCLUDE REGEX "^art/")
list(JOIN copied "\n" lines)
set(list ${CMAKE_BINARY_DIR}/content.list)
file(CONFIGURE OUTPUT ${list} CONTENT "${lines}\n")
list(TRANSFORM copied PREPEND ${content_source}/)
set(stamp ${CMAKE_BINARY_DIR}/content.stamp)
add_custom_command(
  OUTPUT ${stamp}
  COMMAND ${Python3_EXECUTABLE} ${CMAKE_SOURCE_DIR}/tools/copy_content.py ${content_source} ${content_target} ${list}
  COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
  DEPENDS ${copied} ${list} tools/copy_content.py
  COMMENT "Copying tables, maps, templates, texts and sounds"
  VERBATIM)

add_custom_target(content ALL DEPENDS ${content_files} ${stamp})
