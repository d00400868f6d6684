/*
 * Turns broadcasts about other players' brooches and dyed items into banners. AddBoastInfo packs
 * the values and gives Announce a function that calls SetBoast, which fills one of the two panels
 * and returns that panel's tween.
 */
#include "avatar/wardrobe/windows/boast_popup.h"

#include "avatar/wardrobe/boast_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"

REFLECT(BoastPopup, NewsBanner, FIELDS(TweenPos, TweenPos2, UserName, UserName2, Text, Text2, ItemIcon, ItemIcon2))

void BoastPopup::OnCreate() {
    NewsBanner::OnCreate();
    EventHub::OnBoastBroochBroadCast.Add(this, &BoastPopup::AddBoastInfo);
}

void BoastPopup::AddBoastInfo(BoastPopup_Type type, const std::string& name, uint32_t accID, uint32_t exp,
                              uint32_t beat, uint32_t couple, uint32_t fam, uint32_t coin) {
    if (type != BoastPopup_Type::Orignal && type != BoastPopup_Type::Dyeing) return;
    BoastInfo boast{type == BoastPopup_Type::Dyeing, name, accID, exp, beat, couple, fam, coin};
    // The lambda holds its own copy of the values, because the caller's name may be gone by the
    // time it runs.
    Announce(name, [this, boast]() -> TweenPosition& { return SetBoast(boast); });
}

TweenPosition& BoastPopup::SetBoast(const BoastInfo& boast) {
    TweenPos->Object().SetActive(!boast.isDyeing);
    TweenPos2->Object().SetActive(boast.isDyeing);
    // For a dyed item exp picks the table to search; for a brooch it is a number in the text
    // below.
    TABLE_TYPE kind = boast.isDyeing ? TABLE_TYPE(boast.exp) : TABLE_TYPE::ACCESSORY;
    const ItemInfo* item = ItemManager::Item()->GetEquipInfo(kind, int(boast.accID));
    TextureAsset& icon = boast.isDyeing ? *ItemIcon2 : *ItemIcon;
    // An id that the catalogue does not know still gets a banner, only without a picture.
    icon.SetTexture(item ? item->IconABInfo : nullptr);
    if (boast.isDyeing) {
        UserName2->SetText(boast.name);
        Text2->SetText(item ? item->ItemName.str() : "");
        return *TweenPos2;
    }
    UserName->SetText(boast.name);
    // The arguments follow the order of the text's placeholders, which is not that of BoastInfo's
    // fields.
    Text->SetText(
        TextManager::GetText(TextEnum::BoastPopupMessage, boast.beat, boast.exp, boast.fam, boast.couple, boast.coin));
    return *TweenPos;
}

void BoastPopup::PutAway() {
    for (const auto& icon : {ItemIcon, ItemIcon2}) icon->Remove();
    NewsBanner::PutAway();
}
