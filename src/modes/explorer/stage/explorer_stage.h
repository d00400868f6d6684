#pragma once
#include "modes/explorer/explorer_types.h"
#include "platform/scene/scene_object.h"

class CharCtrl_Ingame;
class CharManager_Ingame;

// The floor of a fight: who stands where, what opens under a team's feet, the marks over the heads, and who has fallen.
// The managers of both styles have one.
class ExplorerStage : public Component {
    COMPONENT(ExplorerStage)
public:
    void OnCreate() override;

    // Places in pairs, a dealer's and a healer's.
    virtual void Build(const std::vector<Ref<SceneObject>>& places);
    virtual void Prepare(CharCtrl_Ingame& dancer);  // for what may become of it
    virtual Routine LoadBoss();
    ExplorersBySlot Seat(const std::vector<std::shared_ptr<ExplorerData>>& explorers);

    void TakeTurn(const ExplorerTurn& turn);
    void OnTrap();  // the marks of the last turn show now
    virtual void ShowScore(const ExplorerData& explorer, const ExplorerScore& score);
    virtual void MarkHitTime(const ExplorerData& explorer, uint8_t slot);
    void StopEffects();
    void CheckDeadUser(int slot);  // the player has died or left

protected:
    using Effects = std::array<Ref<SceneObject>, 3>;  // of the teams
    Effects MakeEffects(const std::string& name, const std::vector<Ref<SceneObject>>& places);
    static void Play(const Ref<SceneObject>& effect);
    static void Stop(const Ref<SceneObject>& effect);

    virtual bool IsInDanger(const ExplorerTurn::Team& team) const { return team.IsMarked(); }
    virtual void Bury(CharCtrl_Ingame& dancer);

    Ref<CharManager_Ingame> m_dancers;
    Effects m_trapEffect;
    ExplorerTurn m_turn{};  // the last one

private:
    void ChangeGraveStone(int slot);

    Effects m_healEffect;
    uint8_t m_ownTeam = 0;  // none of a spectator
    std::vector<int> m_deadUserList;
};

// Lightning strikes teams that are electric or on a mission. Nobody heals.
class ExplorerRuzizozStage : public ExplorerStage {
    COMPONENT(ExplorerRuzizozStage)
public:
    void Build(const std::vector<Ref<SceneObject>>& places) override;
    void Prepare(CharCtrl_Ingame& dancer) override;
    Routine LoadBoss() override;
    void ShowScore(const ExplorerData& explorer, const ExplorerScore& score) override;
    void MarkHitTime(const ExplorerData& explorer, uint8_t slot) override;

protected:
    bool IsInDanger(const ExplorerTurn::Team& team) const override;
    void Bury(CharCtrl_Ingame& dancer) override;

private:
    bool Succeeds(const ExplorerData& explorer, const ExplorerScore& score) const;
};
