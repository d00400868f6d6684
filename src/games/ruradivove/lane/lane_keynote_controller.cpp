/*
 * Moves the notes by the music's clock and matches button presses to them. OnCreate loads the
 * chart, and Initialize must follow before play, as it sizes m_notes. On each frame OnFrame brings
 * in the next note, moves those shown, reports misses and counts the beats of a hold. Press judges
 * only the note at m_target, and Settle moves that index on once a note is done with. Results go
 * to the derived class through its On... methods, which may end the run in the middle of a frame.
 */
#include "games/ruradivove/lane/lane_keynote_controller.h"

#include "core/sound/music_records.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/ingame/user_controller.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/kit/tiling_mesh.h"
#include "games/ruradivove/lane/keynote_object.h"
#include "games/ruradivove/lane/lane_scene_controller.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/renderer.h"
#include "play/bubble/chart/key_note_info.h"

REFLECT(LaneKeynoteController, Component,
        FIELDS(Duration, Width, SingleScale, LongScale, StartPos, EndPos, JudgePos, MissPos, FireBar, FireIcon, IceBar,
               IceIcon, WindBar, WindIcon, JudgeEffectLeft, JudgeEffectRight, LineEffectLeft, LineEffectRight,
               LeftEffect, RightEffect),
        METHODS(OnLeftButton, OnRightButton))

static void StopLoopingSound() {
    if (Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst()) sound->StopSoundEffect();
}

// From 0 over the middle to 1, ever slower.
static float Slowing(float part) {
    // Half the time gives 0.75 of the way.
    return 2 * part - part * part;
}

void LaneKeynoteController::OnCreate() {
    IngameCon = Object().GetInParents<LaneSceneController>(true);
    m_objects = Object().GetAllInChildren<KeynoteObject>(true);
    m_sides[LEFT] = {.flash = JudgeEffectLeft, .tiles = LeftEffect, .bar = LineEffectLeft};
    m_sides[RIGHT] = {.flash = JudgeEffectRight, .tiles = RightEffect, .bar = LineEffectRight};
    // Has to be read before ShowFlash narrows it. The left side's scale and rest position serve
    // both sides.
    m_flashScale = JudgeEffectLeft->Object().LocalScale();
    m_barRest = LineEffectLeft->LocalPosition().z;
    SetKeynote();
}

void LaneKeynoteController::SetKeynote() {
    constexpr float USUAL_BPM = 120;
    // Without a song or a readable chart m_chart stays empty, and the scene then leaves instead of
    // starting.
    if (KeynoteData::Keynote.empty() || !KeynoteData::Info) return;
    KeyNoteInfo& chart = KeyNoteInfo::Inst();
    chart.SetLevelOfDifficulty(KeynoteData::Difficulty);
    if (!chart.LoadFile(KeynoteData::Keynote)) return;
    m_chart = LaneChart(chart);
    // At 240 beats a minute the default 2 seconds become 1. The field itself is scaled, so a
    // second call would scale it again.
    Duration *= USUAL_BPM / float(std::max(KeynoteData::Info->m_BPM, 1));
    // With the default positions the line is 10 of 20 units down the way, which is half of
    // Duration.
    m_judgeTime = Duration * glm::distance(JudgePos, StartPos) / glm::distance(EndPos, StartPos);
}

void LaneKeynoteController::Initialize() {
    // Running flashes and bars must stop first, or they would go on writing over the values set
    // below.
    Halt();
    for (Side& side : m_sides) side.flash->OwnMaterial()->Set("_Color", Color{1, 1, 1, 0});
    for (SideIndex side : {LEFT, RIGHT}) SetBarHeight(side, 0);
    for (size_t i = 0; i < m_objects.size(); ++i) Hide(i);
    m_notes.assign(m_chart.notes.size(), {});
    m_next = m_firstShown = m_target = 0;
    m_judgement = JudgeType::None;
    m_swing = 0;
}

void LaneKeynoteController::Halt() {
    StopRoutines();
    // The hold is dropped without a call to OnHoldOver.
    m_hold.reset();
    StopLoopingSound();
}

float LaneKeynoteController::Now() const {
    return IngameCon->CurrentMusicTime();
}

