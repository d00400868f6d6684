#pragma once
#include "app/scene_ctrl.h"

class NetScenario_WaitingRoomNotify;
class UserInfo_Room;
class Waitingroom_State;

// Builds the room behind the loading screen: stage, camera, state and users, then the screens. From there on the room
// runs by itself.
class WaitingRoomSceneCtrl : public SceneCtrl {
    COMPONENT(WaitingRoomSceneCtrl)
public:
    static constexpr float CHECK_TIME = 180;  // a build-up that takes longer is reported

    void DestroyScene() override;

protected:
    Routine SceneProgress() override;

private:
    template <class T>
    T& MakeObject(const char* name);
    Routine LoadRoomKindBoard();
    Routine WaitForResultScreen();
    void SilenceJukeBox() const;
    Routine LoadStage();
    Routine WaitForOption();
    Routine OfferRetry(TextEnum question);
    void Finish();
    void WelcomeBack() const;
    void HandScreensToBoard() const;
    void RememberNames() const;
    void TimeChecker();

    Ref<NetScenario_WaitingRoomNotify> m_notify;
    Ref<Waitingroom_State> m_state;
    Ref<UserInfo_Room> m_users;
};
