/*
 * Runs the room's option panel around a working copy of the room's option, which the pages change
 * and Confirm sends. Options from the server come in through UpdateGameroom and TakeOption, which
 * overwrite the copy and move the markers, unless a confirmation is still running. On the way out,
 * Send asks its questions, and ChangeRoomInfo settles song and stage and hands the copy to
 * Waitingroom_State. Random music and the last song are remembered separately for classic and
 * bubble, so the mode must be set before anything that depends on its style.
 */
#include "room/options/mode_setting.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/game_mode.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_room.h"
#include "requests/rooms/game_room_option.h"
#include "room/custom_function_rooms.h"
#include "room/info/game_info_bar.h"
#include "room/options/choice_pages.h"
#include "room/options/music_list_wrap.h"
#include "room/options/song_preview.h"
#include "room/slots/slot_ui_side.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/waiting_room_observer_char.h"
#include "social/macros/macro_popup.h"

REFLECT(ModeSetting, Component,
        FIELDS(m_Window, m_Pages, m_TabSprites, m_Confirm, m_MusicWrap, m_Preview, m_SearchInput, m_SearchButton,
               m_NewButton, m_HotButton, m_AllButton, m_RecordButton, m_TimeHead, m_BPMHead, m_RecordHead),
        METHODS(Confirm, Cancel, Close, New, Hot, All, Search, Record))
REFLECT(TapButton, Component, FIELDS(m_Type), METHODS(OnClick))

using OptionPictures = ResourcesFileDefine::ModeSetting;

// Where this holds, the song tab is hidden and the bar gets its song from PlayJukeBox. Without a
// server object the answer is no.
static bool PlaysJukeBox() {
    return Server::Inst() && Server::Inst()->currentServer() == ServerType::Quiz;
}

static bool BringsStageAndFixedSong(GAMEMODE mode) {
    return ModeRoom::Of(mode).choice == ModeRoom::Choice::Song;
}

// ---- Opening and closing

void ModeSetting::OnCreate() {
    m_Inst = this;
    m_State = Waitingroom_State::Inst();
    // The chat window or its bar may be absent, so code that fills the bar checks m_Bar first.
    if (Ref<SceneObject> chat = UIManager::Inst()->UIObj(UITYPE::CHATWINDOW_WAITINGROOM))
        m_Bar = chat->GetInChildren<GameInfoBar>(true);
    if (m_Bar) m_Bar->SetModeSetting(this);
    EventHub::OnUpdateGameRoomOption.Add(this, &ModeSetting::UpdateGameroom);
    EventHub::OnRefreshMaster.Add(this, &ModeSetting::LetMasterConfirm);
    EventHub::OnPlayJukeBox.Add(this, &ModeSetting::PlayJukeBox);
    // Shows the song that is already playing, without waiting for the next OnPlayJukeBox.
    if (PlaysJukeBox()) PlayJukeBox(SoundManager::JukeBox()->m_Now().get());
    Close();
}

void ModeSetting::Popup(TAPTYPE type) {
    m_Window->SetActive(true);
    m_TabSprites[size_t(TAPTYPE::Music)]->Object().SetActive(!PlaysJukeBox());
    UIManager::Inst()->CloseSlideMenu();
    if (Ref<MacroPopup> macros = MacroPopup::Loaded()) macros->CloseMacroPopup();  // it would lie on top
    LetMasterConfirm();
    EventHub::RandombarRefresh();
    Object().Get<Panel>()->SetAlpha(1);
    // Must come before TapButton: a page enabled while this is false skips its building and its
    // marker.
    m_isOpen = true;
    TapButton(type);
    // The page that was asked for may have been refused.
    if (std::ranges::none_of(m_Pages, [](Ref<SceneObject> page) { return page->IsActive(); })) ShowPage(TAPTYPE::Mode);
}

// Runs at each opening and on OnRefreshMaster, so the button also follows a change of master while
// the panel is open.
void ModeSetting::LetMasterConfirm() {
    m_Confirm->SetInteractive(m_State->IsMaster(), true);
}

