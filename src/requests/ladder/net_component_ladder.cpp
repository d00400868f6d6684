/*
 * Brings two ladder players into one room. SetLadderInfoType() picks the request that
 * OnComponent() sends, and RecvLadder() takes the server's news, which waits in m_earlyNews until
 * the screen is set. After a match the player whose UID is m_masterUID creates a room, sets its
 * options and waits, while the guest waits for an invitation and enters, changing servers if
 * needed. AddUser(), RemoveUser() and Ready() then follow the people in the room. Many steps are
 * callbacks, and the popup may be gone by the time one runs; hence the null checks.
 */
#include "requests/ladder/net_component_ladder.h"

#include "app/game_define.h"
#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/asset_bundle_loader.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "events/event_hub.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"
#include "requests/ladder/matching_screen.h"
#include "requests/ladder/net_scenario_ladder_server.h"
#include "requests/rooms/game_room_option.h"
#include "social/ranking/ranking_rows.h"

namespace {

constexpr Exchange LadderExchange(int type, Exchange::Results results = Exchange::Results::OneIsSuccess) {
    return {PacketType::CS_REQ_LADDER, PacketType::SC_ANS_LADDER, type, results};
}

void CloseMatchingPopup() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::RANKING_MATCH_POPUP);
}

std::string DrawMatchPassword() {
    std::string password;
    while (password.size() < 4) password += std::to_string(Chance::Cosmetic().Int(1, 10));
    return password;
}

}  // namespace

NetComponent_Ladder::NetComponent_Ladder() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_LADDER, this, &NetComponent_Ladder::RecvLadder);
}

void NetComponent_Ladder::OnDispose() {
    // The listener is still there when the match ends before the room's options have been
    // confirmed.
    EventHub::OnChangeGameRoomOption.Remove(this, &NetComponent_Ladder::ChangedRoomOption);
    EventComponent_SuccessOrFailure::OnDispose();
}

// ---- Requests

void NetComponent_Ladder::SetLadderInfoType(Type type) {
    m_type = type;
    // A new registration forgets the last one. Otherwise its answer would be logged as a second
    // one, and old news would reach the new screen.
    if (type == REGISTER) {
        m_registed = false;
        m_earlyNews.clear();
    }
    OnEvent();
}

// An opponent may be found while it is still loading.
void NetComponent_Ladder::SetRankingMatchPopup(Ref<MatchingScreen> popup) {
    m_rankingMatchPopup = popup;
    // The popup is set before this, as RecvNews() calls it, and the list is emptied before the
    // news is handled.
    for (auto& [type, packet] : std::exchange(m_earlyNews, {})) RecvNews(type, packet);
}

void NetComponent_Ladder::OnComponent() {
    switch (m_type) {
        case REGISTER:
            Helper::g_LadderUserInfoList.clear();
            Report(Ask(LadderExchange(REGISTER), uint32_t(PlayerInfo::Inst()->RankingMode)));
            return;
        case INVITE:
            return SendInvitation();
        case CANCEL:  // RecvLadder hears the answer, which also comes unasked
            // A result of 0 or more is an answer, which RecvCancel() deals with. Only a negative
            // one, with no answer to act on, closes the popup and fails here.
            Ask(LadderExchange(CANCEL)).Spinner().OnFailure(this, [this](int result) {
                if (result >= 0) return;
                CloseMatchingPopup();  // its button works only once
                Failure();
            });
            return;
        case HOURS:
            Ask(LadderExchange(HOURS, Exchange::Results::None))
                .OnSuccess(this, &NetComponent_Ladder::RecvHours)
                .OnFailure(this, [this] { Failure(); });
            return;
        case MATCHED:
            return;
    }
}

void NetComponent_Ladder::SendInvitation() {
    if (m_guestsReady.empty()) return;
    const Server& server = *Server::Inst();
    // RecvInvitation() reads these five values in the same order, the password with a length of
    // 20. The invitation goes to the first guest in the map, and no handler is set for an answer.
    LadderExchange(INVITE)
        .Request(uint32_t(PlayerInfo::Inst()->m_UID), m_guestsReady.begin()->first, uint32_t(server.m_NowServer->UID),
                 uint32_t(server.m_RoomNum), FixedText{PlayerPrefsManager::GetRoomPassword(), 20})
        .Send();
}

