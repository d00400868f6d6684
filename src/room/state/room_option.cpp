/*
 * Holds the room's option as this client knows it and trades it with the server. The getters fall
 * back on defaults until an option has come, and the setters change only the local copy. Requests
 * start from LatestOption, which needs an option to be there. What the server sends arrives in
 * RecvOption: it is compared with the old option first, then takes its place, and is shown last.
 * An option for a room the player has just created goes through AdoptOwnRoom instead.
 */
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "games/game_records.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "play/row/mode_room.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "requests/rooms/net_component_waiting_room_slot.h"
#include "room/slots/slot_ui_side.h"
#include "room/start/start_button_ui.h"
#include "room/state/waitingroom_state.h"
#include "room/sticks/stick.h"
#include "social/ranking/play_data.h"
#include "social/ranking/window/ranking_select_music.h"

// ---- Reading

GAMEMODE Waitingroom_State::m_SelectMode() const {
    // The default gives callers that look up a mode's rules a real mode even before the first
    // option.
    return m_pRoomOption ? m_pRoomOption->m_Mode : GAMEMODE::INDIVIDUAL_BUBBLE;
}
GAMEMODE_TEAM Waitingroom_State::GetTeamMode() const {
    return CustomFunction::GetModeTeam(m_SelectMode());
}
bool Waitingroom_State::IsTeamMode() const {
    return SlotUI_Side::IsTeamMode(m_SelectMode());
}
Waitingroom_State::Song Waitingroom_State::m_SelectMusic() const {
    if (!m_pRoomOption) return nullptr;
    return SoundManager::MusicInfoTable()->GetMusicInfo(m_pRoomOption->m_MusicID(), m_pRoomOption->m_Mode);
}
int Waitingroom_State::m_SelectStage() const {
    return m_pRoomOption ? m_pRoomOption->m_Stage : 0;
}
bool Waitingroom_State::m_isRandomMusic() const {
    // Without an option the music counts as random but the stage below does not, so ChangeMusic
    // plays a list until a song is known.
    return !m_pRoomOption || m_pRoomOption->m_isRandomMusic;
}
bool Waitingroom_State::m_isRandomStage() const {
    return m_pRoomOption && m_pRoomOption->m_isRandomStage;
}
MusicBPMSection Waitingroom_State::m_RandomBPMSection() const {
    return m_pRoomOption ? m_pRoomOption->m_MusicBPMSection : MusicBPMSection::RANDOM;
}
LevelSection Waitingroom_State::m_RandomLevelSection() const {
    return m_pRoomOption ? m_pRoomOption->m_LevelSection : LevelSection::RANDOM;
}
uint32_t Waitingroom_State::m_SelectPremium() const {
    return m_pRoomOption ? m_pRoomOption->m_WRType : 0;
}

static const GameRoomOption& OrBlank(const Waitingroom_State::Option& option) {
    // Static, because the slot getters return references into it that must outlive the call.
    // References into a real option last no longer than that option, so don't keep them past the
    // next RecvOption.
    static const GameRoomOption blank;
    return option ? *option : blank;
}
const std::vector<uint32_t>& Waitingroom_State::GetVipSlot() const {
    return OrBlank(m_pRoomOption).m_VIPSlotState;
}
const std::vector<SlotState>& Waitingroom_State::m_ListObserverState() const {
    return OrBlank(m_pRoomOption).m_ObserverSlotState;
}
bool Waitingroom_State::Entryable() const {
    return OrBlank(m_pRoomOption).Entryable();
}
bool Waitingroom_State::Entryable_Observer() const {
    return OrBlank(m_pRoomOption).Entryable_Observer();
}
bool Waitingroom_State::Entryable_Ghost() const {
    return OrBlank(m_pRoomOption).Entryable_Ghost();
}

// ---- Writing this client's copy

