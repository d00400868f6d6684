/*
 * Fetches one part of the player's data at a time. SetType chooses it, OnComponent empties the old
 * inventory and sends the request, and RecvUserInfo passes each message to the reader that the
 * Parts table names. An answer may span several messages, so the reply is settled by hand when a
 * reader says that it was the last. End then retries, fails or reports success.
 */
#include "requests/net_component_req_userinfo.h"

#include "avatar/model/player_info.h"
#include "core/waiting/long_wait.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "social/quests/quest_manager.h"

using Info = NetComponent_ReqUserinfo;

// One row for each type: its reader, whether it may show a spinner, and the inventory table that
// it refills. Rows without a table get the value 0 there, which has to be TABLE_TYPE::NONE for the
// checks below to pass them over.
const Info::Part Info::Parts[] = {
    {USERINFO_TYPE::BASE_INFO, &Info::BaseInfo, false},
    {USERINFO_TYPE::CASH_INFO, &Info::CashInfo, false},
    {USERINFO_TYPE::PARTS_INVEN, &Info::Parts_Inven, true, TABLE_TYPE::PARTS},
    {USERINFO_TYPE::ACC_INVEN, &Info::Acc_Inven, true, TABLE_TYPE::ACCESSORY},
    {USERINFO_TYPE::SET_INVEN, &Info::Set_Inven, true, TABLE_TYPE::SET},
    {USERINFO_TYPE::GENERAL_INVEN, &Info::General_Inven, true, TABLE_TYPE::GENERAL},
    {USERINFO_TYPE::QUEST_INVEN, &Info::Quest_Inven, true},
    {USERINFO_TYPE::MATERIAL_INVEN, &Info::Material_Inven, true, TABLE_TYPE::MATERIAL},
    {USERINFO_TYPE::BLUEPRINT_INVEN, &Info::Blueprint_Inven, true, TABLE_TYPE::BLUEPRINT},
    {USERINFO_TYPE::SINGLE_INVEN, &Info::Single_Inven, true},
    {USERINFO_TYPE::BUBBLE_INVEN, &Info::Bubble_Inven, true},
    {USERINFO_TYPE::LADDER_INVEN, &Info::Ladder_Inven, true},
    {USERINFO_TYPE::DAILY_INFO, &Info::DailyInfo, false},
    {USERINFO_TYPE::DISCOUNT_COUPON, &Info::DicountCoupon, true},
    {USERINFO_TYPE::TITLE_INVEN, &Info::TitleInven, false},
    {USERINFO_TYPE::LIMITED_SALE, &Info::LimitedSale, true},
    {USERINFO_TYPE::PROFILEITEM, &Info::ProfileItem_Inven, true, TABLE_TYPE::PROFILEITEM},
    {USERINFO_TYPE::MAGICCLOSET_GAUGE, &Info::MagicCloset, true},
    {USERINFO_TYPE::MODEPLAY_COUNT, &Info::ModeCount, true},
    {USERINFO_TYPE::COIN_INFO, &Info::CoinInfo, false},
    {USERINFO_TYPE::AUCTION_INVEN, &Info::Auction, false},
    {USERINFO_TYPE::QUESTBOOK_INVEN, &Info::QuestBookInven, true},
    {USERINFO_TYPE::QUESTBOOK_TOTAL_QUESTLIST, &Info::QuestBookTotalQuestList, true},
    {USERINFO_TYPE::QUESTBOOK_EQUIP_QUESTLIST, &Info::QuestBookEquipQuestList, true},
    {USERINFO_TYPE::USE_BONUSITEM_SETTING_GET, &Info::GetUseBonusItemSetting, true},
    {USERINFO_TYPE::USE_BONUSITEM_SETTING_SET, &Info::SetUseBonusItemSetting, true},
};

// Null for a type without a row. Such a request is still sent, and its first good answer ends it
// unread.
const Info::Part* Info::FindPart(USERINFO_TYPE type) {
    auto part = std::ranges::find(Parts, type, &Part::type);
    return part == std::end(Parts) ? nullptr : part;
}

NetComponent_ReqUserinfo::NetComponent_ReqUserinfo() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_USERINFO, this, &NetComponent_ReqUserinfo::RecvUserInfo);
}

// Not to be called while a request is out: RecvUserInfo compares answers with m_Type, and would no
// longer recognise the one it waits for.
void NetComponent_ReqUserinfo::SetType(USERINFO_TYPE type, bool loadingIcon, GAMEMODE mode) {
    m_Type = type;
    m_isLoadingIcon = loadingIcon;
    m_mode = mode;
}

// One may have been used while the link broke. Slot 0 stands for no coupon, and stays.
static void ForgetCoupons() {
    for (const auto& coupon : ItemManager::Inventory()->GetDiscountCoupon())
        if (coupon->Slot != 0) ItemManager::Inventory()->RemoveCoupon(coupon->Slot);
}