// ---- On the lanes

KeynoteObject& LaneKeynoteController::ObjectOf(size_t index) const {
    // Objects are used in turn: with 20 of them, note 23 takes over the object of note 3, which
    // has to be out of sight by then.
    return *m_objects[index % m_objects.size()];
}

void LaneKeynoteController::OnFrame() {
    if (!IngameCon->IsPlaying) return;
    float now = Now();
    ShowNext(now);
    while (m_firstShown < m_next && !m_notes[m_firstShown].isShown) ++m_firstShown;
    // Any miss may be the last one.
    for (size_t i = m_firstShown; i < m_next && IngameCon->IsPlaying; ++i)
        if (m_notes[i].isShown) Move(i, now);
    // Asked again because a miss in the loop above may have ended the run.
    if (m_hold && IngameCon->IsPlaying) KeepHold(now);
}

// One a frame, and none that has been struck already.
void LaneKeynoteController::ShowNext(float now) {
    if (m_next == m_notes.size() || now < m_chart.notes[m_next].time - m_judgeTime) return;
    const LaneNote& note = m_chart.notes[m_next];
    Note& state = m_notes[m_next];
    size_t index = m_next++;
    // At 300 beats a minute the defaults leave 0.4 seconds from start to line, while a touch
    // counts from just under 0.5 before the note. A note can thus be struck, or held, before it is
    // shown; a held one keeps its state below.
    if (state.state == State::Settled) return;
    if (state.state == State::Waiting) state.state = State::OnItsWay;
    state.isShown = true;
    KeynoteObject& object = ObjectOf(index);
    object.SetLong(0);
    object.SetBar(note.lane == Lane::Both ? LongScale : SingleScale);
    if (note.lane == Lane::Left) object.SetTexture(FireBar, FireIcon);
    if (note.lane == Lane::Right) object.SetTexture(IceBar, IceIcon);
    if (note.lane == Lane::Both) object.SetTexture(WindBar, WindIcon);
}

void LaneKeynoteController::Move(size_t index, float now) {
    constexpr float LONGEST_AT_END = 0.7f;  // of the way
    const LaneNote& note = m_chart.notes[index];
    // The way starts m_judgeTime before the note's time, so the note meets the line exactly on it.
    float seconds = now - (note.time - m_judgeTime), part = std::min(seconds / Duration, 1.f);
    glm::vec3 way = EndPos - StartPos, place = StartPos + way * part;
    // With the defaults a note passes MissPos at 0.55 of its way, 0.1 seconds after the line at
    // 120 beats a minute. A missed note stays visible and runs on to the end; a held one can't be
    // missed.
    if ((part == 1 || place.z < MissPos.z) && m_notes[index].state == State::OnItsWay) {
        OnMissed(index);
        Settle(index);
    }
    place.x += note.lane == Lane::Left ? -Width : note.lane == Lane::Right ? Width : 0;
    KeynoteObject& object = ObjectOf(index);
    object.Object().SetLocalPosition(place);

    Fade fade = FadeIn();
    // The cube keeps a note faint for long: with solid at 0.4, it has an alpha of 0.125 at 0.2,
    // unless it is still hidden there.
    object.SetMaterialAlpha(part < fade.hidden ? 0 : std::min(1.f, std::pow(part / fade.solid, 3.f)));
    // Five beats of 0.5 seconds last 2, since the first falls on the head. The head waits at the
    // end for that long while the body runs out. A short note has 0 here and goes as soon as it
    // arrives.
    float held = m_chart.beatTime * float(note.length - 1), left = held - (seconds - Duration);
    if (part == 1 && left <= 0) return Hide(index);
    if (note.lane != Lane::Both) return;
    float length = held / Duration, behind = part < fade.solid ? fade.hidden : fade.bodyBehind;
    // Lengths are parts of the way. On the move, the body grows out of the point where it may
    // first be seen, up to its full length; at the end it shrinks with the time left. The division
    // is sound because a held time of 0 has already returned above.
    length = part < 1 ? std::clamp(part - behind, 0.f, length) : std::min(LONGEST_AT_END, length * left / held);
    object.SetLong(length * std::abs(way.z));
}

