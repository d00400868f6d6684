/*
 * Sends every kind of item use through one packet pair and turns each outcome into refetched user
 * data, messages and EventHub events. The public methods end in Send, which waits for the player's
 * own answer and hands it to RecvAnswer, or to GiveUp on silence. The same packet also brings news
 * of other players, which the listener RecvItemUse picks out. ItemUseType decides how an answer is
 * read and which event is raised, while the item id adds effects of its own.
 */
#include "requests/net_component_item_use.h"

#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/saved_looks/coordination_ui.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"
#include "social/friends/msn_manager.h"

static constexpr Exchange USE_ITEM{PacketType::CS_REQ_ITEMUSE, PacketType::SC_ANS_ITEMUSE};
static constexpr int OTHERS_USE = 3;        // in place of a result
static constexpr int FAILS_SILENTLY = 700;  // an item whose failed use has no message

static bool IsBoast(int id) {
    return id == GameDefine::BoastBroochBroadCast || id == GameDefine::BoastBrooch || id == GameDefine::BoastCollection;
}

static void Refetch(std::initializer_list<USERINFO_TYPE> types) {
    for (USERINFO_TYPE type : types) ItemManager::UpdateUserInfo(type, true);
}

// The four inventories match the four table types that ItemMagicCloset accepts items from.
static constexpr auto TAKEN_BY_MAGIC_CLOSET = {USERINFO_TYPE::ACC_INVEN, USERINFO_TYPE::PARTS_INVEN,
                                               USERINFO_TYPE::SET_INVEN, USERINFO_TYPE::GENERAL_INVEN,
                                               USERINFO_TYPE::CASH_INFO};

// Gives an empty name when the item table isn't there or doesn't know the id, so a notice can
// still be shown.
static std::string NameOf(TABLE_TYPE type, int id) {
    ItemInfo* info = ItemManager::Item() ? ItemManager::Item()->GetItemInfo(type, id) : nullptr;
    return info ? info->ItemName.str() : std::string();
}

static bool IsPlayer(uint32_t uid) {
    return PlayerInfo::Inst() && PlayerInfo::Inst()->m_UID == uid;
}

NetComponent_ItemUse::NetComponent_ItemUse() {
    // Stays registered between requests, since news of others can come at any time.
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_ITEMUSE, this, &NetComponent_ItemUse::RecvItemUse);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_NICKNAME, this, &NetComponent_ItemUse::RecvNotifyChangeNick);
}

// ---- Requests

void NetComponent_ItemUse::Send(ItemUseType type, int id, const Packet& packet) {
    Complete = false;
    // Everyone hears boasts, also while an answer of their own is on its way.
    auto isNews = [id](int result, Packet& rest) {
        int item = rest.ReadAsInt32();
        // A successful boast counts as news only if its item differs from the one being used.
        // While a random box is being opened, result 1 with the BoastBrooch id is somebody else's;
        // with the box's own id it is the answer.
        return result == OTHERS_USE || (result == 1 && IsBoast(item) && item != id);
    };
    AskWith(USE_ITEM, packet)
        .Costs()
        .Holding(type == ItemUseType::RandomBox ? Busy::Spinner(0, 0) : Busy())
        .Ignoring({this, isNews})
        .Then(this, [this, type, id](Outcome& outcome) {
            // Every answer goes to RecvAnswer, refusals included. GiveUp is for silence alone.
            outcome.IsAnswered() ? RecvAnswer(outcome, type) : GiveUp(type, id);
        });
}

// Puts the item id in front, so callers list only the fields after it. The C++ type of each
// argument sets its width in the message, which is why the callers cast.
template <class... Fields>
void NetComponent_ItemUse::Send(ItemUseType type, int id, Fields... fields) {
    Send(type, id, USE_ITEM.Request(uint32_t(id), fields...));
}

void NetComponent_ItemUse::ChangeNickName(const std::string& newNick) {
    Send(ItemUseType::NickNameChange, GameDefine::NickNameChangeID, FixedText{newNick, 60});
}

