/*
 * Carries out what the player does in the shop: it sends purchases, deletions and recipes to the
 * server and brings cart, preview, closet and catalogue in line with the answers. Orders pass
 * through Start into the routine Buy, which asks for them one at a time and then wears what the
 * preview shows. Delete and Make share the routine m_deleting, so neither starts while the other
 * runs, and both finish in ShowChange. A change of clothes goes out through SetWear or BuyToWear,
 * and its result comes back to WearChange by way of the EventHub. The flag m_isBuy links the two
 * ends, so that a purchase isn't followed by a second message.
 */
#include "shop/net_scenario_shop.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"
#include "requests/refusals.h"
#include "requests/shop/net_component_item_buy.h"
#include "requests/shop/net_component_item_delete.h"
#include "requests/user_info_types.h"
#include "requests/wardrobe/net_component_item_wear.h"
#include "shop/alchemy/alchemy_yield.h"
#include "shop/catalogue/shop_ui.h"
#include "shop/closet/inventory_ui.h"
#include "shop/items/owned_name.h"
#include "shop/prices/price_tag.h"
#include "shop/scene/menu_bar_shop.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_system.h"

REFLECT(NetScenario_Shop, Component)

void NetScenario_Shop::OnCreate() {
    m_Buy = MakeRequest<NetComponent_ItemBuy>();
    m_Delete = MakeRequest<NetComponent_ItemDelete>();
    m_Compose = MakeRequest<NetComponent_Compose>();
    EventHub::OnWearChange.Add(this, &NetScenario_Shop::WearChange);
}

void NetScenario_Shop::OnDestroy() {
    m_Buy.reset();
    m_Delete.reset();
    m_Compose.reset();
}

namespace {

// Whoever leads the player away waits for its end.
class Now {
public:
    // Held as a local of a routine, so the flag falls on every way out, an early co_return
    // included.
    explicit Now(bool PlayerInfo::*doing) : m_doing(doing) { (*PlayerInfo::Inst()).*m_doing = true; }
    // Asked for anew, because the player's data may have gone before the routine ends.
    ~Now() {
        if (PlayerInfo::Inst()) (*PlayerInfo::Inst()).*m_doing = false;
    }
    // A copy would clear the flag at its own end, while the work still goes on.
    Now(const Now&) = delete;

private:
    bool PlayerInfo::*m_doing;
};

// Bodies have no table type of their own; they are general items told apart by their file name,
// and the search minds upper and lower case.
bool IsBody(const ItemInfo& item) {
    return item.TableType == TABLE_TYPE::GENERAL && item.FileName.find("Bone") != std::string_view::npos;
}

// Null for an item that the catalogue doesn't know. Start removes such orders, which is why
// MayBuyFaces and Buy use the result unchecked.
ItemInfo* InfoOf(const ItemTableClass& item) {
    return ItemManager::Item()->GetItemInfo(item.TableType, item.ID);
}

// Its cells tell what the player owns and what the avatar has on.
void ReloadCatalogue() {
    // In any other view there is no list to refresh, and the search through the scene is spared.
    NOWSHOPSTATE view = MenuBar_Shop::GetShopState();
    bool isShown = view == NOWSHOPSTATE::SHOP || view == NOWSHOPSTATE::FAM || view == NOWSHOPSTATE::SALE;
    if (Ref<ShopUI> catalogue = isShown ? Scene::FindFirst<ShopUI>() : nullptr) catalogue->ReloadItem();
}

}  // namespace

// The price is copied into the order, since the routine uses it after this call has returned and
// the caller's tag may be gone.
void NetScenario_Shop::BuyItem(ItemPtr item, const PriceTag& price, int cartSlotID) {
    Start({{std::move(item), cartSlotID, std::make_shared<PriceTag>(price)}});
}

// IDs without an entry in the cart are passed over. These orders carry no price, so Buy works it
// out when each one's turn comes.
void NetScenario_Shop::BuyItem(std::vector<int> cartSlotIDs) {
    std::vector<Order> orders;
    for (int id : cartSlotIDs)
        if (ItemPtr item = ItemManager::Cart()->GetItem(id)) orders.push_back({item, id});
    Start(std::move(orders));
}