void Waitingroom_State::SetSelectMode(GAMEMODE mode) {
    if (m_pRoomOption) m_pRoomOption->m_Mode = mode;
}
void Waitingroom_State::SetSelectMusic(const MusicInfo& song) {
    if (m_pRoomOption) m_pRoomOption->SetMusicID(song.m_ID);
}
void Waitingroom_State::SetSelectStage(int stage) {
    if (!m_pRoomOption) return;
    // Stage 0 asks for a draw, and so does the random flag, whatever stage is passed. To fix stage
    // 5, call SetRandomStage(false) first, or the 5 is replaced by a drawn stage.
    m_pRoomOption->m_Stage = stage == 0 || m_isRandomStage() ? StageLoader::Inst()->GetRandomStage() : stage;
}
void Waitingroom_State::SetRandomMusic(bool isRandom) {
    if (m_pRoomOption) m_pRoomOption->m_isRandomMusic = isRandom;
}
void Waitingroom_State::SetRandomStage(bool isRandom) {
    if (m_pRoomOption) m_pRoomOption->m_isRandomStage = isRandom;
}
void Waitingroom_State::SetRandomBPMSection(MusicBPMSection section) {
    if (m_pRoomOption) m_pRoomOption->m_MusicBPMSection = section;
}
void Waitingroom_State::SetRandomLevelSection(LevelSection section) {
    if (m_pRoomOption) m_pRoomOption->m_LevelSection = section;
}
void Waitingroom_State::SetSelectPremium(uint32_t id) {
    if (m_pRoomOption) m_pRoomOption->m_WRType = id;
}

template <class T>
static void SetIfThere(std::vector<T>& slots, int slot, T value) {
    // The cast covers negative numbers too: slot -1 becomes a huge value and fails the test, so it
    // is ignored like a slot past the end.
    if (size_t(slot) < slots.size()) slots[size_t(slot)] = value;
}

void Waitingroom_State::SetMapVipSlot(int slot, uint32_t uid) {
    if (m_pRoomOption) SetIfThere(m_pRoomOption->m_VIPSlotState, slot, uid);
}

// Players, observers and hidden guests have separate slot lists, so the same slot number means a
// different place for each type.
void Waitingroom_State::ChangeUserInfo(SlotState state, int slot, ENTER_TYPE enterType) {
    if (!m_pRoomOption) return;
    if (enterType == ENTER_TYPE::PLAYER) SetIfThere(m_pRoomOption->m_SlotState, slot, state);
    if (enterType == ENTER_TYPE::OBSERVER) SetIfThere(m_pRoomOption->m_ObserverSlotState, slot, state);
    if (enterType == ENTER_TYPE::HIDE) SetIfThere(m_pRoomOption->m_GhostSlotState, slot, state);
}

// Other types than these two leave the slots as they are.
void Waitingroom_State::ChangeSlot(int type, int slot, ENTER_TYPE enterType) {
    if (type == NetComponent_WaitingRoomSlot::CLOSE) ChangeUserInfo(SlotState::Close, slot, enterType);
    if (type == NetComponent_WaitingRoomSlot::OPEN) ChangeUserInfo(SlotState::Open, slot, enterType);
}

// ---- Asking the server

static int RandomSongID(GAMEMODE mode, MusicBPMSection bpm, LevelSection level) {
    auto song = CustomFunction::RandomMusic(mode, bpm, level);
    // 0 stands for no song, when nothing fits the mode and the sections.
    return song ? song->m_ID : 0;
}

GameRoomOption& Waitingroom_State::LatestOption() const {
    // The result is meant to be written to. ReloadRoomOption and ChangeTalkRoom edit it and leave
    // the sending to SendRoomInfo, which fetches it again and has to find their edits there.
    return m_NetRoomOption->Latest(*m_pRoomOption);
}

void Waitingroom_State::LoadRoomOption() {
    m_NetRoomOption->ReqRoomOption();
}

void Waitingroom_State::ChangeRoomOption(GAMEMODE mode, int stage, bool isRandomStage, int music, bool isRandomMusic,
                                         LevelSection levelSection, MusicBPMSection bpmSection, uint32_t premium) {
    // A song of 0 is drawn even when the music isn't set to random, since the room needs a real
    // one.
    if (music == 0) music = RandomSongID(mode, bpmSection, levelSection);
    if (isRandomStage) stage = StageLoader::Inst()->GetRandomStage();
    m_NetRoomOption->ChangeOption(LatestOption(), mode, stage, isRandomStage, music, isRandomMusic, levelSection,
                                  bpmSection, premium);
}

void Waitingroom_State::ChangeRoomOption(const std::string& name, const std::string& password) {
    m_NetRoomOption->ChangeOption(LatestOption(), name, password);
}

void Waitingroom_State::ChangeRoomOption_DefaultWaitingRoom() {
    if (!IsPremium()) return;
    // A copy, unlike in the other requests: the premium room stays in the latest option until the
    // change has gone through.
    GameRoomOption usual = LatestOption();
    usual.m_WRType = 0;
    m_NetRoomOption->ChangeOption(usual);
}

void Waitingroom_State::ReloadRoomOption() {
    // Puts the choices saved on this device over the option, then sends the result to the room.
    LatestOption().LoadOption();
    SendRoomInfo();
}

