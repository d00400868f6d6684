/*
 * Runs a song from its chart to its end. PlayGame or StartEndure loads the chart and calls
 * PlaySong, which plans the phases, plays the intro, lets RunSong hand the notes out and then
 * picks the ending or the next song. Times are measured from startTime by Elapsed, and phase
 * decides whether monsters, patterns or the boss get a note. RunTimeBar goes on beside RunSong and
 * keeps the total for the endless fight.
 */
#include "core/rules/custom_function_math.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_records.h"
#include "core/texts/text_enum.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/play/debug_panel.h"
#include "games/shooter/play/spectrum_bonus_phase.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "games/shooter/play/stage_dressing.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

using Define = Spectrum_Define;

namespace {

// Later than any time a song can reach, so a moment set to it stays off.
constexpr double NEVER = std::numeric_limits<double>::max();
// TOP is an offset added to BOTTOM, not a place: three quarters of it lead to y = -700 + 675 =
// -25.
constexpr glm::vec3 BOTTOM{0, -700, 0}, TOP{0, 900, 0}, START{0, -400, 0};  // where the cat rests, flies and begins
constexpr Color WHITE, BLACK{0, 0, 0, 1}, RED{1, 0, 0, 1};

double Now() {
    return Time::RealSinceStart();
}

}  // namespace

double Spectrum_MusicPlayer::Elapsed() const {
    return Now() - startTime;
}

// ---- Before a song

bool Spectrum_MusicPlayer::LoadChart() {
    // Reads musicData without a test, so callers check it first.
    m_chart.SetLevelOfDifficulty(musicData->song->m_Difficulty);
    if (!m_chart.LoadFile(musicData->song->m_Keynote)) return false;
    m_chart.SetFlyingPosition();
    return true;
}

void Spectrum_MusicPlayer::PlayGame() {
    // The order matters: LoadChart needs musicData, and a missing clip saves reading the chart. On
    // failure the song panel stays open with the message.
    if (!musicData || !m_music->Clip() || !LoadChart()) return m_debugLabel->OpenDebugLabel("음원을 선택해 주세요.");
    m_debugLabel->CloseDebugLabel();
    if (m_boxes) m_boxes->ClearItems();
    if (m_splitItems) m_splitItems->ClearItems();
    m_music->Stop();
    songPanel->SetAlpha(0);
    ShowPlay(true);
    SetBars(true);
    Report(1);
    PlaySong();
}

void Spectrum_MusicPlayer::SetUp() {
    struct Step {
        int highestLevel;
        Difficulty difficulty;
    };
    // The first step that reaches the player's level wins: level 5 is EASY, 6 NORMAL, 16 HELL. The
    // last step has no upper limit, so the search always finds one.
    constexpr Step STEPS[] = {{5, EASY}, {10, NORMAL}, {15, HARD}, {std::numeric_limits<int>::max(), HELL}};
    difficulty =
        std::ranges::find_if(STEPS, [&](Step step) { return m_exp->GetLevel() <= step.highestLevel; })->difficulty;
    m_plan.emplace(m_chart, isEndureMode ? 3 : 0);
    // Clears the last song's bonus. Its note is then -1, which no index in RunSong matches.
    m_bonus = {};
    if (!isEndureMode) {
        if (difficulty == HELL) m_bonus = SongPlan::FindBonus(m_chart.GetKeyNoteBaseInfoList());
        PlaceTimeline(*m_plan);
    }
    ShowSongInfo();
}

float Spectrum_MusicPlayer::OnTimeBar(float seconds) const {
    // Maps 0 seconds to the left edge at -HALF_WIDTH and the song's full time to one FULL_WIDTH
    // further right. A length of 0 counts as 1, to avoid dividing by zero.
    return seconds / float(std::max(musicData->time, 1)) * Define::FULL_WIDTH - Define::HALF_WIDTH;
}

void Spectrum_MusicPlayer::PlaceTimeline(const SongPlan& plan) {
    const std::vector<KeyNoteRecord>& notes = m_chart.GetKeyNoteBaseInfoList();
    size_t marker = 0;
    // The first phase has no isPhaseStart, so markers stand where phases 2 and 3 begin. Starts
    // beyond the number of markers are left out.
    for (const SongPlan::Start& start : plan.starts)
        if (start.isPhaseStart && marker < timelines.size())
            timelines[marker++]->SetLocalPosition({OnTimeBar(notes[size_t(start.note)]->GetTime()), 0, 0});
    if (m_bonus.note < 1) return;
    // FindBonus stops one note before the last, so the next note exists.
    float from = OnTimeBar(notes[size_t(m_bonus.note)]->GetTime()),
          to = OnTimeBar(notes[size_t(m_bonus.note) + 1]->GetTime());
    bonusPhaseSprite->SetWidth(int(to - from));
    // The sprite is placed by its middle, halfway between the two notes.
    bonusPhaseSprite->Object().SetLocalPosition({(from + to) / 2, 3, 0});
}

