#pragma once
#include "play/stage/dancers/char_ctrl_ingame.h"

class BombEffect;

// A dancer who may get a bomb into the hand. Who has it doesn't dance, and who is blown up lies there until the next
// dance.
class CharCtrl_Bomb : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_Bomb)
public:
    using CharCtrl_Ingame::Dance;
    using CharCtrl_Ingame::Init;
    using CharCtrl_Ingame::Ready;
    void Init(const std::string& animatorName, GAMEMODE mode) override;
    void Dance(int rand) override;

    void TakeBomb(uint8_t level);  // or a new level of the one in the hand
    void DropBomb();
    void Explode();
    bool HasBomb() const { return m_isBomb; }
    void BeginMission() { m_explosion.Stop(); }
    void DanceFreely();  // in a dance time: the bomb is out of sight
    void Close(bool isHonoured);

private:
    Routine PutOnProps();
    Routine BombAni();
    void LoseBomb();
    void ShowStun(bool isShown);

    Ref<SceneObject> m_BombObj, m_StunEffect;
    Ref<BombEffect> m_Bomb;
    bool m_isBomb = false;
    bool m_isClosing = false;
    int NowDance = 0;
    Routine m_explosion;
};

class CharCtrl_Classic_Bomb : public CharCtrl_Bomb {
    COMPONENT(CharCtrl_Classic_Bomb)
};

class CharCtrl_Bubble_Bomb : public CharCtrl_Bomb {
    COMPONENT(CharCtrl_Bubble_Bomb)
};