void NetScenario_Shop::Start(std::vector<Order> orders) {
    // This has to come first: MayBuyFaces looks into the catalogue entry of each order that is
    // left.
    std::erase_if(orders, [](const Order& order) { return !InfoOf(*order.item); });
    // The faces are checked last, so a request that is ignored during a running purchase brings up
    // no message either.
    if (!orders.empty() && !IsBuying() && MayBuyFaces(orders)) m_buying = Buy(std::move(orders));
}

// The table type is checked before the cast, as only entries of the parts table are PartsInfo.
bool NetScenario_Shop::IsFacialFace(const ItemInfo& item) {
    if (item.TableType != TABLE_TYPE::PARTS) return false;
    PARTS_CATEGORY category = static_cast<const PartsInfo&>(item).Category;
    return category == PARTS_CATEGORY::F_FACE_FACIAL || category == PARTS_CATEGORY::M_FACE_FACIAL;
}

// One face without an empty face of its figure to go onto stops the whole purchase, before
// anything is sent. The message depends on whether it was the only order or one among several.
bool NetScenario_Shop::MayBuyFaces(const std::vector<Order>& orders) {
    bool lacksFace = std::ranges::any_of(orders, [](const Order& order) {
        const ItemInfo& item = *InfoOf(*order.item);
        return IsFacialFace(item) && !ItemManager::Inventory()->HaveEmptyFace(item.Figure);
    });
    if (lacksFace)
        Feedback::Message(orders.size() == 1 ? TextEnum::Shop_Msg_CannotBuyFaicalFace
                                             : TextEnum::Shop_Msg_ContainFaicalFace);
    return !lacksFace;
}

// Takes the orders by value, because they must live in the routine across its waits. An order that
// is refused doesn't stop those after it; only an answer that never comes does.
Routine NetScenario_Shop::Buy(std::vector<Order> orders) {
    Now buying(&PlayerInfo::NowBuying);
    Busy busy = Busy::SpinnerAndNoTouch();
    std::vector<ItemInfo*> bought;
    Refusals refusals;
    bool isShownRefused = false;  // then the player could only put on a part of what they see
    for (size_t i = 0; i < orders.size(); ++i) {
        Order order = orders[i];
        ItemInfo* item = InfoOf(*order.item);
        // A tag made here has the period and coupon that the entry holds now, not those from when
        // the purchase began.
        PriceTag price = order.price ? *order.price : PriceTag::InShop(*order.item);
        Outcome outcome = co_await m_Buy->BuyItem(*order.item, price);
        // One whose answer is lost with the link may be bought, and would be bought again with the rest.
        if (outcome || !outcome.IsAnswered()) DropFromCart(order);
        if (outcome) {
            bought.push_back(item);
            // The closing sound belongs to the last order, and is heard only if that one succeeds.
            // Of three orders, the first two play the other sound.
            bool isLast = i + 1 == orders.size();
            if (Ref<SoundManager> sound = SoundManager::Inst())
                sound->PlaySE(isLast ? eSoundEffect::SE_ItemBuy_02 : eSoundEffect::SE_ItemBuy_01);
        } else if (Ref<Preview> preview = FindPreview()) {
            isShownRefused |= preview->IsUsed(*item);
        }
        // An order without an answer isn't listed, since nobody knows whether it was refused.
        if (!outcome && outcome.IsAnswered()) refusals.Add(item->ItemName, Feedback::ResultText(outcome.Result));
        // The coupon chosen for the item is dropped after each attempt, whether or not it
        // succeeded.
        item->CouponInfo = nullptr;
        // The next price, and later the slot numbers in BuyToWear, are read from the ItemManager,
        // so its update has to be over first.
        co_await Until([] { return !ItemManager::m_isNowUpdating(); });
        // Orders not yet sent stay in the cart; only the one whose fate is unknown has left it.
        if (!outcome.IsAnswered()) break;  // no use in asking on
        if (orders.size() > 1) co_await Seconds(0.2);
    }
    // The counts match only if each order succeeded. With two of three bought, the player gets the
    // list of refusals in place of the success message.
    if (bought.size() == orders.size()) {
        Feedback::Message(TextEnum::Shop_Buy_Success);
        Celebrate(bought);
    } else if (orders.size() > 1) {
        refusals.Tell();
    }
    ReloadCatalogue();
    if (!isShownRefused) PutOn(bought);
    EventHub::RefreshNew();
}

