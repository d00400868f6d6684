#pragma once
#include "avatar/render/avatar_piece.h"

class Animator;

// The props of a rare accessory's show. They stand still until it begins.
class RareProps : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void Fit(SceneObject& model, float scale, const std::string& bone);
    void Hold(Ref<Animator> animator);
    void Play();
    void Forget() { m_animators.clear(); }
    void LetWornAppear();

private:
    std::vector<Ref<Animator>> m_animators;
};
