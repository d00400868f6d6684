/*
 * Starts the room's game and gathers what it needs. GameStart puts the users in order of their
 * slots and launches; Prepare loads records where the mode has them, hands over the users and the
 * master's flag, and may add a recorded opponent. TakenBack returns the room to waiting when a
 * start comes to nothing.
 */
#include "room/start/ingame_starter_waiting_room.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/waiting/waits.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "play/launch/game_song.h"
#include "play/launch/recorded_opponent.h"
#include "play/row/mode_row.h"
#include "requests/rooms/game_room_option.h"
#include "room/start/net_waiting_room.h"
#include "room/state/waitingroom_state.h"
#include "social/challenge/shadow_player.h"
#include "social/ranking/ranking_manager.h"

REFLECT(IngameStarter_WaitingRoom, IngameStarter)

static IngameStarter::Users InOrderOfSlots(const IngameStarter::Users& users) {
    std::vector<std::shared_ptr<UserInfo>> sorted;
    for (const auto& [uid, user] : users) sorted.push_back(user);
    // Stable, so users with the same slot number stay in the order they came in.
    std::ranges::stable_sort(sorted, {}, &UserInfo::m_SlotNum);
    IngameStarter::Users ordered;
    for (const auto& user : sorted) ordered[user->m_UID] = user;
    return ordered;
}

void IngameStarter_WaitingRoom::GameStart(GAMEMODE mode) {
    Waitingroom_State& room = *Waitingroom_State::Inst();
    room.m_UserDic = InOrderOfSlots(room.m_UserDic);
    Launch(mode, true, room.m_UserDic, room.IsMaster());
}

Routine IngameStarter_WaitingRoom::Prepare(GAMEMODE mode, std::shared_ptr<HandOver> handOver) {
    using enum ModeLaunch::Records;
    const ModeLaunch& launch = ModeRow::Find(mode)->launch;
    const Waitingroom_State& room = *Waitingroom_State::Inst();
    bool wantsOpponent = launch.records == OrRecordedOpponent && Settings::GetInt("ShadowPlayer") == 1;
    // The room's own song counts when an opponent is wanted; without one, or with no song chosen,
    // GameSong decides.
    Waitingroom_State::Song roomSong = wantsOpponent ? room.m_SelectMusic() : nullptr;
    int song = roomSong ? roomSong->m_ID : GameSong::Id(mode);
    if (launch.records != None) co_await LoadRecords(mode, song);

    // Nothing hears the room's news for the game until its object is made, so it takes those who are there now.
    handOver->users = InOrderOfSlots(room.m_UserDic);
    handOver->isMaster = room.IsMaster();
    // It needs the records loaded above and the users just handed over, which the opponent joins.
    if (wantsOpponent) LoadShadowPlayer(*handOver);

    if (launch.clearsSingleGame) {
        // wantsOpponent was read earlier, so clearing the setting doesn't affect this start.
        Settings::SetInt("ShadowPlayer", 0);
        Settings::SetInt("SingleGame", 0);
    }
    if (launch.storesRoomSong) Settings::SetInt("MusicID", room.m_pRoomOption->m_MusicID());
}

// The others don't wait for ever, and records that come later are still in time for the result.
Routine IngameStarter_WaitingRoom::LoadRecords(GAMEMODE mode, int song) {
    constexpr double LONGEST_WAIT_FOR_RECORDS = 5;
    Ref<RankingManager> rankings = RankingManager::Inst();
    // Cleared before loading, so that a wait that runs out doesn't leave the records of an earlier
    // song.
    rankings->TopRecord = rankings->YourRecord = nullptr;
    rankings->LoadRankingData(GameSong::RecordMode(mode), song);
    co_await Within(LONGEST_WAIT_FOR_RECORDS, [rankings] { return !rankings->m_isIngameLoading; });
}

void IngameStarter_WaitingRoom::LoadShadowPlayer(HandOver& handOver) {
    const RankingManager& rankings = *RankingManager::Inst();
    if (auto record = RecordedOpponent::CheckShadow(rankings.TopRecord, rankings.YourRecord))
        ShadowPlayer::Create(record, RecordedOpponent::Join(handOver, *record, PlayerInfo::Inst()->m_UID));
    else
        Settings::SetInt("ShadowPlayer", 0);
}

void IngameStarter_WaitingRoom::StopMusic() {
    SoundManager::Inst()->StopBGM();
}

void IngameStarter_WaitingRoom::TakenBack() {
    IngameStarter::TakenBack();
    SceneManager::Inst()->IsEndIngame = true;
    Scene::FindFirst<Net_WaitingRoom>()->TakeStartBack();
}