void NetScenario_Shop::DropFromCart(const Order& order) {
    int cartSlotID = order.cartSlotID;
    // What is bought past the cart may lie in it, and would be bought again with the rest.
    if (cartSlotID == -1) cartSlotID = ItemManager::Cart()->GetCartSlotID(order.item->TableType, order.item->ID);
    // It was neither ordered from the cart nor found lying in it, so there is nothing to remove or
    // announce.
    if (cartSlotID == -1) return;
    ItemManager::Cart()->RemoveCart(cartSlotID);
    EventHub::PurchaseItem(cartSlotID);
}

// Picks one pose for the whole purchase. Without a preview, or when nothing bought is of its
// figure, there is none.
void NetScenario_Shop::Celebrate(const std::vector<ItemInfo*>& bought) {
    Ref<Preview> preview = FindPreview();
    std::optional<PARTS_TYPE> pose;  // one for the only part; NONE for a whole look
    for (const ItemInfo* item : bought) {
        if (!preview || preview->Figure() != item->Figure) continue;
        if (item->TableType == TABLE_TYPE::PARTS) {
            PARTS_TYPE type = static_cast<const PartsInfo*>(item)->Type;
            bool isHead = type == PARTS_TYPE::PART_FACE || type == PARTS_TYPE::PART_HAIR;
            // The first part sets the pose. A face or hair after it leaves the pose alone, while
            // any other further part turns it into NONE: a top alone gives the top's pose, a top
            // and trousers give NONE.
            pose = !pose ? type : isHead ? *pose : PARTS_TYPE::NONE;
        } else if (item->TableType == TABLE_TYPE::ACCESSORY || item->TableType == TABLE_TYPE::SET || IsBody(*item)) {
            // Gives NONE only if no pose is set yet, so a top keeps its pose when a hat follows
            // it.
            pose = pose.value_or(PARTS_TYPE::NONE);
        }
    }
    // A pose is set only after the loop has found a preview, so the pointer needs no check here.
    if (pose) preview->Shop(*pose);
}

// One bought item that the preview shows is enough: BuyToWear takes over the whole look, not just
// that item, and so the search ends there.
void NetScenario_Shop::PutOn(const std::vector<ItemInfo*>& bought) {
    Ref<Preview> preview = FindPreview();
    if (!preview) return;
    for (const ItemInfo* item : bought) {
        bool fits = item->Figure == preview->Figure() || item->Figure == FIGURE::COMMON;
        if (!fits || !preview->IsUsed(*item)) continue;
        // BuyToWear sends nothing without a wearable preview. Were the flag set all the same, it
        // would swallow the message of some later change.
        m_isBuy = WearablePreview() != nullptr;
        return BuyToWear();
    }
    // Reached when the preview shows nothing of the purchase. A bought body then brings the
    // preview to its own figure.
    for (const ItemInfo* item : bought)
        if (IsBody(*item)) preview->InitDefaultFigure(item->Figure);
}

// ---- Giving up

static std::string WhatCameOf(const std::string& name, TABLE_TYPE type, int id, eItemDelectType delectType) {
    // The name serves only when nothing is gained. Otherwise the text tells of the paint, or names
    // the powder that the item turned into.
    bool yields = AlchemyYield::GetCountAlchemyItemRemove(delectType, type, id) > 0;
    if (yields && delectType == eItemDelectType::PAINT) return TextManager::GetText(TextEnum::Alchemy_GetPaintItem);
    if (yields)
        return TextManager::GetText(TextEnum::Alchemy_GetPawderItem, AlchemyYield::PowderOf(type, id)->ItemName.str());
    return TextManager::GetText(TextEnum::Alchemy_ItemDelectComplete, name);
}

