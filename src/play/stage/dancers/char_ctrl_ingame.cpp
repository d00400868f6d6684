/*
 * Plays dances, poses, faces, emotes and marks on one avatar and moves it between places. Commands
 * for the body go through Mover(), which returns the animator of the present skeleton, so its
 * result shouldn't be kept over frames. m_preTrigger holds the last named trigger so that a newer
 * command can withdraw it. Walks and emotes are routines which a later call can stop, and the
 * changes for a slime or a zombie are chains of delayed calls that end with the animator disabled.
 */
#include "play/stage/dancers/char_ctrl_ingame.h"

#include "app/scene_manager.h"
#include "avatar/animation/animation_records.h"
#include "avatar/animation/faces/facial_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/tags/char_name_tag.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/template/templates.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/dancers/clip_shelf.h"
#include "play/stage/dancers/glide.h"
#include "play/stage/dancers/head_judge.h"
#include "room/emotes/emotion_manager.h"

// CallLater is given these methods by name, so a renamed one must change here and in its string
// alike.
REFLECT(CharCtrl_Ingame, Component, METHODS(StopAniForSlime, StopAniForZombie, Ruzizoz_ChangeTransformObj))

// Long enough for the animator to show the pose in which the figure is to stay.
static constexpr float SECONDS_TO_STILLNESS = 0.1f;

CharCtrl_Ingame::CharCtrl_Ingame()
    : m_humanoid(std::make_unique<ClipShelf>()), m_generic(std::make_unique<ClipShelf>()) {}

// Defined here, where ClipShelf is complete: unique_ptr can't delete a type which the header only
// declares.
CharCtrl_Ingame::~CharCtrl_Ingame() = default;

void CharCtrl_Ingame::OnDestroy() {
    // BecomeZombie sets this flag on PlayerInfo, which is not part of this object, so it is
    // cleared when the own avatar goes.
    if (m_userInfo && IsOwnSlot(m_Slot)) PlayerInfo::Inst()->IsDied = false;
}

uint32_t CharCtrl_Ingame::UID() const {
    return m_userInfo ? m_userInfo->m_UID : 0;
}

int CharCtrl_Ingame::SlotNum() const {
    return m_userInfo ? m_userInfo->m_SlotNum : 0;
}

std::string CharCtrl_Ingame::NickName() const {
    return m_userInfo ? m_userInfo->NickName() : "";
}

bool CharCtrl_Ingame::AnimatorInitialized() const {
    return m_Animator && m_Animator->IsInitialized();
}

// ---- Dancing

void CharCtrl_Ingame::Start(const std::string& name, bool isTrigger) {
    if (isTrigger)
        Mover().SetTrigger(name);
    else
        Mover().Play(name);
}

void CharCtrl_Ingame::ResetPreTrigger() {
    // A trigger that the animator hasn't taken yet could otherwise start an old dance after the
    // newer command.
    Mover().ResetTrigger(m_preTrigger);
}

void CharCtrl_Ingame::Dance() {
    Mover().SetTrigger("Dance");
}

void CharCtrl_Ingame::Dance(int rand) {
    // The qualified call stays in this class even if a subclass overrides the other Dance; 3 sets
    // the trigger Dance3.
    CharCtrl_Ingame::Dance(fmt::format("Dance{}", rand), false);
}

void CharCtrl_Ingame::Dance(const std::string& danceName, bool isPlay) {
    ResetPreTrigger();
    m_preTrigger = danceName;
    Start(danceName, !isPlay);
}

void CharCtrl_Ingame::Result(bool, int rand) {
    m_preTrigger = fmt::format("Fail{}", rand);
    Mover().SetTrigger(m_preTrigger);
    Mover().SetSpeed(1);
}

void CharCtrl_Ingame::Ready(float normalizedTime) {
    ResetPreTrigger();
    Mover().Play("Ready", 0, normalizedTime);
    Mover().SetSpeed(1);
}

void CharCtrl_Ingame::ResumeDance(int nameHash, float normalizedTime) {
    ResetPreTrigger();
    Mover().Play(nameHash, 0, normalizedTime);
}

CharCtrl_Ingame::DancePlace CharCtrl_Ingame::GetCurrentDanceInfo() const {
    constexpr float NEARLY_OVER = 0.95f;
    AnimatorState state = Mover().CurrentState();
    // At 0.97 and already blending, the next state and its time are reported, so that ResumeDance
    // doesn't enter a clip about to end; without a transition the current one stands.
    if (state.time >= NEARLY_OVER && Mover().IsInTransition()) state = Mover().NextState();
    return {state.PathHash(), state.time};
}

