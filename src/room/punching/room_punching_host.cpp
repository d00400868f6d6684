/*
 * Lets the master choose a prize, checks that it can be paid for and turns the room into a
 * punching room. A first prize is set at the start and the item window may replace it; both go
 * through SetSelectedItem(), which changes m_item and m_itemInfo together. OpenEvent() checks the
 * money and asks, and on a yes OnEvent() writes prize and code into the room's option, hands over
 * to ModeSetting and closes the window.
 */
#include "room/punching/room_punching_host.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/windows/item_window.h"
#include "core/rules/game_mode.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "lobby/rooms/code_wheel.h"
#include "lobby/rooms/prize_view.h"
#include "platform/ui/label.h"
#include "requests/rooms/game_room_option.h"
#include "room/options/mode_setting.h"
#include "room/state/waitingroom_state.h"
#include "shop/prices/currency.h"

REFLECT(RoomPunchingHost, Component, FIELDS(TitleLabel, Prize, Wheels), METHODS(OpenItemWindow, OpenEvent, CancelEvent))

void RoomPunchingHost::OnStart() {
    constexpr int FIRST_PRIZE = 8;
    TitleLabel->SetText(TextManager::GetText(TextEnum::RoomPunching_Setting));
    // Takes the same way as a pick. If the catalogue doesn't know the item, m_itemInfo stays null
    // and OpenEvent() does nothing.
    SetSelectedItem(std::make_shared<ItemTableClass>(TABLE_TYPE::GENERAL, FIRST_PRIZE));
}

void RoomPunchingHost::OpenItemWindow() {
    // The picker is given SetSelectedItem() as its callback, so the choice comes back without this
    // window asking for it.
    auto offer = [this](ItemWindow& picker) { picker.InitEventItemWindow({this, &RoomPunchingHost::SetSelectedItem}); };
    OpenWindow<ItemWindow>(*this, {.type = UITYPE::ITEM_WINDOW, .then = {this, offer}});
}

void RoomPunchingHost::SetSelectedItem(std::shared_ptr<ItemTableClass> item) {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
    // An unknown item, or the one already shown, leaves the present prize as it is.
    if (!info || info == m_itemInfo) return;
    m_item = std::move(item);
    m_itemInfo = info;
    Prize->Show(*info, info->PriceIndefinite);
}

void RoomPunchingHost::OpenEvent() {
    if (!m_itemInfo) return;
    int price = m_itemInfo->PriceIndefinite;
    // Only cash and game money are compared; a prize with another price type goes straight to the
    // question. At a price of 500, a balance of 499 is turned away and 500 passes.
    if ((m_itemInfo->PriceType == PRICE_TYPE::CASH && PlayerInfo::Inst()->TotalCash() < price) ||
        (m_itemInfo->PriceType == PRICE_TYPE::GAMEMONEY && PlayerInfo::Inst()->GameMoney() < price))
        return UIManager::Inst()->Popup_Message(TextEnum::Shop_Buy_Error_Money);
    std::string cost = Currency::AmountText(m_itemInfo->PriceType, price);
    UIManager::Inst()->Popup_YesOrNo(TextManager::GetText(TextEnum::RoomPunching_OpenWarning, cost),
                                     {this, &RoomPunchingHost::OnEvent});
}

void RoomPunchingHost::OnEvent(bool isYes) {
    constexpr uint8_t FOR_GOOD = 4;
    if (!isYes) return;
    Waitingroom_State& room = *Waitingroom_State::Inst();
    // Tested before the option is touched, so without a usable slot nothing is changed and the
    // window stays open for another try.
    if (!room.IsThereUseableSlot()) return UIManager::Inst()->Popup_Message(TextEnum::RoomPunching_SlotError);
    // A reference: the lines below write into the option that LatestOption() hands out, not into a
    // copy.
    GameRoomOption& option = room.LatestOption();
    option.m_Password = Wheels->Code();
    option.m_isSecret = true;
    option.m_ItemType = uint8_t(m_item->TableType);
    option.m_ItemNumber = uint32_t(m_item->ID);
    option.m_ItemUseType = FOR_GOOD;
    PlayerPrefsManager::SetRoomPassword(option.m_Password);
    ModeSetting::Inst()->ChangeRoomInfo(GAMEMODE::ROOM_PUNCHING);
    CancelEvent();
}

void RoomPunchingHost::CancelEvent() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::ROOM_PUNCHING_HOST);
}

bool BackKey::ClosePunchingPrize() {
    return DoInWindow(UITYPE::ROOM_PUNCHING_HOST, &RoomPunchingHost::CancelEvent);
}
