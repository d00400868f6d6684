#pragma once
#include "platform/scene/component.h"

class PlayerSlot_Side;
class Reply;
class SlotUI;
enum class ENTER_TYPE : int;
enum class GAMEMODE : int;
enum class SlotState : int;
enum class TEAM : int;
struct GameRoomOption;
struct UserInfo;

// The column of the room's six slots. It keeps its rows in the order of the teams and sends the master's commands.
class SlotUI_Side : public Component {
    COMPONENT(SlotUI_Side)
public:
    static constexpr int NPC_SLOTS = 3;  // against the computer's dancers, half of the room is theirs

    static Ref<SlotUI_Side> Inst() { return m_Inst; }  // also while it is hidden
    static bool IsTeamMode(GAMEMODE mode);
    void OnCreate() override;

    // A slot that the room doesn't have is ignored.
    void SetSlot(int slot, const std::shared_ptr<UserInfo>& user);
    void EmptySlot(int slot);
    void SetReady(int slot, bool isReady);
    void SetSlotState(const std::vector<SlotState>& states);  // only ever locks
    bool IsThereUseableSlot() const;

    Reply KickUser(int slot);
    Reply SlotLock(bool isLocked, int slot);

    // ---- The slots of the computer's dancers, which the master keeps closed (npc_rows.cpp)
    void PlayUpdateAddSlot();
    void StopUpdateAddSlot() { m_CoUpateNpcSlot.Stop(); }
    void ClearNPCSlot();

private:
    using Row = Ref<PlayerSlot_Side>;

    Row RowOf(int slot) const;
    void Reposition();
    int GroupOf(const PlayerSlot_Side& row) const;
    void OnChangeTeam(TEAM team, int slot);
    void OnChangeGameMode(GAMEMODE mode);
    void OnChangeSlot(int command, int slot, ENTER_TYPE enterType);
    void OnNetStrength(int slot, int strength);
    void OnChangeGameRoomOption(const std::shared_ptr<GameRoomOption>& option);

    std::vector<Row> EmptyRowsLastFirst() const;
    void ReflashNPCSlot();
    Routine KeepNpcSlotsClosed();
    Routine OpenNpcSlots();

    static inline Ref<SlotUI_Side> m_Inst;

    std::vector<Row> m_PlyerSlots;
    Ref<SlotUI> m_strip;  // shows the same
    GAMEMODE m_currentMode{};
    int m_slotChanges = 0;  // counted, for a routine that waits for the next
    Routine m_CoUpateNpcSlot, m_CoClearNPCSlot;
};
