/*
 * Fills the answer bubbles and takes them down again. Showing one picks the background by success,
 * then either the O/X sprite or the text by question type, and starts a coroutine that switches
 * the bubble off after TIME_SHOWN. The single bubble also has a bulb that flashes on its own
 * timer; the team bubble picks its side from the order in which players were added.
 */
#include "games/quiz/answer/quiz_rightanswer.h"

#include "games/game_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(QuizRightanswer, Component, FIELDS(goQuizRightanswer, spBack, spOX, spBulb, lbText))
REFLECT(QuizRightanswerTeam, Component, FIELDS(goQuizRightanswer, spBack, spLeftOX, spRightOX, lbLeftText, lbRightText))

static constexpr double TIME_SHOWN = 6;

static void Print(Sprite& sprite, const std::string& name) {
    sprite.SetSpriteName(name);
    sprite.MakePixelPerfect();
}

// ---- One player's

void QuizRightanswer::OnCreate() {
    Hide();
}

void QuizRightanswer::Show(EQuizType type, const std::string& rightanswer, bool isSuccess) {
    bool isOX = type == EQuizType::OX;
    goQuizRightanswer->SetActive(true);
    Print(*spBack, isSuccess ? strSuccess : strFaild);
    spOX->Object().SetActive(isOX);
    lbText->Object().SetActive(!isOX);
    lbText->SetText(rightanswer);
    if (isOX) Print(*spOX, rightanswer == "O" ? strOXSuccess : rightanswer == "X" ? strOXFaild : "");
    // A timer left from an earlier answer would hide this one too soon: shown at 0 and again at 4
    // seconds, the bubble would go at 6 instead of 10.
    m_hiding.Stop();
    m_hiding = HideLater();
}

Routine QuizRightanswer::HideLater() {
    co_await Seconds(TIME_SHOWN);
    goQuizRightanswer->SetActive(false);
}

void QuizRightanswer::Hide() {
    m_hiding.Stop();
    m_flash.Stop();
    goQuizRightanswer->SetActive(false);
    // A flash stopped halfway leaves the bulb lit, so its alpha is set back without a fade. A
    // bubble may have no bulb.
    if (spBulb) TweenAlpha::Begin(spBulb->Object(), 0, 0);
}

void QuizRightanswer::StartBulb() {
    m_flash.Stop();
    if (spBulb) m_flash = FlashBulb();
}

Routine QuizRightanswer::FlashBulb() {
    constexpr float FADE = 0.1f;
    TweenAlpha::Begin(spBulb->Object(), 0, 0);
    co_await Seconds(0.6);
    TweenAlpha::Begin(spBulb->Object(), FADE, 1);
    // The wait covers the fade-in as well, so the bulb stays fully lit for 0.5 seconds.
    co_await Seconds(FADE + 0.5);
    TweenAlpha::Begin(spBulb->Object(), FADE, 0);
}

// ---- Two players'

void QuizRightanswerTeam::OnCreate() {
    Hide();
}

void QuizRightanswerTeam::AddCharacter(uint32_t uid) {
    // Players get 0, 1 and so on; adding one twice keeps the first number.
    index.emplace(uid, int(index.size()));
}

void QuizRightanswerTeam::Show(uint32_t uid, EQuizType type, const std::string& rightanswer, bool isSuccess) {
    bool isOX = type == EQuizType::OX;
    // Looking up an unknown player with [] would insert 0 and make it the left one, hence contains
    // first. Unknown players go right.
    bool isLeft = index.contains(uid) && index[uid] == 0;
    Sprite& mark = isLeft ? *spLeftOX : *spRightOX;
    Label& text = isLeft ? *lbLeftText : *lbRightText;
    goQuizRightanswer->SetActive(true);
    Print(*spBack, isSuccess ? strSuccess : strFaild);
    mark.Object().SetActive(isOX);
    text.Object().SetActive(!isOX);
    text.SetText(rightanswer);
    if (isOX) Print(mark, rightanswer == "O" ? strOXSuccess : strOXFaild);
    m_hiding.Stop();
    m_hiding = HideLater();
}

Routine QuizRightanswerTeam::HideLater() {
    co_await Seconds(TIME_SHOWN);
    goQuizRightanswer->SetActive(false);
}

void QuizRightanswerTeam::Hide() {
    m_hiding.Stop();
    goQuizRightanswer->SetActive(false);
}
