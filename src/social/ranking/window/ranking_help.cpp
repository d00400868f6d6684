/*
 * Opens and closes a help page whose picture is looked up in the texture table by its row.
 */
#include "social/ranking/window/ranking_help.h"

#include "core/tables/table_manager.h"
#include "core/widgets/texture_asset.h"
#include "platform/scene/scene_object.h"

REFLECT(Ranking_Help, Component, FIELDS(HelpTexture, HyperLinkTexture), METHODS(OnClick))

void Ranking_Help::Toggle(int texture, bool hasLink) {
    // While a page is open, any call closes it, even one that asks for another texture.
    if (Object().IsSelfActive()) return Close();
    Object().SetActive(true);
    SoftKey::instance()->AddBackEvent(*this);
    HyperLinkTexture->SetActive(hasLink);
    HelpTexture->SetTexture(TableManager::m_TextureTable.get(texture));
}

void Ranking_Help::Close() {
    HelpTexture->Remove();
    Object().SetActive(false);
}

bool Ranking_Help::BackClose() {
    if (!Object().IsActive()) return false;
    Close();
    return true;
}
