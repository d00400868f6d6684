#pragma once
#include "app/scene_ctrl.h"

class NetComponent_EnterRoom;

// Builds the lobby. Its first visit also makes the managers and screens that last for the run, and fetches all that the
// player has. Servers depend on the order of these requests.
class LobbySceneCtrl : public SceneCtrl {
    COMPONENT(LobbySceneCtrl)
public:
    void UpdateMusic(bool isKicked);

protected:
    Routine SceneProgress() override;

private:
    Routine KeepWayOut(Ref<Entity> buildUp);
    void LeaveRoomBehind();
    Routine MakeManagers();
    Routine MakeSocialScreens();
    Routine FetchTheRest();
    Routine RefreshPlayer();
    Routine EnterLobbyRoom();
    void SuccessEnter();
    void FailureEnter();
    Routine OpenScreens();
    Routine WaitForAvatar();
    Routine OfferTutorial();
    Routine HoldFacebookAccount();
    Routine OfferAttendance();
    void TellWhyPlayerIsBack();

    std::shared_ptr<NetComponent_EnterRoom> m_Enter;
    bool m_isKicked = false;  // from a room, or by a lost link
    int m_exitReason = 0;
    bool m_hasTutorialRun = false;
};
