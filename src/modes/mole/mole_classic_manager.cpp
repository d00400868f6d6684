/*
 * Runs a song in which the chart's missions become moles. OnCreate reads the chart, draws the
 * moles of all missions in advance and lets LoadingCheck wait for the song, the connection and the
 * common start. Once the music plays, Timeline follows the play clock and puts moles into the
 * field, whose holes report taps and misses to SetMole. A mission's complete results go to the
 * server, and scores come in through OnRecvScore; an observer's results are counted here instead.
 * m_missions is indexed by mission number throughout, so it must be filled before the music
 * starts.
 */
#include "modes/mole/mole_classic_manager.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "modes/mole/mole_channel.h"
#include "modes/mole/mole_list.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "play/cast/game_cast.h"
#include "play/classic/display/ready_classic.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/board/score_manager_classic.h"

REFLECT(Mole_ClassicManager, PlayLoop)

void Mole_ClassicManager::OnCreate() {
    PlayLoop::OnCreate();
    EventHub::OnRecvScoreMole.Add(this, &Mole_ClassicManager::OnRecvScore);
    m_ScoreMgr = Scene::FindFirst<ScoreManager_Classic>();
    m_MoleMgr = Ingame_MoleManager::Find();
    m_Ready = Scene::FindFirst<Ready_Classic>();
    m_MoleMgr->TakeCountDown(m_Ready->Object());
    m_patternManager.emplace(Settings::GetInt("MusicID", 0));
    // Must come before m_Keynote is read. The return leaves m_NowPlayMusic empty, which SongLength
    // allows for.
    if (!m_patternManager->IsPlayable()) return GiveUp(TextEnum::UnKnown_Error);

    const Keynote_Classic& chart = *m_patternManager->m_Keynote;
    m_NowPlayMusic = SoundManager::MusicInfoTable()->GetMusicInfo(chart.ID, GAMEMODE::INDIVIDUAL_CLASSIC);
    SoundManager::Inst()->SetBGM(m_NowPlayMusic);
    m_tempo = ClassicTempo(chart.BPM);
    EventHub::SetBPM(m_tempo.bpm, m_tempo.level);
    DrawMissions();
    LoadingCheck();
}

// The keys are drawn too, as in any Classic song, although nobody sees them.
void Mole_ClassicManager::DrawMissions() {
    auto count = uint32_t(m_patternManager->m_Keynote->Count);
    MoleDraw draw(count);
    for (uint32_t mission = 0; mission < count; ++mission) {
        // The keys and the moles are drawn from the same shared sequence, so leaving out or
        // swapping one of the two draws would change all moles that follow.
        bool isDoubled = ::IsDoubled(m_patternManager->DrawMission(mission, Chance::Shared()));
        m_missions.push_back({isDoubled, draw.NextMission(isDoubled, Chance::Shared())});
    }
}

Routine Mole_ClassicManager::LoadingCheck() {
    if (!co_await SongArrives(m_NowPlayMusic)) {
        GiveUp(TextEnum::Ingame_SongFailed);
        co_await Abandon();
    }
    co_await Until([this] { return bool(m_Net); });
    co_await AgreeOnStart();
    if (Ref<GameCast> players = GameCast::Find()) players->ImplementRemoveUser();
    StartGameAfterStart(m_rules.leadIn);
}

// ---- The moles

void Mole_ClassicManager::OnMusicStarts() {
    // The holes need their clock and callback first, because showing a mole reads the clock at
    // once.
    m_MoleMgr->Play(m_tempo.beat, {this, &Mole_ClassicManager::PlayLength}, {this, &Mole_ClassicManager::SetMole});
    m_timeline = Timeline();
}