// Judges by the mode in the working copy, not the room's, so a newly picked mode opens or bars the
// tabs before it is confirmed. A refusal leaves the current page showing.
void ModeSetting::TapButton(TAPTYPE type) {
    bool isStage = type == TAPTYPE::Stage;
    if ((isStage || type == TAPTYPE::Music) && CustomFunction::IsNotSelectMusicAndStageMode(m_TempSelectMode))
        return UIManager::Inst()->Popup_Message(TextEnum::Monster_CannotSelectMusicAndStage);
    if (isStage && BringsStageAndFixedSong(m_TempSelectMode))
        return UIManager::Inst()->Popup_Message(TextEnum::CannotSelectStage);
    ShowPage(type);
}

void ModeSetting::ShowPage(TAPTYPE type) {
    // Rows stand in TAPTYPE order and each holds the off picture, then the on picture, so the bool
    // picks the column. For Stage, page 2 is shown with TABS[2][1] and the others take column 0.
    constexpr const char* TABS[][2] = {{OptionPictures::MusicButton_Off, OptionPictures::MusicButton_On},
                                       {OptionPictures::ModeButton_Off, OptionPictures::ModeButton_On},
                                       {OptionPictures::StageButton_Off, OptionPictures::StageButton_On},
                                       {OptionPictures::PremiumButton_Off, OptionPictures::PremiumButton_On}};
    for (size_t page = 0; page < std::size(TABS); ++page) {
        bool isShown = page == size_t(type);
        m_Pages[page]->SetActive(isShown);
        m_TabSprites[page]->SetSpriteName(TABS[page][isShown]);
    }
}

// Drops the master's changes by reading the room's option again. The markers need no call here, as
// each page sets its own when it is next enabled.
void ModeSetting::Cancel() {
    LoadData();
    Close();
}

void ModeSetting::Close() {
    // The pages are switched off themselves, not just the window: Popup looks for an active page
    // to learn whether the requested one was refused.
    for (Ref<SceneObject> page : m_Pages) page->SetActive(false);
    m_Window->SetActive(false);
    Object().Get<Panel>()->SetAlpha(0);
    m_Preview->End();
    if (m_enableRecordLabel) ShowRecordColumn(false);
    m_isOpen = false;
}

// The result tells whether the press was used up by closing the panel. Close is called and not
// Cancel, so unconfirmed choices are still there at the next opening.
bool BackKey::CloseRoomOptions() {
    Ref<ModeSetting> options = ModeSetting::Inst();
    if (!options || !options->m_isOpen) return false;
    options->Close();
    return true;
}

// ---- The song page's buttons

void ModeSetting::UpdateMusicList() {
    m_MusicWrap->MusicListUpdate(m_TempLevelSection, m_TempBPMSection);
}

void ModeSetting::FilterBy(MusicFilter filter) {
    if (filter == m_MusicFilter) return;
    SetFilterButton(filter);
    m_MusicWrap->SetFilter(filter);
}

void ModeSetting::Search() {
    // The same text is searched again if another filter was used in between, because that filter
    // has replaced the search in the list.
    if (m_MusicFilter == MusicFilter::SEARCH && m_SearchInput->Value() == m_SearchStr) return;
    SetFilterButton(MusicFilter::SEARCH);
    m_SearchStr = m_SearchInput->Value();
    m_MusicWrap->SetFilter(m_SearchStr);
}

// Also stores the new filter, so callers have to compare with m_MusicFilter before they call this.
void ModeSetting::SetFilterButton(MusicFilter filter) {
    using P = OptionPictures;
    auto light = [filter](Ref<Sprite> button, MusicFilter own, const char* on, const char* off) {
        button->SetSpriteName(own == filter ? on : off);
    };
    light(m_SearchButton, MusicFilter::SEARCH, P::MusicTap_FIlter_Search_on, P::MusicTap_FIlter_Search_off);
    light(m_NewButton, MusicFilter::NEW, P::MusicTap_FIlter_New_on, P::MusicTap_FIlter_New_off);
    light(m_HotButton, MusicFilter::HOT, P::MusicTap_FIlter_Hot_on, P::MusicTap_FIlter_Hot_off);
    light(m_AllButton, MusicFilter::ALL, P::MusicTap_FIlter_All_on, P::MusicTap_FIlter_All_off);
    m_MusicFilter = filter;
}

void ModeSetting::Record() {
    // Flips the flag first; the next line then passes its new value to the list.
    ShowRecordColumn(!m_enableRecordLabel);
    m_MusicWrap->SetEnableRecordLabel(m_enableRecordLabel);
}

