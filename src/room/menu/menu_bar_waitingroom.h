/*
 * Adds a room's own buttons and displays to MenuBar_Base, and overrides some of the common buttons
 * so that the room's state is asked first. Other code reaches the bar through Inst(), and the
 * private handlers are driven by events that OnStart subscribes to.
 */
#pragma once
#include "lobby/menu/menu_bar_base.h"

class Button;
class Label;
class UIRestore;
enum class ENTER_TYPE : int;
enum class GAMEMODE : int;
enum class TEAM : int;

// The room's menu bar: the common buttons, and beside them the room's number and lock, the teams, the spectators, the
// invitation, and hiding the whole interface for a picture.
class MenuBar_Waitingroom : public MenuBar_Base {
    COMPONENT(MenuBar_Waitingroom)
public:
    static Ref<MenuBar_Waitingroom> Inst() { return inst; }  // also while it is hidden
    // False as well while no bar exists.
    static bool IsUIHidden() { return inst && inst->m_isUI_Hide; }
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void ExitButton() override;
    void ShopButton() override;
    void InvenButton() override;
    void BlueprintButton() override;
    void CoordiButton() override;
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

    // Change it only through RemoveUI and RestoreUI, since the camera's mask, the menu state and
    // the close button have to change with it.
    bool m_isUI_Hide = false;

private:
    void SelectSecret(bool isSecret);
    void ChangeGameMode(GAMEMODE mode);
    void ShowTeamButtons();
    void LieOverPage(bool isOpen);
    void ShowEnterType(ENTER_TYPE type);
    // The event reports the end of a download and ObserverDown expects its progress, hence the
    // negation.
    void OnObserver_Down(bool isEnd) { ObserverDown(!isEnd); }
    void StartGame();
    void SelectTeam(TEAM team);
    bool IsRefusedAtEvent() const;
    void GoToShop(bool isInventory);
    void AskToLeave();
    void Leave(bool isYes);
    void SetHidden(bool isHidden);
    // Static because it touches only UIManager and its camera, none of the bar's own objects.
    static void ShowInterface(bool isShown);

    static inline Ref<MenuBar_Waitingroom> inst;

    Ref<SceneObject> m_Close, m_TeamSelect, m_TeamC, m_ObserverDown, m_inviteButton;
    Ref<Label> m_RoomNum, m_ObserverCount, m_CaptureObserverCount;
    Ref<Button> m_RoomOption, m_TeamA, m_TeamB, m_ObserverButton;
    Ref<UIRestore> m_Restore;
    // The mode last given to ChangeGameMode. The team buttons go by it, while IsRefusedAtEvent
    // asks the room's state directly.
    GAMEMODE m_currentMode{};
    bool m_isOverPage = false;
    // Kept so that OpenPetTag can tell whether a window is still on its way.
    Routine m_openingPet;
};
