/*
 * Runs bonus missions as a chain of routines. StartBonusPhase sets the number of missions and
 * clears the marks, then SetTargetItem stakes a random owned item and starts Play. Presses go to
 * SelectedMusicalNote, which swaps the routine in m_play for Succeed or Fail; when the time bar
 * runs out, Play goes on into Fail by itself. Both finish in End, which stores the result that
 * LastResult returns. musicalIndex carries over from mission to mission, so StartBonusPhase has to
 * come before the first SetTargetItem.
 */
#include "games/shooter/play/spectrum_bonus_phase.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"

REFLECT(Spectrum_BonusPhase, Component,
        FIELDS(musicalObject, taretItemBackgroundTransform, timeBarSprite, targetItemSprite, resultSprite,
               resultEffectSprite, targetItemLevelSprites, musicalNoteSprites, musicalNoteDecoSprites,
               musicalNoteAnswerSprites, missionSprites, missionStateSprites, musicalNoteDecoColors,
               correctMissionSpriteName, incorrectMissionSpriteName, correctAnswerSpriteName, incorrectAnswerSpriteName,
               successResultSpriteName, failureResultSpriteName, successResultEffectSprite, failureResultEffectSprites),
        METHODS(OnSelectMusicalNote1, OnSelectMusicalNote2, OnSelectMusicalNote3, OnSelectMusicalNote4,
                OnSelectMusicalNote5))

using Define = Spectrum_Define;

void Spectrum_BonusPhase::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    m_window = Object().Get<Panel>();
    Hide();
}

// Leaves m_result alone, so the result of the last mission can still be read once the window is
// gone.
void Spectrum_BonusPhase::Hide() {
    StopRoutines();
    isAnswering = false;
    musicalObject->SetActive(false);
    m_window->SetAlpha(0);
}

void Spectrum_BonusPhase::StartBonusPhase(int missions) {
    missionCount = missions;
    musicalIndex = 0;
    // With 3 missions, icons 0 to 2 are shown and the rest stay transparent.
    for (size_t i = 0; i < missionSprites.size(); ++i) missionSprites[i]->SetAlpha(int(i) < missions ? 1 : 0);
    for (Ref<Sprite> state : missionStateSprites) state->SetAlpha(0);
}

// ---- A mission

void Spectrum_BonusPhase::SetTargetItem() {
    // Clears the last mission's result before anything can end this one.
    m_result = RUNNING;
    std::vector<int> owned = cat->GetItems();
    // With nothing to stake, the mission fails at once: no routine starts and no mission mark is
    // set.
    if (owned.empty()) return End(FAILED, true);
    // The draw is used directly as an index, so its upper bound has to be exclusive.
    selectedItemType = owned[size_t(Chance::Int(0, int(owned.size())))];
    selectedItemLevel = cat->GetItemLevel(selectedItemType);
    // The five draws are independent, so a kind may come up several times in one sequence.
    for (int& kind : musicalNoteTypes) kind = Chance::Int(0, NOTES);
    musicalNoteIndex = 0;
    isAnswering = false;
    timeBarSprite->SetFillAmount(1);
    ShowStake();
    ShowNotes();
    // Succeed leaves its banner and effect visible when more missions follow, so they are cleared
    // here.
    resultSprite->SetAlpha(0);
    resultEffectSprite->SetAlpha(0);
    m_window->SetAlpha(1);
    m_play.Stop();
    m_play = Play();
}

void Spectrum_BonusPhase::ShowStake() {
    ShowFrame(*targetItemSprite, Define::itemNames.at(size_t(selectedItemType)));
    // Centres the visible stars, 34 apart. Level 3 puts them at -34, 0 and 34; level 4 has no
    // middle star, so the shift of 17 gives -51, -17, 17 and 51.
    float shift = selectedItemLevel % 2 ? 0 : 17;
    for (int i = 0; i < STARS; ++i) {
        Ref<Sprite> star = targetItemLevelSprites.at(size_t(i));
        star->SetAlpha(i < selectedItemLevel ? 1 : 0);
        // Sets position, turn and scale together, because DropStar leaves a star moved and turned,
        // and Hide can cut a fall short.
        star->Object().SetLocalPlace({float(i - selectedItemLevel / 2) * 34 + shift, -71, 0}, glm::quat(1, 0, 0, 0),
                                     glm::vec3(1));
    }
}

