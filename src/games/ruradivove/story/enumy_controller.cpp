/*
 * Runs one enemy of the pool through the life of a note. SetState chooses its kind from the note
 * and starts Approach, which moves it along x by the song's clock until m_attackTime. A fitting
 * SetAction judges the strike once and leads to Hit, which takes a health point and, at zero,
 * starts the end that suits the kind. An enemy that still has health when its way is over goes
 * through Arrive and hurts the runner instead. Approach, DashThrough and the ending routines run
 * under m_mainCoroutine, so stop the old one before another takes over the position.
 */
#include "games/ruradivove/story/enumy_controller.h"

#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "games/ruradivove/story/barrier_controller.h"
#include "games/ruradivove/story/bullet_controller.h"
#include "games/ruradivove/story/launcher_controller.h"
#include "games/ruradivove/story/story_ingame_scene_controller.h"
#include "games/ruradivove/story/story_rules.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"
#include "play/bubble/chart/key_note_base_info.h"

REFLECT(EnumyDataSet, Component,
        FIELDS(RockNormalTextures, RockFeverTextures, RockMaterialNames, RockParticleNormalTexture,
               RockParticleFeverTexture))
REFLECT(EnumyController, Component,
        FIELDS(BarrierCon, Monster, FeverMonster, Barrier, MonsterBody, FeverMonsterBody, MainTrans))

static constexpr float HIDDEN_HEIGHT = -1000;

// ---- Its looks

void EnumyController::Look::Find(const SceneObject& monster, Ref<SceneObject> monsterBody) {
    body = monsterBody;
    // The inner body is a child with the same name as the body itself. A model without such a
    // child is measured by its outer body.
    innerBody = body->FindChild(body->Name());
    if (!innerBody) innerBody = body;
    animator = monster.GetInChildren<Animator>(true);
    renderers = monster.GetAllInChildren<Renderer>(true);
    materials = HudMoves::MaterialsOf(monster);
}

void EnumyController::Look::Show(bool isShown) const {
    for (const Ref<Renderer>& renderer : renderers) renderer->SetEnabled(isShown);
}

void EnumyController::Look::Wear(const std::shared_ptr<Texture>& picture) const {
    // No picture leaves the present one on. Only the first material is changed, so the order of
    // the materials matters.
    if (picture && !materials.empty()) materials.front()->SetMainTexture(picture);
}

// Fills both looks, which Play, ShowMonster and SetSpeed use without a check, so this has to run
// before them.
void EnumyController::OnStart() {
    IngameCon = Object().GetInParents<StoryIngameSceneController>(true);
    m_normal.Find(*Monster, MonsterBody);
    m_fever.Find(*FeverMonster, FeverMonsterBody);
    CachingBarrierRenderer();
}

void EnumyController::CachingBarrierRenderer() {
    // ShowBarrier goes through this list alone. A renderer that joins the barrier later is neither
    // shown nor hidden until the list is built again.
    m_barrierRenderers = Barrier->GetAllInChildren<Renderer>(true);
}

void EnumyController::Play(const char* state) const {
    // The unseen look plays along, so a fever that begins halfway through a motion shows the other
    // body in the same pose. The animators are switched on first, for StopLooks may have left them
    // off.
    for (const Look* look : {&m_normal, &m_fever}) {
        look->animator->SetEnabled(true);
        look->animator->Play(state);
    }
}

void EnumyController::StopLooks() const {
    for (const Look* look : {&m_normal, &m_fever}) look->animator->SetEnabled(false);
}

void EnumyController::ShowMonster(bool isShown) const {
    m_normal.Show(isShown && !m_isFever);
    m_fever.Show(isShown && m_isFever);
}

void EnumyController::ShowBarrier(bool isShown) const {
    for (const Ref<Renderer>& renderer : m_barrierRenderers) renderer->SetEnabled(isShown);
}

