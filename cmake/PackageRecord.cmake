# Writes down which packages the build is made of, for src/framework/infra/VGPDRepository.cpp.
get_cmake_property(variables VARIABLES)
set(PACKAGES "{\"debian/fmt\", \"${fmt_VERSION}\"}, {\"debian/nlohmann-json\", \"${nlohmann_json_VERSION}\"},\n")
foreach(variable ${variables})
  if(variable MATCHES "^(SDL|GL|LIBS)_(.+)_VERSION$")
    string(TOLOWER "debian/${CMAKE_MATCH_2}" package)
    string(APPEND PACKAGES "{\"${package}\", \"${${variable}}\"},\n")
  endif()
endforeach()

set(LIBRARIES "")
foreach(library ${SDL_LIBRARIES} ${GL_LIBRARIES} ${LIBS_LIBRARIES})
  string(APPEND LIBRARIES "\"${library}\", ")
endforeach()
set(DEFINES "")
foreach(flag ${SDL_CFLAGS_OTHER} ${GL_CFLAGS_OTHER} ${LIBS_CFLAGS_OTHER})
  if(flag MATCHES "^-D(.+)$")
    string(APPEND DEFINES "\"${CMAKE_MATCH_1}\", ")
  endif()
endforeach()

file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/generated/PackageRecord.inc CONTENT
"static const Versions k_versions = {
@PACKAGES@};
static const std::vector<CompilerFlag> k_flags = {{\"reference\", {@LIBRARIES@}}, {\"define\", {@DEFINES@}}};
" @ONLY)
target_include_directories(game PRIVATE ${CMAKE_BINARY_DIR}/generated)
