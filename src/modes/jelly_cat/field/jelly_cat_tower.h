#pragma once
#include "platform/scene/component.h"

class JellyCat_Sequence;
class Label;
class Sprite;
class Tween;
class Widget;
enum class TEAM : int;

// A team's tower. It crumbles below half and below 30 percent of its hit points.
class JellyCat_Tower : public Component {
    COMPONENT(JellyCat_Tower)
public:
    void Build(TEAM team, int fullHp);
    void UpdateHp(int newHp, bool isHit);
    int Hp() const { return hp; }
    glm::vec3 Muzzle() const;  // where the balloons leave and arrive, in the field's space

private:
    void ShowDamage(int picture);
    void Warn(int percent);

    Ref<Sprite> m_picture;
    Ref<SceneObject> muzzle;
    Ref<Label> label_hp;
    Ref<JellyCat_Sequence> sequence_TowerFx;
    Ref<Label> label_Tower;  // flies up at each hit
    std::vector<Ref<Tween>> fx_Tower;
    Ref<SceneObject> TowerHpImage;  // the badge of a tower in danger
    Ref<Sprite> TowerHpPerImage;

    TEAM team{};
    int hp = 0, fullHp = 0;
};