void NetComponent_Ladder::RecvHours(Packet& packet) {
    int styles = packet.ReadAsByte();
    uint32_t start = packet.ReadAsUInt32(), end = packet.ReadAsUInt32();
    // Equal times mean that the ladder is closed for inspection, whatever the hour.
    if (start == end) return Failure(TextManager::GetText(TextEnum::Ranking_Inspection));
    int highestRank = packet.ReadAsInt32();
    if (!TimeManager::IsTime(start, end))
        return Failure(TextManager::GetText(TextEnum::Ranking_AccessTime2, start, end));
    PlayerInfo::Inst()->RankMax = highestRank;
    Success(styles);
}

void NetComponent_Ladder::RecvCancel(int result) {
    constexpr int CANCELLED = 1, TOO_LATE = 2;
    Helper::g_LadderUserInfoList.clear();
    // With 1 the popup closes silently. With 2 it closes and the player reads that cancelling
    // failed. Any other result leaves it open and shows an error. In each case the request ends as
    // a failure.
    if (result == CANCELLED || result == TOO_LATE) CloseMatchingPopup();
    if (result != CANCELLED)
        Feedback::Message(result == TOO_LATE ? TextEnum::RankingMatch_FailCancelMatch : TextEnum::UnKnown_Error);
    Failure();
}

void NetComponent_Ladder::RecvLadder(Packet& packet) {
    int type = packet.ReadAsByte();
    // exchange() sets the flag and returns its old value, so the first answer registers and only a
    // further one is logged.
    if (type == REGISTER && std::exchange(m_registed, true)) Log::Error("랭킹 매치가 이미 등록된 상태인데 다시 등록됨");
    if (type != MATCHED && type != INVITE && type != CANCEL) return;
    if (!m_registed) return Log::Error("랭킹 매치가 등록되지 않았는데 {}번 타입이 들어옴", type);
    if (type == CANCEL) return RecvCancel(packet.ReadAsByte());
    // The type byte has already been read, so it is stored beside the packet. A cancellation never
    // waits here, as it is handled without the screen.
    if (!m_rankingMatchPopup) return void(m_earlyNews.emplace_back(type, packet));
    RecvNews(type, packet);
}

// ---- The pair

void NetComponent_Ladder::RecvNews(int type, Packet& packet) {
    type == MATCHED ? RecvMatch(packet) : RecvInvitation(packet);
    Complete = true;
}

void NetComponent_Ladder::RecvMatch(Packet& packet) {
    m_masterUID = packet.ReadAsUInt32();
    packet.ReadAsUInt32();
    // The song is checked before the players are read, so a match without a usable song leaves the
    // lists alone.
    if (!TakeSong(packet.ReadAsInt32())) return GiveUpMatch();
    ReadPlayers(packet);
    if (m_masterUID == PlayerInfo::Inst()->m_UID) return CreateMatchingRoom();
    m_rankingMatchPopup->WaitForInvite();
}

bool NetComponent_Ladder::TakeSong(int id) {
    GAMEMODE mode = PlayerInfo::Inst()->RankingMode;
    m_musicNumber = id;
    MusicInfoTable& songs = *SoundManager::MusicInfoTable();
    // For an unknown id the table would give its entry for a random song.
    m_musicInfo = id != 0 && songs.CheckMusicList(id, mode) ? songs.GetMusicInfo(id, mode) : nullptr;
    if (id == 0)
        Log::Error("at NetComponent_Ladder.m_musicNumber is zero");
    else if (!m_musicInfo)
        Log::Error("at NetComponent_Ladder.m_musicNumber is null : {}, {}", id, EnumName(mode));
    else if (!MyAssetBundleManager::Inst()->CheckDownloaded(m_musicInfo->ABInfo()))
        AssetBundleLoader::Inst()->LoadAudioClip_NoPlay(m_musicInfo);
    // A song that is not downloaded yet still counts; its loading has been requested above. On
    // failure m_musicInfo is null, so no later step takes the song of an earlier match.
    return m_musicInfo != nullptr;
}

