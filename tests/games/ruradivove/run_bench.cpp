#include "run_bench.h"

#include "core/screens/ui_manager.h"
#include "data/tables/binary_data_reader.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/ui/key_finger.h"

RunBench::RunBench(UITYPE type, const Options& options) : LoopBench(GAMEMODE::QVE_RAID, options.screen), m_type(type) {
    Scene::Create("Menu").Add<RuraDivoveSoundManager>();
    auto song = BinaryDataReader::dicMusicInfo_TableBubble.at(options.song);
    RuraDivoveSoundManager::Inst()->PlayBGM(song);
    bench.StepUntil([] { return RuraDivoveSoundManager::Inst()->HasSong(); });
    RuraDivoveSoundManager::Inst()->PauseBGM();
    KeynoteData::OnDifficulty = KeynoteData::FixSpeed = false;
    KeynoteData::Choose(song);
    QVE_SceneManager::NickName = "Luna";
    QVE_SceneManager::UID = 7;
    QVE_SceneManager::Level = 12;
    QVE_SceneManager::EnumyName = "CPU";
    QVE_SceneManager::EnumyLevel = options.level;
    QVE_SceneManager::EnumySlot = 1;
}

RunBench::~RunBench() {
    KeynoteData::Clear();
    QVE_SceneManager::UID = 0;
}

bool RunBench::Open() {
    UIManager::Inst()->CreateIndependentUI(m_type);
    return bench.StepUntil([this] { return bool(m_game = Scene::FindFirst<LaneSceneController>()); }) &&
           bench.StepUntil([this] { return m_game->LoadingComplete; }, 20);
}

bool RunBench::AwaitSong() {
    return bench.StepUntil([this] { return m_game->IsPlaying; }, 20);
}

void RunBench::RunTo(float time) {
    bench.StepUntil([&] { return !m_game || Now() >= time; }, 120);
}

void RunBench::Press(Lane lane, bool isOn) {
    size_t finger = size_t(lane);
    if (m_isDown[finger] == isOn) return;
    m_isDown[finger] = isOn;
    glm::vec2 place = *KeyFinger::PlaceOf(lane == Lane::Left ? Key::Left : Key::Right);
    isOn ? bench.Press(place, int(finger)) : bench.Release(place, int(finger));
}

void RunBench::Tap(Lane lane) {
    Press(lane, true);
    Press(lane, false);
}

bool RunBench::Play(ErrorOf errorOf, const std::function<bool()>& condition, double limit) {
    constexpr float FRAME = 1 / 60.f;
    const std::vector<LaneNote> notes = Scene::FindFirst<LaneKeynoteController>()->Chart().notes;
    const float beat = Scene::FindFirst<LaneKeynoteController>()->Chart().beatTime;
    size_t next = 0;
    float heldUntil = 0;
    for (double steps = limit * 60; steps > 0; --steps) {
        if (condition()) return true;
        if (m_game && m_game->IsPlaying && Now() + FRAME >= heldUntil) {
            for (Lane lane : {Lane::Left, Lane::Right}) Press(lane, false);
            while (next < notes.size()) {
                std::optional<float> error = errorOf(next);
                if (error && Now() + FRAME * 1.5f < notes[next].time + *error) break;
                const LaneNote& note = notes[next++];
                if (!error) continue;
                if (note.lane != Lane::Right) Press(Lane::Left, true);
                if (note.lane != Lane::Left) Press(Lane::Right, true);
                heldUntil = Now() + (note.lane == Lane::Both ? beat * float(note.length - 1) + 0.05f : 0.03f);
                break;
            }
        }
        bench.Step();
    }
    return condition();
}