void NetScenario_Shop::DeleteItem(TABLE_TYPE type, int slotNum, int id, bool refreshMaterial,
                                  eItemDelectType delectType) {
    if (!m_deleting.IsRunning()) m_deleting = Delete(type, slotNum, id, refreshMaterial, delectType);
}

Routine NetScenario_Shop::Delete(TABLE_TYPE type, int slotNum, int id, bool refreshMaterial,
                                 eItemDelectType delectType) {
    Now deleting(&PlayerInfo::NowDeleting);
    Busy busy = Busy::SpinnerAndNoTouch();
    // The name has to be read before the request, because the slot no longer holds the item once
    // the server has deleted it.
    auto owned = ItemManager::Inventory()->GetInvenItem_Slot(type, slotNum);
    std::string name = owned ? OwnedName(*owned) : "";
    if (!co_await m_Delete->DeleteItem(type, slotNum, delectType)) co_return;
    Feedback::Message(WhatCameOf(name, type, id, delectType));
    std::vector<USERINFO_TYPE> changed{CustomFunction::ConvertTableType(type)};
    // Only what can be worn has an entry here. It must leave the avatar and the saved looks, or
    // they would refer to a slot that is gone.
    if (const EquipInfo* clothing = ItemManager::Item()->GetEquipInfo(type, id)) {
        TakeOff(*clothing, slotNum);
        if (type == TABLE_TYPE::ACCESSORY && static_cast<const AccessoryInfo*>(clothing)->Type == ACCESSORY_TYPE::PET) {
            // Losing a pet also changes the pet data and the blueprints, so both are fetched anew
            // before the closet is shown.
            co_await NetComponent_Pet::OfPlayer()->ReqInfo(0);
            changed.push_back(USERINFO_TYPE::BLUEPRINT_INVEN);
        }
    }
    // For a deleted material its own list is already in, and would be fetched twice.
    if (refreshMaterial && type != TABLE_TYPE::MATERIAL) changed.push_back(USERINFO_TYPE::MATERIAL_INVEN);
    co_await ShowChange(std::move(changed));
}

// The routine and the caller share the outcome, so it outlives whichever ends first. While another
// deletion or recipe runs, nothing new is started: the caller waits for that one and gets none.
// Only the recipe's number and reward type are passed on, so the recipe itself needn't outlive the
// call.
Awaitable<std::optional<ComposedItem>> NetScenario_Shop::Compose(const CompositionTable& recipe,
                                                                 std::vector<DyeingReqData> listData) {
    auto outcome = std::make_shared<std::optional<ComposedItem>>();
    TABLE_TYPE rewarded = CustomFunction::ConvertTableType(recipe.rewardItemType);
    if (!m_deleting.IsRunning()) m_deleting = Make(recipe.Composutuon_Seq, rewarded, std::move(listData), outcome);
    return {[making = m_deleting] { return !making.IsRunning(); }, [outcome] { return *outcome; }};
}

Routine NetScenario_Shop::Make(int compositionNo, TABLE_TYPE rewarded, std::vector<DyeingReqData> listData,
                               std::shared_ptr<std::optional<ComposedItem>> outcome) {
    Now deleting(&PlayerInfo::NowDeleting);
    Busy busy = Busy::SpinnerAndNoTouch();
    Outcome answer = co_await m_Compose->ReqDyeing(compositionNo, listData);
    // The outcome stays empty, which is how the caller learns of the refusal.
    if (!answer) co_return;
    *outcome = ComposedItem(answer.Rest);
    std::vector<TABLE_TYPE> kinds{rewarded};
    const ItemInfo* made = ItemManager::Item()->GetItemInfo((*outcome)->itemType, (*outcome)->itemID);
    if (made && IsBody(*made)) kinds.push_back(TABLE_TYPE::PARTS);  // it comes with parts of its own
    // Materials are used up, so their lists change as well, and clothing among them has to come
    // off like a deleted piece.
    for (const DyeingReqData& material : listData) {
        kinds.push_back(material.ItemType);
        if (const EquipInfo* clothing = ItemManager::Item()->GetEquipInfo(material.ItemType, material.ItemID))
            TakeOff(*clothing, material.itemSlot);
    }
    std::vector<USERINFO_TYPE> changed;
    // Each list is fetched once, however many items touch it: a reward and two materials that are
    // all parts make one request. Types without a list are left out.
    for (TABLE_TYPE kind : kinds) {
        USERINFO_TYPE list = CustomFunction::ConvertTableType(kind);
        if (list != USERINFO_TYPE::NONE && !std::ranges::count(changed, list)) changed.push_back(list);
    }
    co_await ShowChange(std::move(changed));
}