void EnumyController::OnFever(bool isFever) {
    // The flag is kept even when the enemy is out of play, as SetState and BecomeBarrier read it
    // for the next note.
    m_isFever = isFever;
    if (!m_isInPlay) return;
    if (m_enumyType == EnumyType::Barrier) BarrierCon->OnFever(isFever);
    if (m_enumyType == EnumyType::Monster) ShowMonster(true);
}

void EnumyController::SetSpeed(float speed) {
    for (const Look* look : {&m_normal, &m_fever}) look->animator->SetSpeed(speed);
}

// ---- A note

void EnumyController::Initialize(glm::vec3 pos) {
    m_mainCoroutine.Stop();
    // Out of play before OnFever below, so that call only resets the flag and shows nothing.
    m_isInPlay = m_cutting = false;
    m_currentHealthPoint = 0;
    StopLooks();
    MainTrans->SetLocalPosition(pos);
    OnFever(false);
}

void EnumyController::SetState(const Note& info, const Note& nextInfo, float targetTime, bool showTime) {
    m_isInPlay = true;
    m_cutting = false;
    m_judgeType = JudgeType::None;
    m_targetTime = targetTime;
    // The enemy reaches its target CrazyZoneMovingTime after the note's own time, so a strike
    // right on the note finds it still on its way. Judging uses m_targetTime, moving uses
    // m_attackTime.
    m_attackTime = targetTime + IngameCon->CrazyZoneMovingTime;
    m_haveShowTime = showTime;
    m_attackPoint = KeynoteData::AttackRate() * 10;
    // One strike is enough, unless BecomeBarrier puts the number of beats here.
    m_currentHealthPoint = 1;
    m_looksPhaseType = m_currentLooksPhaseType = 1;
    // FlyAway leaves the enemy turned, and Hide leaves it far below. This line undoes the turn,
    // and MoveTo brings back the height at the start of the way.
    MainTrans->SetLocalRotation({1, 0, 0, 0});
    MoveTo(m_attackTime - IngameCon->ApperTime);

    bool isLong = info->GetKeyNoteKind() == eKeyNoteKind::Long;
    // A long note is a barrier wherever it lies. Of the others, x = 0 and above gives a monster,
    // below zero a bullet.
    m_enumyType = isLong ? EnumyType::Barrier : info->GetPos().x >= 0 ? EnumyType::Monster : EnumyType::Bullet;
    // Both calls also hide what the last note left visible on this pooled enemy.
    ShowMonster(m_enumyType == EnumyType::Monster);
    ShowBarrier(isLong);
    if (isLong) BecomeBarrier(info, nextInfo);
    if (m_enumyType == EnumyType::Bullet) m_bulletIndex = IngameCon->Bullet->OnFire();
    if (m_enumyType == EnumyType::Monster) {
        Play("Stand");
        m_normal.Wear(IngameCon->EnumyIdle);
        m_fever.Wear(IngameCon->FeverEnumyIdle);
    }
    m_mainCoroutine.Stop();
    m_mainCoroutine = Approach();
}

void EnumyController::BecomeBarrier(const Note& info, const Note& nextInfo) {
    int beats = std::max(info->GetTakeBeat(), 1);
    float seconds = info->GetPathObject()->GetEntireTime();
    // Pieces and beats are both at least 1, so the divisions below are never by zero. A hold of 2
    // seconds with 4 beats and 5 pieces scores every 0.5 seconds and breaks a rock every 0.4.
    m_looksPhaseType =
        std::max(StoryRules::Barrier::Of(*info, nextInfo.get(), IngameCon->SecondPerMovingDistance).pieces, 1);
    m_currentLooksPhaseType = m_looksPhaseType;
    m_currentHealthPoint = beats;
    m_judgeCycle = seconds / float(beats);
    m_crashCycle = seconds / float(m_looksPhaseType);
    BarrierCon->OnFever(m_isFever);
    BarrierCon->InitializePosition(m_looksPhaseType);
}

// ---- Its way. It goes by the song's clock, so a pause stops it.

