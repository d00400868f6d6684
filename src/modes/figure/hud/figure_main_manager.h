#pragma once
#include "platform/scene/scene_object.h"

class AssetUse;
class ParticleSystem;
class Sprite;

// The screen around a song on ice: the intro, the round and how much of it is over, the stamp for an all-wow round, and
// the black between song and podium. It also brings the lights over the ice.
class Figure_MainManager : public Component {
    COMPONENT(Figure_MainManager)
public:
    enum class eTYPE { NONE, ROUND_1, ROUND_2, ROUND_3, SPECIAL_TIME, END };

    Figure_MainManager();
    ~Figure_MainManager() override;
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void OffIntro();
    void SetRound(eTYPE type);  // its title flashes; NONE and END take round and bar away
    void SetProgress(float fill);
    void DoAllWowTween(bool isAllwow);
    double BlackScreen(bool isFade);  // to black, or back; gives how long it takes
    void OnResult();

    bool IsWin = true;  // which music the result has

private:
    void LoadEffect();
    void LoadedParticle(Ref<SceneObject> effect);
    static void Replay(Sprite& sprite);  // its tweens, from their beginning

    Ref<Sprite> IntroSprite, RoundSprite, RoundPrograssSprite, roundSprite_big, blackSprite, allWowTween;
    std::unique_ptr<AssetUse> m_effectUse;
    Ref<SceneObject> m_groundParticleObject;
};
