#pragma once
#include "avatar/model/look_types.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

class Animation;
class AssetUse;
enum class StageType : int;
struct ABInfo;
struct STAGEINFO;
struct WR_INFO;

// Brings the place that a scene shows: the stage of a game, or the waiting room of a premium item. Whoever asks for one
// waits until m_isDone. A room stays on show until the next one is there; a stage makes room at once.
class StageLoader : public Component {
    COMPONENT(StageLoader)
public:
    static Ref<StageLoader> Inst();  // made at its first use
    void OnCreate() override;

    void LoadStage(int id);             // 0: a random one
    void LoadWaitingroom(uint32_t id);  // by the premium item; 0: the usual room
    void DestroyStage();
    bool m_isDone = false;
    Ref<SceneObject> m_Obj;                       // what is shown
    Ref<SceneObject> m_Dummy;                     // its first six children are the places of a room's avatars
    std::shared_ptr<STAGEINFO> CurrentStageInfo;  // empty in a room

    void SetLayer(int layer);

    // Stages, in the order of their table.
    int IngameStageCount() const;
    int GetStageID(int position) const;
    int GetStageID(StageType type) const;  // the first one; 0 without one
    int GetStageIndex(int id) const;
    bool isSelectStage(int id) const;  // players may choose it
    int GetRandomStage() const;
    std::shared_ptr<ABInfo> LargeIconABInfo(int id) const;
    std::shared_ptr<ABInfo> SmallIconABInfo(int id) const;

    // Waiting rooms by item: the usual one is 0.
    int WaitingRoomCount() const { return int(m_ActiveWaitingroom.size()); }
    uint32_t WaitingRoomAt(int position) const;
    uint32_t GetWaitingRoomID(uint32_t id) const;  // 0 for one that isn't open
    std::shared_ptr<WR_INFO> GetWRInfo(uint32_t id) const;
    std::shared_ptr<WR_INFO> GetWRInfo() const { return GetWRInfo(0); }
    std::shared_ptr<WR_INFO> GetNowWaitroomInfo() const;
    std::shared_ptr<ABInfo> LargeWaitingRoomIconABInfo(uint32_t id) const;
    static bool CheckInvenVIPItem(int id);  // the player owns it

    bool isLoad() const { return m_listDestoryStage.size() == 1; }
    int GetCurrentStage() const;  // the room on show; -1 for a stage and for none
    int CurrentWaitingRoomItemID() const { return m_shownRoom; }
    uint32_t GetNextWaitingRoom() const;  // asked for last
    std::string VIPName() const;
    std::array<Ref<Animation>, 8> VIPSlotAnimation;

private:
    static constexpr int NO_ROOM = -1;

    // A model that is on its way or there.
    struct OldLoadStage {
        int StageID = NO_ROOM;
        std::shared_ptr<AssetUse> use;
        Ref<SceneObject> obj;
        bool hasArrived = false;
    };

    void Request(int room, std::shared_ptr<ABInfo> address);
    void Arrived(Ref<SceneObject> object);
    bool IsLost() const;
    void UnloadingPreStage();
    void ReadRooms();
    void MakeDummy(uint32_t room);
    void ShowRoom(int room);

    static Ref<StageLoader> m_Inst;
    std::vector<OldLoadStage> m_listDestoryStage;  // newest last
    int m_shownRoom = NO_ROOM;
    bool m_hasOwnDummy = false;                                          // the program has one for this very room
    OrderedMap<uint32_t, std::shared_ptr<WR_INFO>> m_ActiveWaitingroom;  // by rising item
};
