/*
 * Shows the player's avatar beside the market and dresses it in what the player touches. View sets
 * up the figure and its camera and then fetches the player's card for the background. Equip,
 * UnEquip and Default do nothing until View has made m_preview. Each change of clothes ends in
 * Changed, which waits for the loading and then puts the new pieces in order.
 */
#include "shop/market/market_preview.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_ui.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "requests/social/net_component_character_info.h"
#include "social/profile/character_infomation.h"

REFLECT(MarketUI_Preview, Component, FIELDS(m_charwin))

void MarketUI_Preview::OnCreate() {
    m_NetPreview = MakeRequest<NetComponent_CharacterInfo>();
}

Routine MarketUI_Preview::View() {
    m_charwin->Rendering(PlayerInfo::Inst()->GetFigureChar(), PlayerInfo::Inst()->m_OnRarePlay);
    m_preview = m_charwin->AddPreview();
    m_charwin->SetCam(true, false, false, false);

    // Shared with the callback, so the card lives as long as either side needs it. If no answer
    // fills it in, its initial values are used.
    auto card = std::make_shared<CharacterInfomation>();
    co_await m_NetPreview->ReqInfomation(PlayerInfo::Inst()->m_UID, {this, [card](auto told) { *card = *told; }})
        .Quiet();
    auto decoration = std::ranges::find(CARD_DECORATIONS, COUPLE_TYPE::Background, &CardDecoration::kind);
    // A Background of 0 falls back on the usual one, so CARD_DECORATIONS must have an entry of
    // that kind.
    uint32_t id = card->Background != 0 ? card->Background : decoration->usual;
    const ProfileItemInfo* background = ItemManager::Item()->GetProfileItemInfo(int(id));
    if (!background) co_return;
    m_background.ShowModel(background->ABInfo, {this, [this](Ref<SceneObject> stage) {
                                                    if (stage) m_charwin->SetStage(*stage);
                                                }});
}

void MarketUI_Preview::Close() {
    m_charwin->SetCam(false, false, false, false);
    m_charwin->Remove(true);
}

void MarketUI_Preview::Equip(EquipInfo& item) {
    if (!m_preview) return;
    m_preview->Equip(item);
    Changed();
}

void MarketUI_Preview::UnEquip(const EquipInfo& item) {
    if (!m_preview) return;
    m_preview->Unequip(item);
    Changed();
}

bool MarketUI_Preview::IsEquip(const ItemInfo& item) const {
    return m_preview && m_preview->IsUsed(item);
}

void MarketUI_Preview::Default() {
    if (!m_preview) return;
    m_preview->Default();
    Changed();
}

GENDER MarketUI_Preview::GetGender() const {
    return m_preview ? m_preview->Gender() : PlayerInfo::Inst()->m_Gender;
}

void MarketUI_Preview::Changed() {
    // Stopping the earlier wait leaves a single pass over the avatar when several pieces are tried
    // on in quick succession.
    m_settling.Stop();
    m_settling = Settle();
}

// New pieces come on the layer that the game's own camera draws.
Routine MarketUI_Preview::Settle() {
    co_await Within(LONGEST_WAIT, [this] { return !m_preview || !m_preview->IsLoading(); });
    // Tested again after the wait, as the avatar may have gone meanwhile. Whether the wait ran out
    // isn't looked at, so the layer is set in that case too.
    if (!m_preview) co_return;
    CustomFunction::ChangeLayerAll(m_preview->Object(), "ViewUI");
    m_charwin->ResetAllObjectPosition();
}