void Waitingroom_State::SendRoomInfo() {
    GameRoomOption& option = LatestOption();
    // A password of nothing but blanks can't lock a room, so the lock is taken off before sending.
    if (Text::Trim(option.m_Password).empty()) option.m_isSecret = false;
    m_NetRoomOption->ChangeOption(option);
}

void Waitingroom_State::SendRandomInfo() {
    GameRoomOption& option = LatestOption();
    // m_NowMusicID is 0 after ChangeMusic has turned to a random list, so this also catches a
    // fixed choice whose song wasn't found.
    bool drawsSong = m_NowMusicID == 0 || option.m_isRandomMusic;
    bool drawsStage = option.m_isRandomStage || option.m_Stage == 0;
    if (drawsSong) option.SetMusicID(RandomSongID(option.m_Mode, option.m_MusicBPMSection, option.m_LevelSection));
    if (drawsStage) option.m_Stage = StageLoader::Inst()->GetRandomStage();
    // With both song and stage fixed there is nothing new, and no request goes out.
    if (drawsSong || drawsStage) m_NetRoomOption->ChangeOption(option);
}

void Waitingroom_State::ChangeTalkRoom() {
    GameRoomOption& option = LatestOption();
    option.m_Mode = GAMEMODE::TALKROOM;
    // With the password gone, SendRoomInfo also takes off the lock. The song stays as it is here,
    // while Talkroom may draw another.
    option.m_Password.clear();
    SendRoomInfo();
}

void Waitingroom_State::Talkroom() {
    AskForTalkRoom(*m_NetRoomOption, LatestOption());
}

// A talk room plays songs of the Classic style, so only such a song can stay.
void Waitingroom_State::AskForTalkRoom(NetComponent_GameRoomOptionChange& request, const GameRoomOption& option) {
    // The request and the option are passed in, so Change_TalkRoom can use this when there is no
    // room state. A Classic room with fixed song 12 keeps it, still fixed. A Bubble room gets a
    // drawn Classic song, and its music is set to random.
    bool keepsSong = CustomFunction::GetModeType(option.m_Mode) == GAMEMODE_TYPE::CLASSIC;
    int song = keepsSong ? option.m_MusicID()
                         : RandomSongID(GAMEMODE::INDIVIDUAL_CLASSIC, option.m_MusicBPMSection, option.m_LevelSection);
    request.ChangeOption(option, GAMEMODE::TALKROOM, option.m_Stage, option.m_isRandomStage, song,
                         !keepsSong || option.m_isRandomMusic, option.m_LevelSection, option.m_MusicBPMSection,
                         option.m_WRType);
}

// What a client left that ended on its way here challenges nobody.
bool Waitingroom_State::RankingChallenge() {
    Settings::Delete("RankingChallenge");
    Ref<Ranking_SelectMusic> chosen = Scene::FindFirst<Ranking_SelectMusic>();
    // Tells the caller that there is no challenge and that nothing has been sent.
    if (!chosen) return false;
    // With this still at 1, RecvOption would take the answer for a new room and put the saved
    // choices over the challenge.
    Settings::SetInt("CreateRoom", 0);
    ChangeRoomOption(chosen->Record->Mode, m_SelectStage(), m_isRandomStage(), chosen->Record->MusicID, false,
                     m_RandomLevelSection(), m_RandomBPMSection(), 0);
    Scene::Destroy(&chosen->Object());  // or the next challenge would find it
    return true;
}

void Waitingroom_State::OnRoomMaxLevel(uint8_t level) {
    RoomMaxLevel = level;
    // Sending draws a song that fits the new level.
    if (ModeRoom::Of(m_SelectMode()).draw == ModeRoom::Draw::ForBestPlayer && IsMaster())
        m_NetRoomOption->ChangeOption(LatestOption());
}

void Waitingroom_State::OnRefreshFuntion_UserNotify() {
    if (!IsMaster()) return;
    // Noted first, because GetAverageLevel overwrites m_userCount.
    int before = m_userCount;
    int average = GetAverageLevel(), lowest = 0, highest = 0;
    // Going from three players to four sends a new level range if the mode has one. A player who
    // merely gains a level doesn't set this off.
    if (m_userCount != before && CustomFunction::GetRandomMusicLevelRange(m_SelectMode(), average, lowest, highest))
        m_NetRoomOption->ChangeOption(LatestOption(), lowest, highest);
}

// ---- Hearing from it

