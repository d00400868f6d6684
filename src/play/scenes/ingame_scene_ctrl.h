#pragma once
#include "app/scene_ctrl.h"

class CameraCtrl_Base;
class GameLoop;
class NetScenario_Ingame;
struct ModeBuildUp;
struct ModeRow;

// What the build-ups of all games share. All that differs from mode to mode stands in the mode's row, whose hooks get
// this controller: a mode's own controller is only a name for the one of its kind.
class InGameSceneCtrl : public SceneCtrl {
    COMPONENT(InGameSceneCtrl)
public:
    void OnCreate() override;

    Ref<NetScenario_Ingame> Net() const { return m_net; }  // none for a mode without requests
    Ref<GameLoop> Loop() const { return m_loop; }          // none until it is made
    // For a hook: more screens, awaited like the row's.
    Routine LoadScreens(std::vector<UITYPE> screens, std::vector<UITYPE> worldScreens = {});
    // There will be no game: the player is told, and led to the lobby. Who awaits it does not go on.
    Routine GiveUp(TextEnum why);

    bool m_isNextMaster = false;  // the player has become the room's master before the generator was seeded

protected:
    Routine SceneProgress() final;
    virtual std::vector<UITYPE> ScreensOfStyle() const { return {}; }
    virtual Routine LoadSong() { co_return; }
    virtual void OnScreensLoaded() {}
    virtual Routine BuildGame() = 0;  // the generator has just been seeded; it ends when the scene may show itself
    virtual void HandOverToLoop() {}

    Ref<CameraCtrl_Base> MakeCamera();
    Routine RunHook(Routine (*hook)(Ref<InGameSceneCtrl>));
    void Step(const std::string& label);

    const ModeBuildUp* m_buildUp = nullptr;
    Ref<NetScenario_Ingame> m_net;
    Ref<GameLoop> m_loop;

private:
    bool FindRequests(const ModeRow& row);
    std::vector<UITYPE> Screens() const;
    int CountSteps() const;
    Routine LoadStage();
    void FitScreens();
    Routine FillBar();
    Routine OfferWayOut();
    bool IsLoadingOver() const;
    void LeaveLoading();
    void HandleOnNextMaster_Ingame(uint32_t uid);
    void OnEndLoadingObject() { Step("item"); }

    int m_stepsDone = 0;
    bool m_hasGivenUp = false;
};
