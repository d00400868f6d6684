/*
 * Turns the notes of the chart into enemies and the two buttons into strikes, scores and changes
 * of look. SetEnumy, called by the song's loop, hands enemies out from a ring; a press is tried on
 * the enemy in front, and the judgement goes through SetScore to CountStrike, which updates the
 * score, the combo and their display. Misses take another way, through damage to the runner and
 * the loss of a fever. FeverTime and OnBreakTime switch the scene between its states, each leaving
 * a routine to do the slow part.
 */
#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "games/ruradivove/story/background_ui_controller.h"
#include "games/ruradivove/story/break_time_controller.h"
#include "games/ruradivove/story/bullet_controller.h"
#include "games/ruradivove/story/launcher_controller.h"
#include "games/ruradivove/story/story_ingame_scene_controller.h"
#include "games/ruradivove/story/story_user_controller.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/bubble/chart/key_note_base_info.h"

// ---- Notes become enemies

float StoryIngameSceneController::AppearanceOf(size_t note) const {
    // An enemy sets out ApperTime before its note: a note at 10 seconds with a way of 2 appears at
    // 8.
    return m_keynoteInfoList[note]->GetTime() - ApperTime;
}

void StoryIngameSceneController::SetEnumy() {
    float now = CurrentMusicTime();
    // A loop, because several enemies may fall due within one frame. It ends at the first note
    // that isn't due, so the notes must be in order of time.
    while (m_keynoteInfoListIndex < m_keynoteInfoList.size()) {
        size_t index = m_keynoteInfoListIndex;
        KeyNoteBaseInfo& note = *m_keynoteInfoList[index];
        // Stands before the return so that the launcher is called a second ahead of the note. The
        // call is repeated in each frame until the note is due.
        if (note.GetOrder() != 0 && now >= AppearanceOf(index) - 1) Launcher->OnLauncher();
        if (now < AppearanceOf(index)) return;
        OnBreakTime(false);
        if (note.GetKeyNoteKind() == eKeyNoteKind::Chain) {
            // One chain note becomes GetHitBeat enemies, a beat apart. With a beat of 0.25 and
            // three hits, a chain appearing at 8 sends them at 8, 8.25 and 8.5. The note index
            // stays put until the last is out, and only that one may show the time.
            float later = m_beatTime * float(m_chainKeynoteIndex);
            if (now < AppearanceOf(index) + later) return;
            bool isLast = m_chainKeynoteIndex + 1 >= note.GetHitBeat();
            HandOut(index, note.GetTime() + later, isLast && note.GetShowTime());
            ++m_chainKeynoteIndex;
            if (!isLast) continue;
            m_chainKeynoteIndex = 0;
        } else {
            HandOut(index, note.GetTime(), note.GetShowTime());
        }
        ++m_keynoteInfoListIndex;
    }
}

void StoryIngameSceneController::HandOut(size_t note, float time, bool showTime) {
    // Null after the last note. Every link of a chain is given the note after the chain, not the
    // next link.
    EnumyController::Note next = note + 1 < m_keynoteInfoList.size() ? m_keynoteInfoList[note + 1] : nullptr;
    m_enumyList[m_enumyPoolIndex]->SetState(m_keynoteInfoList[note], next, time, showTime);
    // Enemies are used again in turn, so each must have left play before the ring comes round to
    // it. IncreaseEnumyIndex takes the same steps, which keeps the order of meeting equal to the
    // order of appearance.
    m_enumyPoolIndex = (m_enumyPoolIndex + 1) % m_enumyList.size();
}

void StoryIngameSceneController::IncreaseEnumyIndex() {
    m_currentEnumyIndex = (m_currentEnumyIndex + 1) % m_enumyList.size();
}

void StoryIngameSceneController::SetEnumySpeed(float speed) {
    for (const Ref<EnumyController>& enemy : m_enumyList) enemy->SetSpeed(speed);
}

// ---- The two buttons

void StoryIngameSceneController::OnRightButton(bool onPress) {
    if (!IsPlaying) return;
    // Noted before Press, which reads both buttons to tell a dash from a single strike.
    m_onPressAttack = onPress;
    onPress ? Press(ActionType::Attack) : Release();
}

void StoryIngameSceneController::OnLeftButton(bool onPress) {
    if (!IsPlaying) return;
    m_onPressDefence = onPress;
    onPress ? Press(ActionType::Defence) : Release();
}