void Spectrum_BonusPhase::ShowNotes() {
    for (size_t i = 0; i < NOTES; ++i) {
        int kind = musicalNoteTypes[i];
        Sprite& note = *musicalNoteSprites.at(i);
        ShowFrame(note, Define::xpNames.at(size_t(kind)));
        // Enlarges by a fifth the size the sprite has after ShowFrame, cut to a whole number: 52
        // becomes 62.
        if (kind < Define::LEVEL_UP_XP) note.SetSize(int(float(note.Width()) * 1.2f), int(float(note.Height()) * 1.2f));
        musicalNoteDecoSprites.at(i)->SetColor(musicalNoteDecoColors.at(size_t(kind)));
        musicalNoteAnswerSprites.at(i)->SetAlpha(0);
    }
}

// The item rises for 0.2 s and rests for 0.3 s, then the player has 3.5 s to answer. A loop's last
// frame falls short of its end time, so the final values are set again after each loop.
Routine Spectrum_BonusPhase::Play() {
    constexpr float RISE = 0.2f, ANSWER_TIME = 3.5f;
    SceneObject& item = targetItemSprite->Object();
    // The turning has its own handle, so it goes on through Succeed or Fail until the next mission
    // or Hide stops it.
    m_turning.Stop();
    m_turning = TurnBackground();
    musicalObject->SetActive(false);
    for (double start = Time::RealSinceStart(); Since(start) < RISE; co_await NextFrame()) {
        item.SetLocalPosition({0, 100 + 100 * Since(start) / RISE, 0});
        targetItemSprite->SetAlpha(Since(start) / RISE);
    }
    item.SetLocalPosition({0, 200, 0});
    targetItemSprite->SetAlpha(1);
    co_await RealSeconds(0.3);

    musicalObject->SetActive(true);
    UiInput::NoteTap(glm::vec2(-1e6f));  // nowhere: a quick first note may be where the last mission's last one was
    // Presses made while the item was still rising have been ignored up to here.
    isAnswering = true;
    for (double start = Time::RealSinceStart(); Since(start) < ANSWER_TIME; co_await NextFrame())
        timeBarSprite->SetFillAmount(1 - Since(start) / ANSWER_TIME);
    timeBarSprite->SetFillAmount(0);
    // Awaited inside Play, so m_play still holds the running routine. Fail clears isAnswering
    // before its first wait, which shuts out a press after the time is up.
    co_await Fail();
}

Routine Spectrum_BonusPhase::TurnBackground() {
    // Has no end of its own. The angle comes from the time passed and not from a step per frame,
    // so a full turn takes four seconds at any frame rate.
    for (double start = Time::RealSinceStart();; co_await NextFrame())
        taretItemBackgroundTransform->SetLocalEuler({0, 0, -90 * Since(start)});
}

void Spectrum_BonusPhase::SelectedMusicalNote(int kind) {
    if (!isAnswering) return;
    // Taken before the index moves on, so that the mark lands on the note just answered.
    auto place = size_t(musicalNoteIndex);
    bool isRight = kind == musicalNoteTypes[place];
    Sprite& mark = *musicalNoteAnswerSprites.at(place);
    ShowFrame(mark, isRight ? correctMissionSpriteName : incorrectMissionSpriteName);
    mark.SetAlpha(1);
    if (isRight) {
        musicPlayer->PlaySE(11);
        // The first four right notes return here and Play runs on. The fifth raises the index to 5
        // and falls through to Succeed; isAnswering then goes off, so 5 is never used as an index.
        if (++musicalNoteIndex < NOTES) return;
    }
    // Off before the ending starts, since Succeed and Fail both begin with a wait in which more
    // presses could come.
    isAnswering = false;
    // Stops the countdown too; otherwise Play could time out and run Fail on top of the ending
    // chosen here.
    m_play.Stop();
    m_play = isRight ? Succeed() : Fail();
}

// ---- How it ends

void Spectrum_BonusPhase::MarkMission(const std::string& spriteName) {
    // Marks the current mission and counts it as done in one step. Succeed relies on this count
    // when it decides whether to close the window.
    Sprite& state = *missionStateSprites.at(size_t(musicalIndex++));
    ShowFrame(state, spriteName);
    state.SetAlpha(1);
}

void Spectrum_BonusPhase::ShowBanner(const std::string& spriteName) {
    ShowFrame(*resultSprite, spriteName);
    // Starts the banner 500 to the left; the caller slides it to the middle.
    resultSprite->Object().SetLocalPosition({-500, -10, 0});
    resultSprite->SetAlpha(1);
}

void Spectrum_BonusPhase::End(Result result, bool closesWindow) {
    // Stored before Hide, which stops this component's routines, including the one that called
    // End. For the same reason End is the last step of its callers.
    m_result = result;
    if (closesWindow) Hide();
}