void NetComponent_Ladder::ReadPlayers(Packet& packet) {
    Helper::g_LadderUserInfoList.clear();
    m_guestsReady.clear();
    m_userInfoList.clear();
    // Ends at the announced count or when the packet is used up, whichever comes first.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() > 0; --left) {
        // Values in braces are evaluated from left to right, so the reads follow the packet.
        auto player = std::make_shared<LadderUserInfo>(LadderUserInfo{.UID = packet.ReadAsUInt32(),
                                                                      .LadderGrade = packet.ReadAsInt32(),
                                                                      .LadderScore = packet.ReadAsInt32(),
                                                                      .Gender = GENDER(packet.ReadAsByte()),
                                                                      .NickName = packet.ReadAsString(60)});
        Helper::g_LadderUserInfoList.push_back(player);
        // The master is left out, so AllUserReadied() asks only the guests.
        if (player->UID != m_masterUID) m_guestsReady[player->UID] = false;
    }
}

void NetComponent_Ladder::GiveUpMatch() {
    if (m_rankingMatchPopup) m_rankingMatchPopup->CancelRankingMatch();
    Feedback::Message(TextEnum::RankingMatch_FailRegistMatching);
}

// ---- The master

void NetComponent_Ladder::CreateMatchingRoom() {
    m_rankingMatchPopup->CreateRoom();
    RoomListUI::Inst()->CreateRoom_FromLadder(DrawMatchPassword(), {this, &NetComponent_Ladder::ResultCreateRoom});
}

void NetComponent_Ladder::ResultCreateRoom(bool isSuccess) {
    if (!isSuccess) {
        Log::Error("at NetComponent_Ladder.FailureCreateRoom");
        return GiveUpMatch();
    }
    if (!m_rankingMatchPopup) return RoomListUI::Inst()->LeaveRoom({});  // the match has ended meanwhile

    GameRoomOption option;
    option.m_Mode = PlayerInfo::Inst()->RankingMode;
    option.m_Stage = StageLoader::Inst()->GetRandomStage();
    option.SetMusicID(m_musicNumber);
    option.m_LevelSection = LevelSection(-1);
    option.m_MusicBPMSection = MusicBPMSection(-1);
    option.m_isSecret = true;
    option.m_Password = PlayerPrefsManager::GetRoomPassword();
    option.m_RoomName = PlayerPrefsManager::GetRoomName();
    Helper::SetGameRoomOption(option.m_Mode, option.m_Stage, m_musicNumber);
    // Added before the screen is told to change the options, so that their confirmation cannot be
    // missed.
    EventHub::OnChangeGameRoomOption.Add(this, &NetComponent_Ladder::ChangedRoomOption);
    m_rankingMatchPopup->ChangeRoomOption(option);
}

// A new room may first tell the options that it was created with, which the guest must not find there.
void NetComponent_Ladder::ChangedRoomOption(const std::shared_ptr<GameRoomOption>& option) {
    if (option->m_MusicID() != m_musicNumber) return;
    // One confirmation is enough; later changes of the room must not start the wait again.
    EventHub::OnChangeGameRoomOption.Remove(this, &NetComponent_Ladder::ChangedRoomOption);
    if (m_rankingMatchPopup) m_rankingMatchPopup->WaitForAnotherPlayer();
}

// ---- The guest

void NetComponent_Ladder::RecvInvitation(Packet& packet) {
    m_rankingMatchPopup->StopWaitForInvite();
    // The first two numbers, which SendInvitation() fills with the UIDs of master and guest, are
    // skipped.
    packet.ReadAsUInt32();
    packet.ReadAsUInt32();
    uint32_t serverUID = packet.ReadAsUInt32();
    m_roomNumber = packet.ReadAsInt32();
    m_password = packet.ReadAsString(20);
    // On the same server the room can be entered at once. Another known server means moving there
    // first; an unknown one ends the match.
    if (serverUID == Server::Inst()->m_NowServer->UID)
        RoomListUI::Inst()->SetRoom(m_roomNumber, m_password, ENTER_TYPE::PLAYER,
                                    {this, &NetComponent_Ladder::EnterMatchingRoom});
    else if (std::shared_ptr<ServerInfo> server = Server::Inst()->GetServer(serverUID))
        ChangeServer(server);
    else
        BreakMatching(TextEnum::RankingMatch_FailMatching);
}

