/*
 * Shows one emote as a slot in the picker and turns touches on it into actions. SetEmotion has to
 * come first, because the other methods read the emote it stores. A press makes the slot follow
 * drag events until the release, and a drag keeps the click from counting as a tap. A real tap
 * leads to buying on the shop tab and elsewhere to the picker, which acts by the kind of emote.
 */
#include "room/emotes/picker/emotion_slot.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/widgets/move_label.h"
#include "core/widgets/slot_depth.h"
#include "core/widgets/slot_drag_and_drop.h"
#include "core/widgets/texture_asset.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "room/emotes/group_emotes.h"
#include "room/emotes/picker/emote_choice.h"
#include "room/emotes/picker/emotion_tap.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/room_records.h"
#include "shop/buying/buying_option_common.h"

REFLECT(EmotionSlot, Component,
        FIELDS(ItemNameLabel, CountLabel, ItemIconTexture, BuyingOption, BookMarkSprite, ActionIcon),
        METHODS(OnClick, OnPress, BookMark, Buying, UpdateItem))

// So that it lies over its neighbours while it is dragged.
void EmotionSlot::OnStart() {
    if (!Object().GetInParents<SlotDragAndDrop>()) return;
    for (Ref<Widget> widget : Object().GetAllInChildren<Widget>(true)) widget->Object().Add<SlotDepth>();
}

// ---- What it shows

void EmotionSlot::SetEmotion(std::shared_ptr<EmotionInfo> emote, EMOTION_TYPE tab) {
    Info = std::move(emote);
    m_EmotionType = tab;
    ItemNameLabel->SetText(Info->EmotionStr);
    ItemIconTexture->SetTexture(Info->ABInfo);
    bool isForSale = tab == EMOTION_TYPE::SHOP;
    BuyingOption->SetActive(isForSale);
    CountLabel->Object().SetActive(!isForSale);
    BookMarkSprite->Object().SetActive(!isForSale);
    // Comes last, as it reads both the emote and the tab stored above.
    UpdateItem();
}

void EmotionSlot::UpdateItem() {
    // A pose whose item isn't owned leaves this null and is then labelled like an ordinary emote,
    // by its Permanent flag or its count.
    std::shared_ptr<ItemTableClass> pose = EmoteChoice::IsPose(*Info) ? EmoteChoice::OwnedPoseItem(*Info) : nullptr;
    if (pose && pose->Expiration != ItemTableClass::Unlimited)
        CountLabel->SetText(TimeManager::Expiration_Str(pose->Expiration));
    else if (pose || Info->Permanent)
        CountLabel->SetText(TextManager::GetText(TextEnum::Expiration_Indefinite));
    else
        ChangeCount(Info->Count());
    UpdateBookMark();
    ActionIcon->SetActive(m_EmotionType == EMOTION_TYPE::SPECIAL && EmotionManager::Inst()->IsActionIconActive(*Info));
}

void EmotionSlot::ChangeCount(int count) {
    // With a limit of 99, a count of 99 or more reads "Max", 5 takes the plural text, and 1 and 0
    // both take the singular one.
    if (count >= Info->LimitCount()) return CountLabel->SetText("Max");
    CountLabel->SetText(TextManager::GetText(count < 2 ? TextEnum::Item_Time : TextEnum::Item_Times, count));
}

void EmotionSlot::UpdateBookMark() {
    std::string star = EmotionUI::IsBookMarked(*Info) ? "emotion_slot_btn_bookmark_click" : "emotion_slot_btn_bookmark";
    // Both states get the same sprite, so the star doesn't change its look while it is held down.
    BookMarkSprite->SetNormalSprite(star);
    BookMarkSprite->SetPressedSprite(star);
}

// ---- Touches

void EmotionSlot::OnClick() {
    if (m_wasDragged) return;
    // Stores the order of a dragged row before the tap leads away from it. On tabs other than the
    // bookmarks it returns at once.
    Object().GetInParents<EmotionTap>()->SaveBookMark();
    if (m_EmotionType == EMOTION_TYPE::SHOP) return void(Buying());
    // Stands after the shop branch, so buying stays possible during a ride.
    if (PlayerInfo::Inst()->OnDualRideMasterAndSlave())
        return UIManager::Inst()->Popup_Message(TextEnum::CannotUserOnDualRide);
    EmotionUI& picker = *Object().GetInParents<EmotionUI>();
    // Tested before the type, so an emote for several always goes through a proposal, whatever tab
    // it was tapped on.
    if (GroupEmotes::IsForSeveral(*Info))
        picker.PlayGroupEmotion(*Info);
    else if (Info->Type == EMOTION_TYPE::FUNCTION)
        picker.PlayFunction(*Info);
    else if (EmotionManager::Inst()->CheckActionItemSlot(Info->ID))
        picker.SandActionItem(*Info);
    else
        picker.PlayEmotion(*Info);
}

void EmotionSlot::BookMark() {
    EmotionUI::BookMark(*Info);
    UpdateBookMark();
}

Routine EmotionSlot::Buying() {
    // The label is refreshed only when the offer reports success; until then the slot stays as it
    // was.
    if (co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, Info->ServerSendSN)) UpdateItem();
}

void EmotionSlot::OnPress(bool isDown) {
    Ref<SlotDragAndDrop> row = Object().GetInParents<SlotDragAndDrop>();
    if (!row) return;
    row->Press(isDown, &Object());
    if (isDown) {
        m_wasDragged = false;
        return EventHub::OnDrag.Add(this, &EmotionSlot::UpdatePos);
    }
    EventHub::OnDrag.Remove(this, &EmotionSlot::UpdatePos);
    Ref<EmotionTap> tab = Object().GetInParents<EmotionTap>();
    tab->SaveBookMark();
    // Gives scrolling back to a long row, which UpdatePos had switched off for this slot.
    tab->ScrollLock();
}

void EmotionSlot::UpdatePos(glm::vec2 position) {
    m_wasDragged = true;
    LetScroll(false);
    // A spring still pulling the slot to its place would work against the finger.
    Scene::Destroy(Object().Get<SpringPosition>());
    Object().SetLocalPosition({position, 0});
}

void EmotionSlot::LetScroll(bool mayScroll) {
    Object().Get<DragScrollView>()->SetEnabled(mayScroll);
}
