/*
 * Moves the mascot, its name and the talk box, and holds a lesson's routine until the player taps.
 * The order is Enter, Say for each step, Leave; between talks, Dance and ShowRound serve the
 * practice. Say waits on m_isWaiting, which NextPhase drops.
 */
#include "lobby/tutorial/tutorial_talk.h"

#include "lobby/tutorial/tutorial_records.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tween.h"

REFLECT(TutorialTalk, Component,
        FIELDS(Ruzizoz, Mascot, Finger, Caption, m_entrance, m_nameFade, TalkBoxPanel, TalkBoxLabel,
               m_backgroundCollider, m_practice, m_task, m_round),
        METHODS(NextPhase))

namespace {

constexpr float SECOND_TO_MOVE = 0.3f;  // the name follows the mascot in, and goes before it

void ShowStepPicture(Sprite& picture, const std::string& name) {
    // An empty name also brings back a picture that "null" or Leave has hidden, with the sprite it
    // had before.
    picture.SetAlpha(name != "null");
    if (!name.empty() && name != "null") picture.SetSpriteName(name);
}

Routine Alternate(Ref<Sprite> sprite, std::string first, std::string second) {
    sprite->SetAlpha(1);
    // Has no end of its own: the two pictures change places every half second until the owner
    // stops the routine.
    for (;; std::swap(first, second)) {
        sprite->SetSpriteName(first);
        co_await Seconds(0.5);
    }
}

void PlayAfter(Tween& tween, float delay, bool isForward) {
    tween.SetDelay(delay);
    tween.Play(isForward);
}

}  // namespace

void TutorialTalk::OnCreate() {
    // Taps count only while the mascot talks: Say enables the collider and Leave disables it.
    m_backgroundCollider->SetEnabled(false);
    m_practice->SetActive(false);
}

void TutorialTalk::SetCaptionAtlas(std::shared_ptr<Atlas> atlas) {
    Caption->SetAtlas(std::move(atlas));
}

Routine TutorialTalk::Enter(std::string picture) {
    ShowStepPicture(*Ruzizoz, picture);
    co_await Seconds(1);
    ShowBox(true);
    PlayAfter(*m_entrance, 0, true);
    PlayAfter(*m_nameFade, SECOND_TO_MOVE, true);
    co_await Seconds(m_nameFade->Delay() + m_nameFade->Duration());
}

Routine TutorialTalk::Say(TutorialCommmentInfo step) {
    ShowStepPicture(*Ruzizoz, step.RuzizozSprite);
    ShowStepPicture(*Caption, step.CaptionSprite);
    TalkBoxLabel->SetText(step.Comment);
    // Leave empties the talk box but not this label, so the last text can still be read during the
    // practice.
    m_task->SetText(step.Comment);
    m_backgroundCollider->SetEnabled(true);
    m_isWaiting = true;
    m_finger = Alternate(Finger, "tutorial_dialogue_touch_01", "tutorial_dialogue_touch_02");
    co_await Until([this] { return !m_isWaiting; });
}

void TutorialTalk::NextPhase() {
    m_isWaiting = false;
    m_finger.Stop();
    Finger->SetAlpha(0);
}

Routine TutorialTalk::Leave() {
    m_backgroundCollider->SetEnabled(false);
    Caption->SetAlpha(0);
    TalkBoxLabel->SetText("");
    PlayAfter(*m_entrance, SECOND_TO_MOVE, false);
    PlayAfter(*m_nameFade, 0, false);
    co_await Seconds(ExitSeconds());
}

double TutorialTalk::ExitSeconds() const {
    // Uses the delay that was set last, 0 after Enter and 0.3 after Leave, which is why Leave
    // starts the tweens before it waits.
    return m_entrance->Delay() + m_entrance->Duration();
}

void TutorialTalk::ShowBox(bool isShown) {
    TalkBoxPanel->SetAlpha(isShown);
}

void TutorialTalk::Dance(bool isDancing) {
    // Stopped in either case, so that a second Dance(true) doesn't leave two routines changing the
    // same sprite.
    m_dance.Stop();
    Mascot->SetAlpha(0);
    m_practice->SetActive(isDancing);
    m_round->SetText("");
    if (isDancing) m_dance = Alternate(Mascot, "tutorial_dialogue_ani01", "tutorial_dialogue_ani02");
}

void TutorialTalk::ShowRound(int round, int rounds) {
    m_round->SetText(fmt::format("{} / {}", round, rounds));
}
