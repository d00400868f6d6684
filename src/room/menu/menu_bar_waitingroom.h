#pragma once
#include "platform/scene/component.h"

class Button;
class Label;
class UIRestore;
enum class ENTER_TYPE : int;
enum class GAMEMODE : int;
enum class TEAM : int;

// The room's menu bar: the common buttons, and beside them the room's number and lock, the teams, the spectators, the
// invitation, and hiding the whole interface for a picture.
// pending: MenuBar_Base (the base class)
class MenuBar_Waitingroom : public Component {
    COMPONENT(MenuBar_Waitingroom)
public:
    static Ref<MenuBar_Waitingroom> Inst() { return inst; }  // also while it is hidden
    static bool IsUIHidden() { return inst && inst->m_isUI_Hide; }
    void OnCreate() override;
    void OnStart() override;

    void ExitButton();
    void ShopButton();
    void InvenButton();
    void BlueprintButton();
    void CoordiButton();
    void OpenRoomOption();
    void SelectTeamA();
    void SelectTeamB();
    void SelectTeamC();
    void Observer();
    void Intive();

    void RemoveUI();
    void RestoreUI();
    void SetJoystickParent(Ref<SceneObject> parent);

    void ChangePersonCount();
    void SetObserverCount(int count);
    void ObserverDown(bool isDownloading);
    void OpenPetTag(uint32_t userUID, uint32_t ownerUID, uint64_t petUID, int accID, int plug);

    bool m_isUI_Hide = false;

private:
    void SelectSecret(bool isSecret);
    void ChangeGameMode(GAMEMODE mode);
    void ShowTeamButtons();
    void ShowEnterType(ENTER_TYPE type);
    void OnObserver_Down(bool isEnd) { ObserverDown(!isEnd); }
    void StartGame();
    void SelectTeam(TEAM team);
    void GoToShop(bool isInventory);
    Routine AskToLeave();
    Routine OpenObserverList();
    Routine OpenPetWindow(uint32_t userUID, uint32_t ownerUID, uint64_t petUID, int accID, int plug);
    void ShowOnly(const char* layer);

    static inline Ref<MenuBar_Waitingroom> inst;

    Ref<SceneObject> m_Close, m_TeamSelect, m_TeamC, m_ObserverDown, m_inviteButton;
    Ref<Label> m_RoomNum, m_ObserverCount, m_CaptureObserverCount;
    Ref<Button> m_RoomOption, m_TeamA, m_TeamB, m_ObserverButton;
    Ref<UIRestore> m_Restore;
    GAMEMODE m_currentMode{};
    Routine m_openingPet;
};