int CharCtrl_Ingame::GetCurrentAnimationShortHash() const {
    // The hash of the state's name, not the path hash that DancePlace carries, so the two
    // shouldn't be compared.
    return Mover().CurrentState().NameHash();
}

bool CharCtrl_Ingame::AnimationIsReady() const {
    return Mover().CurrentState().name == "Ready";
}

// ---- Its place

void CharCtrl_Ingame::StandAt(Ref<SceneObject> place) {
    // A walk under way would go on moving the figure after the step, so it ends first, even when
    // place is null.
    m_walk.Stop();
    if (!place) return;
    Object().SetRotation(place->Rotation());
    StepTo(Object(), place->Position());
}

void CharCtrl_Ingame::WalkTo(Ref<SceneObject> place) {
    if (!place) return;
    m_walk.Stop();
    Object().SetRotation(place->Rotation());
    glm::vec3 way = (place->Position() - Object().Position()) * glm::vec3(1, 0, 1);
    if (glm::dot(way, way) > 1e-6f) m_walk = Walk(place->Position());
}

Routine CharCtrl_Ingame::Walk(glm::vec3 to) {
    constexpr float SECONDS = 0.5f;
    glm::vec3 from = Object().Position();
    for (float time = 0; time < SECONDS; time += Time::Delta()) {
        StepTo(Object(), glm::mix(from, to, time / SECONDS));
        co_await NextFrame();
    }
    // The last step in the loop falls short, as with 0.48 of the 0.5 seconds at 96 percent, so
    // this one lands exactly.
    StepTo(Object(), to);
}

// ---- Poses, faces and emotes

void CharCtrl_Ingame::PlayAni(const std::string& name, bool isTrigger, bool isLoop) {
    StopEmotion();
    OnAnimation(name, isTrigger, "", isLoop);
}

void CharCtrl_Ingame::OnAnimation(const std::string& name, bool isTrigger, const std::string& facialName, bool isLoop) {
    Start(name, isTrigger);
    PlayFacialAni(facialName.empty() ? name : facialName, isLoop, 1);
}

Ref<FacialAni> CharCtrl_Ingame::Face() {
    if (!m_FacialAni) m_FacialAni = Object().GetInChildren<FacialAni>(true);
    return m_FacialAni;
}

void CharCtrl_Ingame::PlayFacialAni(std::string name, bool isLoop, float speed) {
    if (!Face()) return;
    if (name == "Ready" && SceneManager::IsIngame()) return m_FacialAni->Normal();
    bool isCouple = name == "CoupleWin";
    // The side comes before the partner: CoupleWin on the left with an adult partner becomes
    // CoupleWin_L_T, and Provoke on the right Provoke_R.
    if (isCouple || name == "Provoke") name += m_isLeft ? "_L" : "_R";
    if (isCouple && m_partnerIsAdult) name += "_T";
    m_FacialAni->PlayAni(name, "", speed, isLoop);
}

void CharCtrl_Ingame::FacialNormal() {
    if (Face()) m_FacialAni->Normal();
}

void CharCtrl_Ingame::PlayEmotion(const std::string& emotionType) {
    std::shared_ptr<EmotionAniInfo> info = EmotionManager::Inst()->GetEmotionAniInfo(emotionType, m_Figure);
    if (!info) return;
    // The load begins before the routine that waits for it, which could otherwise find a count of
    // zero and play at once.
    m_Info->GetCharRnd()->LoadEmotionObj(info->Obj_InfoList, info->Add_BipList, -1, true);
    iWaitForEmotionObj.Stop();
    iWaitForEmotionObj = IWaitForEmotionObj(emotionType, info->ID, info->PlayTime);
}

// The name is taken by value because the routine outlives the call; mesh, body and face start
// together once the wait is over.
Routine CharCtrl_Ingame::IWaitForEmotionObj(std::string emotionType, int id, float playTime) {
    Ref<CharRnd> renderer = m_Info->GetCharRnd();
    while (renderer->GetEmotionObjectCount() > 0) co_await EndOfFrame();
    renderer->PlayMeshAni(emotionType, false, id, false, false);
    Mover().Play(emotionType, 0);
    PlayFacialAni(emotionType, false, 1);
    co_await RealSeconds(playTime);
    renderer->RemoveEmotonObj();
}

