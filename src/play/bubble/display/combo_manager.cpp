/*
 * Hands each judgement to the score and pops the new combo up where the note is. Count does this
 * in one go: it clears the old display, stops there if the combo is broken, and otherwise sets the
 * digits and starts the pop. TranslateAlpha then plays the other two tweens.
 */
#include "play/bubble/display/combo_manager.h"

#include "play/bubble/notes/rewind.h"

REFLECT(ComboManager, Component, FIELDS(Scale, Position, Alpha, Digits), METHODS(TranslateAlpha))

constinit Ref<ComboManager> ComboManager::m_Inst;

void ComboManager::OnCreate() {
    m_Inst = this;
    // The pop overshoots to twice the size before it settles at 1.
    Scale->SetCurve({{{0, 0, 0, 0}, {0.7f, 2, 1, 1}, {1, 1, 1, 0}}});
    Hide();
}

void ComboManager::Init(int depth) {
    for (Ref<Sprite> digit : Digits) digit->SetDepth(depth);
}

void ComboManager::Count(eInGameJudgeType type, int currentBeat, int nextBeat, bool isDrag, Ref<SceneObject> head) {
    m_score.Count(type, currentBeat, nextBeat, isDrag);
    Hide();
    if (GetCombo() == 0) return;
    ShowDigits(type);
    Object().SetPosition(head->Position());
    // The same beat being due again means that this note has more judgements to come, so the
    // number stays with it.
    if (nextBeat == currentBeat) m_followed = head;
    Rewind(*Alpha);
    Rewind(*Position);
    Replay(*Scale);
}

void ComboManager::OnLateFrame() {
    if (m_followed) Object().SetPosition(m_followed->Position());
}

void ComboManager::ShowDigits(eInGameJudgeType type) {
    std::string number = std::to_string(GetCombo());
    if (number.size() > Digits.size()) return;
    // Miss and Bad break the combo, so they don't get this far.
    const char* grade = type == eInGameJudgeType::Cool ? "COOL" : type == eInGameJudgeType::Wow ? "WOW" : "CRAZY";
    float middle = float(number.size() - 1) / 2;
    for (size_t place = 0; place < Digits.size(); ++place) {
        Sprite& digit = *Digits[place];
        digit.SetAlpha(place < number.size() ? 1 : 0);
        if (place >= number.size()) continue;
        digit.SetSpriteName(fmt::format("Key_Combo_{}0{}", grade, number[number.size() - 1 - place]));
        // With sprites 40 wide, 123 puts the 3 at 40, the 2 at 0 and the 1 at -40.
        digit.Object().SetLocalPosition({(middle - float(place)) * float(digit.Width()), 0, 0});
    }
}

void ComboManager::TranslateAlpha() {
    Position->PlayForward();
    Alpha->PlayForward();
}

void ComboManager::Hide() {
    m_followed = nullptr;
    Scale->SetEnabled(false);
    Position->SetEnabled(false);
    Alpha->SetEnabled(false);
    Alpha->SetValue(0);
}
