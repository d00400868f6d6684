#pragma once
#include "games/iq_tower/iq_tower_companions.h"
#include "games/iq_tower/net_component_iq_tower.h"

class CharAni;
class IQTowerElevator;
class IQTowerUI;

// Directs a visit to the tower, from its stage: the player hears a question in front of two elevators, walks into the
// one that says O or X, and rides to the floor that the server names. Only two floors are ever built: the camera passes
// them, and they change places.
class IQTowerManager : public Component {
    COMPONENT(IQTowerManager)
public:
    void OnCreate() override;
    void OnStart() override;

    void SetCharcter(Ref<CharCtrl> charCtr);
    Routine Initialize(Ref<IQTowerUI> ui, int count);  // with so many companions
    void StartChallenge();                             // the player has paid, and the question is there
    void SelectionYesOrNo(bool isYes);

    Request<NetComponent_IQTower> NetIQTower;
    Ref<CharCtrl> userCharCtrl;

private:
    // What moves while the elevator does.
    struct Ride {
        float target = 0;  // height of the camera
        float speed = 0;
        float passed = 0;  // floors, downwards below 0
        int nextFloor = 0, lastFloor = 0;
        int heavenFloor = 0;  // where help comes; 0 for none
        bool isMet = false, isCaught = false, isReturning = false;
    };

    void ResetPosition();
    void SetCameraHeight(float height);
    float CameraHeight() const;
    CharAni& Ani() const;
    TowerDoor OtherDoor() const;
    std::vector<glm::vec3> WayIn() const;

    // ---- A question
    Routine ChallengeProcess();
    Routine NetSelectChecking();
    Routine SelectionProcess();
    Routine CharacterMoveIn();
    Routine CharacterMoveOut();
    Routine ShowFeelings();
    Routine TellResult();

    // ---- The ride
    Routine ElevatorMove();
    Ride PlanRide();
    void PassFloors(Ride& ride);
    void MeetHeaven(Ride& ride);
    bool HasArrived(Ride& ride, float velocity);

    // The stage
    Ref<IQTowerElevator> tempObject;  // the elevator, of which there will be two
    Ref<SceneObject> tfElevatorCamera, tfStartPoint, tfLeftPoint, tfRightPoint;
    float objHeight = 3.16f;  // of a floor
    float smoothSpeed = 0.2f, maxSpeed = 10;

    std::array<Ref<IQTowerElevator>, 2> elevator;  // for even floors from the start, and for odd ones
    float m_startHeight = 0;
    int currentFloor = -1;
    Ref<IQTowerUI> iqtowerUI;
    Ref<IQTowerCompanions> m_companions;

    TowerDoor selectState = TowerDoor::None;
    EIQTowerResult answerResult = EIQTowerResult::None;  // none: the server hasn't answered
    bool isNetworking = false;
    bool isBigFail = false;
};