void CharCtrl_Ingame::StopEmotion() {
    // A routine that ran to its end has removed its objects itself; one stopped halfway leaves
    // that to the lines below.
    if (!iWaitForEmotionObj.IsRunning()) return;
    iWaitForEmotionObj.Stop();
    m_Info->GetCharRnd()->RemoveEmotonObj();
}

void CharCtrl_Ingame::PlayEmotionAnotherName(const std::string& emotionType, const std::string& animName) {
    if (auto info = EmotionManager::Inst()->GetEmotionAniInfo(emotionType, m_Figure))
        m_Info->GetCharRnd()->PlayMeshAni(emotionType, false, info->ID, false, false);
    Mover().Play(animName, 0);
    PlayFacialAni(emotionType, false, 1);
}

// ---- The mark over its head

Ref<HeadJudge> CharCtrl_Ingame::Mark() {
    if (!m_Judge) m_Judge = Object().GetInChildren<::HeadJudge>(true);
    if (m_Judge) return m_Judge;
    Ref<SceneObject> mark = Templates::Create("BIP/HeadJudge", &Object());
    mark->SetLayerDeep(Object().Layer());
    return m_Judge = mark->Get<::HeadJudge>();
}

void CharCtrl_Ingame::HeadJudge(MISSION_JUDGE judge) {
    Mark()->Judge(judge);
}

void CharCtrl_Ingame::HeadJudge(bool isSuccess) {
    Mark()->Judge(isSuccess);
}

void CharCtrl_Ingame::JudgeOutrage(bool isBlocked, bool isOutrage) {
    Mark()->JudgeOutrage(isBlocked, isOutrage);
}

void CharCtrl_Ingame::JudgeExplorer(bool isDealer, bool isSuccess, bool isHitTime) {
    if (!m_isZombie) Mark()->JudgeExplorer(isDealer, isSuccess, isHitTime);
}

void CharCtrl_Ingame::JudgeExplorerRuzizoz(bool isDealer, bool isSuccess, bool isHitTime) {
    if (!m_isZombie) Mark()->JudgeExplorerRuzizoz(isDealer, isSuccess, isHitTime);
}

// ---- Standing still

void CharCtrl_Ingame::DisableAnimator() {
    // Mover() reads this when it meets a new skeleton, so clothes that come later don't set the
    // figure moving again.
    m_isStill = true;
    Mover().SetEnabled(false);
}

void CharCtrl_Ingame::DisableNameTag() {
    if (Ref<CharNameTag> tag = Object().GetInChildren<CharNameTag>()) tag->Object().SetActive(false);
}

void CharCtrl_Ingame::AnimatorReset() {
    Ready();
    CallLater("StopAniForSlime", SECONDS_TO_STILLNESS);
}

void CharCtrl_Ingame::StopAniForSlime() {
    if (Ref<SceneObject> body = Object().FindChild("Body")) body->SetLocalPosition(glm::vec3(0));
    Mover().Play("Ready");
    DisableAnimator();
    EventHub::FixedNameTag(UID(), {0, 1.5f, 0}, FromEuler({0, 180, 0}));
}

bool CharCtrl_Ingame::BecomeZombie() {
    // Only the first change returns true; a figure already marked as a zombie, as Init_NPC does,
    // isn't transformed again.
    if (std::exchange(m_isZombie, true)) return false;
    if (IsOwnSlot(m_Slot)) PlayerInfo::Inst()->IsDied = true;
    return true;
}

void CharCtrl_Ingame::ChangeZombie(float rotation) {
    if (!BecomeZombie()) return;
    m_zombieRotation = rotation;
    Ruzizoz_ChangeTransformObj();
}

void CharCtrl_Ingame::Ruzizoz_ChangeZombie() {
    if (BecomeZombie()) CallLater("Ruzizoz_ChangeTransformObj", 0.8f);
}

void CharCtrl_Ingame::Ruzizoz_ChangeTransformObj() {
    // The body changes first so that Ready reaches the animator Mover() finds afterwards, with 0.1
    // seconds to show the pose before it is stopped.
    m_Info->ChangeTransformObj(true, true);
    Ready();
    CallLater("StopAniForZombie", SECONDS_TO_STILLNESS);
}

void CharCtrl_Ingame::StopAniForZombie() {
    DisableAnimator();
    EventHub::FixedNameTag(UID(), {0, 1, 0}, FromEuler({0, m_zombieRotation, 0}));
}