// Fetches the lists one after another, the balance last. If one fails, the closet isn't redrawn
// and the closing event isn't sent.
Routine NetScenario_Shop::ShowChange(std::vector<USERINFO_TYPE> changed) {
    changed.push_back(USERINFO_TYPE::CASH_INFO);
    for (size_t i = 0; i < changed.size(); ++i)
        if (!co_await ItemManager::Fetch(changed[i])) co_return;
    if (Ref<InventoryUI> closet = Scene::FindFirst<InventoryUI>()) closet->UpdateItem();
    EventHub::NextFunction();
}

// Off the avatar, and out of the looks that the closet keeps for it.
void NetScenario_Shop::TakeOff(const EquipInfo& item, int slotNum) {
    Ref<Preview> preview = FindPreview();
    if (!preview) return;
    // The slot is compared too, so that deleting one of two equal items leaves the other on the
    // avatar.
    if (preview->IsUsed(item, slotNum)) preview->UnequipSlot(item, slotNum);
    switch (item.TableType) {
        case TABLE_TYPE::PARTS:
            return preview->UnWear(static_cast<const PartsInfo&>(item), slotNum);
        case TABLE_TYPE::ACCESSORY:
            return preview->UnWear(static_cast<const AccessoryInfo&>(item), slotNum);
        case TABLE_TYPE::SET:
            return preview->UnWear(static_cast<const SetInfo&>(item), slotNum);
        default:
            return;
    }
}

// ---- Wearing

void NetScenario_Shop::SetWear(const WearSlots& slots) {
    PlayerInfo::Inst()->SetWear(slots);
}

void NetScenario_Shop::WearChange(bool isSuccess) {
    // Reading the flag also clears it, even after a failure, so it silences one answer and no
    // more.
    bool isAnnounced = std::exchange(m_isBuy, false);
    if (!isSuccess) return UIManager::Inst()->Popup_Message(TextEnum::Shop_Wear_Failure);
    if (isAnnounced) return;
    // A pet that has changed is worn again by itself.
    if (!PetSystem::IsOpenPetSystem()) UIManager::Inst()->Popup_Message(TextEnum::Shop_Wear_Success);
    CheckActionItemChange();
}

Ref<Preview> NetScenario_Shop::FindPreview() {
    if (!m_Preview) m_Preview = Scene::FindFirst<Preview>();
    return m_Preview;
}

// None while it shows a body type that the player doesn't own.
Ref<Preview> NetScenario_Shop::WearablePreview() {
    // FindPreview fills m_Preview, so it has to stay on the left of the check that uses it.
    return FindPreview() && ItemManager::Inventory()->isHavingFigure(m_Preview->Figure()) ? m_Preview : nullptr;
}

// Forgets the action items that the preview no longer shows. ID and table type are compared
// together, as an ID counts only within its table.
void NetScenario_Shop::CheckActionItemChange() {
    Ref<Preview> preview = WearablePreview();
    if (!preview) return;
    Preview::ItemList shown = preview->GetAllEquip();
    std::erase_if(PlayerInfo::Inst()->equipActionItem, [&](const auto& action) {
        return std::ranges::none_of(
            shown, [&](const auto& item) { return item->ID == action->ID && item->TableType == action->TableType; });
    });
}

