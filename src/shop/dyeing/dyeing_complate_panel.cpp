/*
 * Shows the item that came out of the dyeing, with its name and a turning effect, and offers to
 * announce it if its colour is rare. Confirming and announcing both end in the callback given to
 * Play().
 */
#include "shop/dyeing/dyeing_complate_panel.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"
#include "shop/dyeing/dyeing_ui.h"
#include "shop/items/boast_button.h"
#include "shop/items/item_picture.h"

REFLECT(DyeingComplatePanel, Component, FIELDS(m_picture, m_LabelItemName, m_RotTween, m_buttonBoadCast),
        METHODS(ClickConfirm))

void DyeingComplatePanel::Play(const ItemInfo& info, bool isSurprise, Callback<void()> onEnd) {
    // Only the address is kept, and the announcement reads it later, so the item must outlive the
    // panel's use.
    m_info = &info;
    m_onEnd = std::move(onEnd);
    if (isSurprise) SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemGet);
    bool isRare = DyeingUI::IsRare(info);
    m_buttonBoadCast->Object().SetActive(isRare);
    m_buttonBoadCast->Boast = {this, &DyeingComplatePanel::ClickBroadCast};
    std::string name = info.ItemName.str();
    m_LabelItemName->SetText(
        isRare ? fmt::format("[ffffff]{}[-][ffff73] ({})[-]", name, TextManager::GetText(TextEnum::Rera)) : name);
    m_picture->Show(&info);
    // Rewound first, so that the turn starts from the beginning on each showing.
    m_RotTween->ResetToBeginning();
    m_RotTween->PlayForward();
}

void DyeingComplatePanel::ClickBroadCast() {
    constexpr int DYED = 2;
    // The announcement needs the slot of the player's own copy. Without a copy nothing is sent,
    // but the panel still ends.
    if (auto copy = ItemManager::Inventory()->GetInvenItem(m_info->TableType, m_info->ID))
        ItemManager::Func()->UseItem(BoastButton::BOAST, DYED, copy->TableType, copy->SlotNum);
    ClickConfirm();
}