// Each is at the top on its beat. After a pause, those that it has swallowed are missed at once.
Routine Mole_ClassicManager::Timeline() {
    constexpr double COUNT_DOWN_BEATS = 4;
    const Keynote_Classic& chart = *m_patternManager->m_Keynote;
    double beat = m_tempo.beat, rise = beat * m_tempo.level, countDown = COUNT_DOWN_BEATS * beat;
    // The time when a mission's first mole is at the top. With beat 0.5, level 2 and first 10, the
    // count down starts at 8, the holes are freed at 9, and four moles start at 9, 9.5, 10 and
    // 10.5.
    double first = chart.StartDelay + SyncManager::SoundDelay();
    for (uint32_t number = 0; number < m_missions.size(); ++number) {
        const Mission& mission = m_missions[number];
        co_await Reach(first - countDown);
        double late = PlayLength() - (first - countDown);
        if (late < countDown) m_Ready->Ready_4(mission.isDoubled, float(late));
        co_await Reach(first - rise);
        m_MoleMgr->OnReset();
        for (size_t i = 0; i < mission.moles.size(); ++i) {
            // The mole gets its planned start, not the current time, so one that is shown late
            // joins its rise part way and is still at the top on its beat.
            double begin = first + double(i) * beat - rise;
            co_await Reach(begin);
            m_MoleMgr->ShowMole(mission.moles[i], number, {begin, rise});
        }
        // Length is in beats. A negative one counts as 0, so that the timeline never runs back.
        first += beat * std::max(chart.Length[number], 0);
    }
}

void Mole_ClassicManager::SetMole(MoleResult result) {
    Mission& mission = m_missions[result.mission];
    mission.taps.push_back(result.tap);
    size_t owed = 0;
    for (MoleType mole : mission.moles) owed += TapsOwed(mole);
    // Equality holds only at a mission's last result, so it is sent once: Normal, Normal, Hat,
    // Normal owe 5. The taps are in the order in which they were told, not in that of the moles.
    if (mission.taps.size() != owed || m_EndGame) return;
    if (PlayerInfo::Inst()->IsObserver())
        Watch(mission.taps);
    else if (m_Net)
        m_Net->Channel<MoleChannel>().ReqSendScoreMole(result.mission, mission.taps);
}

// ---- Scores

void Mole_ClassicManager::Watch(const std::vector<MoleTap>& taps) {
    constexpr uint32_t BEST = 3, GOOD = 1, MASKED = 5;
    for (MoleTap tap : taps) {
        if (tap == MoleTap::Best) m_observerBeat += BEST;
        if (tap == MoleTap::Good) m_observerBeat += GOOD;
        // Takes no more than there is, since the unsigned score would wrap. The order therefore
        // matters: from 0, Masked and then Best leave 3, but Best and then Masked leave 0.
        if (tap == MoleTap::Masked) m_observerBeat -= std::min(m_observerBeat, MASKED);
    }
    m_MoleMgr->SetScore(m_observerBeat);
    m_ScoreMgr->SetObserverScoreInMole(m_observerBeat);
}

void Mole_ClassicManager::OnRecvScore(uint8_t slot, uint32_t, uint32_t beat) {
    if (IsOwnSlot(slot)) m_MoleMgr->SetScore(beat);
    m_ScoreMgr->SetScoreInMole(beat, slot);
}

// ---- Pauses and the end

double Mole_ClassicManager::SongLength() const {
    return m_NowPlayMusic ? m_NowPlayMusic->Time() : 0;
}

void Mole_ClassicManager::OnResumed(double pauseLength) {
    constexpr double SHORT_PAUSE = 0.5;
    // The song may have run out by now, and then there is no music left to catch up with.
    if (SoundManager::Inst()->BGMLenth() <= PlayLength()) return EndEarly();
    if (pauseLength > SHORT_PAUSE) CatchUpMusic();
}

void Mole_ClassicManager::OnPlayEnds() {
    if (!HasGivenUp()) m_NowLoading = false;
    // No further mole may come out. What the holes still tell is dropped in SetMole once m_EndGame
    // is set.
    m_timeline.Stop();
    if (m_Ready) m_Ready->Hide();
    if (!HasGivenUp()) m_MoleMgr->ShowOver();
}

// Or nobody would have time to read that it is over.
Routine Mole_ClassicManager::Ceremony() {
    constexpr double SECONDS = 1.5;
    co_await RealSeconds(SECONDS);
}
