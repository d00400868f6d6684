#include "support/run_bench.h"

#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "data/tables/binary_data_reader.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"

RunBench::RunBench(UITYPE type, int level, int song) : LoopBench(GAMEMODE::QVE_RAID, {}), m_type(type) {
    if (type == UITYPE::BEAT_RUNNER_INGAME_PORTRAIT) m_visit.TurnUpright();
    Scene::Create("Menu").Add<RuraDivoveSoundManager>();
    KeynoteData::OnDifficulty = KeynoteData::FixSpeed = false;
    Choose(song);
    QVE_SceneManager::NickName = "Luna";
    QVE_SceneManager::UID = 7;
    QVE_SceneManager::Level = 12;
    QVE_SceneManager::EnumyName = "CPU";
    QVE_SceneManager::EnumyLevel = level;
    QVE_SceneManager::EnumySlot = 1;
}

RunBench::~RunBench() {
    m_visit.TurnBack();
    KeynoteData::Clear();
    QVE_SceneManager::UID = 0;
}

void RunBench::Choose(int song) {
    auto info = BinaryDataReader::dicMusicInfo_TableBubble.at(song);
    RuraDivoveSoundManager::Inst()->PlayBGM(info);
    bench.StepUntil([] { return RuraDivoveSoundManager::Inst()->HasSong(); });
    RuraDivoveSoundManager::Inst()->PauseBGM();
    KeynoteData::Choose(info);
}

bool RunBench::Open() {
    UIManager::Inst()->CreateIndependentUI(m_type);
    return bench.StepUntil([] { return Thumbs::Game() && Thumbs::Game()->IsPlaying; }, 20);
}
