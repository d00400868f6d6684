/*
 * Builds a text from the loads that the avatar's pieces report: counted lists for clothes,
 * accessories and textures, then a line for each single slot that has something coming. The counts
 * appear even at 0, so the text isn't empty when nothing loads.
 */
#include "avatar/render/loading/loading_report.h"

#include "avatar/render/avatar_pieces.h"

static std::string ModelLines(std::string_view list, const std::vector<const HeldModel*>& models) {
    std::string text = fmt::format("{}.Count = {}", list, models.size());
    // A model whose particle effect is still loading hasn't begun its own bundle, so it shows id 0
    // and the path null.
    for (const HeldModel* model : models)
        text += fmt::format("\n{} id = {} = {}", list, model->bundle.LoadId(), model->bundle.Path());
    return text;
}

std::string LoadingReport(const AvatarPieces& avatar) {
    std::string text = ModelLines("m_PartsIDDic", avatar.clothes.ComingParts());
    text += "\n " + ModelLines("m_AccIDDic", avatar.accessories.Coming());

    std::vector<const AssetUse*> textures = avatar.materials.Pending();
    text += fmt::format("\n m_TextureIDDic.Count = {}", textures.size());
    for (const AssetUse* texture : textures)
        text += fmt::format("\nm_TextureIDDic id = {} Path : {}", texture->LoadId(), texture->Path());

    if (avatar.face.IsLoading()) text += "\n m_LoadingFace = true";
    if (const HeldModel* set = avatar.clothes.ComingSet()) text += "\n m_LoadingSet = " + set->bundle.Path();
    if (const HeldModel* set = avatar.disguises.Set().Coming())
        text += "\n m_LoadingSet_Transform = " + set->bundle.Path();
    if (const HeldModel* object = avatar.disguises.Object().Coming())
        text += fmt::format("\n m_LoadingTObjID = {}", object->bundle.LoadId());
    return text;
}
