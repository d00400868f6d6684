#pragma once
#include "avatar/model/look_types.h"
#include "avatar/render/avatar_piece.h"

class AngleCorrectionByTarget;

// The skeleton that everything else is bound to, and how far its shoes lift it.
class AvatarBody : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void Load(FIGURE figure);
    void Destroy();

    FIGURE Figure() const { return m_figure; }
    Ref<SceneObject> Object() const { return m_body; }
    Ref<SceneObject> RootBone() const { return m_rootBone; }
    Ref<SceneObject> Head() const { return m_head; }
    Ref<SceneObject> FindBone(std::string_view name) const;  // also among what hangs on it
    float RootBoneLift() const;
    float Lift() const;

    void AddCollider();
    void AddAngleCorrection();
    Ref<AngleCorrectionByTarget> AngleCorrection() const { return m_angleCorrection; }

    void MeasureShoes(const SceneObject& model);  // before it is bound
    float ShoesHeight() const { return m_shoesHeight; }

private:
    FIGURE m_figure = FIGURE::NONE;
    Ref<SceneObject> m_body, m_rootBone, m_head;
    Ref<AngleCorrectionByTarget> m_angleCorrection;
    float m_startY = 0, m_rootBoneStartY = 0;
    float m_shoesHeight = 0.05f;
};