void EnumyController::MoveTo(float time) const {
    // Runs from 0 at the start to 1 at the target. With ApperTime 2 and m_attackTime 10, time 9
    // gives 0.5, so half of MovingDistance is left. Past m_attackTime it exceeds 1, which carries
    // a barrier on through the runner during a dash.
    float gone = (IngameCon->ApperTime - (m_attackTime - time)) / IngameCon->ApperTime;
    MainTrans->SetLocalPosition({IngameCon->TargetPosition.x + IngameCon->MovingDistance * (1 - gone),
                                 IngameCon->TargetPosition.y, IngameCon->TargetPosition.z});
}

Routine EnumyController::Approach() {
    constexpr float THREATENING = 0.4f;
    bool hasThreatened = false;
    for (float now = 0; (now = IngameCon->CurrentMusicTime()) < m_attackTime; co_await NextFrame()) {
        // Until its time to appear the enemy waits where SetState put it. The continue still
        // awaits the next frame, since that is the loop's own step.
        if (now < m_attackTime - IngameCon->ApperTime) continue;
        MoveTo(now);
        if (hasThreatened || m_attackTime - now > THREATENING) continue;
        hasThreatened = true;
        ThreatenRunner();
    }
    // A dash may have begun before the barrier was due. Its beats are counted from here on, and
    // whatever health is left afterwards counts as a hit on the runner.
    if (m_cutting) co_await DashThrough();
    if (IsAlive()) Arrive();
}

void EnumyController::ThreatenRunner() {
    if (m_enumyType != EnumyType::Monster) return;
    Play("Attack");
    m_normal.Wear(IngameCon->EnumyAttack);
    m_fever.Wear(IngameCon->FeverEnumyAttack);
}

// The runner is in the wall. Each beat held counts as a strike; the rocks break at a pace of their own. Who lets go
// while the game is paused lets go when it goes on.
Routine EnumyController::DashThrough() {
    // Both start at 1 because SetAction has already made the first strike and broken the first
    // piece. With m_hitingTime 10, a cycle of 0.5 and 4 beats, the others fall at 10.5, 11 and
    // 11.5.
    int hits = 1, crashes = 1;
    for (; IngameCon->IsPaused || IngameCon->IsDashing(); co_await NextFrame()) {
        float now = IngameCon->CurrentMusicTime();
        MoveTo(now);
        // One piece and one beat at the most per frame. Those overdue are made up in the frames
        // that follow.
        if (now >= m_hitingTime + m_crashCycle * float(crashes)) {
            ++crashes;
            BreakPiece();
        }
        if (now < m_hitingTime + m_judgeCycle * float(hits)) continue;
        ++hits;
        IngameCon->SetScore(m_judgeType, Scoring::BEAT_HELD);
        Hit();
        if (!IsAlive()) co_return;
    }
    // Reached only when the runner lets go too early. Approach then goes on to Arrive, so a
    // broken-off dash hurts like an enemy that was never struck.
    m_cutting = false;
    if (RuraDivoveSoundManager::Inst()) RuraDivoveSoundManager::Inst()->StopSoundEffect();
}

void EnumyController::Arrive() {
    Hide();
    m_currentHealthPoint = 0;
    IngameCon->AttackIndex = IngameCon->DefenceIndex = 0;
    IngameCon->MainCharacterDamaged(m_attackPoint);
    IngameCon->DamagedCharacter(m_enumyType);
    LeavePlay();
}

// The enemy is moved out of sight, not switched off, so its renderers stay as they are until the
// next SetState.
void EnumyController::Hide() {
    m_isInPlay = false;
    StopLooks();
    glm::vec3 place = MainTrans->LocalPosition();
    MainTrans->SetLocalPosition({place.x, HIDDEN_HEIGHT, place.z});
}

void EnumyController::LeavePlay() {
    IngameCon->IncreaseEnumyIndex();
    if (m_haveShowTime) IngameCon->OnBreakTime(true);
}