void LaneKeynoteController::Hide(size_t index) {
    KeynoteObject& object = ObjectOf(index);
    object.SetLong(0);
    object.SetMaterialAlpha(0);
    object.Object().SetLocalPosition(EndPos);
    // Initialize hides objects by their own index, and there may be more of them than notes.
    if (index < m_notes.size()) m_notes[index].isShown = false;
}

// The buttons act on the next note. What a touch was worth here says nothing of that one.
void LaneKeynoteController::Settle(size_t index) {
    m_notes[index].state = State::Settled;
    // Notes that go by during a hold settle before the held one. The target stays put until the
    // hold ends, then jumps over them all.
    size_t before = m_target;
    while (m_target < m_notes.size() && m_notes[m_target].state == State::Settled) ++m_target;
    if (m_target != before) m_judgement = JudgeType::None;
}

// ---- The buttons

JudgeType LaneKeynoteController::JudgeOf(float distance) {
    struct Window {
        float seconds;
        JudgeType judge;
    };
    static constexpr Window WINDOWS[] = {{0.02f, JudgeType::Crazy},
                                         {0.1f, JudgeType::Wow},
                                         {0.2f, JudgeType::Cool},
                                         {0.3f, JudgeType::Bad},
                                         {0.5f, JudgeType::Miss}};
    // The limits rise and are exclusive, so the first that fits is the best: 0.1 is already Cool.
    for (const Window& window : WINDOWS)
        if (distance < window.seconds) return window.judge;
    return JudgeType::None;
}

JudgeType LaneKeynoteController::JudgeTarget(float now) {
    if (m_target == m_notes.size()) return JudgeType::None;
    // The first judgement sticks until the target changes. For a long note, a first button 0.05
    // seconds off earns Wow, and a second one 0.15 off still gets it. A touch too far away leaves
    // None and fixes nothing.
    if (m_judgement == JudgeType::None) m_judgement = JudgeOf(std::abs(now - m_chart.notes[m_target].time));
    return m_judgement;
}

void LaneKeynoteController::Release(SideIndex side) {
    // Until a bar has stood once, an early release leaves it to RaiseBar, which lowers it after
    // the rise.
    if (m_sides[side].hasStood) {
        m_sides[side].moving.Stop();
        m_sides[side].moving = LowerBar(side);
    }
    // Letting go of either button ends the dash, and KeepHold breaks the hold on the next frame.
    if (!std::exchange(m_isDashing, false)) return;
    TellMotion(RunnerMotion::Idle);
    IngameCon->User->PlayIdle();
}

RunnerMotion LaneKeynoteController::Pose(bool isBoth) {
    constexpr int ATTACKS = 3;
    if (isBoth) {
        m_isDashing = true;
        IngameCon->User->PlayDash();
        return RunnerMotion::Dash;
    }
    m_attackIndex = (m_attackIndex + 1) % ATTACKS;
    IngameCon->User->PlayAttack(m_attackIndex);
    return RunnerMotion::Attack;
}

void LaneKeynoteController::Press(SideIndex side, bool isOn) {
    constexpr std::array SWINGS = {SoundEffect::SingleHit1, SoundEffect::SingleHit2, SoundEffect::SingleHit3};
    // Kept up to date even when nothing is playing, so that a release is not lost.
    m_sides[side].isHeld = isOn;
    if (!isOn) return Release(side);
    if (!IngameCon->IsPlaying) return;

    float now = Now();
    // The second press makes it both, however long the first button has been down.
    bool isBoth = m_sides[LEFT].isHeld && m_sides[RIGHT].isHeld;
    RunnerMotion motion = Pose(isBoth);
    m_sides[side].moving.Stop();
    m_sides[side].moving = RaiseBar(side);

    JudgeType judge = JudgeTarget(now);
    if (judge == JudgeType::None) {
        RuraDivoveSoundManager::Play(SWINGS[size_t(m_swing)]);
        m_swing = (m_swing + 1) % int(SWINGS.size());
        return TellMotion(motion);
    }
    // Copied, as Settle moves m_target on.
    size_t index = m_target;
    Lane lane = m_chart.notes[index].lane;
    // A touch near a note of the other lane passes both branches and strikes nothing.
    if (lane == Lane::Both && isBoth && !m_hold) {
        m_notes[index].state = State::Held;
        m_hold = {index, judge, now};
        for (SideIndex each : {LEFT, RIGHT}) Flash(each);
        RuraDivoveSoundManager::Play(SoundEffect::Drag, true);
        OnHoldBegun(index, judge);
    } else if (lane == (side == LEFT ? Lane::Left : Lane::Right)) {
        Flash(side);
        RuraDivoveSoundManager::Play(SoundEffect::Monster);
        if (m_notes[index].isShown) Hide(index);
        // Settled before the derived class hears of it, since its answer may end the run.
        Settle(index);
        OnStruck(index, judge);
    }
}

