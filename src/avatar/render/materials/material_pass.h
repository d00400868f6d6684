#pragma once

class Material;
class SceneObject;

// Completes the materials of a model that has come out of its bundle: with the shared textures, skin and light that
// their names ask for. It needs no avatar:
//   MaterialPass::ForItem().Run(pet);
struct MaterialPass {
    // By what "_MatCap" is chosen.
    enum class Light {
        Plain,        // the plain one, for the two adding shaders
        ByLastField,  // the same shaders; "w" is weak and "m" metal
        BySharedTag,  // all four shaders; the last field counts only for materials with a shared texture
    };

    bool changesOwnCopies = true;  // else the materials of every copy of the model
    bool loadsSharedTextures = false;
    bool knowsItems = false;  // bare skin, and materials of the "shm" kind
    bool isFace = false;
    bool obeysShadingOption = true;
    Light light = Light::Plain;
    float skinBlend = 0;  // 0: fair, 1: tanned

    static MaterialPass ForItem(float skinBlend = 0, bool isFace = false);
    static MaterialPass ForEffect();
    static MaterialPass ShadersOnly();
    static MaterialPass ForSelfRefresh();

    void Run(SceneObject& model) const;
    void SetUpShader(Material& material, std::string_view tag) const;

    static void SetSkinBlend(SceneObject& model, float blend);

private:
    std::string CompleteByName(SceneObject& model, const std::shared_ptr<Material>& material) const;
};