void Spectrum_MusicPlayer::ShowSongInfo() {
    // Indexed by difficulty - EASY, so the texts must keep the order of the enum.
    constexpr const char* DIFFICULTIES[] = {"쉬움", "[23FF00]보통[-]", "[F0FF00]어려움[-]", "[FF2D00]지옥[-]"};
    singerAndInfoLabel->SetText(
        fmt::format("{}\n<{}> BPM{}", musicData->singer, DIFFICULTIES[difficulty - EASY], musicData->bpm));
    titleLabel->SetText(musicData->title);
    // The title sits 10 above the info text, whose height is known once that text is set.
    titleLabel->Object().SetLocalPosition({0, float(singerAndInfoLabel->Height() + 10), 0});
    musicInfoPanel->SetLocalPosition({0, Define::HALF_HEIGHT, 0});
    musicInfoPanel->SetActive(true);
}

// ---- The intro: the song's name scrolls up from below, and the cat flies in

Routine Spectrum_MusicPlayer::PlaySong() {
    SetUp();
    if (isEndureMode) {
        SetTimeBarLabel(0);
    } else {
        m_side->AppearSide();
        speakerObject->SetActive(true);
        m_background->ScrollStageBackground(0, false);
    }
    co_await Intro();
    if (!isEndureMode) autoMoveButton->SetActive(true);  // there the player steers alone
    co_await RunSong();
    // An endless run goes on with the next song. Otherwise the time away decides: in a song of 121
    // seconds, more than 60.5 away ends it without a win.
    if (isEndureMode)
        co_await NextEndureSong();
    else if (m_away > double(musicData->time) / 2)
        GiveUp();  // nobody has won a song that went on without them
    else
        ClearGame();
}

Routine Spectrum_MusicPlayer::Intro() {
    constexpr float SCROLL_TIME = 8;
    float height = float(titleLabel->Height() + singerAndInfoLabel->Height());
    // With texts 100 high together, the cat sets off when y has fallen to -55 and the panel is
    // done at -750.
    float halfCut = -(height + 10) / 2, fullCut = -height - 650;
    // In the endless fight the cat is already in place, so it counts as flown in.
    bool hasCat = isEndureMode;
    Routine flight;
    for (double start = Now();; co_await NextFrame()) {
        // y starts at HALF_HEIGHT and falls by LONG_HEIGHT in eight seconds.
        float y = Define::HALF_HEIGHT - Define::LONG_HEIGHT * Since(start) / SCROLL_TIME;
        musicInfoPanel->SetLocalPosition({0, y, 0});
        // The exchange runs only once y is low enough, and gives false a single time, so the
        // flight starts once.
        if (y <= halfCut && !std::exchange(hasCat, true)) flight = FlyIn();
        // Waits for the flight too, so the song can't begin before the cat can be steered.
        if (y <= fullCut && !flight.IsRunning()) break;
    }
    musicInfoPanel->SetActive(false);
}

Routine Spectrum_MusicPlayer::FlyIn() {
    m_cat->SetPosition(BOTTOM);
    m_cat->SetDirectionSprite(Spectrum_Cat::BACK);
    double start = Now();
    for (; Since(start) < 1; co_await NextFrame()) {
        float part = Since(start);
        // Rises for one second, with a pull back that grows to a quarter of TOP.
        m_cat->SetPosition(BOTTOM + TOP * (CustomFunction::GetAcceleratorIncreaseValue(part, 0, 1, 2) - 0.25f * part));
    }
    glm::vec3 top = BOTTOM + TOP * 0.75f;
    m_cat->SetPosition(top);
    m_cat->SetDirectionSprite(Spectrum_Cat::FRONT);
    m_cat->ReadyToPlay();
    // Adding 1 instead of reading the clock again keeps a late frame from making the flight
    // longer. The glide takes two seconds, from y = -25 to -400, and is at -212.5 halfway.
    for (start += 1; Since(start) < 2; co_await NextFrame()) m_cat->SetPosition(glm::mix(top, START, Since(start) / 2));
    m_cat->SetPosition(START);
    // Until here the cat could neither be steered nor hit.
    m_cat->SetControl(true);
    m_cat->SetEnableCollider(true);
    m_cat->SetDirectionSprite(Spectrum_Cat::IDLE);
}

// ---- The song

