/*
 * Applies material passes and the skin blend to an avatar's models, and keeps a list of their
 * SharedTextures. Refresh and TexturesOf feed that list through Watch; IsLoading, Pending and
 * CancelLoads read it to answer for the avatar's textures together.
 */
#include "avatar/render/materials/avatar_materials.h"

#include "avatar/model/char_info.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/face/face_texture.h"
#include "avatar/render/materials/material_pass.h"
#include "avatar/render/materials/shared_textures.h"
#include "platform/scene/scene_object.h"

float AvatarMaterials::SkinBlend() const {
    return Info() ? Info()->SkinBlendValue : 0;
}

void AvatarMaterials::Refresh(SceneObject& model, bool isFace) {
    Run(MaterialPass::ForItem(SkinBlend(), isFace), model);
}

void AvatarMaterials::Run(const MaterialPass& pass, SceneObject& model) {
    pass.Run(model);
    // Watched after the pass, so that textures which the pass adds to the model are found too.
    Watch(model.Get<SharedTextures>());
}

void AvatarMaterials::RefreshSkin() {
    for (Ref<SceneObject> model : m_avatar.clothes.Objects()) MaterialPass::SetSkinBlend(*model, SkinBlend());
    Ref<SceneObject> face = m_avatar.face.Object();
    // A face without tanned drawings is left out. AvatarFace gives each face its FaceTexture
    // before it is worn, so Get finds one.
    if (face && face->Get<FaceTexture>()->HaveSubText()) MaterialPass::SetSkinBlend(*face, SkinBlend());
}

SharedTextures& AvatarMaterials::TexturesOf(SceneObject& model) {
    SharedTextures& textures = model.GetOrAdd<SharedTextures>();
    Watch(textures);
    return textures;
}

void AvatarMaterials::Watch(Ref<SharedTextures> textures) {
    // Taking out the same entry before adding it keeps it listed once. A null argument only clears
    // entries that are gone.
    std::erase_if(m_watched, [&](Ref<SharedTextures> other) { return !other || other == textures; });
    if (textures) m_watched.push_back(textures);
}

bool AvatarMaterials::IsLoading() const {
    return std::ranges::any_of(m_watched, [](Ref<SharedTextures> some) { return some && some->IsLoading(); });
}

std::vector<const AssetUse*> AvatarMaterials::Pending() const {
    std::vector<const AssetUse*> pending;
    // The pointers belong to the textures, so the list is for use at once, not for keeping.
    for (Ref<SharedTextures> textures : m_watched)
        if (textures) std::ranges::copy(textures->Pending(), std::back_inserter(pending));
    return pending;
}

void AvatarMaterials::CancelLoads() {
    for (Ref<SharedTextures> textures : m_watched)
        if (textures) textures->CancelLoads();
}
