#pragma once
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"
#include "room/vip/vip_records.h"

// One seat of a premium room, and its props.
struct VipAanimaterSetData {
    std::vector<Ref<Animator>> Animation;          // one for each of the seat's two motions
    std::vector<Ref<Animator>> TriggerAnimations;  // for the kinds that end in INDEX and INDEX_HIDE
    Ref<SceneObject> trans;
    std::string LocalRotation;  // of who sits there: "x_y_z" in degrees
    VipRoomFilter fileter = VipRoomFilter::NONE;
    std::string option;          // how long a face screen takes to move, for each motion: "0.5_0.5"
    Ref<SceneObject> renderMat;  // the screen

    glm::quat GetLocalRotation() const;
};
RECORD(VipAanimaterSetData, Animation, TriggerAnimations, trans, LocalRotation, fileter, option, renderMat)

// Runs the props of one seat, on whose object it stands.
class VipWaitingroom_Filter : public Component {
    COMPONENT(VipWaitingroom_Filter)
public:
    void Init(const VipAanimaterSetData& set);
    void Play(int aniIndex);
    void Stop();
    bool IsPlay() const { return m_state != State::NONE; }  // a face screen is going down and up
    void OnFrame() override;

    Ref<SceneObject> m_charocj;  // whose face the screen shows

private:
    enum class State { NONE, DOWN, UP };
    void LowerScreen(int aniIndex, bool showsFace);
    void Enter(State state, const char* motion);
    void Trigger(const std::string& name);
    void ShowScreen(bool isShown) const;

    VipAanimaterSetData m_data;
    State m_state = State::NONE;
    float m_time = 0;  // left in this state
    int m_CurrentAniIndex = 0;
    bool m_isPrevPlay = false;  // the screen has come up for somebody who still sits there
    std::string PrevTrigger;
};

// Stands on the stage of a premium room, and describes its eight seats for spectators.
class VipWaitingRoom : public Component {
    COMPONENT(VipWaitingRoom)
public:
    void OnCreate() override;

    std::vector<std::shared_ptr<VipSlotData>> MakeSlotData() const;
    void SlotAnimation(int slot, int slotAniID);  // who sits there has begun this motion
    void StopAnimation(int slot);                 // the seat is being freed
    bool IsPlayEffect(int slot) const;
    Ref<VipWaitingroom_Filter> FilterOf(int slot) const;

    std::string m_MotionIndexName;  // with which the names of the seats' motions begin
    std::vector<VipAanimaterSetData> SlotAnimationData;
};