Routine Spectrum_MusicPlayer::RunSong() {
    constexpr double TOO_LATE = 0.1;
    const std::vector<KeyNoteRecord>& notes = m_chart.GetKeyNoteBaseInfoList();
    phase = isEndureMode ? 3 : 1;
    m_commentTime = m_drawTime = NEVER;
    // Set before RunTimeBar starts, since that measures by Elapsed from its first step.
    startTime = Now();
    m_away = 0;
    m_music->Play();
    RunTimeBar();
    co_await Until([this, &notes] { return Elapsed() >= double(notes[0]->GetTime() - m_chart.GetBlockTime()); });
    m_side->PlaySideAnimation(m_chart.GetBlockTime() / 8);
    m_cat->ShootBullet();
    m_exp->SetAlive(true);

    float target = notes[0]->GetTime();
    // The frame wait sits in the loop header, so continue passes through it too and at most one
    // note is handled per frame.
    for (size_t i = 0; i < notes.size(); co_await NextFrame()) {
        ShowPattern(Elapsed());
        if (Elapsed() < double(target)) continue;
        // The bonus takes the place of handing over its note and holds this loop until it is over.
        if (int(i) == m_bonus.note)
            co_await RunBonus();
        else if (Elapsed() < double(target) + TOO_LATE)
            HandOver(notes[i], target);
        if (++i == notes.size()) break;
        // Must come before the next target is computed, because LeadTime depends on the phase that
        // begins here.
        if (const SongPlan::Start* start = m_plan->StartAt(int(i))) BeginMission(*start);
        // A note at 60 with a lead of 1.5 is handed over at 58.5, so that what it sets off has
        // time to build up.
        target = notes[i]->GetTime() - LeadTime();
    }
    co_await Until([this] { return Elapsed() >= double(musicData->time); });
}

float Spectrum_MusicPlayer::LeadTime() const {
    if (phase == 2 && m_patterns) return m_patterns->GetPatternCastTime();
    if (phase == 3 && m_boss) return m_boss->GetPhaseTime();
    return 0;
}

void Spectrum_MusicPlayer::HandOver(KeyNoteRecord note, float targetTime) {
    if (phase == 1) m_speakers->PlaySpeaker();
    if (phase == 1 && m_monsters) m_monsters->ActiveMonster(note);
    if (phase == 2 && m_patterns) m_patterns->PlayPattern(note);
    if (phase == 3 && m_boss) m_boss->Shoot(note);
    // Passes a time on the clock of startTime. In phase 2 the lead is added back: with startTime
    // 100, a note at 60 and a lead of 1.5, it is 160. In phase 3 it stays at the moment of the
    // shot.
    if (m_orbs) m_orbs->Bright(float(startTime) + targetTime + (phase == 2 ? LeadTime() : 0));
}

void Spectrum_MusicPlayer::BeginMission(const SongPlan::Start& start) {
    // Several missions share a phase; entering it again would repeat the change of scene.
    if (start.phase != phase) EnterPhase(start.phase);
    if (phase != 2 || !m_patterns) return;
    m_patterns->ChangePattern();
    // Two seconds before the mission's first note the pattern is named, and one second later
    // drawn: for a note at 60, at 58 and 59. These times are set only when m_patterns exists,
    // which ShowPattern relies on.
    m_commentTime = double(m_chart.GetTotalkeyNoteBaseInfo(start.note)->GetTime()) - 2;
}

void Spectrum_MusicPlayer::EnterPhase(int newPhase) {
    phase = newPhase;
    if (phase == 2) {
        m_side->StopSideAnimation();
        m_side->DisappearSide();
        speakerObject->SetActive(false);
        m_cat->SetWidth(true);
        if (m_patterns) m_patterns->ActivePattern(true);
        return;
    }
    if (m_patterns) {
        m_patterns->StopPattern();
        m_patterns->ActivePattern(false);
    }
    // Drops a pattern that was due but not yet shown, as the patterns are now switched off.
    m_commentTime = m_drawTime = NEVER;
    m_background->SetBossArea(true);
    if (!m_boss) return;
    FadeInOutComment(m_boss->GetAppearComment(), WHITE, BLACK);
    m_boss->Appear();
}

// A pattern is named before it is drawn.
void Spectrum_MusicPlayer::ShowPattern(double time) {
    if (time >= m_commentTime) {
        // Counted from the planned moment, not from now. If the name comes over a second late, the
        // pattern is drawn in the same call.
        m_drawTime = m_commentTime + 1;
        m_commentTime = NEVER;
        FadeInOutComment(m_patterns->GetPatternString(), WHITE, BLACK);
    }
    if (time >= m_drawTime) {
        m_drawTime = NEVER;
        m_patterns->DrawPattern();
    }
}

