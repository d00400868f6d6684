#include "shop/scene/shop_tag.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "avatar/wardrobe/preview.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/busy.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/date_time.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "shop/boxes/popup_item_select.h"
#include "shop/cart/cart_filling.h"
#include "shop/cart/cart_ui.h"
#include "shop/closet/inventory_ui.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/shop_records.h"
#include "shop/shop_state.h"

REFLECT(ShopTag, Component,
        FIELDS(VaruvaDateTag, VaruvaLimitTimeLabel, m_Purchase, m_Confirm, m_CoodiSave, m_CollectionSave),
        METHODS(Purchase, Confirm, CoordiSave, SaveCollection, Default))

void ShopTag::OnStart() {
    EventHub::OnShopButton.Add(this, &ShopTag::OnShopButton);
    EventHub::OnInvenButton.Add(this, &ShopTag::OnInvenButton);
    EventHub::OnCartButton.Add(this, &ShopTag::OnCartButton);
    EventHub::OnChangeGenderButton.Add(this, &ShopTag::ChangeGenderButton);
}

// ---- The views

void ShopTag::OnShopButton() {
    ShowView(NOWSHOPSTATE::SHOP, "shop_btn_addtocart");
}
void ShopTag::OnInvenButton() {
    ShowView(NOWSHOPSTATE::INVEN, nullptr);
}
void ShopTag::OnCartButton() {
    ShowView(NOWSHOPSTATE::CART, "shop_btn_checkout");
}

void ShopTag::ShowView(NOWSHOPSTATE view, const char* purchaseSprite) {
    MenuBar_Shop::InitNowGenger();
    m_State = view;
    bool isCloset = view == NOWSHOPSTATE::INVEN;
    m_Purchase->Object().SetActive(!isCloset);
    for (Ref<SceneObject> button : {m_Confirm, m_CoodiSave, m_CollectionSave}) button->SetActive(isCloset);
    ShowChosen(m_isAnyChosen);
    if (!purchaseSprite) return;
    m_Purchase->SetNormalSprite(purchaseSprite);
    m_Purchase->SetPressedSprite(std::string(purchaseSprite) + "_click");
}

void ShopTag::ShowChosen(bool isAnyChosen) {
    m_isAnyChosen = isAnyChosen;
    m_Purchase->SetInteractive(m_State != NOWSHOPSTATE::CART || isAnyChosen, true);
}

// The other gender's things can only be given away.
void ShopTag::ChangeGenderButton(GENDER gender) {
    m_Purchase->Object().SetActive(gender == PlayerInfo::Inst()->m_Gender && m_State != NOWSHOPSTATE::INVEN);
}

void ShopTag::SetVaruvaTimeLimit(DateTime time) {
    VaruvaLimitTimeLabel->SetText(time.ToString("yyyy년 MM월 dd일 tt hh:mm 까지"));
}

// ---- What happens to the look

static bool IsMenuOpen() {
    return UIManager::Inst()->State() != MenuState::NONE;
}

Ref<Preview> ShopTag::GetPreview() const {
    Ref<SceneObject> avatar = Scene::Find("Shop_Char");
    return avatar ? avatar->Get<Preview>() : nullptr;
}

static CartUI& CartScreen() {
    return *UIManager::Inst()->UIObj(UITYPE::CART)->Get<CartUI>();
}

void ShopTag::Purchase() {
    if (IsMenuOpen()) return;
    if (m_State != NOWSHOPSTATE::SHOP) {
        std::string question = TextManager::GetText(TextEnum::Shop_Msg_BuyInCart, CartScreen().Total());
        return UIManager::Inst()->Popup_YesOrNo(question, {this, &ShopTag::PurchaseInCart});
    }
    Ref<Preview> preview = GetPreview();
    if (preview) preview->SaveFigure();
    if (!preview || !PutLookIntoCart(preview->GetAllEquip()))
        UIManager::Inst()->Popup_Message(TextEnum::Shop_NoneSelectedItem);
}

void ShopTag::PurchaseInCart(bool isYes) {
    if (isYes) CartScreen().Purchase();
}

void ShopTag::Confirm() {
    if (IsMenuOpen()) return;
    if (Ref<InventoryUI> closet = Scene::FindFirst<InventoryUI>()) closet->Confirm();
}

void ShopTag::CoordiSave() {
    Ref<Preview> preview = GetPreview();
    Ref<CoordinationManager> looks = Scene::FindFirst<CoordinationManager>();
    if (preview && looks)
        looks->Save(CustomFunction::CopyFigureChar(*preview->GetNowFigure()), preview->GetFigureSlot());
}

void ShopTag::SaveCollection() {
    Ref<Preview> preview = GetPreview();
    if (!preview) return;
    FigureChar look = *preview->GetNowFigure();
    CollectionManager& collections = *CollectionManager::Inst();
    std::vector<const ItemInfo*> pieces;
    auto add = [&](TABLE_TYPE type, int id) {
        if (collections.CheckCollectionItem(type, id)) pieces.push_back(ItemManager::Item()->GetItemInfo(type, id));
    };
    for (int id : {look.m_Face, look.m_Tunic, look.m_Shoes, look.m_Pants, look.m_Hair}) add(TABLE_TYPE::PARTS, id);
    add(TABLE_TYPE::SET, look.m_Set);
    for (const AccessoryInfo* accessory : look.GetAcc()) add(TABLE_TYPE::ACCESSORY, accessory->ID);
    if (pieces.empty()) return UIManager::Inst()->Popup_Message(TextEnum::Collection_NoneItem);
    if (pieces.size() == 1) collections.RegisterItem(pieces[0], true, look);
    if (pieces.size() > 1) LetChoose(pieces);
}

void ShopTag::LetChoose(const std::vector<const ItemInfo*>& pieces) {
    PopupItemSelect::Rows rows;
    for (const ItemInfo* piece : pieces) rows.push_back(ItemSelectRow::OfOwned(*piece));
    auto take = [this, pieces](int row) {
        if (Ref<PopupItemSelect> list = Scene::FindFirst<PopupItemSelect>()) list->Close();
        if (size_t(row) >= pieces.size()) return UIManager::Inst()->Popup_Message(TextEnum::Collection_RegisterFailure);
        if (Ref<Preview> preview = GetPreview())
            CollectionManager::Inst()->RegisterItem(pieces[size_t(row)], true, *preview->GetNowFigure());
    };
    PopupItemSelect::Open(*this, rows, TextManager::GetText(TextEnum::Collection_SelectPopupLabel), {}, {this, take});
}

// Its cells tell what the avatar has on.
static void ReloadCloset() {
    if (Ref<InventoryUI> closet = Scene::FindFirst<InventoryUI>()) closet->ReloadItem();
}

void ShopTag::Default() {
    if (IsMenuOpen()) return;
    EventHub::PreviewDefult();
    ReloadCloset();
}

void ShopTag::UpdateCodi() {
    if (m_State == NOWSHOPSTATE::INVEN) {
        EventHub::PreviewDefult();
        ReloadCloset();
        return;
    }
    const PlayerInfo& player = *PlayerInfo::Inst();
    Ref<Preview> preview = GetPreview();
    if (!preview) return;
    preview->SetInvenChar(std::make_shared<FigureChar>(player.GetFigureChar()));
    if (player.m_FigureSlot) preview->SetInvenSlot(*player.m_FigureSlot);
}
