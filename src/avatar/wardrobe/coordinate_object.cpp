/*
 * Takes a wanted look to the shop and turns it into a list of items for the avatar and the cart.
 * When the shop is already the current scene, TakeToShop does all of this at once; otherwise it
 * creates a carrier object, if something is buyable, and loads the shop's scene. CoordiAddCart is
 * the carrier's last act, since it destroys its own object. The first seven entries of the list
 * have fixed places, and accessories follow them.
 */
#include "avatar/wardrobe/coordinate_object.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "room/state/waitingroom_state.h"
#include "shop/cart/cart_filling.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/scene/shop_camera.h"

REFLECT(CoordinateObject, Component)

// The cart can be opened from the closet too, which has a backdrop of its own.
static void ShowCatalogueBackdrop() {
    if (Ref<ShopBG> backdrop = Scene::FindFirst<ShopBG>()) backdrop->OnShopButton();
}

// ---- To the shop

bool CoordinateObject::IsForPlayer(const FigureChar& look) {
    bool isForPlayer = look.Gender() == PlayerInfo::Inst()->m_Gender;
    if (!isForPlayer) UIManager::Inst()->Popup_Message(TextEnum::Ranking_Error_Gender);
    return isForPlayer;
}

void CoordinateObject::TakeToShop(const FigureChar& look, Callback<void()> leave) {
    if (Ref<Waitingroom_State> room = Waitingroom_State::Inst(); room && !room->CheckEnableShop()) return;
    const SCENE scene = SceneManager::NowScene();
    const bool isInShop = scene == SCENE::SHOP;
    if (!isInShop && scene != SCENE::LOBBY && scene != SCENE::WAITINGROOM) return;
    const bool isBuyable = CustomFunction::CheckBuyableItem(look);
    // A look passes if either check holds. If only CheckCartItem does, no carrier is made and the
    // cart is opened without the look. All refusals come before leave(), so the asking window
    // stays open then.
    if (!isBuyable && !CustomFunction::CheckCartItem(look))
        return UIManager::Inst()->Popup_Message(TextEnum::Coordi_NoneBuyableItem);

    const FigureChar taken = look;  // it may be the window's own
    leave();
    if (isInShop) {
        if (isBuyable) return Carry(taken)->CoordiAddCart();
        MenuBar_Shop::Inst()->Cart();
        return ShowCatalogueBackdrop();
    }
    if (isBuyable) Carry(taken);
    MenuBar_Shop::InitNowGenger();
    // Preview::SetInitInfo reads this value when the avatar is created. As it isn't INVEN, the
    // avatar starts from its shop look and not from the closet's.
    Settings::SetInt("ShopState", int(NOWSHOPSTATE::CART));
    SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
}

Ref<CoordinateObject> CoordinateObject::Carry(const FigureChar& look) {
    SceneObject& object = Scene::Create("Coordinate");
    SceneManager::Inst()->AddObject(&object);
    Ref<CoordinateObject> carrier = object.Add<CoordinateObject>();
    carrier->SetFigure(look);
    return carrier;
}

// ---- In the shop

void CoordinateObject::CoordiAddCart() {
    ItemList items = GetAllEquip();
    if (Ref<SceneObject> avatar = Scene::Find("Shop_Char")) avatar->Get<Preview>()->SetAllEquip(items);
    EventHub::ReloadItem_Shop();
    if (!PutLookIntoCart(items)) UIManager::Inst()->Popup_Message(TextEnum::Coordi_NoneBuyableItem);
    ShowCatalogueBackdrop();
    // This comes last because as long as a carrier can be found, Preview::OnShopButton only resets
    // the camera and leaves the look that was just put on alone.
    Scene::Destroy(&Object());
}

CoordinateObject::ItemList CoordinateObject::GetAllEquip() const {
    ItemList list;
    for (PARTS_TYPE type : {PARTS_TYPE::PART_HAIR, PARTS_TYPE::PART_FACE, PARTS_TYPE::PART_TUNIC,
                            PARTS_TYPE::PART_PANTS, PARTS_TYPE::PART_SHOES})
        AddList(list, TABLE_TYPE::PARTS, m_figure.Part(type));
    AddList(list, TABLE_TYPE::SET, m_figure.m_Set);
    AddList(list, TABLE_TYPE::GENERAL, ItemManager::Item()->GetFigureID(m_figure.m_Figure));
    for (const AccessoryInfo* accessory : m_figure.GetAcc()) AddList(list, TABLE_TYPE::ACCESSORY, accessory->ID);
    return list;
}

// Keeps the places in the list stable. A sold-out tunic becomes the tunic of its body type's
// default look, or -1 if there is no such look; a sold-out set becomes 0. Only a sold-out
// accessory is dropped, as nothing comes after the accessories. An id without a record, such as an
// empty part's, goes in unchanged.
void CoordinateObject::AddList(ItemList& list, TABLE_TYPE type, int id) {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(type, id);
    if (info && info->Condition == ITEM_CONDITION::SOLDOUT) {
        if (type == TABLE_TYPE::ACCESSORY) return;
        if (type == TABLE_TYPE::SET) id = 0;
        if (type == TABLE_TYPE::PARTS) {
            auto usual = ItemManager::Item()->GetDefaultFigureInfo(info->Figure);
            id = usual ? usual->Part(static_cast<const PartsInfo*>(info)->Type) : -1;
        }
        // The body type stays: readers find it by its place, and the cart takes nothing that is sold out.
    }
    list.push_back(std::make_shared<ItemTableClass>(type, id));
}
