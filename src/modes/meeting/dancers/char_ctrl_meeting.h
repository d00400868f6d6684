#pragma once
#include "modes/meeting_types.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

class ParticleSystem;

// Proposes to the partner with something in the hand or in the air, and takes or refuses what the partner offers.
class CharCtrl_Meeting : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_Meeting)
public:
    using CharCtrl_Ingame::Dance;
    using CharCtrl_Ingame::Init;
    void Init(GAMEMODE mode) override { Init("ClassicDance_Meeting", mode); }
    void Init(const std::string& animatorName, GAMEMODE mode) override;
    void OnDestroy() override;
    void Dance(int rand) override;

    static bool IsFlawless(MISSION_JUDGE judge);  // in either style
    void Propose(bool isSender, MISSION_JUDGE judge);
    void Success(bool male);
    void Fail();
    void RemoveProposeObj();

    void SetPosImmediately(glm::vec3 position, glm::quat rotation);
    std::string m_RealName() const;
    MeetingGenderType NowPos = MeetingGenderType::None;  // the stand

private:
    bool IsMan() const;
    float GetPosY() const;
    Routine PutOnProps();
    void ShowProp(bool isSuccess);
    void Pose(const std::string& state, const std::string& face);

    Ref<SceneObject> m_Success, m_Fail;  // a man's are in his hand, a woman's in front of her
};
