#pragma once
#include "avatar/render/loading/model_slot.h"
#include "core/screens/particle_type.h"
#include "platform/scene/component.h"

class Material;

// Shows one effect of the particle table for avatars, and then destroys its own object. Either both heights are set,
// and it appears between them, or CreateParticle hangs it on a bone.
class ParticleCtrl : public Component {
    COMPONENT(ParticleCtrl)
public:
    // On an object of its own, and listed in ParticleManager until it begins to load.
    static ParticleCtrl& Create(PARTICLE_TYPE type);

    void OnFrame() override;
    void OnDestroy() override;

    void CreateParticle(Ref<SceneObject> form);  // the bone is looked for below it
    void CalculateHeight();
    void DeleteParticle();

    float SenderHeight = 0, ReceiverHeight = 0;
    PARTICLE_TYPE Particle = PARTICLE_TYPE::NONE;
    int ParticleID = 0;
    bool isCreated = false;  // the one on a bone plays. One that can't be had is gone instead.

private:
    void Load(AssetUse::Address address, Callback<void()> arrived);
    float Play();
    void ShowBetween();
    Routine ShowOnBone(Ref<SceneObject> form, std::string bone);

    ModelSlot m_effect;
    glm::vec3 m_position{0};
};

// Stands in an effect whose materials show shared textures, and loads them.
class ParticleSharedTextureLoader : public Component {
    COMPONENT(ParticleSharedTextureLoader)
public:
    void OnStart() override;
    bool isLoaded() const;  // as far as they can be had

    std::vector<std::shared_ptr<Material>> Materials;
    std::vector<std::string> TextureNames;  // one for each

private:
    bool m_hasAsked = false;
};
