#pragma once
#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/ingame/user_controller.h"
#include "platform/stage/light.h"

class LaneKeynoteController;
class Texture;

// What raids and duels share: a scene with baked light, figures that run in, and a song whose notes come down two
// lanes. A run ends with the song, or when somebody has fallen.
class LaneSceneController : public IngameSceneController {
    COMPONENT(LaneSceneController)
public:
    void OnCreate() override;
    void OnDestroy() override;
    Routine WaitingForSceneLoading() override;
    void GotoNextScene() override { LeaveGame(Screen()); }
    Routine StartIngame() override;
    void GameOver() override;

    Ref<UserController> User;

protected:
    virtual UITYPE Screen() const = 0;
    virtual bool AreFiguresLoaded() const { return User->LoadingComplete; }
    virtual Routine Enter() = 0;                // the figures run in
    virtual bool IsHudReady() const = 0;        // its bars have filled
    virtual Routine AwaitTime() { co_return; }  // at which the song begins

    Ref<LaneKeynoteController> KeynoteCon;
    float UserStartX = -6, UserEndX = 0;  // how far down the lanes the runner enters, and stands

private:
    std::vector<std::shared_ptr<Texture>> lightMapColorArray, lightMapDirArray;
    std::vector<Lighting::LightMap> m_lobbyLight;
};

// A runner who turns as the scene says.
class LaneUserController : public UserController {
    COMPONENT(LaneUserController)
public:
    void OnCreate() override;
    void Initialize(glm::vec3 defaultPos, glm::vec3 walk, glm::vec3 idle, glm::vec3 dash) override;
};
