#pragma once
#include "platform/scene/component.h"

class Animator;
class ParticleSystem;

// The shots of a versus game. Each judged note fires one from a ring of slots. Half way it waits for the verdict, when
// that is late; then it goes on to one side or the other, and the verdict's callback runs as it lands. Verdicts come in
// the order of the shots.
class ParticlePoolController : public Component {
    COMPONENT(ParticlePoolController)
public:
    using Landed = Callback<void(int damage)>;

    void OnCreate() override;

    void OnParticle(bool onHit);  // the player's own side fires too when the note was hit
    // A note that is held: both sides of the next slot glow until the end.
    void OnCharge();
    void OnDischarge();

    // 1: the opponent is hurt, 0: the player is, 2: nobody.
    void RecvIndex(uint8_t result, Landed callback, int damage, bool isDead);
    void RecvParticle(uint8_t result, Landed callback, int damage, bool isDead);  // with a shot of its own

    int SlotCount() const { return int(m_enumySide.slots.size()); }
    int WaitingShots() const { return int(m_waitIndexList.size()); }

private:
    struct Slot {
        Ref<Animator> animator;
        std::vector<Ref<ParticleSystem>> particles;
        std::vector<bool> loops;  // as the template has them
    };
    struct Side {
        std::vector<Slot> slots;
        glm::vec3 home{0};
        void Gather(const SceneObject& parent);
        void GoHome(Slot& slot) const;
        void Fire(size_t index);
    };
    struct Verdict {
        uint8_t result = 0;
        Landed callback;
        int damage = 0;
    };

    Routine Fly(int shot, size_t slot, bool onHit);
    static void SetLooping(Slot& slot, bool loops);
    static void Quench(Slot& slot);

    Ref<SceneObject> Enumy, User;  // the slots of each side stand below these
    Ref<ParticleSystem> DelayParticle, ExtinctionParticle;

    Side m_enumySide, m_userSide;
    size_t m_particleIndex = 0;
    int m_keynoteIndex = 0;      // shots fired
    int m_recvKeynoteIndex = 0;  // verdicts received
    std::set<int> m_waitIndexList;
    std::map<int, Verdict> m_recvIndexList;
    bool isDead = false;  // the last verdict has ended the game
};
