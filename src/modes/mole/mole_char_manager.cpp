/*
 * Turns on the exit button of the shortcut screen when exactly one player of the cast is still
 * connected, unless this client is an observer.
 */
#include "modes/mole/mole_char_manager.h"

#include "avatar/model/player_info.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"

REFLECT(Mole_CharManager, GameCast)

void Mole_CharManager::OnCastChanged() {
    if (m_User.size() - m_DisconnetUser.size() != 1 || PlayerInfo::Inst()->IsObserver()) return;
    if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::INGAME_SHORTCUT))
        screen->GetInChildren<Ingame_Shortcut>(true)->SetActive_Exit(true);
}
