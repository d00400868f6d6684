/*
 * Runs one lesson from its opening until all is given back. SetTutorialMode takes over the sound
 * and starts Prepare, which picks the table of steps, loads what the practices need and then walks
 * the steps: talk until one names a routine, run it, go on. A practice raises m_isPlaying and
 * waits until EndPlayMode drops it. EndTutorial, a failed load, the exit button and the
 * destruction of the window all lead to Leave, which does its work once.
 */
#include "lobby/tutorial/tutorial_manager.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/keynote_sync_manager.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "lobby/tutorial/tutorial_bubble_manager.h"
#include "lobby/tutorial/tutorial_checker.h"
#include "lobby/tutorial/tutorial_item_popup.h"
#include "lobby/tutorial/tutorial_talk.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/atlas.h"
#include "platform/ui/panel.h"
#include "play/classic/classic_tutorial.h"
#include "social/quests/quest_manager.h"
#include "social/rewards/achievements.h"
#include "social/social_records.h"

REFLECT(TutorialManager, Component, FIELDS(BubbleAtlas, ClassicAtlas, BackgroundAudioClip, m_talk, ItemPopup),
        METHODS(OnExitButton))

// ---- The beginning

void TutorialManager::SetTutorialMode(eTutorialMode mode, std::shared_ptr<QuestInfo> quest) {
    // NONE stands for "not begun", here and in Leave, so it can't be taken as a lesson.
    if (m_currentMode != eTutorialMode::NONE || mode == eTutorialMode::NONE) return;
    m_currentMode = mode;
    m_quest = std::move(quest);
    m_audio = Scene::Create("Tutorial Sound Manager").Add<AudioSource>();
    m_audio->SetVolume(SoundManager::Inst()->OptionBGMVolume());
    SceneManager::InTutorial = true;
    QuestManager::Inst()->ClearBubbleModeThisTime = false;
    SilenceScene();
    if (mode != eTutorialMode::SYNC) PlayBackgroundMusic();
    // A quest that is complete already has nothing to give; EndTutorial makes the same test before
    // it presents this window.
    if (m_quest && !m_quest->IsComplete) ItemPopup->SetItemInfo(*m_quest);
    Prepare();
}

Routine TutorialManager::Prepare() {
    IsCompleteTutorialSetting = false;
    if (m_currentMode == eTutorialMode::CLASSIC) {
        m_commentList = BinaryDataReader::listTutorialClassic;
        m_talk->SetCaptionAtlas(ClassicAtlas);
        m_classicTutorial = Scene::Create("Classic Tutorial").Add<Classic_Tutorial>();
    } else if (m_currentMode == eTutorialMode::BUBBLE) {
        m_commentList = BinaryDataReader::listTutorialBubble;
        m_talk->SetCaptionAtlas(BubbleAtlas);
        co_await LoadPracticeScreens();
    } else {
        m_commentList = BinaryDataReader::listTutorialSync;
        // The steps are this window's own copy, so the nickname goes into the text of this lesson
        // and leaves the table as it was.
        if (!m_commentList.empty())
            m_commentList[0].Comment =
                FillText(m_commentList[0].Comment, TextManager::CheckSpecialCharacter(PlayerInfo::Inst()->m_Nickname));
        m_talk->ShowBox(false);
        co_await LoadPracticeScreens();
    }
    // Stays false when a screen fails to load, because LoadPracticeScreens then abandons the
    // lesson.
    IsCompleteTutorialSetting = true;
    co_await RunSteps();
}

// CLASSIC would get the Bubble screen here, so callers must rule it out first, as Prepare and
// RemovePracticeScreens do.
static UITYPE PracticeScreenOf(eTutorialMode mode) {
    return mode == eTutorialMode::SYNC ? UITYPE::SYNC_UI : UITYPE::TUTORIAL_BUBBLE_UI;
}

Routine TutorialManager::LoadPracticeScreens() {
    // The second screen is loaded only after the first has come. If either fails, sparks stays
    // empty, and one test below covers both.
    Ref<SceneObject> screen = co_await LoadScreen(PracticeScreenOf(m_currentMode), ScreenLife::Lasting), sparks;
    if (screen) sparks = co_await LoadScreen(UITYPE::ICE_EFFECT1, ScreenLife::Lasting);
    if (!sparks) {
        Close();
        // Abandon must not resume this routine: the lines below use both screens unchecked.
        co_await Abandon();
    }
    Ref<ParticleSystem> single = sparks->FindChild("Single Effect")->Get<ParticleSystem>();
    Ref<ParticleSystem> drag = sparks->FindChild("Drag Effect")->Get<ParticleSystem>();
    if (m_currentMode == eTutorialMode::SYNC) {
        Scene::Destroy(drag->Object());
        m_syncManager = screen->Get<KeynoteSyncManager>();
        m_syncManager->Init(*m_audio, *single, this);
    } else {
        m_bubbleManager = screen->Get<TutorialBubbleManager>();
        m_bubbleManager->Init(*m_audio, single, drag, {this, [this] { EndPlayMode(true); }});
    }
}

