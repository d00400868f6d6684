/*
 * Feeds touches and the field's clock to a NoteJudge, and turns what it reports into sprites,
 * words and calls to the field. Init makes a new judge for each note, and OnFrame moves the head
 * before it lets the judge advance. The last note of a mission makes two separate reports:
 * MissionPlayed when its play is over, and MissionSettled when its whole time has run out. Each
 * has a mark that is cleared as it is reported, so neither goes out twice for one note.
 */
#include "play/bubble/notes/key_note_head.h"

#include "platform/scene/time.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "play/bubble/notes/bubble_define.h"
#include "play/bubble/notes/key_note.h"
#include "play/bubble/notes/key_note_path.h"
#include "play/bubble/notes/note_field.h"

REFLECT(InGame_KeyNoteHead, InGame_KeyNoteBase, FIELDS(mBox), METHODS(OnPress))

float InGame_KeyNoteHead::GetEndTime(const KeyNoteBaseInfo& info) {
    // A single note at 10 ends at 10.3. A long one of 2 seconds ends at 12, with nothing added for
    // lateness.
    bool isSingle = info.GetKeyNoteKind() == eKeyNoteKind::Single;
    return info.GetTime() + (isSingle ? NoteRules::MISSED_LATE : info.GetDuration());
}

void InGame_KeyNoteHead::Init() {
    const KeyNoteRecord& note = KeyNote->CurrentBaseInfo;
    // The listener base is private, so the conversion has to happen inside this class and not
    // within emplace.
    NoteJudge::Listener& listener = *this;
    m_judge.emplace(note, KeyNote->Field().Rules(), listener);
    m_closesMission = KeyNote->IsLastInMission();
    Object().SetLocalPosition(glm::vec3(0));
    Sprite->SetSpriteName(note->isLucky ? BubbleDefine::LuckySpriteName
                                        : BubbleDefine::HeadSpriteNames[int(KeyNote->Kind())]);
    Sprite->SetColor(BubbleDefine::HalfColor);
    OnFrame();
}

void InGame_KeyNoteHead::GiveWay() {
    // Both reports must come before Forget, which clears the marks that they depend on.
    EndMissionsPlay();
    CloseMission();
    Forget();
}

void InGame_KeyNoteHead::Forget() {
    EndDrag();
    // From here on the old judge calls nothing back, even if frames still reach it.
    if (m_judge) m_judge->Abandon();
    m_finger.reset();
    m_travelled.reset();
    m_playEnds.reset();
    m_closesMission = false;
}

void InGame_KeyNoteHead::DisableGameObject() {
    // Hiding only changes the sprite's alpha, so the touch box is switched off separately.
    mBox->SetEnabled(false);
    InGame_KeyNoteBase::DisableGameObject();
}

void InGame_KeyNoteHead::OnPress(bool isPressed) {
    if (!m_judge) return;
    const std::shared_ptr<UiTouch>& finger = UiInput::CurrentTouch();
    bool isHeld = m_finger && m_finger->isDown;
    float now = KeyNote->Field().Now();
    if (isPressed) {
        // A second finger does not take over while the first is down, yet its press still counts,
        // so a chain can be tapped with two fingers.
        if (!isHeld) m_finger = finger;
        m_judge->Press(now, Time::UnscaledDelta());
    } else if (finger == m_finger || !isHeld) {
        m_judge->Release(now);
    }
}

void InGame_KeyNoteHead::OnFrame() {
    if (!m_judge) return;
    float now = KeyNote->Field().Now();
    const KeyNoteRecord& note = KeyNote->CurrentBaseInfo;
    // The head moves first because the judge may ask where it is, both for the finger's reach and
    // for its arrival.
    if (KeyNote->Path && now >= note->GetTime() && !m_judge->IsFinished()) Travel(now);
    m_judge->Advance(now);
    if (m_playEnds && now >= *m_playEnds) EndMissionsPlay();
    // This depends on time alone, whatever the judge found: a note at 10 that lasts 2 seconds
    // settles at 12.3.
    if (now >= note->GetTime() + NoteRules::MISSED_LATE + note->GetDuration()) CloseMission();
}

void InGame_KeyNoteHead::Travel(float now) {
    KeyNoteBaseInfo& note = *KeyNote->CurrentBaseInfo;
    PathObject& path = *note.GetPathObject();
    float travelled = now - note.GetTime();
    if (!m_travelled) path.Restart();
    // The path wants the step and not the total: going from 0.5 to 0.52 passes 0.02. The first
    // step covers all the time since the note's start.
    path.Update(travelled - std::exchange(m_travelled, travelled).value_or(0));
    Object().SetLocalPosition(path.GetMoveValue());
    KeyNote->Path->EatUpTo(note.GetDuration() > 0 ? travelled / note.GetDuration() : 1);
    if (m_isDragging) KeyNote->Field().MoveDragEffect(KeyNote->GetPosition() + GetPosition());
}

