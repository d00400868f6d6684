/*
 * Runs a question of the tower as a chain of routines. SelectionYesOrNo starts two side by side:
 * NetSelectChecking asks for the verdict while SelectionProcess walks the player in, waits for
 * what the server still owes, rides, resets the stage and walks the player out again. The two
 * share selectState, answerResult and isNetworking. OnStart, SetCharcter and Initialize have to be
 * done before a question, since the routines use the elevators, the walker and iqtowerUI
 * unchecked.
 */
#include "games/iq_tower/iq_tower_manager.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "core/waiting/busy.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "games/iq_tower/hud/iq_tower_ui.h"
#include "games/iq_tower/iq_tower_elevator.h"
#include "games/iq_tower/tower_walk.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

REFLECT(IQTowerManager, Component,
        FIELDS(tempObject, tfElevatorCamera, tfStartPoint, tfLeftPoint, tfRightPoint, objHeight, smoothSpeed, maxSpeed))

// ---- The stage

void IQTowerManager::OnCreate() {
    NetIQTower = MakeRequest<NetComponent_IQTower>();
    m_companions = Object().Get<IQTowerCompanions>();
}

void IQTowerManager::OnStart() {
    constexpr glm::vec3 OUT_OF_SIGHT{0, 99999, 0};
    elevator = {tempObject, Scene::Copy(tempObject->Object(), &Object()).Get<IQTowerElevator>()};
    // The copy is needed only during a ride: PassFloors fetches it for the floors at an odd
    // distance from the start.
    elevator[1]->SetPosition(OUT_OF_SIGHT);
    // Read before ResetPosition, which puts the camera back to this height. A ride measures its
    // floors from it.
    m_startHeight = CameraHeight();
    ResetPosition();
}

// Makes the floor that was reached the new zero. After a ride from 12 to 13 the camera stands one
// objHeight up, in front of elevator[1] with floor 13. Now elevator[0] takes 13 at height 0 and
// the camera drops to m_startHeight, so the view stays the same. The walks depend on this, as they
// open and close the doors of elevator[0].
void IQTowerManager::ResetPosition() {
    currentFloor = PlayerInfo::Inst()->m_currntIQ;
    elevator[0]->SetPosition({0, 0, 0});
    elevator[0]->SetFloor(currentFloor);
    SetCameraHeight(m_startHeight);
}

float IQTowerManager::CameraHeight() const {
    return tfElevatorCamera->LocalPosition().y;
}

void IQTowerManager::SetCameraHeight(float height) {
    glm::vec3 position = tfElevatorCamera->LocalPosition();
    tfElevatorCamera->SetLocalPosition({position.x, height, position.z});
}

void IQTowerManager::SetCharcter(Ref<CharCtrl> charCtr) {
    userCharCtrl = charCtr;
    charCtr->Object().SetRotation(tfStartPoint->Rotation());
    charCtr->Object().SetPosition(tfStartPoint->Position());
}

Routine IQTowerManager::Initialize(Ref<IQTowerUI> ui, int count) {
    iqtowerUI = ui;
    co_await m_companions->CreateNpc(count);
    m_companions->ResetRandomNpc();
}

// SetCharcter must have been called: neither pointer is checked here.
CharAni& IQTowerManager::Ani() const {
    return *userCharCtrl->m_AniCtrl;
}

// Needs a choice to have been made: for None it would give Left.
TowerDoor IQTowerManager::OtherDoor() const {
    return selectState == TowerDoor::Left ? TowerDoor::Right : TowerDoor::Left;
}

// The start point comes first, so the list is never empty and way.back() is valid even if the door
// has no points. CharacterMoveOut walks the same list backwards.
std::vector<glm::vec3> IQTowerManager::WayIn() const {
    std::vector<glm::vec3> way{tfStartPoint->Position()};
    for (Ref<SceneObject> point : (selectState == TowerDoor::Left ? tfLeftPoint : tfRightPoint)->Children())
        way.push_back(point->Position());
    return way;
}

// ---- A question

void IQTowerManager::StartChallenge() {
    isBigFail = false;
    ChallengeProcess();
}

Routine IQTowerManager::ChallengeProcess() {
    iqtowerUI->Hide();
    Ani().PlayEmotion("Start");
    co_await Until([this] { return Ani().isEndEmotion; });
    iqtowerUI->SetChallenge();
    Ani().SetImmediatelyStandAnimation(EStandType::Wonder);
}

void IQTowerManager::SelectionYesOrNo(bool isYes) {
    iqtowerUI->PlaySound("QZ_Choose", false, false, true);
    selectState = isYes ? TowerDoor::Left : TowerDoor::Right;
    // Old routines are stopped before the new ones start; the other way round, the new ones would
    // be ended too.
    StopRoutines();
    m_companions->StopRoutines();
    TowerWalk::Stand(*userCharCtrl, tfStartPoint->Position());
    NetSelectChecking();
    SelectionProcess();
}

Routine IQTowerManager::NetSelectChecking() {
    isNetworking = true;
    // None stays unless both the answer and the fetch succeed. Then no verdict is told, and
    // CharacterMoveOut waits three seconds in place of the feelings.
    answerResult = EIQTowerResult::None;
    Outcome answer = co_await NetIQTower->ReqSelect(selectState == TowerDoor::Left ? "O" : "X");
    if (answer && co_await ItemManager::Fetch(USERINFO_TYPE::BASE_INFO))
        answerResult = EIQTowerResult(answer.Rest.ReadAsByte());
    // Cleared after a failure too, or SelectionProcess would wait for ever.
    isNetworking = false;
}

