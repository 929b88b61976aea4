# A build from nothing joins the sources of a folder to units of about ten. So what is named alike in two files can clash
# only within a folder, and a new file elsewhere changes nothing here.
function(join_by_folder)
  foreach(source ${ARGN})
    if(source MATCHES "\\.cpp$")
      cmake_path(GET source PARENT_PATH folder)
      file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
      string(REPLACE "/" "_" folder ${folder})
      math(EXPR unit "0${joined_${folder}} / 10")
      math(EXPR joined_${folder} "0${joined_${folder}} + 1")
      set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder}_${unit})
    endif()
  endforeach()
endfunction()
