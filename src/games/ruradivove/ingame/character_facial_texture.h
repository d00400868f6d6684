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
    void Attack(int index) { Show(At(m_attacks, index), false, true); }
    void Shield(int index) { Show(At(m_shields, index), false, true); }
    void Damage() { Show(m_damage, false, true); }
    void Dash() { Show(m_dash, true, false); }
    void Walk() { Show(m_walk, true, false); }
    void Win() { Show(m_win, false, false); }

private:
    static FaceSequence At(const std::vector<FaceSequence>& sequences, int index) {
        return size_t(index) < sequences.size() ? sequences[size_t(index)] : FaceSequence();
    }
    void FindFace();
    void Show(FaceSequence sequence, bool loops, bool returnsToWalk);
    Routine WaitForFacialAnim(FaceSequence sequence, bool loops, bool returnsToWalk);

    std::string FacialMaterialName;
    std::vector<FaceSequence> m_attacks, m_shields;  // three and two
    FaceSequence m_damage, m_dash, m_walk, m_win;
    float frameTime = 1 / 30.f;

    std::shared_ptr<Material> facialMaterial;
    Routine facialCoroutine;
};
