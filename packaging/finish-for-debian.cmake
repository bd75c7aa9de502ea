# Finishes what Debian's package holds and says, before it is packed.

set(root ${CPACK_TEMPORARY_DIRECTORY})

# Debian has the commands of games in a folder of their own, where other systems don't look.
file(RENAME ${root}/usr/bin ${root}/usr/games)

# Adds the libraries that the program needs to what the package depends on. CPack could do that itself, but would start
# two programs for each of the thousands of files, to ask which of them are programs.

# dpkg-shlibdeps looks for these two.
file(WRITE ${CPACK_TOPLEVEL_DIRECTORY}/debian/control "")
file(MAKE_DIRECTORY ${root}/DEBIAN)
# It would ask a compiler of the name cc for it, and warn that there is none.
execute_process(COMMAND dpkg --print-architecture OUTPUT_VARIABLE architecture OUTPUT_STRIP_TRAILING_WHITESPACE)
set(ENV{DEB_HOST_ARCH} ${architecture})
execute_process(COMMAND dpkg-shlibdeps -O ${root}/usr/lib/deep-time/deep-time
    WORKING_DIRECTORY ${CPACK_TOPLEVEL_DIRECTORY}
    OUTPUT_VARIABLE libraries OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
file(REMOVE_RECURSE ${root}/DEBIAN)
string(REPLACE "shlibs:Depends=" ", " libraries "${libraries}")
string(APPEND CPACK_DEBIAN_PACKAGE_DEPENDS "${libraries}")
