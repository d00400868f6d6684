#pragma once
#include "games/ruradivove/lane/lane_scene_controller.h"
#include "games/ruradivove/net/net_component_ingame_versus.h"

class NetComponent_Ping;
class VersusEnumyController;
class VersusFeverBarUI;
class VersusUIController;
class VersusUserController;
enum class Lane : uint8_t;
enum class RunnerMotion : uint8_t;

// A duel with another player: both run the same song at the same time, and who judges a note better hurts the other.
// The server compares, and its answer for each note drives both sides here. Against the computer, a judge of the
// client's own takes its place.
class VersusIngameSceneController : public LaneSceneController {
    COMPONENT(VersusIngameSceneController)
public:
    void OnCreate() override;

    void Initialize(bool initUI) override;
    void InitCombo() override;
    void GameOver() override;
    void ShowResult(bool) override { GotoNextScene(); }
    Ref<SceneObject> AimTarget() override;

    // ---- What the player does. The judge is a code (VersusUIController::CodeOf), the count a long note's length or 1.
    virtual void ReqGameMode(uint16_t keynoteNumber, uint8_t judge, uint16_t count);
    virtual void ReqMotion(RunnerMotion motion);
    void PlayEffect(size_t index, Lane lane, uint8_t judge, uint16_t count);  // a hit

    // ---- What comes of it
    void OnGameMode(uint16_t keynoteNumber, std::vector<VersusJudgement> sides);
    void OnMotion(uint8_t slot, uint8_t motion);
    void MoveEnumy(RunnerMotion motion);

    VersusUserController& Runner() const;
    Ref<VersusEnumyController> Enumy;
    Ref<VersusUIController> UICon;

protected:
    UITYPE Screen() const override;
    bool AreFiguresLoaded() const override;
    Routine Enter() override;
    bool IsHudReady() const override;
    Routine AwaitTime() override;

    float EnumyStartX = 12, EnumyEndX = 6;

private:
    void OnRemoveUser(uint32_t uid);
    void ShowFever(Ref<VersusFeverBarUI> bar, const VersusJudgement& side, bool VersusIngameSceneController::*isShown);
    Routine CloseInTime();

    Request<NetComponent_Ping> m_netPing;
    Request<NetComponent_IngameVersus> m_netIngame;
    bool m_userFever = false, m_enumyFever = false;  // one is being shown
    Routine m_closing;
};
