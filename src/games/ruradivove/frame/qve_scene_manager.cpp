#include "games/ruradivove/frame/qve_scene_manager.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/time/time_manager.h"
#include "platform/device/settings.h"

void QVE_SceneManager::TakePlayer() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    NickName = player->m_Nickname;
    UID = player->m_UID;
    Level = uint32_t(player->m_Level);
}

void QVE_SceneManager::TakeStartTime() {
    StartIngameTime = TimeManager::ConvertDateTime(PlayerPrefsManager::GetStartTime());
}

UITYPE QVE_SceneManager::ScreenOf(RunnerScene scene) {
    switch (scene) {
        case RunnerScene::Menu:
            return UITYPE::BEAT_RUNNER_MENU;
        case RunnerScene::Ingame_Portrait:
            return UITYPE::BEAT_RUNNER_INGAME_PORTRAIT;
        case RunnerScene::Ingame_Versus:
            return UITYPE::BEAT_RUNNER_INGAME_VERSUS;
        case RunnerScene::Ingame_VersusAI:
            return UITYPE::BEAT_RUNNER_INGAME_VERSUSAI;
        default:
            return UITYPE::BEAT_RUNNER_INGAME;
    }
}

GAMEMODE QVE_SceneManager::ModeOf(RunnerScene scene) {
    switch (scene) {
        case RunnerScene::Ingame_Portrait:
            return GAMEMODE::QVE_RAID;
        case RunnerScene::Ingame_Versus:
            return GAMEMODE::QVE_VERSUS;
        case RunnerScene::Ingame_VersusAI:
            return GAMEMODE::QVE_VERSUS_AI;
        default:
            return GAMEMODE::QVE_STORY;
    }
}

// A stored number may be anything.
int AssetBundlePath::CharacterIndex() {
    int index = Settings::GetInt(CHARACTER_KEY);
    return index >= 0 && index < int(CharacterAssetBundles.size()) ? index : 0;
}