// Changes only the button and the column heads. Telling the list is left to Record, so Close can
// put the heads back without touching the rows.
void ModeSetting::ShowRecordColumn(bool isShown) {
    m_enableRecordLabel = isShown;
    m_RecordButton->SetSpriteName(isShown ? OptionPictures::MusicTap_Filter_Record_On
                                          : OptionPictures::MusicTap_Filter_Record_Off);
    m_TimeHead->SetAlpha(isShown ? 0 : 1);
    m_BPMHead->SetAlpha(isShown ? 0 : 1);
    m_RecordHead->Object().SetActive(isShown);
}

// ---- The working copy

bool ModeSetting::m_TempRandomMusic() const {
    GAMEMODE_TYPE style = CustomFunction::GetModeType(m_TempSelectMode);
    if (style == GAMEMODE_TYPE::BUBBLE) return m_RandomMusic_Bubble;
    return style != GAMEMODE_TYPE::CLASSIC || m_RandomMusic_Classic;
}

// For a mode that is neither bubble nor classic this changes nothing, so both remembered flags
// survive a visit to it.
void ModeSetting::SetTempRandomMusic(bool isRandom) {
    GAMEMODE_TYPE style = CustomFunction::GetModeType(m_TempSelectMode);
    if (style == GAMEMODE_TYPE::BUBBLE) m_RandomMusic_Bubble = isRandom;
    if (style == GAMEMODE_TYPE::CLASSIC) m_RandomMusic_Classic = isRandom;
}

// The entry with id 0 stands for random music. While random is on only that entry matches, even if
// m_TempSelectMusic still holds a real song.
bool ModeSetting::IsChosen(const MusicInfo& song) const {
    if (m_TempRandomMusic()) return song.m_ID == 0;
    return m_TempSelectMusic && m_TempSelectMusic->m_ID == song.m_ID;
}

bool ModeSetting::AllowsRandomMusic() const {
    return !BringsStageAndFixedSong(m_TempSelectMode);
}

// The limit is inclusive: exactly NPC_SLOTS players still fit, one more is refused. It is asked
// when the mode is picked and again in Send, as players may have joined in between.
bool ModeSetting::HasRoomFor(GAMEMODE mode) const {
    if (!ModeRoom::Of(mode).hasNpcs || m_State->UserCount() <= SlotUI_Side::NPC_SLOTS) return true;
    UIManager::Inst()->Popup_Message(TextEnum::NPCMODE_Personal_Low);
    return false;
}

void ModeSetting::SelectMode(GAMEMODE mode) {
    // The new mode is stored before SongOfStyle runs, which reads it, while the old one is kept to
    // decide what has to be undone.
    GAMEMODE previous = std::exchange(m_TempSelectMode, mode);
    // The stage came with the mode being left, so the choice goes back to a random one.
    if (BringsStageAndFixedSong(previous)) SelectStage(0);
    GAMEMODE_TYPE style = CustomFunction::GetModeType(mode);
    // A quiz mode has no song of its own choosing, and a mode without a style keeps the current
    // one.
    if (style == GAMEMODE_TYPE::QUIZ)
        m_TempSelectMusic = nullptr;
    else if (style != GAMEMODE_TYPE::NONE)
        m_TempSelectMusic = SongOfStyle(style == GAMEMODE_TYPE::BUBBLE, previous);
}

// Brings back the song last used in this style. Id 0 means none is remembered; coming from a mode
// with a fixed song, that mode's ownSong then supplies one for the new mode. Otherwise the id is
// looked up in the individual list of the style.
ModeSetting::Song ModeSetting::SongOfStyle(bool isBubble, GAMEMODE previousMode) const {
    int id = isBubble ? m_TempMusicID_Bubble : m_TempMusicID_Classic;
    if (id == 0 && BringsStageAndFixedSong(previousMode)) return ModeRoom::Of(previousMode).ownSong(m_TempSelectMode);
    GAMEMODE list = isBubble ? GAMEMODE::INDIVIDUAL_BUBBLE : GAMEMODE::INDIVIDUAL_CLASSIC;
    return SoundManager::MusicInfoTable()->GetMusicInfo(id, list);
}

