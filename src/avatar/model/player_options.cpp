/*
 * Moves the player's switches between the fields of PlayerInfo and the device's settings, where a
 * switch is an integer and 1 alone counts as on. One table pairs settings keys with fields, so
 * loading and saving walk the same list. The chat, shout and game mode values stand outside it and
 * are stored as soon as they are set, while changed table fields wait for SaveOption.
 */
#include "app/game_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"

namespace {

struct StoredOption {
    const char* key;
    bool PlayerInfo::*field;
    bool atFirst;
    bool isLaterAddition;  // stores from before it lack its key
};

// Rows that leave out the fourth value have isLaterAddition false.
constexpr StoredOption STORED_OPTIONS[] = {
    {PlayerInfo::ON_BACKGROUND_KEY, &PlayerInfo::m_OnBackground, true},
    {PlayerInfo::ON_EFFECT_KEY, &PlayerInfo::m_OnEffect, true},
    {PlayerInfo::ON_CAMERA_KEY, &PlayerInfo::m_OnCamera, true},
    {PlayerInfo::ON_SHADER_KEY, &PlayerInfo::m_OnShader, true},
    {PlayerInfo::ON_CHARACTERONOFF_KEY, &PlayerInfo::m_OnCharacterOnOff, true},
    {PlayerInfo::ON_CHARACTERWAITINGROOM_ONOFF_KEY, &PlayerInfo::m_OnCharacterWaitingOnOff, true},
    {PlayerInfo::ON_MALE_KEY, &PlayerInfo::m_OnMail, true},
    {PlayerInfo::ON_CAFE_KEY, &PlayerInfo::m_OnCafe, true},
    {PlayerInfo::ON_INVITE_KEY, &PlayerInfo::m_OnInvite, true},
    {PlayerInfo::ON_CHARTER_RAREPLAY_KEY, &PlayerInfo::m_OnRarePlay, true, true},
    {PlayerInfo::ON_CHARTER_AUDIOPLAY_KEY, &PlayerInfo::m_OnNativeAudio, false, true},
    {PlayerInfo::ON_FUNC_CREATEVIEW, &PlayerInfo::m_CreateView, true, true},
};
constexpr const char* INGAME_CHATTING_KEY = "IngameChatting";

bool IsOptionOn(const char* key) {
    return Settings::GetInt(key) == 1;
}

// Only an absent key takes the fallback, so a stored 0 stays off.
bool OptionOrStore(const char* key, bool fallback) {
    if (!Settings::Has(key)) Settings::SetInt(key, fallback);
    return IsOptionOn(key);
}

}  // namespace

void PlayerInfo::LoadOptions() {
    // This one key stands for the whole store: without it every table option is written anew. It
    // is tested before the loop, because the first pass writes that very key.
    bool isFirstStart = !Settings::Has(ON_BACKGROUND_KEY);
    for (const StoredOption& option : STORED_OPTIONS) {
        if (isFirstStart) Settings::SetInt(option.key, option.atFirst);
        this->*option.field =
            option.isLaterAddition ? OptionOrStore(option.key, option.atFirst) : IsOptionOn(option.key);
    }
    // The loop set only the field; this passes the value on to the sound manager.
    SetOnAudiaPlay(m_OnNativeAudio);
    m_IsIngameChatting = OptionOrStore(INGAME_CHATTING_KEY, true);
    m_isOnShout = OptionOrStore(ON_SHOUT_KEY, true);
    GCOptimize = IsOptionOn(GameDefine::GCOptimize);
    ReloadRankingMode();
}

void PlayerInfo::SaveOption() const {
    for (const StoredOption& option : STORED_OPTIONS) Settings::SetInt(option.key, this->*option.field);
}

// Goes back to the stored value, so a change that SaveOption has not written is dropped.
void PlayerInfo::LobbyOptionCheck() {
    SetOnAudiaPlay(IsOptionOn(ON_CHARTER_AUDIOPLAY_KEY));
}

void PlayerInfo::SetOnShout(bool isOn) {
    Settings::SetInt(ON_SHOUT_KEY, m_isOnShout = isOn);
}

void PlayerInfo::SetOnAudiaPlay(bool isOn) {
    m_OnNativeAudio = isOn;
    if (auto sound = SoundManager::Inst()) sound->SetOnNativeAudio(isOn);
}

// Outside a game chat counts as on, whatever the player chose.
bool PlayerInfo::IsIngameChatting() const {
    return !SceneManager::IsIngame() || m_IsIngameChatting;
}

void PlayerInfo::SetIsIngameChatting(bool isOn) {
    Settings::SetInt(INGAME_CHATTING_KEY, m_IsIngameChatting = isOn);
}

void PlayerInfo::SelectGameMode(GAMEMODE mode) {
    RankingMode = mode;
    Settings::SetInt(RANKING_MATCH_MODE, int(mode));
    // Sent last, so that listeners find both the field and the store already changed.
    EventHub::ChangeRankingMatchModeType(mode);
}

bool PlayerInfo::IsSelectedGameMode() {
    return Settings::Has(RANKING_MATCH_MODE);
}

GAMEMODE PlayerInfo::GetGameMode() {
    return GAMEMODE(Settings::GetInt(RANKING_MATCH_MODE, int(GAMEMODE::RANK_CLASSIC)));
}

// With no stored mode RankingMode keeps its value, and GetGameMode's fallback is not used.
void PlayerInfo::ReloadRankingMode() {
    if (IsSelectedGameMode()) RankingMode = GetGameMode();
}
