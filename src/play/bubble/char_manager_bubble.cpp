/*
 * Keeps the dancers of a song in one shared routine and lets single ones fall out of it and join
 * again. Init draws the dance numbers and has the stage built, and LoadDance gives the same ten
 * dances to the visible dancers and to an unseen one. From then on BubbleManager drives it through
 * SetCurrentMission, which starts the routine once and afterwards only brings back the fallen.
 * Scores arrive through the EventHub: a poor grade leads to FailDance, and m_failUserSlotList
 * holds the slots that ResumeDance has to bring back.
 */
#include "play/bubble/char_manager_bubble.h"

#include "avatar/animation/dance_table.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "play/bubble/bubble_manager.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/judge_types.h"
#include "play/row/mode_row.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/dance_draw.h"
#include "play/stage/dancers/glide.h"

REFLECT(CharManager_Bubble, CharManager_Ingame)

static constexpr int DANCES_IN_ROUTINE = 10;

void CharManager_Bubble::OnCreate() {
    CharManager_Ingame::OnCreate();
    EventHub::OnRecvScore.Add(this, &CharManager_Bubble::ShowHeadJudge);
    EventHub::OnChangeTop.Add(this, &CharManager_Bubble::ChangeTopUser);
    EventHub::OnMoveTop.Add(this, &CharManager_Bubble::MoveTop);
}

void CharManager_Bubble::OnDestroy() {
    CharManager_Ingame::OnDestroy();
    // The unseen dancer stands on a scene object of its own, made in LoadDance, and so has to be
    // removed separately.
    if (m_noneStopAniCtrl) Scene::Destroy(&m_noneStopAniCtrl->Object());
}

// ---- Building

void CharManager_Bubble::Init(GAMEMODE gameMode) {
    // The order matters: Init() loads the dance table by mode and sets the BPM that BuildStage is
    // given.
    m_Mode = gameMode;
    Init();
    BuildStage(m_BPM);
}

void CharManager_Bubble::Init() {
    // The two lists are drawn by turns from the shared generator. Clients agree on the dances only
    // while the number and order of these draws stay the same.
    for (int i = 0; i < DANCES_IN_ROUTINE; ++i) {
        DrawAnother(m_SuccessDance1Array, 1, 10);
        DrawAnother(m_SuccessDance2Array, 11, 20);
    }
    // Puts the falls 1 and 2 in random order. Without falls the list stays empty, which
    // ShowHeadJudge checks before it divides by its size.
    for (int i = 0; HasFalls() && i < 2; ++i) DrawAnother(m_FailNum, 1, 2);
    m_BPM = KeyNoteInfo::Inst().GetBPM();
    LoadDanceTable(m_BPM, m_Mode);
}

int CharManager_Bubble::SpotOf(const UserInfo& user, int index) const {
    // By role instead of index, so that both sides of a duel see the master in the same spot.
    if (IsDuel() && !HasShadowPlayer()) return user.m_isMaster ? 0 : 1;
    return CharManager_Ingame::SpotOf(user, index);
}

void CharManager_Bubble::InitController(CharCtrl_Ingame& controller) {
    controller.Init("BubbleDance", m_Mode);
    controller.SetGameMode(true);
}

void CharManager_Bubble::LoadDance() {
    using enum DANCETYPE;
    m_noneStopAniCtrl = Scene::Create("NoneStop Animation").Add<CharCtrl_Ingame>();
    m_noneStopAniCtrl->m_BPM = m_BPM;
    m_noneStopAniCtrl->InitNoneStopAnimator("BubbleDance", m_Mode);
    DanceDraw draw;
    for (int index = 1; index <= DANCES_IN_ROUTINE; ++index) {
        // One number serves the dance and its success version under the same index, for the unseen
        // dancer and the others alike. This is what lets ResumeDance carry a state and time from
        // one dancer to another.
        int danceNum = draw.Next(m_DanceTable->DanceCount(DANCE2));
        m_noneStopAniCtrl->SetDance(DANCE2, fmt::format("Dance{}", index), danceNum, index);
        m_noneStopAniCtrl->SetDance(SUCCESS2, fmt::format("Success{}", index), danceNum, index);
        SetDances(DANCE2, SUCCESS2, danceNum, index);
    }
    m_noneStopAniCtrl->ChangeSpeed();
}

void CharManager_Bubble::MakeFootHold() {
    CharManager_Ingame::MakeFootHold();
    m_footHold->SetLocalScale(glm::vec3(1.5f));
}

void CharManager_Bubble::LoadGenericAnimation() {
    InitSpotlight(true);
    for (const Ref<CharCtrl_Ingame>& dancer : Dancers())
        dancer->LoadGenericAnimation(m_Mode, dancer->m_userInfo->m_isMaster, false);
}

void CharManager_Bubble::OnLoaded() {
    if (!ModeRow::Of(m_Mode).dancers.openInPose) return;
    for (const auto& [slot, dancer] : m_CharCtrl) dancer->Ready();
}

// ---- The routine

void CharManager_Bubble::SetCurrentMission(uint32_t missionNumber, bool isDanceMission) {
    m_currentMission = missionNumber;
    m_nowDanceMission = isDanceMission;
    // The routine runs through from the first mission on; starting it again would throw everybody
    // back to its beginning.
    if (std::exchange(m_isFirstDance, false))
        Dance();
    else
        ResumeDance();
}