void LaneKeynoteController::KeepHold(float now) {
    if (!m_isDashing) return EndHold(true);
    int length = m_chart.notes[m_hold->index].length;
    // The press itself was beat 1. With 3 beats of 0.5 seconds, the others count at 0.5 and 1.0,
    // and the hold ends there. The loop catches up on beats that fell within one slow frame, and
    // EndHold empties m_hold, which stops it.
    while (m_hold && now >= m_hold->start + m_chart.beatTime * float(m_hold->beats)) {
        for (SideIndex side : {LEFT, RIGHT}) Flash(side);
        ++m_hold->beats;
        OnBeatHeld(m_hold->judge);
        if (m_hold->beats >= length) EndHold(false);
    }
}

void LaneKeynoteController::EndHold(bool isBroken) {
    // Needs a hold to be there. It is emptied first, so OnHoldOver already finds none.
    Hold hold = *std::exchange(m_hold, std::nullopt);
    StopLoopingSound();
    Settle(hold.index);
    OnHoldOver(hold.index, hold.judge, hold.beats, isBroken);
}

// ---- What lights up

static constexpr float BAR_HEIGHT = 3, BAR_SECONDS = 0.15f;

void LaneKeynoteController::Flash(SideIndex side) {
    m_sides[side].flashing.Stop();
    m_sides[side].flashing = ShowFlash(side);
}

Routine LaneKeynoteController::ShowFlash(SideIndex side) {
    if (m_sides[side].tiles) m_sides[side].tiles->OnAnimate();
    auto tint = [flash = m_sides[side].flash](float alpha) {
        flash->OwnMaterial()->Set("_Color", Color{1, 1, 1, alpha});
    };
    auto widen = [flash = m_sides[side].flash, full = m_flashScale](float part) {
        flash->Object().SetLocalScale({full.x * Slowing(part), full.y, full.z});
    };
    // Lit at once, the flash widens for 0.2 seconds and then fades for 0.3.
    tint(1);
    co_await HudMoves::Slide(*this, 0, 1, 0.2f, widen);
    co_await HudMoves::Slide(*this, 1, 0, 0.3f, tint);
}

// The bar lies along the lane with its y axis, and grows away from the line.
void LaneKeynoteController::SetBarHeight(SideIndex side, float height) {
    SceneObject& bar = *m_sides[side].bar;
    glm::vec3 place = bar.LocalPosition(), scale = bar.LocalScale();
    bar.SetLocalScale({scale.x, height, scale.z});
    // Half the height keeps the near end at rest: a height of 3 puts the centre 1.5 further up the
    // lane.
    bar.SetLocalPosition({place.x, place.y, m_barRest + height / 2});
}

Routine LaneKeynoteController::RaiseBar(SideIndex side) {
    auto grow = [this, side](float part) { SetBarHeight(side, BAR_HEIGHT * Slowing(part)); };
    co_await HudMoves::Slide(*this, 0, 1, BAR_SECONDS, grow);
    // The button may have been let go during the rise.
    if (m_sides[side].isHeld)
        m_sides[side].hasStood = true;
    else
        co_await LowerBar(side);
}

Routine LaneKeynoteController::LowerBar(SideIndex side) {
    auto set = [this, side](float height) { SetBarHeight(side, height); };
    co_await HudMoves::Slide(*this, BAR_HEIGHT, 0, BAR_SECONDS, set);
}
