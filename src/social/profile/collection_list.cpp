/*
 * Draws the list on the collections tab. The wrap keeps the collections that passed the filters
 * and fills each row with one of them, and the row hands its collection on to its piece slots. A
 * tap on a found piece goes up to Collection_UI, which alone keeps the focus; the change comes
 * back to the slots through the event hub. Rows can be filled again with another collection, so
 * filling one sets every part anew.
 */
#include "social/profile/collection_list.h"

#include "avatar/model/avatar_records.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/move_label.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"
#include "social/profile/collection_ui.h"

REFLECT(CollectionItemSlot, Component, FIELDS(m_Picture, m_Disable, m_Focus), METHODS(OnClick))
REFLECT(CollectionItemContainer, Component, FIELDS(m_Widget, m_Title, m_Effect, m_Active, m_Panel, m_ItemSlot))
REFLECT(CollectionListWrap, CustomWrap, FIELDS(m_ScrollMinCount))

// ---- A piece

void CollectionItemSlot::OnCreate() {
    EventHub::OnCollectionFocusUpdate.Add(this, &CollectionItemSlot::FocusUpdate);
}

// The slot number indexes State unchecked, so it must be below the collection's piece count.
// SetInfo keeps to that.
void CollectionItemSlot::SetItem(std::shared_ptr<CollectionData_User> info, int slot) {
    m_CollcetionData = std::move(info);
    m_Slot = slot;
    m_Disable->SetActive(!m_CollcetionData->State[size_t(slot)]);
    // Asked for here because the slot may be filled long after the focus event went out, for
    // instance by scrolling or a new filter.
    m_Focus->SetActive(Object().GetInParents<Collection_UI>()->IsFocusItem(m_CollcetionData->Data->m_UID, slot));
    m_Picture->Show(m_CollcetionData->GetItem(slot, CollectionManager::Inst()->GetNowGender()));
}

// Only pieces already found take the focus. Before the first SetItem there is no data, and a tap
// does nothing.
void CollectionItemSlot::OnClick() {
    if (m_CollcetionData && m_CollcetionData->State[size_t(m_Slot)])
        Object().GetInParents<Collection_UI>()->FocusItem(m_CollcetionData->Data->m_UID, m_Slot);
}

// Every slot hears each change, so the old mark goes as the new one comes. Collection 0 matches no
// slot and clears them all.
void CollectionItemSlot::FocusUpdate(uint32_t collUID, int slot) {
    if (m_CollcetionData) m_Focus->SetActive(m_CollcetionData->Data->m_UID == collUID && m_Slot == slot);
}

// ---- A collection

void CollectionItemContainer::SetOff() {
    m_Widget->SetAlpha(0);
}

void CollectionItemContainer::SetInfo(std::shared_ptr<CollectionData_User> data) {
    m_Widget->SetAlpha(1);
    m_Title->SetText(fmt::format("{} ({}/{})", data->Data->m_CollectionName, data->ActiveCount(), data->ItemCount()));
    m_Active->SetSpriteName(data->IsComplete() ? "cha_collection_effect_on" : "cha_collection_effect_off");
    bool hasBonus = data->Data->m_BonusType != CollectionBonus::None;
    m_Effect->SetText(hasBonus ? data->GetBonusAllName() : TextManager::GetText(TextEnum::Collection_Bonus_0));
    // Offset and position go back together, or the row would start where the former collection was
    // scrolled to.
    m_Panel->SetClipOffset({0, 0});
    m_Panel->Object().SetLocalPosition({0, 0, 0});
    // With 8 slots and 5 pieces, slots 0 to 4 are filled and 5 to 7 switched off.
    for (size_t slot = 0; slot < m_ItemSlot.size(); ++slot) {
        bool isShown = int(slot) < data->ItemCount();
        m_ItemSlot[slot]->Object().SetActive(isShown);
        if (isShown) m_ItemSlot[slot]->SetItem(data, int(slot));
    }
}

// ---- The list

void CollectionListWrap::SetItemInfo(std::vector<std::shared_ptr<CollectionData_User>> collections) {
    m_ItemInfo = std::move(collections);
    int count = int(m_ItemInfo.size());
    // Rows count downwards from 0: 5 collections give -5 to 0. The lower bound is at least -2, so
    // an empty list doesn't shrink the range to nothing.
    SetRange(-std::max(count, 2), 0);
    SetScrollable(count > m_ScrollMinCount);
    Reset();
}

void CollectionListWrap::InitItem(SceneObject& row, int, int realIndex) {
    Ref<CollectionItemContainer> container = row.Get<CollectionItemContainer>();
    // Row -3 shows collection 3. An index past the end blanks the row; a positive row number would
    // turn into a huge index and be blanked too.
    size_t index = size_t(-realIndex);
    index < m_ItemInfo.size() ? container->SetInfo(m_ItemInfo[index]) : container->SetOff();
}
