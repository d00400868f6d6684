/*
 * Runs the smaller parts of a note: the ring, the arrow, the chain's counter, the tail and the
 * grade's word. The ring follows the field's clock in a routine of its own, while the others
 * change when the note, its head or its path calls them. The word has two parents, the head as a
 * rule and the note itself after a lost long note or chain, and hiding it brings it back to the
 * head. Hiding therefore also resets state, and has to happen between two notes.
 */
#include "play/bubble/notes/key_note_parts.h"

#include "play/bubble/judge/note_rules.h"
#include "play/bubble/notes/bubble_define.h"
#include "play/bubble/notes/key_note.h"
#include "play/bubble/notes/key_note_head.h"
#include "play/bubble/notes/note_field.h"
#include "play/bubble/notes/rewind.h"

REFLECT(InGame_KeyNoteBase, Component, FIELDS(Sprite, KeyNote))
REFLECT(InGame_KeyNoteRing, InGame_KeyNoteBase)
REFLECT(InGame_KeyNoteArrow, InGame_KeyNoteBase)
REFLECT(InGame_KeyNoteChain, InGame_KeyNoteBase, FIELDS(Scale))
REFLECT(InGame_KeyNoteTail, InGame_KeyNoteBase)
REFLECT(InGame_KeyNoteJudge, InGame_KeyNoteBase, FIELDS(Scale, Alpha, Position), METHODS(FadeOutTween))

// ---- The ring

static int RingWidth(const NoteRules& rules, float secondsToNote) {
    constexpr float FULL_WIDTH = 320, CLOSED_EARLY = 0.04f;
    // With a ring time of 0.7 and an end width of 135, 0.39 seconds before the note gives closed =
    // 0.5 and a width of 227. Earlier than 0.74 seconds before it, closed is negative and the ring
    // is wider than 320.
    float closed = 1 - (secondsToNote - CLOSED_EARLY) / rules.ringSeconds;
    return std::max(int(FULL_WIDTH - (FULL_WIDTH - float(rules.ringEndWidth)) * closed), rules.ringEndWidth);
}

void InGame_KeyNoteRing::ShowRing(float time) {
    Sprite->SetSpriteName(BubbleDefine::RingSpriteNames[int(KeyNote->Kind())]);
    EnableGameObject();
    // Ends the countdown for the previous note, so that a single routine sizes the ring.
    m_closing.Stop();
    m_closing = CheckRingTime(time);
}

Routine InGame_KeyNoteRing::CheckRingTime(float time) {
    for (;; co_await NextFrame()) {
        float left = time - KeyNote->Field().Now();
        int width = RingWidth(KeyNote->Field().Rules(), left);
        Sprite->SetSize(width, width);
        // Tested after the size is set, so the ring reaches its end width even when a frame jumps
        // past the note's time.
        if (left <= 0) break;
    }
    // The head of a long note sets off now.
    if (KeyNote->Kind() == eKeyNoteKind::Long) DisableGameObject();
}

// ---- The arrow

void InGame_KeyNoteArrow::Init(float angle, glm::vec3 pos) {
    bool isLong = KeyNote->Kind() == eKeyNoteKind::Long;
    Sprite->Object().SetLocalPosition(isLong ? BubbleDefine::LongNoteArrowPos : BubbleDefine::OriginalArrowPos);
    Object().SetLocalPosition(pos);
    Object().SetLocalEuler({0, 0, angle});
    mIsInited = true;
}

void InGame_KeyNoteArrow::EnableGameObject() {
    // The note and the path both call this without knowing whether there is a next note to point
    // to. Only Init makes it take effect.
    if (mIsInited) InGame_KeyNoteBase::EnableGameObject();
}

void InGame_KeyNoteArrow::DisableGameObject() {
    mIsInited = false;
    InGame_KeyNoteBase::DisableGameObject();
}

// ---- The chain's counter

void InGame_KeyNoteChain::SetChain(int hitBeat) {
    ShowCount(hitBeat);
    // Undoes the grey of a chain that was missed earlier.
    Sprite->SetColor(BubbleDefine::OriginalColor);
    Scale->SetCurve(BubbleDefine::ChainScaleCurve());
}

void InGame_KeyNoteChain::DecreaseChain(int remainBeat) {
    ShowCount(remainBeat);
    Replay(*Scale);
}

// A chain that is longer than there are pictures shows the highest until it has come down to it.
void InGame_KeyNoteChain::ShowCount(int count) {
    int highest = int(std::size(BubbleDefine::ChainSpriteNames)) - 1;
    Sprite->SetSpriteName(BubbleDefine::ChainSpriteNames[std::clamp(count, 0, highest)]);
}

void InGame_KeyNoteChain::DisableChain() {
    Sprite->SetColor(BubbleDefine::HalfColor);
}

// ---- The tail

void InGame_KeyNoteTail::Init(glm::vec3 pos) {
    // Puts back the picture that DisableTail may have replaced for an earlier note.
    Sprite->SetSpriteName(BubbleDefine::LongTailSpriteName);
    Sprite->SetColor(BubbleDefine::OriginalColor);
    SetPos(pos);
}

void InGame_KeyNoteTail::DisableTail() {
    Sprite->SetSpriteName(BubbleDefine::MissTailSpriteName);
}

// ---- The grade's word

constexpr float JUDGE_FADE_DELAY = 0.2f;

void InGame_KeyNoteJudge::OnCreate() {
    Scale->SetCurve(BubbleDefine::JudgeScaleCurve());
}

void InGame_KeyNoteJudge::PlaceOn(SceneObject& parent, glm::vec3 position, float fadeDelay) {
    if (Object().Parent() != &parent) Object().SetParent(parent, false);
    Position->SetFrom(position + BubbleDefine::JudgeDefaultFrom);
    Position->SetTo(position + BubbleDefine::JudgeDefaultTo);
    Position->SetDelay(fadeDelay);
    Alpha->SetDelay(fadeDelay);
}

void InGame_KeyNoteJudge::ShowJudge(eInGameJudgeType type) {
    Sprite->SetSpriteName(BubbleDefine::JudgeSpriteNames[int(type)]);
    // Only the scale starts here. The fade and the drift wait at their beginning until
    // FadeOutTween plays them.
    Rewind(*Alpha);
    Rewind(*Position);
    Replay(*Scale);
}

void InGame_KeyNoteJudge::WaitMissJudge(float time, glm::vec3 position) {
    // The time can be negative, as when a note of 0.1 seconds has 0.2 taken off, and then the fade
    // has no delay.
    PlaceOn(KeyNote->Object(), position, std::max(time, 0.f));
    ShowJudge(eInGameJudgeType::Miss);
}

void InGame_KeyNoteJudge::FadeOutTween() {
    Alpha->PlayForward();
    Position->PlayForward();
}

void InGame_KeyNoteJudge::DisableGameObject() {
    // Undoes WaitMissJudge, after which the word would otherwise stay with the note and keep its
    // long delay.
    PlaceOn(KeyNote->Head->Object(), glm::vec3(0), JUDGE_FADE_DELAY);
    // The tweens stop before the sprite is hidden, so that a running fade cannot bring the word
    // back.
    Scale->SetEnabled(false);
    Alpha->SetEnabled(false);
    Rewind(*Position);
    InGame_KeyNoteBase::DisableGameObject();
}