// A stage is drawn at once for 0, so m_TempSelectStage holds the drawn stage and only the flag
// tells that it was random. The room state learns of the flag right away, before Confirm.
void ModeSetting::SelectStage(int stage) {
    m_TempRandomStage = stage == 0;
    m_State->SetRandomStage(m_TempRandomStage);
    m_TempSelectStage = m_TempRandomStage ? StageLoader::Inst()->GetRandomStage() : stage;
}

// Needs a song, not null. Id 0 turns random music on and is not played; any other id turns it off.
// The pointer is moved last because its id is read before.
void ModeSetting::SelectMusic(Song song) {
    if (song->m_ID != 0) m_Preview->Play(song);
    SetTempRandomMusic(song->m_ID == 0);
    m_TempSelectMusic = std::move(song);
}

void ModeSetting::SelectRandomMusic() {
    if (m_TempRandomMusic()) return;
    SelectMusic(std::make_shared<MusicInfo>());
    m_MusicWrap->DataUpdate();
}

// ---- Sending it

void ModeSetting::Confirm() {
    // Keeping the routine in m_confirming is what lets UpdateGameroom see that it is still
    // waiting.
    m_confirming = Send();
}

Routine ModeSetting::Send() {
    // Read from the room's state, not the working copy: it asks which mode is in force now, before
    // anything is sent.
    bool hasPutUpPrize = m_State->m_SelectMode() == GAMEMODE::ROOM_PUNCHING;
    if (m_TempSelectMode == GAMEMODE::ROOM_PUNCHING) {
        if (hasPutUpPrize) co_return UIManager::Inst()->Popup_Message(TextEnum::Error_CannotUseAtEvent);
        co_await HostPunchingRoom();
        co_return;
    }
    if (!HasRoomFor(m_TempSelectMode)) co_return;
    // Answering no ends here with the panel open and the choices untouched.
    if (hasPutUpPrize && !co_await AskYesOrNo(TextEnum::RoomPunching_GiveUp)) co_return;
    ChangeRoomInfo(GAMEMODE::NONE);
    // Tested only after ChangeRoomInfo, because SongToSend may have switched random music on.
    if (!PlaysJukeBox() && m_TempRandomMusic())
        SoundManager::MusicInfoTable()->CheckSection(m_TempSelectMode, m_TempBPMSection, m_TempLevelSection);
    Close();
}

// The event takes the chosen stage and place along. When no prize is put up, the next choice isn't about it.
Routine ModeSetting::HostPunchingRoom() {
    Close();
    if (m_State->IsThereUseableSlot()) {
        co_await OpenWindow(*this, {.type = UITYPE::ROOM_PUNCHING_HOST});
        // Holds the routine until the host window is gone, so options arriving meanwhile don't
        // overwrite the choices.
        co_await Until([] { return !UIManager::Inst()->Loaded(UITYPE::ROOM_PUNCHING_HOST); });
    } else {
        UIManager::Inst()->Popup_Message(TextEnum::RoomPunching_SlotError);
    }
    // Options that came in during the wait were shown in the bar but not taken over, so the latest
    // is read now.
    TakeOption();
}

void ModeSetting::ChangeRoomInfo(GAMEMODE mode) {
    if (mode != GAMEMODE::NONE) m_TempSelectMode = mode;
    // Has to run before the call below, as it can change the random flag that is sent along.
    Song song = SongToSend();
    // A random stage is drawn anew for each sending, so it can differ from the one SelectStage
    // drew.
    if (m_TempRandomStage || m_TempSelectStage == 0) m_TempSelectStage = StageLoader::Inst()->GetRandomStage();
    m_State->ChangeRoomOption(m_TempSelectMode, m_TempSelectStage, m_TempRandomStage, song ? song->m_ID : 0,
                              m_TempRandomMusic(), m_TempLevelSection, m_TempBPMSection, m_TempSelectPremium);
}

// A definite song goes out as it is. Otherwise the random flag is set to whether the mode allows
// random music, and the song comes from the mode's own rule if it has one, else from a draw within
// the chosen BPM and level bands.
ModeSetting::Song ModeSetting::SongToSend() {
    if (!m_TempRandomMusic() && m_TempSelectMusic && m_TempSelectMusic->m_ID != 0) return m_TempSelectMusic;
    GAMEMODE mode = m_TempSelectMode;
    SetTempRandomMusic(AllowsRandomMusic());
    if (auto ownSong = ModeRoom::Of(mode).ownSong) return ownSong(mode);
    return CustomFunction::RandomMusic(mode, m_TempBPMSection, m_TempLevelSection);
}