void NetComponent_ItemUse::ItemUse(int id) {
    Send(ItemUseType::ETC, id);
}

void NetComponent_ItemUse::ItemUse(int id, int useType, int slot) {
    Send(ItemUseType::ETC, id, uint8_t(useType), uint32_t(slot));
}

void NetComponent_ItemUse::ItemUse(int id, int useType, TABLE_TYPE itemType, int slot) {
    Send(ItemUseType::ETC, id, uint8_t(useType), uint8_t(itemType), uint32_t(slot));
}

// An int as second argument is sent as a slot. An ItemUseType picks the overload below, which
// sends the id alone and uses the type only to handle the answer.
void NetComponent_ItemUse::ItemUse(int id, int slot) {
    Send(ItemUseType::ETC, id, uint32_t(slot));
}

void NetComponent_ItemUse::ItemUse(int id, ItemUseType type) {
    Send(type, id);
}

void NetComponent_ItemUse::ItemUse_RandomBox(int id, uint32_t number, bool isReceive) {
    Send(ItemUseType::RandomBox, id, number, uint8_t(isReceive));
}

void NetComponent_ItemUse::ItemUse_SelectBox(int id, int slot) {
    // The slot is one byte here, unlike the four bytes in the ItemUse overloads.
    Send(ItemUseType::SelectBox, id, uint8_t(slot));
}

// All or nothing: each chosen slot must still hold an item in the inventory. With five chosen and
// one gone, found has 4 entries against chosen = 5, so the player gets the failure text and
// nothing is sent.
void NetComponent_ItemUse::ItemMagicCloset(const ItemsByType& items, uint32_t luckyPoint) {
    std::vector<std::pair<TABLE_TYPE, int>> found;
    size_t chosen = 0;
    for (TABLE_TYPE type : {TABLE_TYPE::GENERAL, TABLE_TYPE::PARTS, TABLE_TYPE::ACCESSORY, TABLE_TYPE::SET}) {
        auto slots = items.find(type);
        if (slots == items.end()) continue;
        chosen += slots->second.size();
        for (const auto& [slot, item] : slots->second)
            if (ItemManager::Inventory()->GetInvenItem_Slot(type, slot)) found.emplace_back(type, slot);
    }
    if (found.size() != chosen) {
        Feedback::Message(TextEnum::MagicCloset_Fail);
        return Failure();
    }
    // Written by hand because the number of type and slot pairs varies, which the template's fixed
    // list of fields can't express.
    Packet packet(PacketType::CS_REQ_ITEMUSE, true);
    packet.Write(uint32_t(GameDefine::MagicClostItem));
    packet.Write(luckyPoint);
    packet.Write(uint8_t(found.size()));
    for (const auto& [type, slot] : found) {
        packet.Write(uint8_t(type));
        packet.Write(uint32_t(slot));
    }
    Send(ItemUseType::MagicCloset, GameDefine::MagicClostItem, packet);
}

// ---- Answers

void NetComponent_ItemUse::RecvItemUse(Packet& packet) {
    int result = packet.ReadAsByte();
    if (result == OTHERS_USE) RecvNotice(packet);
    // The player's own boast also arrives with result 1, but RecvSuccess tells of it. Without the
    // IsAnswer check it would be told twice.
    if (result == 1 && !IsAnswer()) RecvBoast(packet, packet.ReadAsInt32());
}

void NetComponent_ItemUse::GiveUp(ItemUseType type, int id) {
    Failure();
    // The Doggebi event has no success flag, so raising it here would look the same as a use that
    // worked.
    if (type != ItemUseType::Doggebi && type != ItemUseType::Macro) TellOutcome(type, id, false);
}

void NetComponent_ItemUse::RecvAnswer(Outcome& outcome, ItemUseType type) {
    Packet& packet = outcome.Rest;
    // A success has the item id right after the result. Reading it here also moves the packet on
    // to the nickname that RecvNickNameChange expects next. Refusals differ by type, so
    // RecvFailure reads its own id.
    int id = outcome ? packet.ReadAsInt32() : 0;
    if (type == ItemUseType::NickNameChange) return RecvNickNameChange(packet, outcome.Result);
    if (outcome) return RecvSuccess(packet, type, id);
    if (outcome.Result == 2) return RecvFailure(packet, type);
    if (type == ItemUseType::MagicCloset) Refetch(TAKEN_BY_MAGIC_CLOSET);
    TellOutcome(type, 0, false);
}