// The part that is worn in place of one that the player doesn't own, or that the set covers.
static int StandIn(PARTS_TYPE type, FIGURE figure, bool isCovered) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // On the player's current figure, hair stays their own even under a set that covers it, while
    // other covered parts get the usual look. On another figure everything does.
    bool keepsOwn = figure == player.m_Figure && (!isCovered || type == PARTS_TYPE::PART_HAIR);
    return keepsOwn ? player.ID_Part(type) : Outfit::UsualLook(figure).Part(type);
}

// Builds the same look three times over: item IDs in look, slot numbers in record, and the slots
// for the request. They have to agree, so each step below fills them together.
void NetScenario_Shop::BuyToWear() {
    Ref<Preview> preview = WearablePreview();
    if (!preview) return;
    InventoryTable& inventory = *ItemManager::Inventory();
    const FigureChar& shown = *preview->GetNowFigure();
    auto look = std::make_shared<FigureChar>(FigureChar{.m_Figure = shown.m_Figure});
    auto record = std::make_shared<FigureChar_Slot>(FigureChar_Slot{.m_Figure = shown.m_Figure});
    WearSlots slots{.figure = inventory.GetSlotNum(shown.m_Figure)};

    for (size_t i = 0; i < BODY_PARTS.size(); ++i) {
        PARTS_TYPE type = BODY_PARTS[i];
        // A covered part isn't taken from the preview even if owned, because the set hides it.
        bool isCovered = shown.m_Set > 0 && Helper::IsContainSetParts(type, shown.m_SetType);
        bool isOwned = inventory.GetSlotNum(TABLE_TYPE::PARTS, shown.Part(type)) != -1;
        look->SetPart(type, isOwned && !isCovered ? shown.Part(type) : StandIn(type, shown.m_Figure, isCovered));
        record->SetPartSlot(type, slots.parts[i] = inventory.GetSlotNum(TABLE_TYPE::PARTS, look->Part(type)));
    }
    // A set that was only tried on has slot -1 and stays out of the look.
    record->m_SetSlot = slots.set = inventory.GetSlotNum(TABLE_TYPE::SET, shown.m_Set);
    if (slots.set != -1) look->SetSet(shown.m_Set);
    // Copied after SetSet, so that the record has the type of the set that is really worn.
    record->m_SetType = look->m_SetType;

    // What was only tried on gives way to the player's own, and that to what is owned and shown.
    const PlayerInfo& player = *PlayerInfo::Inst();
    const auto wornSlots = inventory.GetUsedItemSlot().m_Acc;
    auto slotOf = [&](const AccessoryInfo& accessory) {
        // Of several copies the worn one: another brooch has other bonuses.
        const AccessoryInfo* worn = player.GetAcc(accessory.Type);
        bool isWorn = worn && worn->ID == accessory.ID && wornSlots.contains(accessory.Type);
        return isWorn ? wornSlots.get(accessory.Type) : inventory.GetSlotNum(TABLE_TYPE::ACCESSORY, accessory.ID);
    };
    // Worked on as a copy, while the loops run over the untouched list of the preview; taking off
    // and putting on would change the list under them. Slot -1 stands for an item that is merely
    // shown.
    FigureChar accessories = shown;
    for (AccessoryInfo* accessory : shown.GetAcc())
        if (slotOf(*accessory) == -1 && Outfit(accessories).Shows(*accessory, -1))
            Outfit(accessories).TakeOff(*accessory, true);
    for (AccessoryInfo* accessory : shown.GetAcc())
        if (slotOf(*accessory) != -1) Outfit(accessories).PutOn(*accessory, -1);
    // Only now do real slots come in. Whatever still has none is left out of look and record.
    for (AccessoryInfo* accessory : accessories.GetAcc())
        if (int slot = slotOf(*accessory); slot != -1) Outfit(*look, record.get()).PutOn(*accessory, slot);
    // Read from the finished record, so the request holds just the accessories that ended up in
    // it.
    for (const auto& [type, slot] : record->m_Acc) slots.accessories.push_back(slot);
    PlayerInfo::Inst()->Wear(look, record, slots);
    ReloadCatalogue();
}
