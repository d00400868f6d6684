#pragma once
#include "platform/scene/component.h"

class Material;
class MeshRenderer;
class ParticleSystem;
class Texture;
enum class TEAM : int;

// A bomb that somebody holds: it stays upright whatever the hand does, and looks angrier from level to level.
class BombEffect : public Component {
    COMPONENT(BombEffect)
public:
    void OnCreate() override;
    void OnLateFrame() override;

    void SetTeam(TEAM team);  // it looks to the middle
    void SetBomb(bool isActive, uint8_t power);
    void SetPower(uint8_t power);  // 1 to 3; any other changes nothing
    void Bomb();                   // explodes

    void SetTexture(int index);
    int GetTextureIndex() const { return m_index; }
    void SetScale(float scale);
    void SetLayer(int layer);

private:
    Ref<ParticleSystem> m_Particle;
    Ref<SceneObject> m_Bomb, m_wick;
    Ref<MeshRenderer> m_Render;
    std::vector<std::shared_ptr<Texture>> m_TexList;
    std::vector<Ref<SceneObject>> m_wickDummy;  // the wick's end, by level
    bool FixedRotate = false;                   // it turns with what it is on

    std::shared_ptr<Material> m_Mat;
    int m_index = -1;
};