Routine Spectrum_MusicPlayer::RunBonus() {
    constexpr double MISSION = 5.2;
    double noteTime = double(m_chart.GetTotalkeyNoteBaseInfo(m_bonus.note)->GetTime());
    // The cat is held during the bonus, so bullets already in flight are taken back first.
    if (m_boss) m_boss->RestoreAllBullets();
    m_cat->HoldingCat();
    co_await Until([this, noteTime] { return Elapsed() >= noteTime + 0.5; });
    FadeInOutComment(bonusPhaseComment, WHITE, RED);
    m_bonusWindow->StartBonusPhase(m_bonus.missions);
    for (int i = 0; i < m_bonus.missions; ++i) {
        // Missions open 2.5, 7.7 and 12.9 seconds after the note. A failed one ends the bonus, and
        // the cat is released either way.
        co_await Until([this, due = noteTime + 2.5 + i * MISSION] { return Elapsed() >= due; });
        m_bonusWindow->SetTargetItem();
        co_await Until([this] { return m_bonusWindow->LastResult() != Spectrum_BonusPhase::RUNNING; });
        if (m_bonusWindow->LastResult() == Spectrum_BonusPhase::FAILED) break;
    }
    m_cat->ReleaseCat();
}

// ---- The endless fight: one song after another against the boss

Routine Spectrum_MusicPlayer::StartEndure() {
    SetLoadingPanel(true);
    // LoadTables sets this flag last, after the charts have been dealt with.
    co_await Until([this] { return loadedMusicTable; });
    elapsedTotalTime = 0;
    currentMusicIndex = 0;
    musicData = musicIdsArray.empty() ? nullptr : FindSong(musicIdsArray[0]);
    if (musicData) co_await LoadAudio();
    SetLoadingPanel(false);
    if (!musicData || !m_music->Clip() || !LoadChart()) {
        UIManager::Inst()->Popup_OK(TextEnum::Network_Slowness);
        SetTitleMenu(true);
        co_return;
    }
    if (m_boxes) m_boxes->ClearItems();
    if (m_splitItems) m_splitItems->ClearItems();
    ShowPlay(true);
    SetBars(true);
    // Undoes part of ShowPlay, which has just switched the score on, so it has to follow it.
    scoreObject->SetActive(false);
    m_side->DisappearSide();
    speakerObject->SetActive(false);
    m_background->SetBackground1Texture(Spectrum_Background::BOSS_AREA);
    if (m_boss) m_boss->SetPhase(3);
    m_cat->SetDirectionSprite(Spectrum_Cat::IDLE);
    // Intro leaves out FlyIn in this mode, so what that does at its end is done here.
    m_cat->ReadyToPlay();
    m_cat->SetPosition(START);
    m_cat->SetControl(true);
    m_cat->SetEnableCollider(true);
    PlaySong();
}

// One that can't be had ends the run well: the cat is alive and keeps what it has won.
Routine Spectrum_MusicPlayer::NextEndureSong() {
    // Moves on before comparing, so after the last song next is null and the run is cleared.
    Song next = ++currentMusicIndex < musicIdsArray.size() ? FindSong(musicIdsArray[currentMusicIndex]) : nullptr;
    if (next) {
        musicData = next;
        co_await LoadAudio();
    }
    if (!next || !m_music->Clip() || !LoadChart()) {
        ClearGame();
        co_return;
    }
    PlaySong();
}

// ---- What is shown meanwhile

Routine Spectrum_MusicPlayer::RunTimeBar() {
    auto length = double(musicData->time);
    double before = elapsedTotalTime;
    for (; Elapsed() < length; co_await NextFrame()) {
        // Written as a sum with the start value, not added up frame by frame: 30 seconds into a
        // song that began at 200 gives 230.
        elapsedTotalTime = before + Elapsed();
        timebar->SetLocalPosition({float(Elapsed() / length) * Define::FULL_WIDTH - Define::FULL_WIDTH, 0, 0});
        if (isEndureMode) SetTimeBarLabel(Elapsed());
    }
    timebar->SetLocalPosition({0, 0, 0});
    elapsedTotalTime = before + length;
    // During a song the label shows that song's own time; at its end, the total so far.
    if (isEndureMode) SetTimeBarLabel(elapsedTotalTime);
}

void Spectrum_MusicPlayer::SetTimeBarLabel(double seconds) {
    // 83.5 seconds become 8350 hundredths and read 01:23:50. The minutes start again at 00 after
    // an hour.
    auto hundredths = int(seconds * 100);
    timeBarLabel->SetText(
        fmt::format("{:02}:{:02}:{:02}", hundredths / 6000 % 60, hundredths / 100 % 60, hundredths % 100));
}

void Spectrum_MusicPlayer::FadeInOutComment(const std::string& text, Color fontColor, Color outlineColor) {
    commentLabel->SetText(text);
    commentLabel->SetColor(fontColor);
    commentLabel->SetEffectColor(outlineColor);
    // An earlier comment may still be fading; stopped, it can't change the same panel's alpha as
    // the new one.
    m_comment.Stop();
    m_comment = ShowInPassing(commentPanel);
}
