/*
 * Runs the shooter outside a song: set-up, title, song list, previews and the ways out. SetTitle
 * draws the title from the stored state of the selected cat. Normal mode opens the song list once
 * the tables are loaded, and a song passed to PlayMusic becomes the chosen one and is loaded and
 * played by Preview. Leave closes one layer at a time, and BreakOff is the shared stop before
 * leaving the game or reporting a lost connection.
 */
#include "games/shooter/play/spectrum_music_player.h"

#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/cat/spectrum_create.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/play/debug_panel.h"
#include "games/shooter/play/song_list.h"
#include "games/shooter/play/spectrum_bonus_phase.h"
#include "games/shooter/play/spectrum_result.h"
#include "games/shooter/play/spectrum_score.h"
#include "games/shooter/play/stage_dressing.h"
#include "games/shooter/play/title_menus.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/device/device.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_MusicPlayer, LabGame,
        FIELDS(audioClips, titleBackground, titleMenu, addCatButton, startButton, modesButton, scoreObject,
               timeBarObject, healthUI, levelUI, speakerObject, autoMoveButton, modeMenu, musicInfoPanel, timebar,
               loadingPanel, timelines, coverPanel, commentPanel, songPanel, titleCatSprite, titleShot,
               bonusPhaseSprite, titleShotActive, titleShotInactive, titleLabel, singerAndInfoLabel, commentLabel,
               timeBarLabel, musicIdsArray, bonusPhaseComment),
        METHODS(OnExitGameMode, OnAddCat, OnStartGame, OnNormalMode, OnEndureMode, PlayGame))

using Define = Spectrum_Define;
using Store = Spectrum_Playerprefs;

void Spectrum_MusicPlayer::OnCreate() {
    m_layers.emplace();
    m_music = Object().Add<AudioSource>();
    m_song.PlaysOn(m_music);
    // Effects have a source of their own, so stopping or moving the music doesn't touch them.
    m_effects = Object().Add<AudioSource>();
    // Without a sound manager both sources keep the volume they were created with.
    if (SoundManager::Inst()) {
        m_music->SetVolume(SoundManager::Inst()->OptionBGMVolume());
        m_effects->SetVolume(SoundManager::Inst()->SoundEffectVolume());
    }
    m_cat = PartOfScreen<Spectrum_Cat>(*this);
    m_exp = PartOfScreen<Spectrum_CatExp>(*this);
    m_score = PartOfScreen<Spectrum_Score>(*this);
    m_background = PartOfScreen<Spectrum_Background>(*this);
    m_side = PartOfScreen<Spectrum_Side>(*this);
    m_speakers = PartOfScreen<Spectrum_SpeakerAnimation>(*this);
    m_result = PartOfScreen<Spectrum_Result>(*this);
    m_bonusWindow = PartOfScreen<Spectrum_BonusPhase>(*this);
    m_create = PartOfScreen<Spectrum_Create>(*this);
    m_debugLabel = PartOfScreen<Spectrum_DebugLabel>(*this);
    m_songList = PartOfScreen<Spectrum_MusicListWrap>(*this);
    m_monsters = PartOfScreen<MonsterSource>(*this);
    m_patterns = PartOfScreen<PatternSource>(*this);
    m_boss = PartOfScreen<BossFight>(*this);
    m_orbs = PartOfScreen<OrbField>(*this);
    m_boxes = PartOfScreen<DropBoxes>(*this);
    m_splitItems = PartOfScreen<SplitItems>(*this);

    EventHub::OnNetConnect.Add(this, &Spectrum_MusicPlayer::NetConnect);
    Device::SetTargetFrameRate(-1);
    // Cat numbers run from 1 to the count, so without cats any stored number fails the test below.
    // The range is tested first, so GetCatDead is asked only about a number within it.
    Define::selectedCatIndex = Store::GetLastSelectedCatIndex();
    // A client that ended between a death and the next choice leaves a dead cat selected.
    if (Define::selectedCatIndex < 1 || Define::selectedCatIndex > Store::GetCatCount() ||
        Store::GetCatDead(Define::selectedCatIndex))
        SelectLivingCat();
}

void Spectrum_MusicPlayer::OnDestroy() {
    // The frame rate belongs to the device and not to this component, so the setting from OnCreate
    // has to be replaced on the way out.
    Device::SetTargetFrameRate(60);
    LabGame::OnDestroy();
}