// ---- What the room has

void ModeSetting::LoadData() {
    const GameRoomOption& option = m_State->LatestOption();
    m_TempSelectMusic = SoundManager::MusicInfoTable()->GetMusicInfo(option.m_MusicID(), option.m_Mode);
    m_TempSelectMode = option.m_Mode;
    m_TempSelectStage = option.m_Stage;
    m_TempSelectPremium = option.m_WRType;
    m_TempRandomStage = option.m_isRandomStage;
    m_TempBPMSection = option.m_MusicBPMSection;
    m_TempLevelSection = option.m_LevelSection;
    // Comes after the mode is loaded, since the mode decides which of the two flags is written.
    SetTempRandomMusic(option.m_isRandomMusic);
}

// Only the working copy is spared during a confirmation. The bar is still refreshed, because it
// reads the room's state.
void ModeSetting::UpdateGameroom() {
    if (!m_State || !m_State->m_pRoomOption) return;
    if (!m_confirming.IsRunning()) TakeOption();
    if (m_Bar) ShowInBar();
}

void ModeSetting::TakeOption() {
    // Kept from before the load, to tell at the end whether the open list needs new songs or just
    // a redraw.
    GAMEMODE shownMode = m_TempSelectMode;
    LoadData();
    GAMEMODE_TYPE style = CustomFunction::GetModeType(m_TempSelectMode);
    // Quiz is filed under classic here, anything else that isn't classic under bubble. A bubble
    // option with song 52 stores 52 for bubble and leaves the classic id alone, so SelectMode can
    // look up 52 on returning to bubble.
    bool countsAsClassic = style == GAMEMODE_TYPE::CLASSIC || style == GAMEMODE_TYPE::QUIZ;
    (countsAsClassic ? m_RandomMusic_Classic : m_RandomMusic_Bubble) = m_State->LatestOption().m_isRandomMusic;
    (countsAsClassic ? m_TempMusicID_Classic : m_TempMusicID_Bubble) = m_TempSelectMusic ? m_TempSelectMusic->m_ID : 0;

    // Must follow LoadData, because the pages place their markers by the working copy.
    for (Ref<ChoicePage> page : Object().GetAllInChildren<ChoicePage>()) page->FocusChoice();
    // An open list must not go on offering the songs of the other style.
    if (m_MusicWrap->IsActive()) shownMode == m_TempSelectMode ? m_MusicWrap->DataUpdate() : UpdateMusicList();
}

// Reads the room's state and not the working copy, so unconfirmed choices don't appear in the bar.
// On the quiz server the song is left to PlayJukeBox.
void ModeSetting::ShowInBar() {
    if (!PlaysJukeBox()) {
        Song song = m_State->m_SelectMusic();  // an unknown one makes the music random
        if (m_State->m_isRandomMusic())
            m_Bar->SetMusicRandom(m_State->m_RandomBPMSection(), m_State->m_RandomLevelSection());
        else if (song)
            m_Bar->SetMusicInfo(song->Singer(), song->Title(), song->m_Level);
    }
    // A random stage is passed as 0, not as the stage that was drawn.
    m_Bar->SetStageSprite(m_State->m_isRandomStage() ? 0 : m_State->m_SelectStage());
    m_Bar->SetMode(m_State->m_SelectMode());
    if (m_State->m_SelectMode() == GAMEMODE::ROOM_PUNCHING)
        m_Bar->SetEventWaitingRoom(m_State->m_SelectPremium());
    else
        ResetRoomUI(m_State->m_SelectPremium());
}

void ModeSetting::ResetRoomUI(uint32_t waitRoomID) {
    WaitingRoom_ObserverChar::Inst()->Initialize(waitRoomID);
    if (waitRoomID != 0)
        m_Bar->SetVIPWaitingRoom(waitRoomID);
    else
        m_Bar->SetNormalWaitingRoom();
}

void ModeSetting::PlayJukeBox(MusicInfo* song) {
    // Does nothing without a song or a bar, or away from the quiz server; -1 is passed in place of
    // a level.
    if (song && m_Bar && PlaysJukeBox()) m_Bar->SetMusicInfo(song->Singer(), song->Title(), -1);
}
