/*
 * Carries one choice from a box through to the server. Popup opens the list, a click leads to a
 * yes-or-no question in Ask, and a yes sends the chosen index. The answer, or closing the list,
 * destroys this object, and OnDestroy takes the popup along if it is still there.
 */
#include "shop/boxes/select_box_ui.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "shop/boxes/box_contents.h"
#include "shop/shop_records.h"

REFLECT(SelectBoxUI, Component)

void SelectBoxUI::OnCreate() {
    EventHub::OnSelectBoxSuccess.Add(this, &SelectBoxUI::SelectBoxSuccess);
}

void SelectBoxUI::OnDestroy() {
    // The UI manager may already be gone when everything is torn down. After a normal close the
    // popup is no longer loaded, and nothing is left to do.
    if (UIManager::Inst() && UIManager::Inst()->Loaded(UITYPE::POPUP_ITEMSELECT))
        SceneManager::Inst()->RemovePopup_AddScene(UITYPE::POPUP_ITEMSELECT);
}

void SelectBoxUI::Popup(int id, const std::string& itemName) {
    ItemID = id;
    // Kept as a member because the clicked slot is an index into this very list.
    m_List = ItemManager::Item()->GetSelectBox(id);
    PopupItemSelect::Open(*this, PopupItemSelect::RowsOf(m_List), itemName, {this, &SelectBoxUI::CloseSelectBox},
                          {this, &SelectBoxUI::ClickItem});
}

void SelectBoxUI::ClickItem(int slot) {
    // One question at a time, and none once the request is out. m_isSent isn't reset, as the
    // object serves a single choice.
    if (m_isSent || m_asking.IsRunning()) return;
    // A negative slot becomes a huge number in this cast and is turned away as well.
    if (size_t(slot) >= m_List.size()) return UIManager::Inst()->Popup_Message(TextEnum::Collection_RegisterFailure);
    m_asking = Ask(slot);
}

Routine SelectBoxUI::Ask(int slot) {
    const BoxItemInfo& chosen = *m_List[size_t(slot)];
    std::string name = NameOf(chosen);
    if (name.empty()) Log::Info("해당하는 아이템이 없습니다. {0} : {1}", EnumName(chosen.ItemType), chosen.ItemSeq);
    if (!co_await AskYesOrNo(TextManager::GetText(TextEnum::SelectBox_PopupString, name))) co_return;
    m_isSent = true;
    ItemManager::Func()->ItemUse_SelectBox(ItemID, slot);
}

void SelectBoxUI::SelectBoxSuccess(int id, bool isSuccess) {
    // A different id is only logged; success or failure, the answer ends the choice.
    if (isSuccess && id != ItemID)
        Log::Warning("요청한 ID와 다른 ID정보가 들어왔습니다.\n요청 : {0}\n받음 : {1}", ItemID, id);
    CloseSelectBox();
}

void SelectBoxUI::CloseSelectBox() {
    Scene::Destroy(&Object());
}