// Freezes the enemy where it stands. The note isn't ended: health and m_isInPlay keep their
// values.
void EnumyController::StopAnimation() {
    m_mainCoroutine.Stop();
    StopLooks();
}

// ---- Strikes

bool EnumyController::IsEnteredArea(glm::vec3 area, float range) const {
    switch (m_enumyType) {
        case EnumyType::Monster:
            // Only the distance along x counts for a monster, and it is taken from the look that
            // is seen now. A bullet, which flies freely, is measured in all directions.
            return std::abs(area.x - (m_isFever ? m_fever : m_normal).innerBody->Position().x) < range;
        case EnumyType::Barrier:
            return std::abs(area.x - MainTrans->Position().x) < range;
        case EnumyType::Bullet:
            return glm::distance(area, IngameCon->Bullet->GetBulletPos(m_bulletIndex, true)) < range;
    }
    return false;
}

glm::vec3 EnumyController::GetPosition() const {
    if (m_enumyType == EnumyType::Bullet) return IngameCon->Bullet->GetBulletPos(m_bulletIndex, false);
    if (m_enumyType == EnumyType::Barrier) return {0, 0, 0};
    return MainTrans->Position() + glm::vec3(0, 0.1f, 0);
}

int EnumyController::GetScore() const {
    // A barrier pays by the beat, and DashThrough gives the same amount for each later one.
    return m_enumyType == EnumyType::Barrier ? Scoring::BEAT_HELD : Scoring::SINGLE;
}

JudgeType EnumyController::SetAction(ActionType action, float time) {
    // Has to keep the order of EnumyType, whose value is the index: Bullet is 1 and is answered by
    // Defence.
    constexpr ActionType ANSWERS[] = {ActionType::Attack, ActionType::Defence, ActionType::Dash};  // by EnumyType
    if (action != ANSWERS[size_t(m_enumyType)]) return JudgeType::None;
    // The first judgement stays until the next SetState, so all beats and pieces of a barrier
    // share it. An early strike gives a negative difference.
    if (m_judgeType == JudgeType::None)
        m_judgeType = StoryRules::Judge(time - m_targetTime, IngameCon->CrazyRate, IngameCon->JudgeRate);
    if (m_judgeType == JudgeType::Miss) {
        // Without this stop, Approach would run on and move the enemy back into sight after Hide.
        m_mainCoroutine.Stop();
        m_currentHealthPoint = 0;
        if (m_enumyType == EnumyType::Bullet) IngameCon->Bullet->FailureBullet(m_bulletIndex);
        Hide();
        LeavePlay();
        return m_judgeType;
    }
    if (m_enumyType == EnumyType::Monster) {
        RuraDivoveSoundManager::Play(SoundEffect::Monster);
        IngameCon->PlayAttack();
    } else if (m_enumyType == EnumyType::Bullet) {
        RuraDivoveSoundManager::Play(SoundEffect::Shield);
        IngameCon->PlayShield();
    } else {
        // DashThrough counts its beats and pieces from this moment.
        m_hitingTime = time;
        BreakPiece();
    }
    Hit();
    // A barrier of a single beat is already finished by Hit. Starting the drag sound then would
    // come after Hit has stopped it.
    if (m_enumyType == EnumyType::Barrier && IsAlive()) {
        m_cutting = true;
        RuraDivoveSoundManager::Play(SoundEffect::Drag, true);
    }
    return m_judgeType;
}

void EnumyController::BreakPiece() {
    if (m_currentLooksPhaseType < 1) return;
    // The number passed on counts up from 0 while the pieces left count down: with three pieces it
    // is 0, 1, 2, and then the check above ends it.
    BarrierCon->OnCrashed(m_judgeType, m_looksPhaseType - m_currentLooksPhaseType--);
}