// The game's clock runs on while the client is away, and the music catches up with it.
void Spectrum_MusicPlayer::OnPause(bool isPaused) {
    if (isPaused) {
        onPauseTime = Time::RealSinceStart();
        return;
    }
    double pauseLength = Time::RealSinceStart() - onPauseTime;
    // Added up before the early return, so time away counts even when no music is playing.
    m_away += pauseLength;
    if (!m_music->Clip() || !m_music->IsPlaying()) return;
    double time = double(m_music->Time()) + pauseLength;
    // At 170 s of a 180 s clip, 5 s away moves the music to 175 s, while 15 s away would pass the
    // end and stops it.
    time < double(m_music->Clip()->Length()) ? m_music->SetTime(float(time)) : m_music->Stop();
}

Routine Spectrum_MusicPlayer::Prepare() {
    ResetGame();
    modeMenu->SetActive(false);
    songPanel->SetAlpha(0);
    // Comes before the tables are loaded, so adopting a first cat needn't wait for them.
    CheckFirstGame();
    co_await LoadTables();
}

void Spectrum_MusicPlayer::Show() {
    CloseCoverPanel();
    SetLoadingPanel(false);
}

void Spectrum_MusicPlayer::Leave() {
    // The checks run from the top layer down and each returns after closing its own, so one press
    // of the back key closes one thing. What is left after the title check is a song, which is
    // given up only after a yes.
    if (m_create->GoBack()) return;
    if (Ref<Spectrum_Manual> manual = PartOfScreen<Spectrum_Manual>(*this); manual->IsOpen())
        return manual->OnCloseManual();
    if (songPanel->Alpha() > 0) return ExitMusicList();
    if (modeMenu->IsActive()) return PartOfScreen<Spectrum_MenuSelection>(*this)->OnClose();
    if (titleBackground->IsActive()) return OnExitGameMode();
    auto answered = [this](bool isYes) {
        if (isYes) GiveUp();
    };
    // Once the ending is running there is nothing left to give up, so no question is asked.
    if (!m_ending.IsRunning()) UIManager::Inst()->Popup_YesOrNo(TextEnum::Ingame_MSG_SingleModeExit, {this, answered});
}

void Spectrum_MusicPlayer::OnExitGameMode() {
    // A second call while leaving is under way would otherwise stop and restart it.
    if (m_leaving.IsRunning()) return;
    BreakOff();
    SetLoadingPanel(true);
    coverPanel->SetAlpha(1);
    // Started after BreakOff, whose StopRoutines would end it again.
    m_leaving = LeaveShooter();
}

void Spectrum_MusicPlayer::BreakOff() {
    // Routines stop first, so none of them goes on playing the game while the cat is made safe and
    // its items are saved.
    StopRoutines();
    m_cat->MakeSafe();
    m_music->Stop();
    // A hidden title background means a song was under way; at the title there is no save here.
    if (!titleBackground->IsActive()) m_cat->SaveItems();
}

Routine Spectrum_MusicPlayer::LeaveShooter() {
    if (Visit.TurnBack()) co_await Seconds(1);
    Close();
}

// ---- The title

void Spectrum_MusicPlayer::CheckFirstGame() {
    if (Store::GetCatCount() == 0) m_create->AdoptCat();
}

void Spectrum_MusicPlayer::CloseCoverPanel() {
    coverPanel->SetAlpha(0);
}

void Spectrum_MusicPlayer::SetLoadingPanel(bool active) {
    loadingPanel->SetActive(active);
}

void Spectrum_MusicPlayer::SetMessagePopup(const std::string& text) {
    UIManager::Inst()->Popup_OK(text);
}

void Spectrum_MusicPlayer::NetConnect(bool isConnected) {
    Log::Info("NetConnect : {}", isConnected);
    if (isConnected) return;
    BreakOff();
    // The way back to the logo runs from the popup's callback, so the player sees the message
    // first.
    UIManager::Inst()->Popup_OK(TextEnum::Network_Slowness, [] { CustomFunction::GotoLogo(); });
}

void Spectrum_MusicPlayer::SetBars(bool areShown) {
    healthUI->SetActive(areShown);
    levelUI->SetActive(areShown);
}

void Spectrum_MusicPlayer::SetTitleMenu(bool isShown) {
    titleMenu->SetActive(isShown);
}

void Spectrum_MusicPlayer::SetTitle() {
    // A dead cat counts as none: the title then offers to add a cat in place of the start button.
    bool hasCat = Define::selectedCatIndex > 0 && !Store::GetCatDead(Define::selectedCatIndex);
    addCatButton->SetActive(!hasCat);
    startButton->SetActive(hasCat);
    modesButton->SetInteractive(hasCat, true);
    titleCatSprite->SetAlpha(hasCat ? 1 : 0);
    titleShot->SetSpriteName(hasCat ? titleShotActive : titleShotInactive);
    // Stopped in both cases: without a cat nothing should go on animating, and with one a second
    // animation would draw on the same sprite.
    coAnimateTitleCat.Stop();
    if (hasCat) {
        // Has to come before AnimateTitleCat, which picks its frames by the cat's type.
        m_cat->SelectCatType(Store::GetCatType(Define::selectedCatIndex));
        coAnimateTitleCat = AnimateTitleCat();
    }
    m_exp->SetState();
    m_cat->InitializeItems();
}

