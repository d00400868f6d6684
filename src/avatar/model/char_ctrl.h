#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

class Char_WaitingRoom;
class CharAni;
class CharInfo;
enum class FIGURE : int;

// Moves an avatar about a room, and is where the room asks for its emotes, rides and heights. It stands beside a
// CharInfo and brings the animation driver with it. Dancers on a stage have none.
class CharCtrl : public Component {
    COMPONENT(CharCtrl)
public:
    void OnCreate() override;
    void OnStart() override { ResetWalkingZone(); }
    void OnFrame() override;

    Ref<CharAni> m_AniCtrl;

    // ---- Walking. Sticks and servers give directions from the camera's side: the avatar walks along -dir.
    bool IsMoving() const { return m_isMove; }
    glm::vec3 Heading() const { return m_Rot; }  // in which it walks, or walked last
    void SetMove(glm::vec3 dir);
    void SetStop();               // glides to a halt, if what it wears does
    void SetStop(glm::vec3 pos);  // walks on to where the server saw it stop
    void CompulsionStop();
    void SlowingDown();
    void CancelSlowingDown() { m_walkEndTime = 0; }
    void StartWalk(bool isWalk);
    void SetSpeedRate(float rate, bool isRide = false) { m_speedRate = rate; }
    float m_speedRate = 1;

    // ---- The part of the room's floor that it keeps to
    void ResetWalkingZone();
    glm::vec3 GetCheckMoveArea(glm::vec3 pos) const;
    void CheckArea();

    // ---- Placing and turning
    void SetPos(glm::vec3 pos, glm::vec3 dir, int64_t timeTick = 0);
    void MovePos(glm::vec3 pos, glm::vec3 dir, int64_t timeTick);  // where it has got to since the server's tick
    void SetRotation(glm::vec3 vec);
    void SetDir(glm::vec3 dir);
    // As it was told to face: a ride may turn it further.
    glm::vec3 Ahead() const { return m_MoveRot * glm::vec3(0, 0, 1); }
    void CheckFontFix();
    void SetEmotionEndDir(glm::vec3 dir);
    void ResetDir();

    // ---- Heights
    void SetHeightDefalut(float height) { m_DefaultHeight = height; }
    void SetHeightNow(float height) { m_NowHeight = height; }
    void ResetDefaultHeight() { SetHeight(m_DefaultHeight); }
    void ResetNowHeight() { SetHeight(m_NowHeight); }
    void ResetCoupleHeight();

    // ---- Emotes. One that the table lacks is passed over.
    bool IsEmotionAni() const;
    void SetEmotion_Single(int id, const std::string& nickName);
    void SetEmotion_Single(int id, const std::string& nickName, glm::vec3 targetPos);
    void SetEmotion_IEM(int id, const std::string& nickName, bool isSender);
    void SetEmotion_Group(int groupId, int posIndex, const SceneObject& target);
    void SetEmotion_Couple(int id, FIGURE target, bool isSender, glm::vec3 targetPos, const std::vector<uint32_t>& ids);
    void SetVIPEmotion(std::vector<int> ids, Callback<void(uint32_t uid)> done);
    void EndVIPEmotion();

    // ---- Rides for several
    void DualRide_Master(CharAni& rider, const std::string& rideName, bool isKid, Ref<Char_WaitingRoom> room) {
        MultiRide_Master(rider, rideName, isKid, room, 0);
    }
    void MultiRide_Master(CharAni& rider, const std::string& rideName, bool isKid, Ref<Char_WaitingRoom> room,
                          uint32_t slot);
    void DualRide_Slave(SceneObject& master, const std::string& rideName, bool isKid, uint32_t slot);
    void DualRide_Unload(uint32_t slot, bool isAllSlotsReset);
    void ResetParticleDual(bool isMaster);
    Ref<SceneObject> GetDualRideMaster() const { return m_DualRideMasterTR; }

private:
    void Walk(float seconds);
    void WalkToTarget(float seconds);
    void SetHeight(float height);
    void PlaceOnFloor(glm::vec3 pos, glm::vec3 dir);
    void TakePlace(glm::vec3 pos);
    bool IsInRareShow() const;
    void SetAccReposition(const std::string& emotionName);

    Ref<CharInfo> charInfo;
    glm::vec3 m_Rot{0};  // units a second at speed rate 1
    glm::quat m_MoveRot{1, 0, 0, 0};
    bool m_isMove = false;
    bool m_isTagetMove = false;
    glm::vec3 m_TargetPos{0};
    bool m_isUseBlending = false;
    float m_walkEndTime = 0;  // what is left of the glide
    float Max_X = 0, Min_X = 0, Max_Z = 0, Min_Z = 0;
    float m_DefaultHeight = 0, m_NowHeight = 0;
    glm::vec3 saveDir{0};
    Ref<SceneObject> m_DualRideMasterTR;  // while it is a passenger
};