void EnumyController::Hit() {
    // Only the step to exactly zero ends the enemy, so a further hit below zero does nothing.
    if (--m_currentHealthPoint != 0) return;
    // The note is left at the strike, not when the ending motion is over.
    LeavePlay();
    m_mainCoroutine.Stop();
    switch (m_enumyType) {
        case EnumyType::Monster:
            return DefeatMonster();
        case EnumyType::Bullet:
            if (m_judgeType == JudgeType::Crazy) {
                IngameCon->Bullet->ReflectBulletCrazy(m_bulletIndex);
                IngameCon->FireAtLauncher({-1.2f, 0, 0}, 3, -90);
            } else {
                IngameCon->Bullet->ReflectBullet(m_bulletIndex);
            }
            // The flying bullet belongs to the bullet controller. What is put away here is only
            // this enemy's own object.
            return Hide();
        case EnumyType::Barrier:
            m_cutting = false;
            if (RuraDivoveSoundManager::Inst()) RuraDivoveSoundManager::Inst()->StopSoundEffect();
            m_mainCoroutine = SlideAway();
    }
}

// ---- Its end

void EnumyController::DefeatMonster() {
    m_normal.Wear(IngameCon->EnumyShot);
    m_fever.Wear(IngameCon->FeverEnumyShot);
    for (const Look* look : {&m_normal, &m_fever}) look->body->SetLocalPosition({0, 0, 0});
    if (m_judgeType == JudgeType::Bad) {
        m_mainCoroutine = FlyAway();
    } else if (m_judgeType == JudgeType::Crazy) {
        // Out of play at once: otherwise a change of fever during the wait would make OnFever show
        // the monster again.
        m_isInPlay = false;
        ShowMonster(false);
        IngameCon->FireAtLauncher({-1, -0.57f, 0}, -1.5f, 90);
        m_mainCoroutine = PlayDefeat(IngameCon->CrazyAnimPlayTime);
    } else {
        bool isWow = m_judgeType == JudgeType::Wow;
        Play(isWow ? "Wow" : "Cool");
        m_mainCoroutine = PlayDefeat(isWow ? IngameCon->WowAnimPlayTime : IngameCon->CoolAnimPlayTime);
    }
}

Routine EnumyController::PlayDefeat(float seconds) {
    float end = IngameCon->CurrentMusicTime() + seconds;
    // Waits by the song's clock, so the launcher gets its damage only after the motion. A Bad
    // strike goes through FlyAway and gives it none.
    co_await Until([this, end] { return IngameCon->CurrentMusicTime() >= end; });
    IngameCon->Launcher->AddDamage(m_judgeType);
    Hide();
}

Routine EnumyController::FlyAway() {
    constexpr float HALF = 0.5f;  // seconds up, and as many down
    StopLooks();
    glm::vec3 start = MainTrans->LocalPosition() + glm::vec3(0, 0.2f, 0);
    for (float t = 0; t < 1; t += Time::Delta()) {
        float gone = 1 - std::pow(1 - t, 3.f);
        // Rises quickly to 0.5 and slows down, then falls evenly to -0.5. Both halves give 0.5 at
        // t = 0.5, so they join without a jump.
        float height = t < HALF ? (1 - std::pow(1 - t / HALF, 3.f)) * 0.5f : 0.5f - (t - HALF) / HALF;
        MainTrans->SetLocalPosition({start.x - gone * 0.5f, start.y + height, start.z + gone * 5});
        MainTrans->Rotate({IngameCon->SpinPower * 0.3f, 0, 0});
        co_await NextFrame();
    }
    Hide();
}

Routine EnumyController::SlideAway() {
    glm::vec3 start = MainTrans->LocalPosition();
    for (float t = 0; t < 1; t += Time::Delta()) {
        // Here SecondPerMovingDistance serves as a distance per second: after half a second the
        // barrier has moved on by half of it. It starts from the present place, and runs by frame
        // time.
        MainTrans->SetLocalPosition(start - glm::vec3(t * IngameCon->SecondPerMovingDistance, 0, 0));
        co_await NextFrame();
    }
    Hide();
}