void CharManager_Bubble::HoldDancesToTheBeat() {
    CharManager_Ingame::HoldDancesToTheBeat();
    // The same lead as the others get, or the unseen dancer would give ResumeDance a place beside
    // the beat.
    if (m_noneStopAniCtrl) m_noneStopAniCtrl->SetLead(SecondsToNextBeat());
}

void CharManager_Bubble::Dance() {
    HoldDancesToTheBeat();
    CharManager_Ingame::Dance();
    if (m_noneStopAniCtrl) m_noneStopAniCtrl->Dance();
}

// ---- Single dances

int CharManager_Bubble::NextDance() {
    // The flag starts false and both counters at -1, so the calls give the first of list one, the
    // first of list two, the second of list one and so on. With ten in each, the order repeats
    // after twenty calls. Init must have filled the lists.
    m_IsSuccessDance1 = !m_IsSuccessDance1;
    const std::vector<int>& list = m_IsSuccessDance1 ? m_SuccessDance1Array : m_SuccessDance2Array;
    int& place = m_IsSuccessDance1 ? m_SuccessDance1Count : m_SuccessDance2Count;
    place = (place + 1) % int(list.size());
    return list[size_t(place)];
}

bool CharManager_Bubble::IsInStep(const CharCtrl_Ingame& dancer) const {
    return DancesNow(dancer) && !std::ranges::count(m_failUserSlotList, dancer.m_Slot);
}

Ref<CharCtrl_Ingame> CharManager_Bubble::DancerInStep() const {
    bool othersAreSlimes = ModeRow::Of(m_Mode).dancers.canBeSlimes && !PlayerInfo::Inst()->m_OnCharacterOnOff;
    // Where the others may appear as slimes, no visible dancer is asked for the place in the
    // routine.
    if (othersAreSlimes) return m_noneStopAniCtrl;
    for (const auto& [slot, dancer] : m_CharCtrl)
        if (IsInStep(*dancer)) return dancer;
    return m_noneStopAniCtrl;
}

void CharManager_Bubble::ResumeDance() {
    if (m_failUserSlotList.empty()) return;
    // Has to come before the list is emptied below, since DancerInStep uses it to pass over the
    // fallen. If nobody else is in step, the unseen dancer gives the place.
    auto [state, time] = DancerInStep()->GetCurrentDanceInfo();
    for (int slot : std::exchange(m_failUserSlotList, {}))
        if (Ref<CharCtrl_Ingame> dancer = GetCharCtrl(slot); dancer && DancesNow(*dancer))
            dancer->ResumeDance(state, time);
}

void CharManager_Bubble::ShowHeadJudge(uint32_t mission, uint32_t, int slot, MISSION_JUDGE judge, int, uint32_t) {
    Ref<CharCtrl_Ingame> dancer = GetCharCtrl(slot);
    if (mission == 0 || !dancer) return;  // 0: only a score in between
    dancer->HeadJudge(judge);
    // A grade that comes after the next mission has begun still shows over the head, but no longer
    // makes anybody fall, and neither does one in a dance mission.
    bool isOver = mission < m_currentMission || m_nowDanceMission;
    if (judge >= MISSION_JUDGE::NORMAL || isOver || m_FailNum.empty()) return;
    // The mission picks the fall, so all who fail in the same one fall alike: with two falls,
    // mission 3 takes index 1 and mission 4 index 0.
    FailDance(slot, m_FailNum[mission % m_FailNum.size()]);
}

void CharManager_Bubble::FailDance(int slot, int failDanceNumber) {
    Ref<CharCtrl_Ingame> dancer = GetCharCtrl(slot);
    // Whoever isn't dancing now is not noted either, as there is nothing to join again.
    if (!dancer || !DancesNow(*dancer)) return;
    dancer->Result(false, failDanceNumber);
    m_failUserSlotList.push_back(slot);
}

// ---- Places

void CharManager_Bubble::ChangeTopUser(int slot1, int slot2) {
    if (!fixedPosition) ChangePlaces(slot1, slot2);
}

std::optional<glm::vec3> CharManager_Bubble::FrontSpot() const {
    constexpr size_t FRONT_SPOT = 2;  // only a duel's layout ends with it
    if (m_CharPos.size() != FRONT_SPOT + 1) return std::nullopt;
    return m_CharPos[FRONT_SPOT]->Position();
}

void CharManager_Bubble::MoveTop(int slot, bool isReturn) {
    if (fixedPosition) return;
    // Also before another comes to the front, or the first would never find the way back.
    if (Ref<SceneObject> atFront = std::exchange(m_isReturn, false) ? GetAvatar(m_TempSlot) : nullptr)
        StepTo(*atFront, m_TempPos);
    Ref<SceneObject> avatar = GetAvatar(slot);
    std::optional<glm::vec3> front = FrontSpot();
    if (isReturn || !avatar || !front) return;
    m_isReturn = true;
    m_TempSlot = slot;
    // Must be read before the step to the front, as this is the only record of the way back.
    m_TempPos = avatar->Position();
    StepTo(*avatar, *front);
}

void CharManager_Bubble::OnOneLeft() {
    if (!IsDuel()) return CharManager_Ingame::OnOneLeft();
    // A duel doesn't settle this here but leaves it to the loop, which may already be gone.
    if (Ref<BubbleManager> loop = BubbleManager::Inst()) loop->ReserveQuitGame();
}
