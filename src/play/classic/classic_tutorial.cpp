/*
 * Runs practice charts on top of ClassicLoop. The first TutorialID raises the screens, sets the
 * music and loads a chart; the later form loads only a chart and relies on the rest, so it can't
 * come first. Once IsLoading is false the play can start: BeforeMusic shows the input area,
 * OnMusicStarts schedules the missions and the end, and OnPlayEnds reports to m_ended.
 */
#include "play/classic/classic_tutorial.h"

#include "app/game_define.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"

REFLECT(Classic_Tutorial, ClassicLoop)

namespace {

constexpr UITYPE LESSON_SCREENS[] = {UITYPE::CLASSIC_KEYNOTEBAR, UITYPE::CLASSIC_INPUT, UITYPE::CLASSIC_JUDGEEFFECT};
// A single window: whatever lies within the limits of a 70 counts as 100, and the rest is a miss.
constexpr SpaceWindow LESSON_WINDOW[] = {
    {SPACE_JUDGE::BEAT_100, ClassicDefine::Space_Pre70, ClassicDefine::Space_Over70}};
constexpr int LESSON_CHANGE_BEATS = 8;

std::shared_ptr<MusicInfo> PracticeMusic() {
    auto music = std::make_shared<MusicInfo>();
    music->SetInfo(1, 1, 100, "", 1, 0, "", 0, "tutorial_mission");
    return music;
}

}  // namespace

// It hears nothing of a server, so the base's creation is left out.
void Classic_Tutorial::OnCreate() {
    m_rules = {.songEnd = SongEnd::WhenModeSaysSo, .spaceWindows = LESSON_WINDOW};
    m_spaceReferences = CLASSIC_PLACES;
}

// ---- Loading

void Classic_Tutorial::TutorialID(int id, int depth, Callback<void()> ended) {
    m_ended = std::move(ended);
    IsLoading = true;
    Loading(id, depth);
}

void Classic_Tutorial::TutorialID(int id) {
    IsLoading = true;
    LoadChart(id);
}

Routine Classic_Tutorial::Loading(int id, int depth) {
    for (UITYPE type : LESSON_SCREENS) UIManager::Inst()->CreateUI(type);
    for (UITYPE type : LESSON_SCREENS) co_await Raise(type, depth);
    FindWidgets();
    m_inputArea = UIManager::Inst()->UIObj(UITYPE::CLASSIC_INPUT);
    m_inputArea->SetActive(false);
    m_NowPlayMusic = PracticeMusic();
    SoundManager::Inst()->SetBGM(m_NowPlayMusic);
    co_await LoadChart(id);
}

Routine Classic_Tutorial::Raise(UITYPE type, int depth) {
    Ref<SceneObject> screen = co_await LoadScreen(type, ScreenLife::Lasting);
    if (!screen) co_await FailToLoad();
    int highest = CustomFunction::ChangeUIDepth(*screen, depth);
    if (type == UITYPE::CLASSIC_KEYNOTEBAR) CustomFunction::ChangeRenderQueue(*screen, highest);
}

Routine Classic_Tutorial::LoadChart(int id) {
    // Closed before the first wait, so that no press or step reaches the old chart while the new
    // one loads.
    m_isInputEnd = true;
    m_isStartGame = m_EndGame = m_areMissionsOver = false;
    m_clock = {};
    PatternManager_Classic patterns(BinaryDataReader::GetClassic_Tutorial(id));
    if (!patterns.IsPlayable() || !co_await SongArrives(m_NowPlayMusic)) {
        UIManager::Inst()->Popup_OK(TextEnum::UnKnown_Error);
        co_await FailToLoad();
    }
    SetChart(std::move(patterns));
    m_Key.clear();
    for (int mission = 0; mission <= m_patternManager->LastMission(); ++mission)
        m_Key.push_back(m_patternManager->DrawMission(mission, Chance::Shared()));
    IsLoading = false;
}

Routine Classic_Tutorial::FailToLoad() {
    // Set before IsLoading falls, so that whoever waits for that flag finds the failure already
    // there.
    HasFailed = m_EndGame = true;
    IsLoading = false;
    co_await Abandon();
}

// ---- Playing

double Classic_Tutorial::PlayLength() const {
    return SoundManager::Inst()->PlayTime();
}

std::pair<int, int> Classic_Tutorial::Round() const {
    int count = int(m_Key.size());
    // With 4 missions, m_NowMission 0 gives 1 of 4, and 4, which is past the last, still gives 4
    // of 4.
    return {std::min(int(m_NowMission) + 1, count), count};
}

// Who presses in a slot without keys is only warming up.
void Classic_Tutorial::InputCtrl(INGAMECTRL_CLASSIC ctrl) {
    // The range is checked before NowPattern is asked. While input is closed the press goes on to
    // the base, where a due step may still open a slot.
    bool isEmpty = !m_isInputEnd && m_NowSlot < CLASSIC_SLOTS && NowPattern().Count == 0;
    if (!isEmpty) ClassicLoop::InputCtrl(ctrl);
}

void Classic_Tutorial::BeforeMusic() {
    m_inputArea->SetActive(true);
}

void Classic_Tutorial::OnMusicStarts() {
    StartMissions(LESSON_CHANGE_BEATS);
    // The rules leave the song's end to this mode, so this call is what ends the chart.
    CallLater("EndGame", float(SongLength()));
    SoundManager::Inst()->IngameQuit();  // a lesson waits for its pupil: its music doesn't catch up after a pause
}

void Classic_Tutorial::MissionJudge(bool) {
    UpdateFever();
    HideKeynotePanel();
}

void Classic_Tutorial::OnPlayEnds() {
    CancelCalls();
    m_isInputEnd = true;
    m_isJudgeComplete = false;
    if (m_inputArea) m_inputArea->SetActive(false);
    // Comes last, because the callback may load the next chart, whose flags the lines above would
    // otherwise overwrite.
    m_ended();
}

void Classic_Tutorial::DestroyTutorial() {
    m_EndGame = true;
    // Stops a load still under way before its screens are removed.
    StopRoutines();
    CancelCalls();
    Ref<SoundManager> sound = SoundManager::Inst();
    sound->SetPlayTime(0);
    sound->StopBGM();
    for (UITYPE type : LESSON_SCREENS) UIManager::Inst()->Remove(type);
    sound->IngameQuit();
    Scene::Destroy(Object());
}
