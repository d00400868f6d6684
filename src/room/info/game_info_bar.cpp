/*
 * Keeps the room's song, stage, mode and bonus display up to date and answers touches on it.
 * Labels are written at once, while the stage and mode pictures arrive later from routines that a
 * newer choice stops. The setters for the kinds of room first choose between the normal bar and
 * the pot, then look up the bonuses by room id. The mode stored by SetMode also decides whether
 * the song and stage buttons open the settings panel or only show a message.
 */
#include "room/info/game_info_bar.h"

#include "app/server.h"
#include "core/rules/mode_records.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_info_table.h"
#include "core/stage/stage_loader.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_room.h"
#include "room/custom_function_rooms.h"
#include "room/info/event_bar.h"
#include "room/options/mode_setting.h"
#include "room/room_records.h"
#include "room/state/waitingroom_state.h"

REFLECT(GameInfoBar, Component,
        FIELDS(_bar, _MusicSelect, _VIPReward, _EventBar, _singleLabel, _titleLabel, _levelSprite, StageTexture,
               ModeTexture, MusicInfoObject, QuizMusicControllerObject),
        METHODS(ShowMusicWindow, ShowStageWindow, ShowModeWindow, ChangeBar, OnPlayList))

static bool IsOnQuizServer() {
    // The server object is checked first, so without one the bar counts as being outside the quiz
    // server.
    return Server::Inst() && Server::Inst()->currentServer() == ServerType::Quiz;
}

void GameInfoBar::OnCreate() {
    if (!IsOnQuizServer()) return;
    _levelSprite->SetAlpha(0);
    MusicInfoObject->SetActive(false);
    QuizMusicControllerObject->SetActive(true);
}

// ---- Song, stage and mode

void GameInfoBar::ShowStars(const std::string& levels) {
    // The argument is the ending of the sprite's name: "07" for a fixed level, or a pair such as
    // "34" for a random section.
    _levelSprite->SetSpriteName("wait_option_star" + levels);
    _levelSprite->MakePixelPerfect();
}

void GameInfoBar::SetMusicInfo(const std::string& singer, const std::string& title, int level) {
    _singleLabel->SetText(singer);
    _titleLabel->SetText(title);
    // Keeps the name within the range 00 to 10: level 7 gives "07", 12 gives "10" and -1 gives
    // "00".
    ShowStars(fmt::format("{:02}", std::clamp(level, 0, 10)));
}

void GameInfoBar::SetMusicRandom(MusicBPMSection bpm, LevelSection level) {
    constexpr const char* TEMPOS[] = {"60~90", "90~110", "110~130", "130~150", "150~170", "170~200", "200~"};
    constexpr const char* LEVELS[] = {"00", "01", "02", "03", "04", "05", "06", "07",
                                      "08", "09", "10", "34", "56", "78", "910"};
    std::string random = TextManager::GetText(TextEnum::Text_Random);
    _singleLabel->SetText(random);
    if (bpm == MusicBPMSection::RANDOM) _titleLabel->SetText(random);
    // Section 1 is band 0, "BPM 60~90", and 7 is "BPM 200~". A section of 0 wraps to the largest
    // size_t, fails the bound and leaves the title alone.
    if (size_t band = size_t(bpm) - 1; band < std::size(TEMPOS))
        _titleLabel->SetText(fmt::format("BPM {}", TEMPOS[band]));
    if (size_t(level) < std::size(LEVELS)) ShowStars(LEVELS[size_t(level)]);
}

// The frame is switched on only once a texture is there. If loading fails, it stays as it was.
Routine GameInfoBar::ShowPicture(Ref<TextureWidget> frame, std::shared_ptr<ABInfo> picture) {
    auto texture = co_await LoadPicture(picture);
    if (!texture) co_return;
    frame->SetTexture(texture);
    frame->Object().SetActive(true);
}

void GameInfoBar::SetStageSprite(int stage) {
    // An inactive bar drops the call before the exchange, so the index isn't stored and the same
    // stage can still be set later. When active, repeating the present stage loads nothing.
    if (!IsActive() || std::exchange(m_NowStageIndex, stage) == stage) return;
    // Without this, a slow older load could finish last and cover the newer picture.
    m_stageLoading.Stop();
    m_stageLoading = ShowPicture(StageTexture, StageLoader::Inst()->SmallIconABInfo(stage));
}

