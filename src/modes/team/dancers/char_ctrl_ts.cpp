/*
 * Adds a second state to the in-game dancer: under the bucket. Bucket switches between the two,
 * hiding the hair, showing the model and starting its face, while Dance and Result are held back
 * as long as it is on. IsOut is kept apart from it, so ReadyAni and ResumeDance clear both. Once
 * Ending has set m_hasEnded, Bucket, SetPos, ReadyAni and Win do nothing.
 */
#include "modes/team/dancers/char_ctrl_ts.h"

#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "modes/team/dancers/bucket_facial.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"
#include "platform/stage/model.h"

REFLECT(CharCtrl_TS, CharCtrl_Ingame)
REFLECT(CharCtrl_Classic_TS, CharCtrl_TS, METHODS(WinDance))
REFLECT(CharCtrl_Bubble_TS, CharCtrl_TS)

void CharCtrl_TS::Init(const std::string& animatorName, GAMEMODE mode) {
    CharCtrl_Ingame::Init(animatorName, mode);
    MakeBucket();
}

void CharCtrl_TS::OnLateFrame() {
    CharCtrl_Ingame::OnLateFrame();
    if (m_isBucket) ShowHair(false);  // it may have come only now
}

// ---- Dancing

void CharCtrl_TS::Dance(int rand) {
    // Noted before the test, so a dancer called for dance 3 while under the bucket still plays
    // Success3 in WinDance.
    m_lastDance = rand;
    if (!m_isBucket && !IsGeneric) CharCtrl_Ingame::Dance(rand);
}

void CharCtrl_TS::Result(bool isSuccess, int rand) {
    if (!m_isBucket && !IsGeneric) CharCtrl_Ingame::Result(isSuccess, rand);
}

// The bucket has to come off before m_hasEnded is set, as Bucket returns at once afterwards.
// CancelCalls drops a WinDance still due, which would otherwise play over the pose.
void CharCtrl_TS::Ending(const std::string& motionName) {
    ChangeAnimationController(true, false);
    Bucket(false);
    CancelCalls();
    PlayAni(motionName, true, false);
    m_hasEnded = true;
}

// ---- Under the bucket

void CharCtrl_TS::MakeBucket() {
    m_bucket = LoadAsset<Model>("SpecialModel/Bucket")->Create(&Object());
    m_Info->GetCharRnd()->Rigging(m_bucket, 0);
    m_bucketFace = m_bucket->Add<Bucket_Facial>();
    m_bucketFace->GetAni(Mover());
    m_bucket->SetActive(false);
}

void CharCtrl_TS::ShowHair(bool isShown) {
    if (Ref<SceneObject> hair = m_Info->GetCharRnd()->GetObj(PARTS_TYPE::PART_HAIR)) hair->SetActive(isShown);
}

void CharCtrl_TS::Bucket(bool isBucket) {
    // A call with the state already held changes nothing, so a second Bucket(true) doesn't restart
    // the motion or the face.
    if (m_hasEnded || std::exchange(m_isBucket, isBucket) == isBucket) return;
    ShowHair(!isBucket);
    if (m_bucket) m_bucket->SetActive(isBucket);
    if (!isBucket) return;
    ResetPreTrigger();
    Mover().Play("Bucket01");
    if (m_bucketFace) m_bucketFace->FacialOff();
}

void CharCtrl_TS::Out() {
    IsOut = true;
    Bucket(true);
}

void CharCtrl_TS::StandAside(Ref<SceneObject> place) {
    m_placeAside = place;
    SetPos(place);
}

// ---- Places

void CharCtrl_TS::ReturnTo(Ref<SceneObject> place, bool isOutAgain) {
    // Cleared so that SetPos can move the dancer again. Who is out again gets the bucket back and
    // the place StandAside last noted.
    m_isDanceTime = false;
    if (isOutAgain) Out();
    StandAt(isOutAgain ? m_placeAside : place);
}

void CharCtrl_TS::SetPos(Ref<SceneObject> place) {
    if (!m_isDanceTime && !m_hasEnded) WalkTo(place);
}

// ---- The styles

void CharCtrl_Classic_TS::ReadyAni() {
    if (m_hasEnded) return;
    IsOut = false;
    Bucket(false);
    Ready();
}

void CharCtrl_Classic_TS::Win() {
    if (m_hasEnded) return;
    Bucket(false);
    Ready();
    CallLater("WinDance", 1);
}

void CharCtrl_Classic_TS::WinDance() {
    Mover().Play(fmt::format("Success{}", m_lastDance));
}

void CharCtrl_Bubble_TS::ResumeDance(int nameHash, float normalizedTime) {
    if (!IsBucket()) return;
    IsOut = false;
    Bucket(false);
    CharCtrl_Ingame::ResumeDance(nameHash, normalizedTime);
}
