#pragma once
#include "avatar/animation/emotes/vip_seats.h"
#include "platform/scene/component.h"
#include "room/users/work_queue.h"

class CharInfo;
class VipWaitingRoom;
struct UserInfo;

// Seats the spectators of a premium room, each on the seat of their slot. In other rooms they have no avatar.
// Every change waits in a queue until the stage is there, and they are carried out one at a time (vip_seating.cpp).
class WaitingRoom_ObserverChar : public Component, public VipSeats {
    COMPONENT(WaitingRoom_ObserverChar)
public:
    static Ref<WaitingRoom_ObserverChar> Inst();  // made at its first use, and anew after a premium room
    static void Cleanup();
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { RemoveAll(); }

    // ---- What anybody may ask, also outside a room. During a change of stage the old one counts.
    static bool IsVipRoom() { return m_Inst && m_Inst->m_waitRoomStageID != 0; }
    static bool IsVipSlot(uint32_t uid);
    static bool IsOpenCheck(uint32_t uid);  // has a seat or is just leaving it: no emotes, rides or proposals
    static bool CodiOutSlot();              // the player may put a saved look on
    static bool IsNorMotionRoom();          // a room with idles or a walk of its own is on its way
    static bool IsBeingSeated(uint32_t uid);

    int GetSlot(uint32_t uid) const override;
    std::shared_ptr<VipSlotData> GetAniData(int serverSlot) const override;
    bool IsVipNorMotionChange() const override;
    Ref<CharInfo> GetObserver(uint32_t uid) const;

    // ---- What the room tells it
    void Initialize(uint32_t waitRoomID);  // with every option; 0 for the usual room
    void SeatEverybody();                  // a premium room's stage has come
    void SpectatorCame(uint32_t uid);
    void PlayerCame(uint32_t uid) { SpectatorLeft(uid); }  // perhaps from a seat
    void SpectatorLeft(uint32_t uid);
    void CharReflash(uint32_t uid);

    bool m_isPlayerLoading = false;  // the player is changing between playing and watching

private:
    struct Seated {
        int slot = -1;
        Ref<CharInfo> avatar;
    };

    Routine EnterVipRoom(uint32_t id);
    void LeaveVipRoom();
    static bool CheckNorMotion(uint32_t stageID);
    static bool CheckDualRide(uint32_t uid);
    void ChangeSlimeOption(bool isOpen);
    bool IsCharLoading(uint32_t uid) const;

    Routine SeatIn(uint32_t uid);
    Routine BuildOnSeat(std::shared_ptr<UserInfo> user, std::shared_ptr<VipSlotData> seat);
    Routine SeatOut(uint32_t uid);
    Routine Redress(uint32_t uid);
    Routine AwaitAvatar(uint32_t uid);
    Routine AwaitProps(int slot);
    Ref<CharInfo> CreateChar(const UserInfo& info);
    void AddFilter(CharInfo& avatar, const VipSlotData& seat);
    void OnNext(int slot, int aniID);
    void StopProps(uint32_t uid);
    void RemoveChar(uint32_t uid);
    void RemoveAll();

    static inline Ref<WaitingRoom_ObserverChar> m_Inst;

    uint32_t m_waitRoomStageID = 0;  // of the premium room that is shown and ready
    uint32_t m_wantedStageID = 0;
    Routine co_Initialize;
    Ref<VipWaitingRoom> m_vipWaitingRoom;
    std::vector<std::shared_ptr<VipSlotData>> m_vipSlotData;

    std::map<uint32_t, Seated> m_ObserverCharData;
    WorkQueue m_QueueUpdate;
    uint32_t isCharLoadUID = 0;  // whom the queue is seating
    bool isPrevOption = true;    // whether avatars were shown when the settings opened
};
