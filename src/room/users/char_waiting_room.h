#pragma once
#include "platform/scene/component.h"
#include "room/users/work_queue.h"

class CharAni;
class CharCtrl;
class CharInfo;
class CharRnd;
class NetComponent_CharMove;
class SlotUI_Side;
struct UserInfo;

// One of the six places of a room. It builds the avatar of whoever takes its slot, dresses it anew when their look
// changes, moves it as the server says, and takes it away when they leave: one thing after the other.
class Char_WaitingRoom : public Component {
    COMPONENT(Char_WaitingRoom)
public:
    using User = std::shared_ptr<UserInfo>;

    void OnCreate() override;
    void OnFixedStep() override;
    void OnLateFrame() override;
    void OnDestroy() override;

    void Init(Ref<SlotUI_Side> slotSide, Ref<SceneObject> pos, Ref<NetComponent_CharMove> netMove);
    void Add(User info);
    void Change(User info);
    void Remove(uint32_t uid);  // every holder hears of everybody who leaves
    bool m_isComplete() const;
    void ResetWalkingZone();
    void ShowVvipEffect() const;  // over a VVIP
    void CharMove(int type, uint32_t uid, glm::vec3 pos, glm::vec3 dir, int64_t tick);

    // ---- The avatar; all none while the place is empty
    Ref<SceneObject> m_Obj;
    Ref<CharInfo> m_Info;
    Ref<CharCtrl> m_Ctrl;
    Ref<CharAni> m_Ani;
    Ref<CharRnd> m_Rnd;
    User m_User;
    uint32_t m_UID = 0;
    bool m_Player = false;  // the local player's

    // ---- Rides (holder_rides.cpp). Seat 1 is the owner's; passengers sit on 2 to 6.
    static constexpr uint32_t OWNER_SEAT = 1, FIRST_PASSENGER_SEAT = 2, LAST_SEAT = 6;
    void DualRide_Master(CharAni& rider, uint32_t riderUID, const std::string& rideName, bool isKid);
    void MultiRide_Master(CharAni& rider, uint32_t riderUID, const std::string& rideName, bool isKid, uint32_t seat);
    void DualRide_Slave(SceneObject& master, uint32_t masterUID, const std::string& rideName, bool isKid,
                        uint32_t seat);
    void DualRide_Unload(uint32_t seat, bool isAllSeats);
    // On seat 1 whose ride this avatar sits; on the others who sits on its own. 0 for nobody.
    uint32_t OnSeat(uint32_t seat) const { return m_seats.at(seat - 1); }

private:
    Routine AddChar(User info);
    void MakeAvatar(User info);
    void AnnounceVip() const;
    void TakeOverAsPlayer();
    void StandAtMarker();
    bool IsAt(glm::vec3 place) const;
    void MoveToMarker();
    Routine ChangeChr(User info);
    Routine ShowChangeParticle(User info);
    Routine Delete(uint32_t uid);
    Routine Dismount();
    void ShowInSlotList(const User& info);
    void FinishDressing();
    void Ready(uint32_t uid, bool isReady);
    void ForgetRider(uint32_t uid);
    static void FreePlayersSeats(uint32_t uid);
    void SavePlayerPlace() const;

    Ref<SlotUI_Side> m_SlotSide;
    Ref<SceneObject> m_Pos;
    glm::vec3 m_marker{0};                // its place, which outlasts the stage
    std::optional<glm::vec3> m_gotOffAt;  // where somebody else's ride stood
    Ref<SceneObject> m_shadow;
    Ref<NetComponent_CharMove> m_NetMove;
    WorkQueue m_queue;
    bool m_isPlaced = false;  // it is known where the avatar stands
    std::array<uint32_t, LAST_SEAT> m_seats{};
};