void NetComponent_ItemUse::RecvNickNameChange(Packet& packet, int result) {
    if (result == 1) {
        Refetch({USERINFO_TYPE::GENERAL_INVEN});
        // The name kept is the one the server sends back, not the one that was asked for.
        std::string nickname = packet.ReadAsString(60);
        Feedback::Message(TextEnum::Success_ChangeNickName);
        PlayerInfo::Inst()->m_Nickname = nickname;
        return Success();
    }
    // Results 4 to 7 have texts of their own; any other refusal gets the unknown error.
    Feedback::Message(result == 4   ? TextEnum::CreateCharacter_Error_Duplication
                      : result == 5 ? TextEnum::CreateCharacter_Error_UnfitForUseName
                      : result == 6 ? TextEnum::ID_Banishment
                      : result == 7 ? TextEnum::Item_Shortage
                                    : TextEnum::UnKnown_Error);
    Failure();
}

void NetComponent_ItemUse::RecvFailure(Packet& packet, ItemUseType type) {
    // Only these two types have an id in a refusal. For the others it stays 0, and 0 is also what
    // their listeners are told.
    bool hasId = type == ItemUseType::ETC || type == ItemUseType::Doggebi;
    int id = hasId ? packet.ReadAsInt32() : 0;
    TextEnum text = TextEnum::Item_UseError;
    if (type == ItemUseType::MagicCloset) text = TextEnum::MagicCloset_Fail;
    if (type == ItemUseType::Doggebi && id == GameDefine::CoupleDoggebiItemID)
        text = TextEnum::Emotion_DoGGebiFailed_Red;
    if (type == ItemUseType::Doggebi && id == GameDefine::OtherGenderDoggebiItemID)
        text = TextEnum::Emotion_DoGGebiFailed_Blue;
    // The silent item loses only its message: Failure and the ItemUseResult event still follow.
    if (type != ItemUseType::ETC || id != FAILS_SILENTLY) Feedback::Message(text);
    Failure();
    bool isTold = type != ItemUseType::Doggebi && type != ItemUseType::Macro && type != ItemUseType::MagicCloset;
    if (isTold) TellOutcome(type, id, false);
}

void NetComponent_ItemUse::RecvSuccess(Packet& packet, ItemUseType type, int id) {
    // Effects of the particular item come first, then those of the type. A case that breaks goes
    // on to the shared refetch and event below, while the boasts return and skip both.
    switch (id) {
        case GameDefine::ConnectionInitializeItemID:
            if (MSNManager::Inst()) MSNManager::Inst()->ClearConnection();
            break;
        case GameDefine::MagicClostItem:
            Refetch({USERINFO_TYPE::MAGICCLOSET_GAUGE});
            break;
        case GameDefine::InitializeLevelItem:
            // The message names the player whose level was reset, who need not be the one playing
            // here.
            if (IsPlayer(packet.ReadAsUInt32())) Refetch({USERINFO_TYPE::BASE_INFO});
            break;
        case GameDefine::AddSlotItem:
            if (auto window = Scene::FindFirst<CoordinationUI>()) window->RefreshUI(false);
            Refetch({USERINFO_TYPE::BASE_INFO});
            break;
        case GameDefine::MacroExtendItemID:
            Refetch({USERINFO_TYPE::BASE_INFO});
            break;
        case GameDefine::BoastBroochBroadCast:
            Refetch({USERINFO_TYPE::ACC_INVEN});
            return RecvBoast(packet, id);
        case GameDefine::BoastBrooch:
        case GameDefine::BoastCollection:
            return RecvBoast(packet, id);
        default:
            break;
    }
    if (type == ItemUseType::RandomBox) {
        uint32_t number = packet.ReadAsUInt32();
        bool isReceived = packet.ReadAsByte() == 1;
        eItemType prize = eItemType(packet.ReadAsByte());
        int prizeId = packet.ReadAsInt32();
        // The fields are read into locals first because C++ leaves the order of function arguments
        // open. A single read, the last one, can stay in the call.
        return EventHub::RandomBoxSuccess(true, number, isReceived, prize, prizeId, DAY(packet.ReadAsByte()));
    }
    Refetch({USERINFO_TYPE::GENERAL_INVEN});
    if (type == ItemUseType::MagicCloset) Refetch(TAKEN_BY_MAGIC_CLOSET);
    TellOutcome(type, id, true);
}

