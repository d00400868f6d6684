# What differs between one build of the client and another. Code reads each as a text macro of the same name.
function(build_setting NAME VALUE EXPLANATION)
  set(${NAME} "${VALUE}" CACHE STRING "${EXPLANATION}")
  set(BUILD_SETTINGS ${BUILD_SETTINGS} "${NAME}=\"${${NAME}}\"" PARENT_SCOPE)
endfunction()

build_setting(MASTER_SERVER_ADDRESS "127.0.0.1" "Address of the master server that the client asks first")
build_setting(LIVE_SERVER_ADDRESS "" "Address of the live service, where the client doesn't report slow answers early")
build_setting(LIVE_CONTENT_ADDRESS "127.0.0.1" "Address of the live content servers, which announce updates")
build_setting(LOG_SERVER_ADDRESS "" "Address of the server that collects reports of errors; without one none are sent")
build_setting(INITIAL_LINK_KEY "3C1E95A7206BD84E" "Key that every link to a server starts with, in hexadecimal")
build_setting(PRODUCT_NAME "" "Name of the application, which tells the edition; none is the plain one")
