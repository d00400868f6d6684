#pragma once
#include "platform/scene/component.h"

class Animator;
class Material;
class Texture;

// The painted face of the bucket: still for a while, then making faces, and so on until the bucket comes off.
class Bucket_Facial : public Component {
    COMPONENT(Bucket_Facial)
public:
    void OnCreate() override;
    void OnDisable() override;

    void GetAni(Ref<Animator> wearer) { m_Ani = wearer; }
    void FacialOff();  // begins with the still face
    void FacialOn();

private:
    void FacialChange();
    void StartPhase(bool isMoving);

    std::shared_ptr<Material> m_Mat;
    std::vector<std::shared_ptr<Texture>> m_Facial_Ani;
    std::shared_ptr<Texture> m_Facial2;
    Ref<Animator> m_Ani;
    size_t Facial_Count = 0;
    bool m_isFacialAni = false;
};