// ---- The steps

Routine TutorialManager::RunSteps() {
    // Talk moves m_phaseCount as well. Say steps 0 and 1 have text, 1 also names a practice, and 2
    // has just a name: Talk says 0 and 1 and stops at 1, the practice of 1 runs, and 2 then runs
    // without talk. A step with IsCommentWithFunction set also skips the talk if the loop meets it
    // first.
    for (; m_phaseCount < m_commentList.size(); ++m_phaseCount) {
        TutorialCommmentInfo first = m_commentList[m_phaseCount];
        if (!first.Comment.empty() && !first.IsCommentWithFunction) co_await Talk();
        // Talk may have used up the steps without finding a name, and m_phaseCount is then past
        // the last one.
        if (m_phaseCount < m_commentList.size()) co_await RunNamed(m_commentList[m_phaseCount].FunctionName);
    }
}

// Up to and with the next step that names a routine.
Routine TutorialManager::Talk() {
    co_await m_talk->Enter(m_commentList[m_phaseCount].RuzizozSprite);
    for (; m_phaseCount < m_commentList.size(); ++m_phaseCount) {
        co_await m_talk->Say(m_commentList[m_phaseCount]);
        // Leaves m_phaseCount on the step with the name, since RunSteps reads the name from there.
        if (!m_commentList[m_phaseCount].FunctionName.empty()) break;
    }
    co_await m_talk->Leave();
}

// A name that this lesson can't serve is passed over.
Routine TutorialManager::RunNamed(std::string name) {
    if (name == "PlaySyncMode" && m_syncManager) co_await PlaySyncMode();
    if (name == "PlayBubbleMode" && m_bubbleManager) co_await PlayBubbleMode();
    if (name == "PlayClassicMode" && m_classicTutorial) co_await PlayClassicMode();
    if (name == "EndTutorial") co_await EndTutorial();
}

// ---- Practices

Routine TutorialManager::PlaySyncMode() {
    m_talk->ShowBox(false);
    co_await Seconds(1);
    // Raised before the start, so that an end reported during the call isn't overwritten, which
    // would leave the wait below without an end.
    m_isPlaying = true;
    m_syncManager->StartLoopKeynote();
    co_await Until([this] { return !m_isPlaying; });
}

Routine TutorialManager::PlayBubbleMode() {
    static constexpr std::array RUNS = {&TutorialBubbleManager::PlaySingleNote, &TutorialBubbleManager::PlayDoubleNote,
                                        &TutorialBubbleManager::PlayLongNote};
    // m_phase counts from 0 here: the first three practices are single, double and long notes, and
    // a fourth would be passed over before the mascot starts to dance.
    if (size_t(m_phase) >= RUNS.size()) co_return;
    co_await BeginPractice();
    (*m_bubbleManager.*RUNS[size_t(m_phase++)])(m_currentMode);
    co_await FinishPractice();
}

Routine TutorialManager::PlayClassicMode() {
    co_await BeginPractice();
    // Unlike the Bubble runs, these are numbered from 1. Only the first call hands over the
    // panel's depth and the callback for the end; later ones give just their number.
    if (++m_phase == 1)
        m_classicTutorial->TutorialID(m_phase, Object().Get<Panel>()->Depth(), {this, [this] { EndPlayMode(true); }});
    else
        m_classicTutorial->TutorialID(m_phase);
    co_await Until([this] { return !m_classicTutorial->IsLoading; });
    if (m_classicTutorial->HasFailed) {
        Close();
        co_await Abandon();
    }
    // The lesson's music plays on while the game loads and stops just before it starts.
    // EndPlayMode brings it back.
    m_audio->Stop();
    m_classicTutorial->StartGame();
    co_await FinishPractice();
}

Routine TutorialManager::BeginPractice() {
    m_talk->ShowBox(false);
    co_await Seconds(1);
    m_talk->Dance(true);
    // Must be set before the run is started: a Bubble run without chart or song reports its end at
    // once.
    m_isPlaying = true;
}

Routine TutorialManager::FinishPractice() {
    for (; m_isPlaying; co_await NextFrame()) {
        // Just one of the two managers exists, according to the lesson. The sound delay may have
        // neither and therefore waits in PlaySyncMode instead.
        auto [round, rounds] = m_bubbleManager ? m_bubbleManager->Round() : m_classicTutorial->Round();
        m_talk->ShowRound(round, rounds);
    }
    m_talk->Dance(false);
    m_talk->ShowBox(true);
}

void TutorialManager::EndPlayMode(bool playBGM) {
    m_isPlaying = false;
    if (playBGM) PlayBackgroundMusic();
}

// ---- The end