Routine Spectrum_BonusPhase::Succeed() {
    constexpr float SLIDE = 0.5f;
    co_await RealSeconds(0.2);
    musicalObject->SetActive(false);
    ShowBanner(successResultSpriteName);
    SceneObject& effect = resultEffectSprite->Object();
    ShowFrame(*resultEffectSprite, successResultEffectSprite);
    effect.SetLocalPosition({0, 0, 0});
    resultEffectSprite->SetAlpha(1);
    MarkMission(correctAnswerSpriteName);
    // Enlarges one star and sets the others back to normal size; -1 matches no star and so resets
    // all five.
    auto growOnly = [this](int grown) {
        for (int i = 0; i < STARS; ++i)
            targetItemLevelSprites[size_t(i)]->Object().SetLocalScale(glm::vec3(i == grown ? 1.2f : 1.f));
    };
    for (double start = Time::RealSinceStart(); Since(start) < SLIDE; co_await NextFrame()) {
        float part = Since(start) / SLIDE;
        resultSprite->Object().SetLocalPosition({-500 * (1 - part), -10, 0});
        effect.SetLocalScale(glm::vec3(3 - 2 * part));
        // The enlarged star moves on every 0.1 s and stays on the last visible one: at level 3,
        // 0.35 s gives step 3, held at star 2.
        growOnly(std::min(int(Since(start) / 0.1f), selectedItemLevel - 1));
    }
    growOnly(-1);
    resultSprite->Object().SetLocalPosition({0, -10, 0});
    effect.SetLocalScale(glm::vec3(1));
    co_await RealSeconds(0.4);
    // MarkMission has already counted this mission: with 3 missions, the third success makes the
    // index 3 and closes the window. Before that it stays open for the next SetTargetItem.
    End(PASSED, musicalIndex >= missionCount);
}

Routine Spectrum_BonusPhase::Fail() {
    constexpr float SLIDE = 0.5f;
    isAnswering = false;
    co_await RealSeconds(0.2);
    musicalObject->SetActive(false);
    ShowBanner(failureResultSpriteName);
    MarkMission(incorrectAnswerSpriteName);
    // The stars can still fall after this, because selectedItemLevel is a copy taken when the
    // mission began.
    cat->ResetItem(selectedItemType);
    // Not awaited, so the effect plays while the banner slides in.
    AnimateFailure();
    int dropped = 0;
    for (double start = Time::RealSinceStart(); Since(start) < SLIDE; co_await NextFrame()) {
        resultSprite->Object().SetLocalPosition({-500 * (1 - Since(start) / SLIDE), -10, 0});
        // Star 0 falls at once and the others follow 0.1 s apart, so even a fifth star starts at
        // 0.4 s, within the slide.
        if (dropped < selectedItemLevel && Since(start) >= float(dropped) * 0.1f) DropStar(dropped++);
    }
    resultSprite->Object().SetLocalPosition({0, -10, 0});
    co_await RealSeconds(0.4);
    // One failure closes the window, however many missions are left.
    End(FAILED, true);
}

Routine Spectrum_BonusPhase::DropStar(int star) {
    constexpr float DURATION = 0.8f;
    Ref<Sprite> sprite = targetItemLevelSprites.at(size_t(star));
    glm::vec3 from = sprite->Object().LocalPosition();
    for (double start = Time::RealSinceStart();; co_await NextFrame()) {
        // Held at 1, so the last pass lands exactly on the end values and then leaves the loop.
        // Halfway, at 0.4 s, the star is 200 lower, half transparent and turned by 360 degrees.
        float part = std::min(Since(start) / DURATION, 1.f);
        sprite->Object().SetLocalPosition(from - glm::vec3(0, 400 * part, 0));
        sprite->Object().SetLocalEuler({0, 0, -720 * part});
        sprite->SetAlpha(1 - part);
        if (part == 1) break;
    }
}

Routine Spectrum_BonusPhase::AnimateFailure() {
    SceneObject& effect = resultEffectSprite->Object();
    // Both the first frame and the range from the second one on need a list that isn't empty.
    if (failureResultEffectSprites.empty()) co_return;
    ShowFrame(*resultEffectSprite, failureResultEffectSprites[0]);
    effect.SetLocalScale(glm::vec3(1));
    effect.SetLocalPosition({0, 0, 0});
    resultEffectSprite->SetAlpha(1);
    for (int shake = 0; shake < 6; ++shake) {
        co_await RealSeconds(0.05);
        // Jumps between 5 to the left and 5 to the right, starting on the left.
        effect.SetLocalPosition({shake % 2 ? 5 : -5, 0, 0});
    }
    musicPlayer->PlaySE(12);
    co_await RealSeconds(0.05);
    effect.SetLocalPosition({0, 0, 0});
    // The first frame was on show during the shaking, so the sequence goes on from the second.
    co_await ShowFrames(resultEffectSprite, {failureResultEffectSprites.begin() + 1, failureResultEffectSprites.end()},
                        0.1f);
    resultEffectSprite->SetAlpha(0);
}
