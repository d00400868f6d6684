#include "room/start/ingame_starter_waiting_room.h"

#include "avatar/model/user_info.h"
#include "core/sound/sound_manager.h"
#include "platform/device/settings.h"
#include "play/row/mode_row.h"
#include "requests/rooms/game_room_option.h"
#include "room/state/waitingroom_state.h"

REFLECT(IngameStarter_WaitingRoom, IngameStarter)

static IngameStarter::Users InOrderOfSlots(const IngameStarter::Users& users) {
    std::vector<std::shared_ptr<UserInfo>> sorted;
    for (const auto& [uid, user] : users) sorted.push_back(user);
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
    bool wantsOpponent = launch.records == OrRecordedOpponent && Settings::GetInt("ShadowPlayer") == 1;
    if (wantsOpponent)
        co_await FindRecordedOpponent(mode, handOver);
    else if (launch.records != None)
        co_await LoadRecords(mode);

    // Nothing hears the room's news for the game until the object is made, so it takes those who are there now.
    const Waitingroom_State& room = *Waitingroom_State::Inst();
    handOver->isMaster = room.IsMaster();
    if (!wantsOpponent) handOver->users = InOrderOfSlots(room.m_UserDic);

    if (launch.clearsSingleGame) {
        Settings::SetInt("ShadowPlayer", 0);
        Settings::SetInt("SingleGame", 0);
    }
    if (launch.storesRoomSong) Settings::SetInt("MusicID", room.m_pRoomOption->m_MusicID());
}

Routine IngameStarter_WaitingRoom::LoadRecords(GAMEMODE mode) {
    // pending: RankingManager.LoadRankingData
    co_return;
}

Routine IngameStarter_WaitingRoom::FindRecordedOpponent(GAMEMODE mode, std::shared_ptr<HandOver> handOver) {
    // pending: RankingManager.GetRankingData
    Settings::SetInt("ShadowPlayer", 0);
    co_return;
}

void IngameStarter_WaitingRoom::StopMusic() {
    SoundManager::Inst()->StopBGM();
}