void Waitingroom_State::RecvOption(const Option& option) {
    // The slots are taken over in both cases, before a new room leaves on its own path.
    if (SlotUI_Side::Inst()) SlotUI_Side::Inst()->SetSlotState(option->m_SlotState);
    if (Settings::GetInt("CreateRoom") == 1) return AdoptOwnRoom(option);

    // Everything down to the assignment of m_pRoomOption needs the old option: the previous mode,
    // the comparison of the music and the question of whether the stake is new.
    GAMEMODE prevMode = m_SelectMode();
    if (CustomFunction::IsIndividualRankingMatchingMode(option->m_Mode))
        IsNotInitializeMusicID = option->m_MusicID() == 0;
    // On a Quiz server the room's song is neither fetched nor compared, and the music stays as it
    // is.
    bool changesMusic = Server::Inst()->currentServer() != ServerType::Quiz && PrepareSong(*option);
    if (m_pRoomOption && WantsToPlay()) WithdrawReady(prevMode, option->m_Mode);
    m_isLoad = true;
    if (!m_pRoomOption || option->m_Mode != prevMode) ChangeMode(option->m_Mode);

    m_pRoomOption = option;
    // ChangeMusic reads the song through the getters, so it has to wait for the new option.
    if (changesMusic) ChangeMusic();
    ShowOption(prevMode);
}

// A new room begins with its master's last choices, which go to the server once the master has been announced.
void Waitingroom_State::AdoptOwnRoom(const Option& option) {
    m_pRoomOption = option;
    // Both pointers share one object, so the loaded choices show up in m_pRoomOption at once.
    option->LoadOption();
    // The saved choices are already in m_pRoomOption, so when they come back from the server
    // IsOtherMusic may see no difference. m_isRequestPlay makes PrepareSong report a change all
    // the same.
    m_isLoad = m_isRequestPlay = true;
    ChangeMode(option->m_Mode);
}

// Nobody is held to a stake or a ticket that they haven't agreed to.
void Waitingroom_State::WithdrawReady(GAMEMODE before, GAMEMODE now) {
    using enum GAMEMODE;
    // Only a move into another mode played for Gold counts as a new stake; a new song or stage in
    // the same mode does not.
    bool isNewStake = now != before && ModeRoom::Of(now).stake.goods == DiceGoodsType::Gold;
    if (!isNewStake && before != TEAM_NPC_BUBBLE2 && !ModeRoom::Of(now).takesDailyTicket) return;
    if (before == TEAM_NPC_CLASSIC2 && PlayerInfo::Inst()->NPC_TICKET() < 1)
        return UIManager::Inst()->Popup_Message(TextEnum::TICKET_EMPTY);
    StartButtonUI::Inst()->TakeReadyBack();
}

void Waitingroom_State::ShowOption(GAMEMODE prevMode) {
    // Listeners such as Change_TalkRoom::TakeOption read m_pRoomOption, so the new option must
    // already be in place.
    EventHub::UpdateGameRoomOption();
    SavePrefab();
    // Guests don't save, or somebody else's room would overwrite the choices for their own.
    if (IsMaster()) {
        m_pRoomOption->SaveOption();
        EventHub::SlotClear(prevMode);
    }
    EventHub::RoomSecret(m_pRoomOption->m_isSecret);
    Ref<StageLoader> stages = StageLoader::Inst();
    stages->LoadWaitingroom(stages->GetWaitingRoomID(m_SelectPremium()));
    Stick::UnlockAll();
}

void Waitingroom_State::ChangeMode(GAMEMODE mode) {
    EventHub::ChangeGameMode(mode);
}

void Waitingroom_State::OnSlotClear(GAMEMODE prevMode) {
    // The mode that was left decides: its NPCs have to go even if the new mode has none.
    if (ModeRoom::Of(prevMode).hasNpcs && SlotUI_Side::Inst()) SlotUI_Side::Inst()->ClearNPCSlot();
}

void Waitingroom_State::SavePrefab() {
    GAMEMODE mode = m_SelectMode();
    Helper::CurrentGameMode = mode;
    Settings::SetInt("GameMode", int(mode));
    GAMEMODE_TYPE style = CustomFunction::GetModeType(mode);
    // Bubble and Classic songs are remembered apart, so choosing one doesn't lose the other. For
    // other styles just the mode and the stage are kept.
    if (style == GAMEMODE_TYPE::BUBBLE) Settings::SetInt("MusicID_Bubble", m_pRoomOption->m_MusicID());
    if (style == GAMEMODE_TYPE::CLASSIC) Settings::SetInt("MusicID", m_pRoomOption->m_MusicID());
    Settings::SetInt("StageID", m_SelectStage());
}
