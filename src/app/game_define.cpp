/*
 * Places the folder of saved looks inside the app's data folder.
 */
#include "app/game_define.h"

#include "platform/device/files.h"

std::string GameDefine::CoordinationPath() {
    return Files::DataFolder() + "/Coordination";
}