Routine Spectrum_MusicPlayer::AnimateTitleCat() {
    // A type outside the table falls back to the nearest entry: -1 uses the first, CAT_TYPES the
    // last.
    const auto& frames = Define::idleSprites.at(size_t(std::clamp(m_cat->CatType(), 0, Define::CAT_TYPES - 1)));
    co_await ShowFrames(titleCatSprite, {frames.begin(), frames.end()}, 0.2f, true);
}

void Spectrum_MusicPlayer::OnAddCat() {
    m_create->AdoptCat();
}

void Spectrum_MusicPlayer::OnStartGame() {
    OnNormalMode();
}

void Spectrum_MusicPlayer::OnNormalMode() {
    isEndureMode = false;
    SetTitleMenu(false);
    modeMenu->SetActive(false);
    SetBars(false);
    // m_preview is shared by opening the list, starting the endless fight and previewing a song,
    // so starting one ends whichever ran before.
    m_preview.Stop();
    m_preview = OpenSongList();
}

void Spectrum_MusicPlayer::OnEndureMode() {
    isEndureMode = true;
    SetTitleMenu(false);
    modeMenu->SetActive(false);
    m_preview.Stop();
    m_preview = StartEndure();
}

// ---- The songs

Routine Spectrum_MusicPlayer::OpenSongList() {
    SetLoadingPanel(true);
    co_await Until([this] { return loadedMusicTable; });
    SetLoadingPanel(false);
    songPanel->SetAlpha(1);
    // exchange returns the old flag, so the list is filled on the first opening only. This has to
    // follow the wait above, as musicDataList comes from the tables.
    if (!std::exchange(setMusicList, true)) m_songList->SetMusicList(musicDataList);
    // Compares pointers, not contents. If the chosen song is still the current one, its music is
    // left to play on.
    if (musicData == m_chosen) co_return;
    // The endless fight has played others since.
    musicData = m_chosen;
    // Has to be the last step: PlayMusic stops m_preview, which is this very routine. Before a
    // first choice m_chosen is null and nothing is played.
    if (m_chosen) PlayMusic(m_chosen);
}

// The chosen song plays on.
void Spectrum_MusicPlayer::ExitMusicList() {
    // A preview may still be loading with the panel up; it isn't stopped here and plays once it is
    // ready.
    SetLoadingPanel(false);
    m_debugLabel->CloseDebugLabel();
    songPanel->SetAlpha(0);
    SetTitleMenu(true);
    SetBars(true);
}

void Spectrum_MusicPlayer::PlayMusic(Song data) {
    // Both point to the same song, which is how OpenSongList later sees that no other was played
    // in between.
    musicData = m_chosen = std::move(data);
    m_preview.Stop();
    m_preview = Preview();
}

Routine Spectrum_MusicPlayer::Preview() {
    SetLoadingPanel(true);
    co_await LoadAudio();
    SetLoadingPanel(false);
    // LoadAudio returns nothing, so a missing clip is the sign that loading failed.
    m_music->Clip() ? m_music->Play() : UIManager::Inst()->Popup_OK(TextEnum::Network_Slowness);
}

Routine Spectrum_MusicPlayer::LoadAudio() {
    // The previous song is let go first, so that its clip isn't taken for the result of this load.
    // musicData must not be null here.
    m_song.LetGo();
    m_song.Load(musicData->song, {});
    co_await Until([this] { return !m_song.IsLoading(); });
}

Spectrum_MusicPlayer::Song Spectrum_MusicPlayer::FindSong(int id) const {
    // The ids are read through the shared pointers, so the list must hold no null entry. An
    // unknown id gives a null song, which the caller has to check for.
    auto found = std::ranges::find(musicDataList, id, &Spectrum_MusicData::id);
    return found == musicDataList.end() ? nullptr : *found;
}

// ---- Sounds

void Spectrum_MusicPlayer::PlaySE(int index) {
    // The cast turns a negative index into a huge one, so a single comparison covers both ends.
    // Empty slots are skipped silently.
    if (size_t(index) < audioClips.size() && audioClips[size_t(index)]) m_effects->PlayOnce(audioClips[size_t(index)]);
}
