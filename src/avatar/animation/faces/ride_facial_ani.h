#pragma once
#include "platform/scene/component.h"

class Material;
class Renderer;
class Texture;
struct FacialAnimation;

// The face of a ride that has one: a flip-book on one of its materials. It comes with the ride's model.
class Ride_FacialAni : public Component {
    COMPONENT(Ride_FacialAni)
public:
    void OnCreate() override;

    void SetRideName(const std::string& rideName) { m_RideName = rideName; }
    void PlayAni(const std::string& aniType, bool isLoop);
    void ChangeTexture(const std::string& textureName);  // the first drawing for a name that the ride lacks

    std::string m_TagetMatarialName;
    Ref<Renderer> m_Taget;
    std::vector<std::shared_ptr<Texture>> m_TextureList;
    std::vector<std::string> m_TextureName;

private:
    Routine Co_PlayAni(std::vector<std::shared_ptr<FacialAnimation>> frames, bool isLoop);

    std::shared_ptr<Material> m_Mat;
    std::string m_RideName;
};