void NetComponent_ReqUserinfo::OnComponent() {
    const Part* part = FindPart(m_Type);
    if (m_Type == USERINFO_TYPE::QUEST_INVEN && QuestManager::Inst()) QuestManager::Inst()->LoadStart();
    // Emptied before the request goes out, so that items which the server no longer lists don't
    // stay behind. A retry comes through here too and starts from an empty table again.
    if (part && part->inventory != TABLE_TYPE::NONE && ItemManager::Inventory())
        ItemManager::Inventory()->RemoveInven(part->inventory);
    if (m_Type == USERINFO_TYPE::DISCOUNT_COUPON && ItemManager::Inventory()) ForgetCoupons();
    profileItemIndex = 0;

    Packet packet(PacketType::CS_REQ_USERINFO, true);
    packet.Write(uint8_t(m_Type));
    WriteDetails(packet);
    packet.Send();
    m_reply = Expect().Limit(LONGEST_ANSWER).Quiet();  // a failure leads back to the log-in
    // Both must agree: the row allows a spinner, and the caller wants one.
    if (part && part->hasSpinner && m_isLoadingIcon) m_reply.Spinner();
    m_reply.Then(this, &NetComponent_ReqUserinfo::End);
}

// Which bonus items are used by themselves, in the server's order.
static constexpr bool PlayerInfo::*BONUS_SWITCHES[] = {
    &PlayerInfo::m_OnExp,
    &PlayerInfo::m_OnAri_Exp,
    &PlayerInfo::m_OnBeat,
    &PlayerInfo::m_OnFampoint,
    &PlayerInfo::m_OnMagicmatrial,
    &PlayerInfo::m_OnExp_smallstar,
    &PlayerInfo::m_OnBeat_smallstar,
    &PlayerInfo::m_OnFriendship_smallstar,
    &PlayerInfo::m_OnLove_smallstar,
    &PlayerInfo::m_OnExp_star,
    &PlayerInfo::m_OnBeat_star,
    &PlayerInfo::m_OnFriendship_star,
    &PlayerInfo::m_OnLove_star,
};

// Adds what some types need after the type byte. Those that read the player's record need a player
// to exist.
void NetComponent_ReqUserinfo::WriteDetails(Packet& packet) const {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    switch (m_Type) {
        case USERINFO_TYPE::BASE_INFO:
            packet.Write(player->m_UID);
            break;
        case USERINFO_TYPE::MODEPLAY_COUNT:
            packet.Write(uint32_t(m_mode));
            break;
        case USERINFO_TYPE::COIN_INFO:
            packet.Write(uint32_t(m_Type));
            break;
        case USERINFO_TYPE::USE_BONUSITEM_SETTING_SET:
            // Thirteen bytes, one for each switch. GetUseBonusItemSetting reads by the same list,
            // so a new switch in the middle would shift all that follow, both ways.
            for (auto bonus : BONUS_SWITCHES) packet.Write(uint8_t(*player.*bonus));
            break;
        default:
            break;
    }
}

bool NetComponent_ReqUserinfo::GetUseBonusItemSetting(Packet& packet) {
    for (auto bonus : BONUS_SWITCHES) *PlayerInfo::Inst().*bonus = packet.ReadAsBoolean();
    return true;
}

// Nothing to read: the player's record already holds the settings that were sent.
bool NetComponent_ReqUserinfo::SetUseBonusItemSetting(Packet&) {
    return true;
}

// ---- Answers

void NetComponent_ReqUserinfo::RecvUserInfo(Packet& packet) {
    USERINFO_TYPE type = USERINFO_TYPE(packet.ReadAsByte());
    int result = packet.ReadAsByte();
    // The server may also tell what nobody asked for. That doesn't answer the request that is out.
    bool isAnswer = IsLoading() && type == m_Type;
    // A refusal of something that nobody is waiting for is dropped.
    if (result != 1) {
        if (isAnswer) m_reply.Settle(false, result);
        return;
    }
    const Part* part = FindPart(type);
    // Data that wasn't asked for is read and stored as well; only the request's own state is left
    // alone. If a reader returns false, false and true for three messages, the request ends with
    // the third.
    bool isLast = !part || (this->*part->read)(packet);
    // Raised for each message, so windows can show an inventory before all of it has come.
    if (part && part->inventory != TABLE_TYPE::NONE && type != USERINFO_TYPE::PROFILEITEM) EventHub::UpdateInven();
    if (!isAnswer) return;
    m_reply.KeepWaiting();
    if (isLast) m_reply.Settle(true, result);
}

void NetComponent_ReqUserinfo::End(Outcome& outcome) {
    constexpr int MOST_REFUSALS = 3;
    if (!outcome)
        return outcome.IsAnswered() && ++m_FailureCount < MOST_REFUSALS ? OnComponent() : Failure(outcome.Result);
    if (m_Type == USERINFO_TYPE::GENERAL_INVEN) EventHub::RefreshGeneralInventory();
    Success();  // comes last: the next request may go out in it
}