// Raises the event that belongs to the type. Types without one, such as NickNameChange, fall to
// the default and raise nothing.
void NetComponent_ItemUse::TellOutcome(ItemUseType type, int id, bool isSuccess) {
    switch (type) {
        case ItemUseType::RandomBox:
            // Always reports a failure, because RecvSuccess raises the event for an opened box
            // itself and returns before coming here.
            return EventHub::RandomBoxSuccess(false, 0, false, eItemType::Item_Acce, 0, DAY::NONE);
        case ItemUseType::PackageBox:
            return EventHub::PackageBoxSuccess(isSuccess);
        case ItemUseType::Emotion:
            return EventHub::EmotionItemUse(id, isSuccess);
        case ItemUseType::ETC:
            return EventHub::ItemUseResult(id, isSuccess);
        case ItemUseType::Doggebi:
            // The name, server, room and password stay empty for the player's own use. RecvNotice
            // fills them in when the use was another player's.
            return EventHub::EmotionDoggebi(id, "", 0, 0, "");
        case ItemUseType::Macro:
            if (isSuccess) EventHub::RefreshMacroPopup();
            return;
        case ItemUseType::SelectBox:
            return EventHub::SelectBoxSuccess(id, isSuccess);
        case ItemUseType::MagicCloset:
            return EventHub::MagicClosetUseSuccess(isSuccess);
        default:
            return;
    }
}

// ---- What others do

void NetComponent_ItemUse::RecvNotice(Packet& packet) {
    // What follows the id depends on the item. Ids not handled below are dropped.
    int id = packet.ReadAsInt32();
    if (id == GameDefine::CoupleDoggebiItemID || id == GameDefine::OtherGenderDoggebiItemID) {
        std::string nickname = packet.ReadAsString(60);
        uint32_t server = packet.ReadAsUInt32(), room = packet.ReadAsUInt32();
        EventHub::EmotionDoggebi(id, nickname, server, room, packet.ReadAsString(20));
    } else if (id == GameDefine::ConnectionInitializeItemID) {
        // Another player has reset their connections, so only that one goes. The player's own
        // reset clears them all in RecvSuccess.
        if (MSNManager::Inst()) MSNManager::Inst()->RemoveConnection(packet.ReadAsUInt32());
    } else if (id == GameDefine::MagicClostItem) {
        uint32_t uid = packet.ReadAsUInt32();
        std::string nickname = packet.ReadAsString(60);
        TABLE_TYPE type = TABLE_TYPE(packet.ReadAsByte());
        std::string text =
            TextManager::GetText(TextEnum::MagicCloset_Notice, nickname, NameOf(type, packet.ReadAsInt32()));
        if (Ref<UIManager> screens = UIManager::Inst()) screens->Notice(text, NoticeType::Rare);
        EventHub::ItemNotice(text);
        // The notice may be about the player's own closet, and then the gauge has to be fetched
        // anew.
        if (IsPlayer(uid)) Refetch({USERINFO_TYPE::MAGICCLOSET_GAUGE});
    }
}

void NetComponent_ItemUse::RecvNotifyChangeNick(Packet& packet) {
    // Read ahead of the call, since the id must leave the packet before the name does.
    uint32_t uid = packet.ReadAsUInt32();
    EventHub::ChangeNickName(uid, packet.ReadAsString(60));
}
