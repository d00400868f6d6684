#pragma once
#include "platform/scene/component.h"
#include "room/room_types.h"

class Button;
class Label;
class PlayerSlot_DownIcon;
class SlotUI_Side;
class Sprite;
struct UserInfo;

// A row of the slot column: a player, or an empty slot. For the master it has the buttons to lock it, to send its
// player out, and to hand the room over.
class PlayerSlot_Side : public Component {
    COMPONENT(PlayerSlot_Side)
public:
    enum class Npc { NONE, NPC_ON, NPC_OFF };  // an empty row may be kept for one of the computer's dancers

    void OnCreate() override;

    void SetSlotNumber(int slot) { m_slotNumber = slot; }
    void SetData(std::shared_ptr<UserInfo> user);
    void SlotEmpty();
    void SetReady(bool isReady);  // the master's mark stays
    void SetTeam(TEAM team);
    void SetTeamMode(bool hasTeams);
    void SetNetStrength(int strength);
    void Lock(bool isLocked);
    void Npclock(Npc npc);

    int SlotNumber() const { return m_slotNumber; }
    bool IsEmpty() const { return !m_Info; }
    const std::shared_ptr<UserInfo>& User() const { return m_Info; }
    bool IsLocked() const { return m_SlotLocked; }
    TEAM Team() const { return m_Team; }
    bool IsNPCSlot() const { return m_npc == Npc::NPC_ON; }
    bool IsNPCSlotEmpty() const { return m_npc == Npc::NPC_OFF; }

    void SlotLock();
    void KickUser() { AskToKick(); }
    void MasterChange();
    void MasterTakeover();

private:
    const char* Background() const;
    void ShowBackground();
    void RefreshMaster();
    void MasterChangeMode(bool isOpen);
    Routine AskToKick();
    bool Shows(uint32_t uid) const;
    void OnDownloadMusic_Ani(uint32_t uid, bool isStart);
    void OnChangeNickName(uint32_t uid, const std::string& name);
    void OnLevelUp(uint32_t uid, const std::string& nickname, int level);

    Ref<SlotUI_Side> m_SlotUI;
    Ref<Button> m_Base, m_ChageIcon;
    Ref<Label> m_LevelLabel, m_NameLabel;
    Ref<Sprite> m_Status, m_Network;
    Ref<SceneObject> m_MasterIcon, m_Out;
    Ref<PlayerSlot_DownIcon> m_Down;

    int m_slotNumber = 0;
    std::shared_ptr<UserInfo> m_Info;
    bool m_SlotLocked = false;
    bool m_hasTeams = false;
    TEAM m_Team = TEAM::NONE;
    Npc m_npc = Npc::NONE;
};