void StoryIngameSceneController::Press(ActionType alone) {
    // The second button turns the strike into a dash whichever came first. The first press has by
    // then already been tried as a strike of its own.
    m_action = m_onPressAttack && m_onPressDefence ? ActionType::Dash : alone;
    if (IsDashing()) MainCharacter->PlayDash();
    DamageMonster(m_action);
}

void StoryIngameSceneController::Release() {
    // Letting go of either button ends a dash, and the one still held doesn't become a strike
    // again. After a single press m_action keeps its value until the next press.
    if (!IsDashing()) return;
    m_action = ActionType::None;
    MainCharacter->PlayIdle();
}

void StoryIngameSceneController::DamageMonster(ActionType action) {
    constexpr glm::vec3 CHEST{0, 0.4f, 0};
    EnumyController& enemy = CurrentEnumy();
    // Only the enemy in front can be hit, and only within m_checkDistance of a point 0.4 above the
    // runner's position. Anything else is a swing at the air and costs no score.
    if (!enemy.IsAlive() || !enemy.IsEnteredArea(MainCharacter->MainTrans->Position() + CHEST, m_checkDistance))
        return SwingAtNothing(action);
    SetScore(enemy.SetAction(action, CurrentMusicTime()), enemy);
    m_swingAttack = 0;
}

void StoryIngameSceneController::SwingAtNothing(ActionType action) {
    constexpr SoundEffect SWINGS[] = {SoundEffect::SingleHit1, SoundEffect::SingleHit2, SoundEffect::SingleHit3};
    // Shields alternate between poses 0 and 1, while attacks go through 0, 1 and 2, each with its
    // sound. Each kind starts the other's series over. A dash that meets nothing counts as an
    // attack here.
    if (action == ActionType::Defence) {
        m_swingAttack = 0;
        MainCharacter->PlayShield(m_swingDefence);
        m_swingDefence = 1 - m_swingDefence;
        return;
    }
    m_swingDefence = 0;
    MainCharacter->PlayAttack(m_swingAttack);
    RuraDivoveSoundManager::Play(SWINGS[m_swingAttack]);
    m_swingAttack = (m_swingAttack + 1) % 3;
}

void StoryIngameSceneController::PlayAttack() {
    // AttackIndex and DefenceIndex are kept apart from the counters for swings at nothing, so an
    // empty swing doesn't disturb this series.
    MainCharacter->PlayAttack(AttackIndex);
    AttackIndex = (AttackIndex + 1) % 3;
}

void StoryIngameSceneController::PlayShield() {
    MainCharacter->PlayShield(DefenceIndex);
    DefenceIndex = 1 - DefenceIndex;
}

void StoryIngameSceneController::FireAtLauncher(glm::vec3 pos, float height, float force) {
    MainCharacter->OnFire(pos, height, force);
}

// ---- Scores

void StoryIngameSceneController::SetScore(JudgeType judge, const EnumyController& enemy) {
    // None changes nothing. A miss doesn't reach CountStrike: it costs health and perhaps the
    // fever. A bad strike is counted, but without the effect on the enemy.
    if (judge == JudgeType::None) return;
    if (judge == JudgeType::Miss) {
        MainCharacterDamaged(enemy.GetAttackPoint());
        return DamagedCharacter(enemy.GetEnumyType());
    }
    if (judge != JudgeType::Bad) MainCharacter->PlayAttackEffect(enemy.GetPosition());
    CountStrike(judge, enemy.GetScore(), enemy.GetEnumyType() == EnumyType::Barrier);
}

void StoryIngameSceneController::SetScore(JudgeType judge, int score) {
    CountStrike(judge, score, true);
}

void StoryIngameSceneController::CountStrike(JudgeType judge, int worth, bool isBarrier) {
    m_score.Strike(judge, worth, isBarrier);
    // Strike has already settled the combo, so zero here means that this judgement broke it.
    if (m_score.combo == 0)
        InitCombo();
    else
        ShowCombo();
    ScoreText->SetText(Culture::Grouped(m_score.score));
    // The pictures begin with Miss, so the judgement is shifted down by one. A judgement without a
    // picture, such as None, must not get this far.
    JudgeImage->SetSpriteName(JudgeSprites[size_t(judge) - 1]);
    JudgeImage->MakePixelPerfect();
    // The old animation is stopped first, or two of them would move the same picture.
    m_judgeMove.Stop();
    m_judgeMove = HudMoves::ShowJudgement(*this, JudgeImage, m_defaultHeight);
}

