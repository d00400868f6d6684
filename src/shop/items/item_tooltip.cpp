/*
 * Fills a popup with one brooch's bonuses and shows it. The captions are set once in OnStart,
 * while Open rewrites the icon and values for each item and activates the object last, so the new
 * texts are in place before it appears.
 */
#include "shop/items/item_tooltip.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_table_class.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "shop/items/item_picture.h"

REFLECT(ItemTooltip, Component,
        FIELDS(m_icon, BeatLabel, ExpLabel, FamPointLabel, CouplePointLabel, LuckyCoinLabel, BeatValue, ExpValue,
               FamPointValue, CouplePointValue, LuckyCoinValue),
        METHODS(Close))

void ItemTooltip::OnStart() {
    // The first entry is spelled std::pair because the loop deduces the element type from it; the
    // bare braces then convert to that type.
    for (auto [label, text] : {std::pair(BeatLabel, TextEnum::Beat),
                               {ExpLabel, TextEnum::ExpText},
                               {FamPointLabel, TextEnum::Collection_Bonus_4},
                               {CouplePointLabel, TextEnum::Collection_Bonus_3},
                               {LuckyCoinLabel, TextEnum::LuckyCoin}})
        label->SetText(TextManager::GetText(text));
}

void ItemTooltip::Open(const ItemInfo& info, const ItemTableClass& item) {
    m_icon->Show(&info);
    // A rate of 5 reads "+5%"; FamPointBonus and CouplePointBonus below are plain amounts, without
    // a percent sign.
    BeatValue->SetText(fmt::format("+{}%", item.BeatBonusRate));
    ExpValue->SetText(fmt::format("+{}%", item.ExpBonusRate));
    FamPointValue->SetText(fmt::format("+{}", item.FamPointBonus));
    CouplePointValue->SetText(fmt::format("+{}", item.CouplePointBonus));
    LuckyCoinValue->SetText(fmt::format("+{}%", item.LuckyCoinBonusRate));
    Object().SetActive(true);
}

void ItemTooltip::Close() {
    Object().SetActive(false);
}
