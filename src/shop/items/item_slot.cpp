/*
 * Fills a cell from a list entry and keeps its focus frame and download mark up to date. SetInfo
 * looks the entry up, draws it and collects the names of missing assets in m_missing; downloads
 * that finish are struck off there, and the mark ends with the last one. ItemSlot_WithTag goes
 * through the same steps first, then adds tag and prices and takes its focus from the preview. A
 * cell can be given another entry at any time, so SetInfo has to renew whatever depends on the old
 * one.
 */
#include "shop/items/item_slot.h"

#include "assets/my_asset_bundle_manager.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/tables/table_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/room_records.h"
#include "shop/items/item_picture.h"
#include "shop/prices/periods.h"

REFLECT(ItemDownIcon, DownloadMark)
REFLECT(ItemSlot, Component, FIELDS(m_ItemName, m_picture, m_Focus, m_Collection, m_DownIcon), METHODS(Focus))
REFLECT(ItemSlot_WithTag, ItemSlot, FIELDS(m_Tag, OriginalPriceLabel, SalePriceLabel))

void ItemSlot::OnCreate() {
    ShowFocus(m_isFocus);
}

void ItemSlot::OnEnable() {
    // A cell listens only while it is enabled; what arrives in between is noticed when SetInfo
    // asks the device again.
    EventHub::OnDownloadAsset.Add(this, &ItemSlot::DownloadAsset);
}

void ItemSlot::OnDisable() {
    EventHub::OnDownloadAsset.Remove(this, &ItemSlot::DownloadAsset);
}

bool ItemSlot::Shows(TABLE_TYPE type, int id) const {
    return m_Item && m_Item->TableType == type && m_Item->ID == id;
}

Ref<Preview> ItemSlot::FindPreview() const {
    return Scene::FindFirst<Preview>();
}

Ref<Preview> ItemSlot::GetPreview() {
    // Kept once it is found, so that the scene isn't searched for each entry; while there is none,
    // the next call searches again.
    if (!m_Preview) m_Preview = FindPreview();
    return m_Preview;
}

void ItemSlot::SetInfo(Item item) {
    // Has to be asked before m_Item is replaced, since Shows compares with the old entry.
    bool isSame = Shows(item->TableType, item->ID);
    m_Item = std::move(item);
    // Null if the catalogue lacks the entry; the picture then shows its bare ground and the name
    // stays empty.
    m_ItemInfo = ItemManager::Item()->GetItemInfo(m_Item->TableType, m_Item->ID);
    m_picture->Show(m_ItemInfo);
    if (!isSame) m_ItemName->SetText(m_ItemInfo ? m_ItemInfo->ItemName.str() : "");  // a long one runs from the start
    if (m_Collection) {
        Ref<CollectionManager> collections = CollectionManager::Inst();
        m_Collection->SetActive(collections && collections->CheckCollectionItem(m_ItemInfo));
    }
    FindMissingAssets();
    if (m_DownIcon) m_missing.empty() ? m_DownIcon->Hide() : m_DownIcon->Pop();
}

// ---- The download

// A face is painted on the model that everybody has.
void ItemSlot::FindMissingAssets() {
    m_missing.clear();
    Ref<MyAssetBundleManager> device = MyAssetBundleManager::Inst();
    if (!device || !m_ItemInfo) return;
    switch (m_ItemInfo->TableType) {
        case TABLE_TYPE::PARTS: {
            const auto& part = static_cast<const PartsInfo&>(*m_ItemInfo);
            // A face has a check of its own that fills m_missing, and the return skips the check
            // of the item's ABInfo below.
            if (part.Type == PARTS_TYPE::PART_FACE) {
                device->CheckDownloaded_Face(part, m_missing);
                return;
            }
            break;
        }
        case TABLE_TYPE::ACCESSORY:
            if (!CustomFunction::IsNeedDownloadItem(static_cast<const AccessoryInfo&>(*m_ItemInfo).Type)) return;
            break;
        case TABLE_TYPE::SET:
            break;
        default:
            return;
    }
    if (!device->CheckDownloaded(m_ItemInfo->ABInfo)) m_missing.push_back(m_ItemInfo->ABInfo->AssetName);
}

void ItemSlot::DownloadAsset(const ABInfo& info) {
    // The event comes for any asset, so the number of erased names is tested first. Without that,
    // a cell that misses nothing would end its mark at every download.
    if (std::erase(m_missing, info.AssetName.view()) != 0 && m_missing.empty() && m_DownIcon) m_DownIcon->DownEnd();
}

// ---- The focus

void ItemSlot::ShowFocus(bool hasFocus) {
    m_isFocus = hasFocus;
    if (m_Focus) m_Focus->SetActive(hasFocus);
}

void ItemSlot::Focus() {
    // The frame is switched before the message, so an override of FocusMessege already finds the
    // new state in m_isFocus.
    ShowFocus(!m_isFocus);
    FocusMessege();
}

void ItemSlot::FocusOn() {
    if (!m_missing.empty() && m_DownIcon) m_DownIcon->DownStart();
    ShowFocus(true);
}

Routine ItemSlot::ShowRoom() {
    // The id and the addresses are copied before the first wait, because the cell may get another
    // entry and the table may change while a picture loads.
    int id = m_Item->ID;
    std::vector<std::shared_ptr<ABInfo>> pictures;
    for (const auto& [key, room] : TableManager::m_WaittingRoomTable)
        if (int(room->ItemID) == id) pictures.push_back(room->Icon_ABInfo);
    // Several rooms can belong to one item; each picture that loads gets its popup, and one that
    // fails is passed over.
    for (const auto& address : pictures)
        if (auto picture = co_await LoadPicture(address))
            UIManager::Inst()->Popup_WaitingRoomInfoTexture(picture, Object(), id);
}

// ---- With a tag

static const char* TagOf(const ItemInfo& item, const PriceTag& price) {
    // The first match wins: a sale hides "hot", and "hot" hides "new". Without any of them the
    // sprite name is empty.
    if (price.saleRate != 0) return "item_slot_tag_sale";
    if (item.HottestPoint != 0 || item.Condition == ITEM_CONDITION::HOT) return "item_slot_tag_hot";
    return item.Condition == ITEM_CONDITION::NEW ? "item_slot_tag_new" : "";
}

void ItemSlot_WithTag::SetInfo(Item item) {
    // Comes first because it sets m_Item and m_ItemInfo; the parameter is moved away here, so the
    // price below is taken from m_Item.
    ItemSlot::SetInfo(std::move(item));
    m_price = m_ItemInfo ? PriceTag::InShop(*m_Item, ShortestPeriod(m_ItemInfo->BuyDate), nullptr) : PriceTag();
    m_Tag->SetSpriteName(m_ItemInfo ? TagOf(*m_ItemInfo, m_price) : "");
    bool isOnSale = m_price.saleRate != 0;
    // The empty text clears the price that an earlier entry on sale has left.
    if (OriginalPriceLabel) OriginalPriceLabel->SetText(isOnSale ? std::to_string(m_price.fullPrice) : "");
    if (SalePriceLabel) SalePriceLabel->SetText(isOnSale ? m_price.Text() : "");
    Ref<Preview> preview = GetPreview();
    // Sets the focus either way, as the frame may still be that of the former entry. For a worn
    // item with missing assets FocusOn also starts the download mark.
    preview&& m_ItemInfo && preview->IsUsed(*m_ItemInfo) ? FocusOn() : FocusOff();
}
