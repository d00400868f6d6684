/*
 * Plays a dancer's part in the proposals: prop, pose and face for whoever proposes, a reaction for
 * the one proposed to, and the closing poses of a couple or of one left alone. Init picks the
 * props by sex, so the user info has to be there before it. Propose turns the judgement into
 * success or fail, has ShowProp bring out the sender's prop and hands state and face to Pose. A
 * man's prop is put away again by the next dance.
 */
#include "modes/meeting/dancers/char_ctrl_meeting.h"

#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "modes/meeting/meeting_turns.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"
#include "platform/template/templates.h"
#include "play/judge_types.h"

REFLECT(CharCtrl_Meeting, CharCtrl_Ingame)

// The Classic style has no better grade than Wow, and the Bubble style gives that one to nobody.
bool CharCtrl_Meeting::IsFlawless(MISSION_JUDGE judge) {
    // Relies on the order of the enum: ALL_WOW and whatever comes after it pass, and so does the
    // single WOW.
    return judge == MISSION_JUDGE::WOW || judge >= MISSION_JUDGE::ALL_WOW;
}

// Without user info the answer is no, and the dancer is then treated as a woman throughout.
bool CharCtrl_Meeting::IsMan() const {
    return m_userInfo && m_userInfo->MeetingGender == 1;
}

std::string CharCtrl_Meeting::m_RealName() const {
    return m_userInfo ? m_userInfo->m_nickName : "";
}

// ---- The props

void CharCtrl_Meeting::Init(const std::string& animatorName, GAMEMODE mode) {
    CharCtrl_Ingame::Init(animatorName, mode);
    m_Success = Templates::Create(IsMan() ? "Prefab/Meeting_Flower" : "Prefab/Meeting_Heart", Object());
    m_Fail = Templates::Create(IsMan() ? "Prefab/Meeting_DDong" : "Prefab/Meeting_Onion_smell", Object());
    // Not awaited: Init returns while the coroutine may still be waiting for the body.
    if (IsMan()) PutOnProps();
}

// The bone belongs to the body, so the props are hidden at once and hung on the hand only when
// loading is over.
Routine CharCtrl_Meeting::PutOnProps() {
    RemoveProposeObj();
    Ref<CharRnd> looks = m_Info->GetCharRnd();
    while (m_Info->NowLoading() || !looks->GetBody()) co_await EndOfFrame();
    for (const Ref<SceneObject>& prop : {m_Success, m_Fail}) looks->AddItemBIP(prop, "Bip01 L Hand");
}

void CharCtrl_Meeting::OnDestroy() {
    CharCtrl_Ingame::OnDestroy();
    Scene::Destroy(m_Success);
    Scene::Destroy(m_Fail);
}

void CharCtrl_Meeting::RemoveProposeObj() {
    if (!IsMan()) return;
    for (const Ref<SceneObject>& prop : {m_Success, m_Fail})
        if (prop) prop->SetActive(false);
}

// A woman's stays where she was when she sent it.
void CharCtrl_Meeting::ShowProp(bool isSuccess) {
    struct Place {
        float x, z, turn;
    };
    constexpr Place IN_FRONT[] = {{-3.198f, 1.135f, -113.973f}, {-0.325f, 2.695f, -74.875f}, {2.47f, 1.57f, -74.875f},
                                  {-2.432f, 1.652f, 68.65f},    {0.443f, 2.062f, 99.916f},   {3.24f, 0.94f, 99.916f}};
    Ref<SceneObject> prop = isSuccess ? m_Success : m_Fail;
    if (!prop) return;  // gone with the skeleton that it was on
    if (IsMan()) {
        // Puts away the other prop first, so that the hand never shows both.
        RemoveProposeObj();
        return prop->SetActive(true);
    }
    if (NowPos != MeetingGenderType::None) {
        // Indexed by the stand, not by the figure; only the height depends on the figure.
        const Place& place = IN_FRONT[size_t(NowPos)];
        prop->SetPosition({place.x, GetPosY(), place.z});
        prop->SetRotation(FromEuler({0, place.turn, 0}));
    }
    prop->GetInChildren<ParticleSystem>(true)->Play();
}

float CharCtrl_Meeting::GetPosY() const {
    constexpr float HEIGHTS[] = {1.26f, 1.41f, 1.26f, 1.26f, 1.26f, 0.76f, 0.76f, 1.56f, 1.36f};
    // A figure outside the table gets the first height, 1.26. That includes negative ones, which
    // the cast makes huge.
    return HEIGHTS[size_t(m_Figure) < std::size(HEIGHTS) ? size_t(m_Figure) : 0];
}

// ---- Poses

void CharCtrl_Meeting::Dance(int rand) {
    RemoveProposeObj();
    CharCtrl_Ingame::Dance(rand);
}

void CharCtrl_Meeting::Propose(bool isSender, MISSION_JUDGE judge) {
    const char* sex = IsMan() ? "Male" : "Female";
    bool isSuccess = IsFlawless(judge);
    if (isSender) {
        ShowProp(isSuccess);
        return Pose("Propose", fmt::format("MeetingPropose_{}", sex));
    }
    // The state and the face share this stem: a woman's success plays Reaction_Success with the
    // face MeetingReaction_Success_Female.
    std::string reaction = isSuccess ? "Reaction_Success" : "Reaction_Fail";
    Pose(reaction, fmt::format("Meeting{}_{}", reaction, sex));
}

void CharCtrl_Meeting::Pose(const std::string& state, const std::string& face) {
    constexpr float POSES_BPM = 120;
    // At 150 BPM the face runs at 150 / 120 = 1.25 times its speed. The Bubble style and a tempo
    // of zero or less take 1.
    PlayFacialAni(face, false, m_isBubble || m_BPM <= 0 ? 1 : m_BPM / POSES_BPM);
    ResetPreTrigger();
    Mover().Play(state);
}

void CharCtrl_Meeting::Success(bool male) {
    PlayAni(male ? "CoupleSuccess_Male" : "CoupleSuccess_Female", true, true);
}

void CharCtrl_Meeting::Fail() {
    PlayAni("CoupleFail", false, true);
}

void CharCtrl_Meeting::SetPosImmediately(glm::vec3 position, glm::quat rotation) {
    Object().SetPosition(position);
    Object().SetRotation(rotation);
}
