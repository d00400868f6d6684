#pragma once
#include "modes/pool_party/pool_party_channel.h"
#include "platform/scene/scene_object.h"
#include "play/stage/light/footing.h"

class CharCtrl_Ingame;
class CharManager_Ingame;
class CinemaCamera_PoolParty;
class PoolPartyStageGimmick;

// Who stands at the edge of the pool, in safety or in danger, and who has fallen in. It stages what the server says,
// and ends the game when nobody is left. The dancers of both styles have one.
class PoolStage : public Component {
    COMPONENT(PoolStage)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void OnLateFrame() override;

    void Begin();          // all are loaded
    void Leave(int slot);  // for good; it counts like a fall
    void ChangeFixedCamera();

private:
    using Players = std::vector<PoolPlayer>;
    struct Place {
        PoolState preState = PoolState::SAFE;
        Footing footing;
        Routine idle;
    };

    Ref<CharCtrl_Ingame> Dancer(int slot) const;
    bool Stands(int slot) const { return m_places[size_t(slot)].preState != PoolState::FALLEN; }
    void Idle(int slot, int pose);
    Routine PlayIdleAnimation(int slot);

    void OnRecvScorePoolParty(const Players& players);
    void React(int slot, const PoolPlayer& player);
    void Fall(int slot);
    void Record(int slot);  // the fall that is filmed
    void OfferNoteSwitch();
    void Out(int slot);
    void CallEndGame();
    void OnEndGame(bool isGameOver);

    std::array<Place, PoolPartyChannel::SLOTS> m_places;
    std::set<int> deadUserList;  // who has fallen or left
    Ref<PoolPartyStageGimmick> stageGimmick;
    Ref<CinemaCamera_PoolParty> cinemaCamera;
    int m_idlePoses = 4;
    bool m_isOver = false;
};