Routine TutorialManager::EndTutorial() {
    co_await Seconds(m_talk->ExitSeconds() + 0.5);
    if (m_currentMode == eTutorialMode::BUBBLE) Achievements::SuccessTutorial_Bubble();
    if (m_currentMode == eTutorialMode::CLASSIC) Achievements::SuccessTutorial_Classic();
    if (m_quest && !m_quest->IsComplete) co_await ClaimReward();
    // The mark is kept per player, so that accounts on one device stay apart: uid 42 gets
    // "TutorialBubbleComplete42". CLASSIC leaves no such mark here.
    uint32_t uid = PlayerInfo::Inst()->m_UID;
    if (m_currentMode == eTutorialMode::SYNC) Settings::SetInt(fmt::format("TutorialSyncComplete{}", uid), 1);
    if (m_currentMode == eTutorialMode::BUBBLE) Settings::SetInt(fmt::format("TutorialBubbleComplete{}", uid), 1);
    Close();
    // Keeps RunSteps from going on to a later step after the window has been given up.
    co_await Abandon();
}

// The count comes first: only then has the quest a slot on the server.
Routine TutorialManager::ClaimReward() {
    Ref<QuestManager> quests = QuestManager::Inst();
    m_talk->ShowBox(false);
    co_await ItemPopup->Present();
    // SetTutorialMode has set this to false, so a lesson taken again, which claims nothing, leaves
    // it false.
    quests->ClearBubbleModeThisTime = m_currentMode == eTutorialMode::BUBBLE;
    Busy busy = Busy::SpinnerAndNoTouch();  // who left now would lose it
    quests->SendTutorialCount(m_quest->ID);
    co_await Until([quests] { return quests->IsTutorialCountSendComplete(); });
    // The slot is read after the wait, not kept from before it, because the count may have changed
    // it.
    quests->CompleteQuest(m_quest->ID, m_quest->Slot);
}

void TutorialManager::Close() {
    // Everything is given back before the window is removed. OnDestroy calls Leave again, which
    // then finds m_hasLeft set.
    Leave();
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::TUTORIAL_UI);
}

// Gives back all that the lesson has taken.
void TutorialManager::Leave() {
    // The order of the two tests matters: a window that has no mode yet returns without setting
    // m_hasLeft, as it has taken nothing.
    if (m_currentMode == eTutorialMode::NONE || std::exchange(m_hasLeft, true)) return;
    SceneManager::InTutorial = false;
    if (!UIManager::Inst() || !SoundManager::Inst()) return;  // the program ends
    StopPractice();
    RemovePracticeScreens();
    RestoreMusic();
}

void TutorialManager::StopPractice() {
    if (m_classicTutorial) m_classicTutorial->DestroyTutorial();
    if (m_bubbleManager) m_bubbleManager->StopMusic();
    if (m_syncManager) m_syncManager->StopMusic();
    SoundManager::Inst()->StopSE(false, true);
    if (!m_audio) return;
    m_audio->Stop();
    // The practice managers were given this source in Init, so they are stopped before it goes.
    Scene::Destroy(m_audio->Object());
}

void TutorialManager::RemovePracticeScreens() {
    if (m_currentMode == eTutorialMode::CLASSIC) return;  // its loop has removed them
    for (UITYPE type : {PracticeScreenOf(m_currentMode), UITYPE::ICE_EFFECT1}) UIManager::Inst()->Remove(type);
}

bool BackKey::LeaveCalibration() {
    bool isOpen = UIManager::Inst()->Loaded(UITYPE::SYNC_UI);
    // Destroying the window is enough, as its OnDestroy runs Leave. The result tells the caller
    // whether there was a calibration to leave.
    if (isOpen) UIManager::Inst()->Remove(UITYPE::TUTORIAL_UI);
    return isOpen;
}

bool BackKey::LeaveLesson() {
    return DoInWindow(UITYPE::TUTORIAL_UI, &TutorialManager::OnExitButton);
}

// ---- Music

void TutorialManager::PlayBackgroundMusic() {
    // Clip and loop are set anew each time, because the practices are given the same source and
    // may have changed both.
    m_audio->SetClip(BackgroundAudioClip);
    m_audio->SetLoop(true);
    m_audio->Play();
}

// A new player's lobby is silent until all lessons are over.
void TutorialManager::SilenceScene() {
    if (TutorialChecker::Inst()) return;
    // Remembered for RestoreMusic, since the scene may be another one by the time the lesson ends.
    m_isInRoom = SceneManager::NowScene() == SCENE::WAITINGROOM;
    m_isInRoom ? SoundManager::JukeBox()->WaitingRoom_Pause() : SoundManager::JukeBox()->TurnOff();
}

void TutorialManager::RestoreMusic() {
    // The juke box stays off between a new player's lessons; TutorialChecker turns it on after the
    // last one.
    if (Ref<TutorialChecker> starter = TutorialChecker::Inst()) return starter->ShowBlack();
    JukeBox* box = SoundManager::JukeBox();
    if (!box) return;
    if (m_isInRoom) return box->WaitingRoom_Resume();
    // Any other scene that has ended the lesson brings its own music.
    if (SceneManager::NowScene() == SCENE::LOBBY || SceneManager::NowScene() == SCENE::SHOP) box->TurnOn();
}
