/*
 * Fills in the beat runner's shared state and answers lookups by scene. The player's data and the
 * start time are copies, so later changes at their sources don't show until the next call. Screen
 * and mode come from one table.
 */
#include "games/ruradivove/frame/qve_scene_manager.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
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

namespace {

struct RunnerScreen {
    UITYPE screen;
    GAMEMODE mode;
};
// By RunnerScene. Those without a screen of their own stand for the story.
constexpr RunnerScreen STORY_SCREEN{UITYPE::BEAT_RUNNER_INGAME, GAMEMODE::QVE_STORY};
// The scene's number is the row: Menu is 3, Ingame_Portrait 5. The lookups don't check the range,
// so a new scene needs a row at the matching position.
constexpr RunnerScreen RUNNER_SCREENS[] = {
    STORY_SCREEN,
    STORY_SCREEN,
    STORY_SCREEN,
    {UITYPE::BEAT_RUNNER_MENU, GAMEMODE::QVE_STORY},
    STORY_SCREEN,
    {UITYPE::BEAT_RUNNER_INGAME_PORTRAIT, GAMEMODE::QVE_RAID},
    {UITYPE::BEAT_RUNNER_INGAME_VERSUS, GAMEMODE::QVE_VERSUS},
    {UITYPE::BEAT_RUNNER_INGAME_VERSUSAI, GAMEMODE::QVE_VERSUS_AI},
};

}  // namespace

UITYPE QVE_SceneManager::ScreenOf(RunnerScene scene) {
    return RUNNER_SCREENS[size_t(scene)].screen;
}

GAMEMODE QVE_SceneManager::ModeOf(RunnerScene scene) {
    return RUNNER_SCREENS[size_t(scene)].mode;
}

// A stored number may be anything.
int AssetBundlePath::CharacterIndex() {
    // With three runners, 0 to 2 pass, while 3 and -1 become 0; the result can index
    // CharacterAssetBundles directly.
    int index = Settings::GetInt(CHARACTER_KEY);
    return index >= 0 && index < int(CharacterAssetBundles.size()) ? index : 0;
}
