# `cmake --install` and the Debian package. The program finds its content beside itself, so both lie in a folder of
# their own, and the command is a link into it.

include(GNUInstallDirs)
set(home lib/deep-time)

install(TARGETS deep-time DESTINATION ${home})
# All but the recipes, of which the build has made pictures, figures and sounds, and the translators' notes.
install(DIRECTORY content DESTINATION ${home}
    REGEX "/content/(figures|pictures|sounds)$" EXCLUDE
    REGEX "/events/[^/]+/(figures|icons|pictures|sounds)\\.txt$" EXCLUDE
    PATTERN glossary.md EXCLUDE)
foreach(made pictures coloured figures sounds stars)
    install(DIRECTORY ${CMAKE_BINARY_DIR}/${made} DESTINATION ${home})
endforeach()
install(DIRECTORY ${CMAKE_BINARY_DIR}/canned-saves DESTINATION ${home} OPTIONAL)   # for visitors at a convention
file(CREATE_LINK ../${home}/deep-time ${CMAKE_BINARY_DIR}/command SYMBOLIC)
install(FILES ${CMAKE_BINARY_DIR}/command DESTINATION ${CMAKE_INSTALL_BINDIR} RENAME deep-time)
# The page for players leads to others.
install(DIRECTORY docs/ DESTINATION ${CMAKE_INSTALL_DATADIR}/doc/deep-time)
install(FILES content/credits.txt packaging/copyright DESTINATION ${CMAKE_INSTALL_DATADIR}/doc/deep-time)
install(FILES packaging/deep-time.svg DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/scalable/apps)

# The entry also lets links to events open the game. A second one leads to the program where it was built, and to the icon
# that is installed nowhere.
set(program deep-time)
set(icon deep-time)
configure_file(packaging/deep-time.desktop.in installed/deep-time.desktop @ONLY)
install(FILES ${CMAKE_BINARY_DIR}/installed/deep-time.desktop DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
set(program "\"${CMAKE_BINARY_DIR}/deep-time\"")
set(icon "${CMAKE_SOURCE_DIR}/packaging/deep-time.svg")
configure_file(packaging/deep-time.desktop.in deep-time.desktop @ONLY)

# Debian wants a manual page and a changelog, both packed.
set(PACKAGE_MAINTAINER "The Deep Time team <deep-time@example.org>" CACHE STRING "Who answers for the package; example.org answers nobody")
string(TIMESTAMP packed_on "%a, %d %b %Y 00:00:00 +0000" UTC)
foreach(paper deep-time.6 changelog)
    configure_file(packaging/${paper}.in installed/${paper} @ONLY)
    # -n: the packed file doesn't tell when it was packed, so that two builds of one version are alike.
    execute_process(COMMAND gzip --keep --force -9n ${CMAKE_BINARY_DIR}/installed/${paper} COMMAND_ERROR_IS_FATAL ANY)
endforeach()
install(FILES ${CMAKE_BINARY_DIR}/installed/deep-time.6.gz DESTINATION ${CMAKE_INSTALL_MANDIR}/man6)
install(FILES ${CMAKE_BINARY_DIR}/installed/changelog.gz DESTINATION ${CMAKE_INSTALL_DATADIR}/doc/deep-time)

set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME deep-time)
set(CPACK_PACKAGE_CONTACT ${PACKAGE_MAINTAINER})
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "Idle game: grow life from its first molecule to the stars")
set(CPACK_PACKAGE_DESCRIPTION "Life grows through animals and civilisations to a technological future,
and goes on while the game is closed.")
set(CPACK_STRIP_FILES ON)
set(CPACK_DEBIAN_COMPRESSION_TYPE xz)
set(CPACK_THREADS 0)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_PRE_BUILD_SCRIPTS ${CMAKE_SOURCE_DIR}/packaging/finish-for-debian.cmake)
# What no linker names: the fonts, and the graphics drivers that are opened while the game runs.
set(CPACK_DEBIAN_PACKAGE_DEPENDS
    "fonts-inter, fonts-noto-cjk, fonts-noto-core, fonts-quicksand, libegl1, libgl1, libgl1-mesa-dri")
set(CPACK_DEBIAN_PACKAGE_RECOMMENDS ca-certificates)
include(CPack)
