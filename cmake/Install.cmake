# cmake --install build: the game among the desktop's programs. The program finds its content beside itself.

install(TARGETS halcyra DESTINATION lib/halcyra)
install(DIRECTORY ${content_target} DESTINATION lib/halcyra)
install(CODE [[
  set(programs "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}/bin")
  file(MAKE_DIRECTORY "${programs}")
  file(CREATE_LINK ../lib/halcyra/halcyra "${programs}/halcyra" SYMBOLIC)
]])
install(FILES ${icon_drawing} DESTINATION share/icons/hicolor/scalable/apps RENAME halcyra.svg)
install(FILES ${CMAKE_SOURCE_DIR}/cmake/halcyra.desktop DESTINATION share/applications)
install(FILES ${CMAKE_SOURCE_DIR}/README.md DESTINATION share/doc/halcyra)
