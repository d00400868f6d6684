/*
 * Turns box contents or owned items into plain rows of text and icon numbers, and shows them as
 * cells of a grid in a popup. Open loads the popup and hands it the rows and the caller's
 * callbacks; Init then makes one cell for each row. A click travels from the cell through
 * OnCallClickItem with the row's index, and Close reports back through OnCallClose. Callers can
 * therefore use the index on the list from which they made the rows, as long as they keep its
 * order.
 */
#include "shop/boxes/popup_item_select.h"

#include "app/scene_manager.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/open_window.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "shop/boxes/box_contents.h"
#include "shop/prices/periods.h"
#include "shop/shop_records.h"
#include "social/quests/reward_icon.h"

REFLECT(ItemSelectSlot, Component, FIELDS(m_reward, m_ItemLabel, m_ItemCount, m_CollectionItem, m_selected),
        METHODS(Choose))
REFLECT(PopupItemSelect, Popup_Base, FIELDS(m_ItemSlot, m_Grid, m_Label), METHODS(Close))

// ---- A row

static std::string CountOf(const BoxItemInfo& content) {
    using enum eItemType;
    // For types that NameOfAmount knows, ItemSeq is the quantity itself: 500 there is shown as
    // "500", and ItemCount isn't looked at.
    if (NameOfAmount(content.ItemType)) return std::to_string(content.ItemSeq);
    bool isCounted =
        content.ItemType == Item_Gene || content.ItemType == Item_Material || content.ItemType == Item_Blueprint;
    // Whatever isn't counted in pieces is described by how long it lasts.
    if (!isCounted) return PeriodText(content.Day);
    return TextManager::GetText(content.ItemCount > 1 ? TextEnum::Item_Pieces : TextEnum::Item_Piece,
                                content.ItemCount);
}

ItemSelectRow ItemSelectRow::Of(const BoxItemInfo& content) {
    std::optional<TextEnum> amount = NameOfAmount(content.ItemType);
    return {.type = content.ItemType,
            .icon = IconIdOf(content),
            .day = content.Day,
            .name = amount ? TextManager::GetText(*amount) : NameOf(content),
            .count = CountOf(content)};
}

ItemSelectRow ItemSelectRow::OfOwned(const ItemInfo& item) {
    ItemSelectRow row{.type = eItemType(item.TableType), .icon = item.ID, .name = item.ItemName};
    auto owned = ItemManager::Inventory()->GetInvenItem(item.TableType, item.ID);
    // Without an inventory entry the row keeps its name and icon, and its count stays empty.
    if (!owned) return row;
    // Two special values of Expiration both mean that it never runs out; other values are turned
    // into text by TimeManager.
    bool isForGood = owned->Expiration == ItemTableClass::Unlimited || owned->Expiration == ItemTableClass::Default;
    row.count = isForGood ? TextManager::GetText(TextEnum::Expiration_Indefinite)
                          : TimeManager::Expiration_Str(owned->Expiration);
    return row;
}

void ItemSelectSlot::Setting(const ItemSelectRow& row, Callback<void()> onClick) {
    m_onClick = std::move(onClick);
    m_ItemLabel->SetText(row.name);
    m_ItemCount->SetText(row.count);
    m_reward->Show({row.type, row.icon, row.day, true, true});
    Ref<CollectionManager> collections = CollectionManager::Inst();
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(row.type, row.icon);
    // The collection mark needs both the manager and a catalogue entry, so a row lacking either
    // simply goes unmarked.
    m_CollectionItem->SetActive(collections && item && collections->CheckCollectionItem(item));
    Select(false);
}

// ---- The window

PopupItemSelect::Rows PopupItemSelect::RowsOf(const Contents& contents) {
    Rows rows;
    for (const auto& content : contents) rows.push_back(ItemSelectRow::Of(*content));
    return rows;
}

Routine PopupItemSelect::Open(Component& host, Rows rows, std::string title, Callback<void()> onClose,
                              Callback<void(int slot)> onClick) {
    // The lambda holds copies of its own, because it runs when the window is there and not during
    // this call.
    auto fill = [rows, title, onClose, onClick](PopupItemSelect& popup) {
        popup.Init(rows, title);
        popup.OnCallClose = onClose;
        popup.OnCallClickItem = onClick;
    };
    co_await OpenWindow<PopupItemSelect>(host, {.type = UITYPE::POPUP_ITEMSELECT,
                                                .life = ScreenLife::PopupOfScene,
                                                .hold = Busy::NoTouch,
                                                .then = {&host, fill}});
    // A window that failed to load has no Close to report its end, so the caller is told here.
    // SelectBoxUI relies on this to remove its object.
    if (!UIManager::Inst()->Loaded(UITYPE::POPUP_ITEMSELECT)) onClose();
}

void PopupItemSelect::Init(const Rows& rows, const std::string& title) {
    // The member list is emptied before the loop, so the new cells are numbered from 0 again when
    // the popup is filled a second time.
    for (const Ref<SceneObject>& row : std::exchange(m_ObjList, {})) {
        row->SetActive(false);
        Scene::Destroy(row);
    }
    if (!title.empty()) m_Label->SetText(title);
    for (const ItemSelectRow& row : rows) {
        int slot = int(m_ObjList.size());
        SceneObject& cell = Scene::Copy(*m_ItemSlot, m_Grid->Object());
        cell.SetName(std::to_string(slot));
        cell.SetActive(true);
        // The cell looks up OnCallClickItem at the moment of the click. That lets Open set the
        // callback after Init has already built the cells.
        cell.Get<ItemSelectSlot>()->Setting(row, {this, [this, slot] { OnCallClickItem(slot); }});
        m_ObjList.push_back(cell);
    }
    // The layout waits until all the cells exist.
    m_Grid->Reposition();
}

void PopupItemSelect::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
}

void PopupItemSelect::OnClosePopup() {
    // While a question is being asked, the closing signal leaves this list alone.
    if (!UIManager::Inst()->IsAsking()) Close();
}

void PopupItemSelect::Close() {
    // The popup is removed before its owner hears of it, since the owner may react by destroying
    // itself: SelectBoxUI does, and its OnDestroy removes a popup that is still loaded.
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::POPUP_ITEMSELECT);
    // Taking the callback out before calling it means that a second Close can't report the same
    // end twice.
    std::exchange(OnCallClose, {})();
}
