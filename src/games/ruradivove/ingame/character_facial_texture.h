#pragma once
#include "platform/scene/component.h"

class Material;
class Texture;

// Faces that follow each other, each for so many frames.
struct FaceSequence {
    std::vector<std::shared_ptr<Texture>> textures;
    std::vector<int> frames;
};
RECORD(FaceSequence, textures, frames)

// A runner's face. What doesn't last leads back to the one with which it walks.
class CharacterFacialTexture : public Component {
    COMPONENT(CharacterFacialTexture)
public:
    void OnCreate() override;

    void Attack(int index) { Show(m_attacks.at(size_t(index)), false, true); }
    void Shield(int index) { Show(m_shields.at(size_t(index)), false, true); }
    void Damage() { Show(m_damage, false, true); }
    void Dash() { Show(m_dash, true, false); }
    void Walk() { Show(m_walk, true, false); }
    void Win() { Show(m_win, false, false); }

private:
    void Show(FaceSequence sequence, bool loops, bool returnsToWalk);
    Routine WaitForFacialAnim(FaceSequence sequence, bool loops, bool returnsToWalk);

    std::string FacialMaterialName;
    std::vector<FaceSequence> m_attacks, m_shields;  // three and two
    FaceSequence m_damage, m_dash, m_walk, m_win;
    float frameTime = 1 / 30.f;

    std::shared_ptr<Material> facialMaterial;
    Routine facialCoroutine;
};