Routine IQTowerManager::SelectionProcess() {
    constexpr float FADES_OUT = 0.7f;
    co_await CharacterMoveIn();
    // The ride is planned from answerResult and the player's IQ, so it can't begin before the
    // request is over. The spinner shows only if the walk was shorter than the wait.
    if (isNetworking) {
        Busy busy = Busy::Spinner();
        co_await Until([this] { return !isNetworking; });
    }
    EventHub::IQUp(PlayerInfo::Inst()->m_UID, PlayerInfo::Inst()->m_currntIQ);
    co_await ElevatorMove();
    m_companions->RemoveNpc(OtherDoor());
    if (answerResult == EIQTowerResult::Resurrection) {
        iqtowerUI->ShowResurrection(false, FADES_OUT);
        co_await Until([this] { return iqtowerUI->HeavenAlpha() == 0; });
    }
    ResetPosition();
    co_await CharacterMoveOut();
    co_await Seconds(1);
    iqtowerUI->SetLobby();
    m_companions->RemoveNpc(selectState);
    m_companions->ResetRandomNpc();
    // Cleared last, because the walk out and both removals read it.
    selectState = TowerDoor::None;
}

// ---- Into the elevator, and out again

Routine IQTowerManager::CharacterMoveIn() {
    constexpr double INSIDE = 2.8;
    std::vector<glm::vec3> way = WayIn();
    Ani().PlayEmotion("Select");
    Ani().SetStandAnimation(EStandType::Default);
    iqtowerUI->BulbStart();
    selectState == TowerDoor::Left ? elevator[0]->OpenDoorLeft() : elevator[0]->OpenDoorRight();
    co_await Until([this] { return Ani().isEndEmotion; });
    userCharCtrl->StartWalk(true);
    co_await NextFrame();
    m_companions->NpcMove(selectState);
    for (size_t i = 1; i < way.size(); ++i) {
        co_await TowerWalk::Step(userCharCtrl, way[i - 1], way[i]);
        // Only the first piece ends with a turn away from the camera; the later ones follow each
        // other without a stop.
        if (i > 1) continue;
        userCharCtrl->SetPos(way[i], TowerWalk::AWAY);
        co_await NextFrame();
        co_await NextFrame();
    }
    TowerWalk::Stand(*userCharCtrl, way.back());
    elevator[0]->CloseDoor();
    co_await Seconds(INSIDE);
}

Routine IQTowerManager::CharacterMoveOut() {
    std::vector<glm::vec3> way = WayIn();
    std::ranges::reverse(way);
    selectState == TowerDoor::Left ? elevator[0]->OpenDoorLeft() : elevator[0]->OpenDoorRight();
    // Not awaited: its 0.8 seconds run beside the feelings, so the verdict comes while they are
    // shown.
    if (answerResult != EIQTowerResult::None) TellResult();
    if (answerResult == EIQTowerResult::Success || answerResult == EIQTowerResult::Fail)
        co_await ShowFeelings();
    else
        co_await Seconds(3);
    userCharCtrl->StartWalk(true);
    for (size_t i = 1; i < way.size(); ++i) {
        co_await TowerWalk::Step(userCharCtrl, way[i - 1], way[i]);
        if (i > 1) continue;
        elevator[0]->CloseDoor();
        co_await NextFrame();
        co_await NextFrame();
    }
    TowerWalk::Stand(*userCharCtrl, way.back());
}

Routine IQTowerManager::TellResult() {
    co_await Seconds(0.8);
    iqtowerUI->PlaySound(answerResult == EIQTowerResult::Fail ? "IQ_Result_Wrong" : "IQ_Result_Correct", false, false,
                         true);
    iqtowerUI->ShowVerdict(answerResult);
}

Routine IQTowerManager::ShowFeelings() {
    constexpr std::array GLAD = {"Fun", "Success", "Success2", "Success3"};
    constexpr std::array SAD = {"Fail", "Fail2", "Fail3"};
    constexpr float COMPANIONS_REACT = 0.1f;
    using Mood = IQTowerCompanions::Mood;
    bool isGlad = answerResult == EIQTowerResult::Success;
    int any = Chance::Cosmetic().Int(0, int(isGlad ? GLAD.size() : SAD.size()));
    Ani().PlayEmotion(isGlad ? GLAD[size_t(any)] : isBigFail ? "Bigfail" : SAD[size_t(any)]);
    bool haveReacted = false;
    float length = Ani().currentAnimTime;
    // Ends with the emotion or after its length in seconds, whichever is first, so a missing end
    // can't hold up the walk out.
    for (float passed = 0; !Ani().isEndEmotion && passed < length; passed += Time::Delta()) {
        // The exchange is reached only after 0.1 seconds, and lets the companions react once.
        if (passed > COMPANIONS_REACT && !std::exchange(haveReacted, true))
            m_companions->NpcEndEmotion(selectState, isGlad ? Mood::Glad : isBigFail ? Mood::Shocked : Mood::Sad);
        co_await NextFrame();
    }
}
