#pragma once
#include "play/stage/dancers/char_ctrl_ingame.h"

class AssetUse;

// A skater. Skating goes on from mission to mission; what a round was like decides how its break is spent.
class CharCtrl_Figure : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_Figure)
public:
    CharCtrl_Figure();
    ~CharCtrl_Figure() override;
    void OnFrame() override;
    void OnDestroy() override;

    void LoadEffect();  // the ring of light around a spin

    void Opening() { ChangeAnimationController(false, true); }  // it waits for the first mission
    void Dance(int rand) override;
    void Result(bool isSuccess, int rand) override;

    // ---- Breaks
    void AddJudge(MISSION_JUDGE judge) { m_Listjudge.push_back(judge); }
    bool isSpecialDance() const;  // all since the last break was perfect
    void SpecialDance(int index);
    void SpecialDanceFail();
    void EndSpecialDance();

    void Win(int place);  // on the podium, 1 to 3

private:
    void Pose(const std::string& trigger, const std::string& face, bool isLoop);
    void SpotLight(bool isActive);

    bool m_isDanceTime = false;
    std::vector<MISSION_JUDGE> m_Listjudge;
    std::unique_ptr<AssetUse> m_effectUse;
    Ref<SceneObject> m_figureParticleObject;
};
