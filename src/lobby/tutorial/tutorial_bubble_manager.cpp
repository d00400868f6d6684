/*
 * Plays one practice mission of the Bubble lesson. Init hands over the audio and the callback, and
 * must come before Play, which loads a chart, prepares the field and starts Run. Run waits for the
 * song, starts the clock and lets PlaceNotes draw the notes beside it, then reports the end. All
 * waits go by CurrentTime, so a pause holds notes, countdown and end together.
 */
#include "lobby/tutorial/tutorial_bubble_manager.h"

#include "core/rules/custom_function_stage.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "lobby/tutorial/tutorial_mode.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/stage/particle_system.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/display/count_number.h"
#include "play/bubble/notes/note_field.h"
#include "play/loop/play_loop.h"

REFLECT(TutorialBubbleManager, Component, FIELDS(m_field, m_count))

static NoteRules PracticeRules(std::span<const JudgeWindow> windows) {
    return {.windows = windows,
            .forgivesSlowFrames = false,
            .opensEarly = NoteRules::SHOWN_EARLY,
            .ringSeconds = 0.66f,
            .ringEndWidth = 138,
            .pointsAcrossMissions = true,
            .isPatient = true};
}

const NoteRules& TutorialBubbleManager::Rules(eTutorialMode mode) {
    // NoteRules only refers to its windows, so they are static and outlive the rules. SYNC uses a
    // song's own windows instead of these wide ones.
    static constexpr JudgeWindow WIDE[] = {{0.2f, eInGameJudgeType::Crazy}, {0.3f, eInGameJudgeType::Bad}};
    static const NoteRules lesson = PracticeRules(WIDE), exact = PracticeRules(NoteRules::Song().windows);
    return mode == eTutorialMode::SYNC ? exact : lesson;
}

void TutorialBubbleManager::Init(AudioSource& audio, Ref<ParticleSystem> single, Ref<ParticleSystem> drag,
                                 Callback<void()> onEnd) {
    m_audio = audio;
    m_onEnd = std::move(onEnd);
    m_field->SetParticles(single, drag);
    for (Ref<ParticleSystem> effect : {single, drag}) CustomFunction::RefreshShader(effect->Object());
}

// The chart is shared by whoever uses KeyNoteInfo, so the practice notes are not left in it.
void TutorialBubbleManager::OnDestroy() {
    KeyNoteInfo::Inst().Clear();
}

void TutorialBubbleManager::Play(const char* kind, bool isFirst, eTutorialMode mode) {
    // Ends the former run first; otherwise its routines would go on beside the new one and draw
    // into the same field.
    StopMusic();
    KeyNoteInfo& chart = KeyNoteInfo::Inst();
    chart.SetLevelOfDifficulty(eLevelOfDifficulty::Easy);
    // A chart that fails to load is emptied, so no notes of an earlier one are played. Run then
    // skips the song and goes straight to the end.
    if (!chart.LoadFileAtResourcesFolder(fmt::format("test02-TutorialMission-{}", kind))) chart.Clear();
    m_audio->SetLoop(isFirst);
    // The countdown has four steps, 3 to 0, so a quarter of a block each makes it fill exactly one
    // block. Later missions keep the step set by the first.
    if (isFirst) m_count->SetStepTime(chart.GetBlockTime() / 4);
    m_field->Prepare(chart, Rules(mode), {this, &TutorialBubbleManager::CurrentTime});
    m_count->SetDepth(m_field->TopDepth() + 1);
    m_run = Run();
}

// Also runs before anything has played, hence the checks: the audio is missing until Init.
void TutorialBubbleManager::StopMusic() {
    m_run.Stop();
    m_placing.Stop();
    m_startedTime = NOT_YET;
    if (m_field) m_field->Clear();
    if (m_count) m_count->Hide();
    if (m_audio) m_audio->Stop();
}

Routine TutorialBubbleManager::Run() {
    // Whoever starts a run is not ready to hear of its end in the same breath.
    co_await NextFrame();
    auto song = std::make_shared<MusicInfo>();
    song->SetInfo(1, 1, 100, "", int(eLevelOfDifficulty::Easy), 0, "", 0, "tutorial_mission");
    if (!m_field->Notes().empty()) {
        SoundManager::Inst()->SetBGM(song);
        if (co_await PlayLoop::SongArrives(song)) {
            m_audio->SetClip(SoundManager::Inst()->GetPlayingAudioClip());
            m_audio->Play();
            // The clock starts with the sound, and before PlaceNotes, whose waits are measured on
            // it.
            m_startedTime = Time::RealSinceStart();
            m_placing = PlaceNotes();
            co_await Reach(m_audio->Clip()->Length() + SyncManager::SoundDelay());
            SoundManager::Inst()->StopBGM();
        }
    }
    // Reached without notes or without the song as well, so the caller isn't left waiting.
    m_onEnd();
}

Routine TutorialBubbleManager::PlaceNotes() {
    for (size_t index = 0; index < m_field->Notes().size(); ++index) {
        KeyNoteRecord note = m_field->Notes()[index];
        float shownAt = note->GetTime() - NoteRules::SHOWN_EARLY;
        // The note of order 0 appears without a countdown. For the others it begins one block
        // before the note is shown.
        if (note->GetOrder() != 0) co_await CountDown(shownAt - KeyNoteInfo::Inst().GetBlockTime());
        co_await Reach(shownAt);
        m_field->Draw(index);
    }
}

Routine TutorialBubbleManager::CountDown(float from) {
    co_await Reach(from);
    for (int number = 3; number >= 0; --number) {
        m_count->Show(number, true);
        // Adds to the planned time, not to the present one, so slow frames don't pile up. From 4
        // with steps of 0.5, the numbers come at 4, 4.5, 5 and 5.5, and the last goes at 6.
        co_await Reach(from += m_count->StepTime());
    }
    m_count->Hide();
}

Wait TutorialBubbleManager::Reach(float time) const {
    return Until([this, time] { return CurrentTime() >= time; });
}

// Gives the current round and the number of rounds, one for each note. With one of 4 notes over it
// is 2 of 4; after the last it stays at 4 of 4, and without notes it is 0 of 0.
std::pair<int, int> TutorialBubbleManager::Round() const {
    const auto& notes = m_field->Notes();
    auto isOver = [now = CurrentTime()](const KeyNoteRecord& note) {
        return note->GetTime() + note->GetDuration() < now;
    };
    int count = int(notes.size());
    return {std::min(int(std::ranges::count_if(notes, isOver)) + 1, count), count};
}

float TutorialBubbleManager::CurrentTime() const {
    return float(m_pauseTime.value_or(Time::RealSinceStart()) - m_startedTime);
}

// The clock stands still while m_pauseTime is set, and resuming moves the start on by the length
// of the pause. Started at 10, paused at 15 and resumed at 18, the start becomes 13 and the time
// goes on from 5. A second pause keeps the first moment, and resuming without a pause changes
// nothing.
void TutorialBubbleManager::OnPause(bool isPaused) {
    if (isPaused)
        m_pauseTime = m_pauseTime.value_or(Time::RealSinceStart());
    else if (m_pauseTime)
        m_startedTime += Time::RealSinceStart() - *std::exchange(m_pauseTime, std::nullopt);
}
