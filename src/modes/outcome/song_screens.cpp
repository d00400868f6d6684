/*
 * Switches three screens of a running song on or off together, and passes over one that the
 * manager does not have.
 */
#include "modes/outcome/song_screens.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "platform/scene/scene_object.h"

void ShowSongScreens(bool areShown) {
    for (UITYPE type : {UITYPE::CLASSIC_MUSICINFO, UITYPE::CLASSIC_INPUT, UITYPE::INGAME_SHORTCUT})
        if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(type)) screen->SetActive(areShown);
}