void InGame_KeyNoteHead::CloseMission() {
    if (std::exchange(m_closesMission, false)) KeyNote->Field().MissionSettled();
}

void InGame_KeyNoteHead::EndDrag() {
    if (std::exchange(m_isDragging, false)) KeyNote->Field().EndDrag();
}

// ---- What the judge asks and finds

bool InGame_KeyNoteHead::IsFingerOnHead() const {
    constexpr float REACH = 300;
    return m_finger && glm::length(UiTools::FromScreen(m_finger->position, Object())) <= REACH;
}

bool InGame_KeyNoteHead::HasHeadArrived() const {
    if (KeyNote->CurrentBaseInfo->GetDuration() <= 0) return true;
    // A path that was run through before stays complete until Travel restarts it, so completion
    // counts only once the head has set off.
    return m_travelled && KeyNote->CurrentBaseInfo->GetPathObject()->IsComplete();
}

void InGame_KeyNoteHead::OnWindowOpens() {
    Sprite->SetColor(BubbleDefine::OriginalColor);
    mBox->SetEnabled(true);
}

void InGame_KeyNoteHead::OnPressed(eInGameJudgeType grade) {
    NoteField& field = KeyNote->Field();
    field.Pressed(*KeyNote, grade);
    if (KeyNote->Kind() == eKeyNoteKind::Chain && field.Rules().isPatient) KeyNote->Ring->DisableGameObject();
    // The judge has stored the tap and its grade before this call, so the answer is already valid.
    // A long note lost this way starts no drag.
    if (m_judge->IsLostByItsPress()) return field.ShowTap(KeyNote->GetPosition(), false);
    if (KeyNote->Kind() != eKeyNoteKind::Long) return;
    m_isDragging = true;
    field.StartDrag(KeyNote->GetPosition() + GetPosition());
}

void InGame_KeyNoteHead::OnJudged(const Judgement& judgement) {
    NoteField& field = KeyNote->Field();
    // The tap is already counted, so the first tap on a chain of 4 shows 3.
    if (KeyNote->Kind() == eKeyNoteKind::Chain) KeyNote->Chain->DecreaseChain(m_judge->TapsLeft());
    if (KeyNote->Kind() != eKeyNoteKind::Long)
        field.ShowTap(KeyNote->GetPosition(), judgement.grade != eInGameJudgeType::Miss);
    else if (judgement.isLast)
        Object().SetLocalPosition(KeyNote->CurrentBaseInfo->GetPathObject()->GetEndPos());
    KeyNote->Judge->ShowJudge(judgement.grade);
    field.Judged(*KeyNote, judgement);
}

void InGame_KeyNoteHead::OnMissed(float secondsLeft) {
    EndDrag();
    mBox->SetEnabled(false);
    Sprite->SetSpriteName(BubbleDefine::MissHeadSpriteName);
    switch (KeyNote->Kind()) {
        case eKeyNoteKind::Single:
            KeyNote->Judge->ShowJudge(eInGameJudgeType::Miss);
            break;
        case eKeyNoteKind::Long:
            // The word is fixed to the note at the head's present place, so it stays behind while
            // the head travels on.
            KeyNote->Judge->WaitMissJudge(secondsLeft, GetPosition());
            KeyNote->Path->DisablePath();
            KeyNote->Tail->DisableTail();
            break;
        case eKeyNoteKind::Chain:
            KeyNote->Judge->WaitMissJudge(secondsLeft, GetPosition());
            KeyNote->Chain->DisableChain();
            KeyNote->Ring->DisableGameObject();
            break;
    }
    KeyNote->Field().Missed(*KeyNote);
}

void InGame_KeyNoteHead::OnFinished() {
    EndDrag();
    KeyNote->FadeOut();
    if (!KeyNote->IsLastInMission()) return;
    // A quick hand ends a chain early, but not its mission.
    bool isChain = KeyNote->Kind() == eKeyNoteKind::Chain;
    // The judge is determined by now, so a patient chain ends with its duration, without the late
    // allowance. Other notes get 0 and need not wait for a chain's end.
    m_playEnds = isChain ? m_judge->ChainEnds() : 0;
    if (KeyNote->Field().Now() >= *m_playEnds) EndMissionsPlay();
}

void InGame_KeyNoteHead::EndMissionsPlay() {
    if (!m_playEnds) return;
    // Cleared before the call, so that nothing which leads back here can report the mission again.
    m_playEnds.reset();
    KeyNote->Field().MissionPlayed(*KeyNote);
}
