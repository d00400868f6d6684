#pragma once
#include "avatar/render/avatar_piece.h"

class AssetUse;
class SharedTextures;
struct MaterialPass;

// The materials of one avatar's models: its skin tone, and the shared textures that it still waits for.
class AvatarMaterials : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void Refresh(SceneObject& model, bool isFace = false);
    void Run(const MaterialPass& pass, SceneObject& model);
    void RefreshSkin();
    SharedTextures& TexturesOf(SceneObject& model);

    bool IsLoading() const;
    std::vector<const AssetUse*> Pending() const;
    void CancelLoads();

private:
    float SkinBlend() const;
    void Watch(Ref<SharedTextures> textures);

    std::vector<Ref<SharedTextures>> m_watched;
};
