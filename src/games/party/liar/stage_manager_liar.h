#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"

class Camera;
class Label;
class ParticleSystem;

// The stage of the liars' game: six places around the pot, the cameras, the gold and the lights. It stands on the
// stage's template, and only shows what it is told. Seats are counted from 0 here.
class StageManager_Liar : public Component {
    COMPONENT(StageManager_Liar)
public:
    static constexpr uint32_t secondPoint = 4800, firstPoint = 2400;  // pots with a third and a second pile

    void OnStart() override;

    void SetData(const OrderedMap<int, Ref<SceneObject>>& avatars);  // by slot; each stands at the place of its number
    void SetLayer();
    void SwapPlayerPosition(const OrderedMap<int, int>& seats);  // by slot

    // ---- Cameras. A portrait's camera sees one player by the layer of the seat.
    void SetTarget(Ref<SceneObject> head, int seat);
    void ResetTarget();

    // ---- The pot. It has its new amount at once, and shows it in a while.
    void OnIntro();
    void IncreaseGold(uint32_t money, int shower);  // to that; 1 to 3: a small to a large shower of gold
    void DecreaseGold(uint32_t decrease);           // by that
    uint32_t Money() const { return m_currentMoney; }

    void OnSpotlightLiar(int seat, bool isLiarWin);
    void OnOutro(int slot, int winnerMoney);

private:
    void Place(Ref<SceneObject> avatar, Ref<SceneObject> place);
    Routine Increase(uint32_t from, uint32_t to);
    Routine Decrease(uint32_t from, uint32_t to);
    void ShowMoney(uint32_t amount);
    Routine Cheer();

    // The template's
    Ref<Camera> m_introCam, m_outroCam;
    std::vector<Ref<SceneObject>> m_players;
    std::vector<Ref<ParticleSystem>> m_showers;  // from the smallest
    std::vector<Ref<SceneObject>> m_goldMeshs;   // from the smallest
    std::vector<Ref<SceneObject>> m_golconda;    // what the winner stands in
    Ref<ParticleSystem> m_golcondaParticle;
    Ref<Label> m_prizeMoneyText;
    Ref<SceneObject> m_winner, m_spotlightObject, m_spotlightGoldObject;

    OrderedMap<int, Ref<SceneObject>> m_userList;
    uint32_t m_currentMoney = 0, m_defaultMoney = 0;
    glm::vec3 m_cameraDefaultPos{0};
    glm::quat m_cameraDefaultRotation{1, 0, 0, 0};
    Routine m_gold;
};

// What each player pays at the start.
uint32_t LiarStake();