void StoryIngameSceneController::ShowCombo() {
    ComboText->SetText(std::to_string(m_score.combo));
    // The picture may have been hidden by InitCombo or during a break.
    ComboImage->SetAlpha(1);
    m_comboMove.Stop();
    m_comboMove = HudMoves::PopCombo(*this, {&ComboText->Object(), &ComboImage->Object()});
}

void StoryIngameSceneController::InitCombo() {
    m_comboMove.Stop();
    m_score.combo = 0;
    ComboText->SetText("");
    ComboImage->SetAlpha(0);
}

void StoryIngameSceneController::MainCharacterDamaged(int attackPoint) {
    MainCharacter->Damaged(attackPoint);
}

void StoryIngameSceneController::DamagedCharacter(EnumyType type) {
    // A wall that gets through leaves the fever alone; any other enemy ends it.
    if (type == EnumyType::Barrier || !m_score.isFever) return;
    Launcher->AddDamage(JudgeType::Miss);
    m_score.LoseFever();
}

// ---- The fever's look

void StoryIngameSceneController::FeverTime(bool onFever) {
    constexpr Color GOLD{1, 0.92156863f, 0.015686275f, 1};
    OnFeverTime = onFever;
    ScoreText->SetColor(onFever ? GOLD : Color{});
    m_bonusMove.Stop();
    // One number drives both place and opacity: at 0.5 the bonus is half way in and half visible.
    m_bonusMove = HudMoves::Slide(*this, onFever ? 0.f : 1.f, onFever ? 1.f : 0.f, 0.3f, [this](float part) {
        FeverBonus->SetLocalPosition(glm::mix(m_feverBonusHidden, m_feverBonusShown, part));
        FeverBonus->Get<Widget>()->SetAlpha(part);
    });
    FeverImage->SetAlpha(onFever);
    // Nothing is started for the end of a fever. AnimateFever is waiting for OnFeverTime to fall
    // and undoes the looks itself.
    if (!onFever) return;
    m_feverMove.Stop();
    m_feverMove = AnimateFever();
}

Routine StoryIngameSceneController::AnimateFever() {
    constexpr float FADE = 0.5f, BRIGHTNESS = 2;  // it is there half way
    auto changeLooks = [this](bool isFever) {
        for (const Ref<EnumyController>& enemy : m_enumyList) enemy->OnFever(isFever);
        Bullet->OnFever(isFever);
    };
    auto fade = [this](float alpha) { m_background->SetFeverLayer(alpha); };
    Launcher->FeverTexture(true);
    // The launcher turns at once, but enemies and bullets change only after the whole slide, when
    // the landscape's fever layer has long passed 1.
    co_await HudMoves::Slide(*this, 0, BRIGHTNESS, FADE, fade);
    changeLooks(true);
    // If the fever ended during the slide, this passes at once and the way back still runs in
    // full.
    co_await Until([this] { return !OnFeverTime; });
    Launcher->FeverTexture(false);
    // Runs from 1 to -1 and so reaches 0 half way, the mirror of the way in.
    co_await HudMoves::Slide(*this, 1, 1 - BRIGHTNESS, FADE, fade);
    changeLooks(false);
}

// ---- Breaks

void StoryIngameSceneController::OnBreakTime(bool isOn) {
    bool hasNext = m_keynoteInfoListIndex < m_keynoteInfoList.size();
    // SetEnumy calls this for each enemy it is about to hand out, so a call without a change must
    // do nothing. A break needs a note to come, because its length is taken from that note.
    if (m_onBreakTime == isOn || !IsPlaying || (isOn && !hasNext)) return;
    m_onBreakTime = isOn;
    m_comboWait.Stop();
    if (isOn) {
        m_comboWait = WaitForComboDecrease();
        // The break lasts until the next enemy sets out: at 20 seconds, with a note at 30 and a
        // way of 2, that is 8 seconds.
        BreakTime->PlayOnBreakTime(AppearanceOf(m_keynoteInfoListIndex) - CurrentMusicTime());
        Launcher->OffLauncher();
        return;
    }
    // Shows the combo again from the score, which the break hasn't touched.
    ComboImage->SetAlpha(m_score.combo > 0);
    ComboText->SetText(m_score.combo > 0 ? std::to_string(m_score.combo) : "");
    BreakTime->PlayOffBreakTime();
    Launcher->OnLauncher();
}

// Takes only the display away after a second; the combo itself stays in m_score. OnBreakTime stops
// this wait if the break ends sooner.
Routine StoryIngameSceneController::WaitForComboDecrease() {
    co_await Seconds(1);
    ComboImage->SetAlpha(0);
    ComboText->SetText("");
}