void NetComponent_Ladder::ChangeServer(std::shared_ptr<ServerInfo> server) {
    Server::Inst()->m_isChangeServer = true;
    m_rankingMatchPopup->SetWaitForChannelShiftText();
    SceneObject& object = Scene::Create("Change Server");
    SceneManager::Inst()->GameObject_AddScene(object);
    auto& journey = object.Add<NetScenario_LadderServer>();
    // The callback is added before the start, so it is in place however soon the move ends.
    // SuccessConnect() then uses the room number and password that RecvInvitation() kept.
    journey.SuccessCallback.Add(this, &NetComponent_Ladder::SuccessConnect);
    journey.Go(std::move(server));
}

void NetComponent_Ladder::SuccessConnect() {
    RoomListUI::Inst()->UpdateAndEnterRoom(m_roomNumber, m_password, ENTER_TYPE::PLAYER,
                                           {this, &NetComponent_Ladder::EnterMatchingRoom});
}

void NetComponent_Ladder::EnterMatchingRoom(bool isIn) {
    constexpr const char* MISSING = "NetComponent_Ladder.EnterMatchingRoom(), {} is null : MusicNumber = {}";
    if (!isIn) return BreakMatching(TextEnum::RankingMatch_FailMatching);
    if (!m_rankingMatchPopup) return Log::Error(MISSING, "m_rankingMatchPopup", m_musicNumber);
    if (!m_musicInfo) return Log::Error(MISSING, "m_musicInfo", m_musicNumber);
    m_rankingMatchPopup->EnterMatchingRoom(m_musicInfo->ABInfo());
}

// ---- In the room

void NetComponent_Ladder::AddUser(const std::shared_ptr<UserInfo>& info) {
    const auto& matched = Helper::g_LadderUserInfoList;
    auto isThatUser = [&](const std::shared_ptr<LadderUserInfo>& player) { return player->UID == info->m_UID; };
    // Only the first two of the matched list count as the pair, and min() keeps the search inside
    // a shorter list. Anyone else who enters is ignored.
    if (std::none_of(matched.begin(), matched.begin() + std::min<size_t>(matched.size(), 2), isThatUser)) return;
    m_userInfoList.emplace(info->m_UID, info);
    // Only the master acts on this, and only when the other player comes in.
    if (m_masterUID == PlayerInfo::Inst()->m_UID && !info->IsPlayer() && m_rankingMatchPopup && m_musicInfo)
        m_rankingMatchPopup->EnterAnotherPlayer(m_musicInfo->ABInfo());
}

void NetComponent_Ladder::RemoveUser(uint32_t uid) {
    // The player's own departure is left out, because DisconnectMatching() itself leaves the room.
    if (uid != PlayerInfo::Inst()->m_UID && m_userInfoList.contains(uid)) DisconnectMatching();
}

void NetComponent_Ladder::Ready(uint32_t uid, bool isReady) {
    // The check keeps strangers out: operator[] would add them, and AllUserReadied() would then
    // wait for them too.
    if (m_guestsReady.contains(uid)) m_guestsReady[uid] = isReady;
}

bool NetComponent_Ladder::AllUserReadied() const {
    // True as well while there are no guests at all.
    return std::ranges::all_of(m_guestsReady, [](const auto& guest) { return guest.second; });
}

void NetComponent_Ladder::DisconnectMatching() {
    Helper::g_LadderUserInfoList.clear();
    // The match is broken up only in the callback of the leaving, whether or not that succeeded.
    RoomListUI::Inst()->LeaveRoom({this, [this](bool) { BreakMatching(TextEnum::RankingMatch_DisconnectPlayer); }});
}

void NetComponent_Ladder::BreakMatching(TextEnum errorText) {
    constexpr int OWN_SONG_IS_LATE = 1, START_IS_LATE = 2;
    EventHub::OnChangeGameRoomOption.Remove(this, &NetComponent_Ladder::ChangedRoomOption);
    Helper::g_LadderUserInfoList.clear();
    m_userInfoList.clear();
    CloseMatchingPopup();
    // A stored state of 1 or 2 outweighs the reason passed in: with 1,
    // RankingMatch_DisconnectPlayer becomes RankingMatch_CancelCauseMusic. Any other value leaves
    // the text as it is.
    int state = Settings::GetInt(KeyStringDefine::RANKING_STATE_KEY);
    if (state == OWN_SONG_IS_LATE) errorText = TextEnum::RankingMatch_CancelCauseMusic;
    if (state == START_IS_LATE) errorText = TextEnum::RankingMatch_CancelCauseEmenyMusic;
    Feedback::Message(errorText);
}