void GameInfoBar::SetMode(GAMEMODE mode) {
    if (!IsActive() || std::exchange(m_Mode, mode) == mode) return;
    m_modeLoading.Stop();
    // A mode without a row starts no load, so the frame keeps its earlier picture.
    if (auto row = TableManager::GetModeInfo(mode)) m_modeLoading = ShowPicture(ModeTexture, row->Icon_Small);
}

// ---- Kinds of room

void GameInfoBar::SetNormalWaitingRoom() {
    ShowBar(false);
    ShowRewardOf(Waitingroom_State::Inst()->m_SelectPremium());
}

void GameInfoBar::SetVIPWaitingRoom(uint32_t waitRoomId) {
    ShowBar(false);
    ShowRewardOf(waitRoomId);
}

void GameInfoBar::SetEventWaitingRoom(uint32_t waitRoomId) {
    ShowBar(true);
    ShowRewardOf(waitRoomId);
}

void GameInfoBar::ShowBar(bool isEvent) {
    // Remembered so that OnStart and ChangeBar can apply the same choice again, even if the kind
    // of room was set before OnStart.
    isEventRoom = isEvent;
    _bar->SetActive(!isEvent);
    _EventBar->Object().SetActive(isEvent);
    _MusicSelect->SetActive(true);
}

void GameInfoBar::ChangeBar() {
    ShowBar(isEventRoom);
}

void GameInfoBar::ShowRewardOf(uint32_t waitRoomId) {
    // An id without a row in the table means a room without bonuses, and closes the reward.
    if (auto row = BinaryDataReader::dicVIPWaitingroomTable.get(int(waitRoomId)))
        SetVIPReward(row->bonusEXP, row->bonusBeat, row->bonusFam, row->bonusCouple);
    else
        CloseReward();
}

void GameInfoBar::SetVIPReward(int exp, int beat, int fam, int couple) {
    // Each line needs two labels below _VIPReward, such as "exp" and "exp_value". An exp of 20
    // puts "[ffea00] +20%" in the second.
    auto show = [this](const std::string& line, const char* color, TextEnum name, const std::string& value) {
        _VIPReward->FindChild(line)->Get<Label>()->SetText(fmt::format("[{}]{}", color, TextManager::GetText(name)));
        _VIPReward->FindChild(line + "_value")->Get<Label>()->SetText("[ffea00]" + value);
    };
    show("exp", "80ff00", TextEnum::Exp, fmt::format(" +{}%", exp));
    show("beat", "ffea00", TextEnum::Beat, fmt::format("+{}%", beat));
    show("fam", "4ce1ff", TextEnum::Collection_Bonus_4, fmt::format(" + {}pt", fam));
    show("couple", "ff7fd4", TextEnum::Collection_Bonus_3, fmt::format(" + {}pt", couple));
    _VIPReward->SetActive(true);
}

void GameInfoBar::CloseReward() {
    _VIPReward->SetActive(false);
}

// ---- Buttons

bool GameInfoBar::MayChooseMusicAndStage() const {
    // Shows the refusal itself, so callers only have to return.
    if (!CustomFunction::IsNotSelectMusicAndStageMode(m_Mode)) return true;
    UIManager::Inst()->Popup_Message(TextEnum::Monster_CannotSelectMusicAndStage);
    return false;
}

void GameInfoBar::ShowMusicWindow() {
    if (!MayChooseMusicAndStage()) return;
    // On the quiz server this button leads to the mode tab instead. Until SetModeSetting has given
    // a panel, a touch does nothing.
    if (m_SettingWindow) m_SettingWindow->Popup(IsOnQuizServer() ? TAPTYPE::Mode : TAPTYPE::Music);
}

void GameInfoBar::ShowStageWindow() {
    if (!MayChooseMusicAndStage()) return;
    if (ModeRoom::Of(m_Mode).choice == ModeRoom::Choice::Song)
        return UIManager::Inst()->Popup_Message(TextEnum::CannotSelectStage);
    if (m_SettingWindow) m_SettingWindow->Popup(TAPTYPE::Stage);
}

void GameInfoBar::ShowModeWindow() {
    if (m_SettingWindow) m_SettingWindow->Popup(TAPTYPE::Mode);
}

void GameInfoBar::OnPlayList() {
    OpenWindow(*this, {.type = UITYPE::PLAYLIST_UI, .hold = Busy::LingeringSpinner});
}
