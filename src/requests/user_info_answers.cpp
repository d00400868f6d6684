// What the server tells of the player's data, one reader for each part. A long list comes in several messages; one
// without entries ends it.
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "requests/net_component_req_userinfo.h"
#include "shop/market/market_records.h"
#include "social/quests/quest_manager.h"
#include "social/social_records.h"

// Reads a count byte, calls readEntry that often and returns true only for a count of 0. A list of
// five entries may come as 3, 2 and 0, which returns false, false and true. readEntry must read
// exactly one whole entry, even one it has no use for, or the next begins at the wrong place.
template <class ReadEntry>
bool NetComponent_ReqUserinfo::ReadList(Packet& packet, ReadEntry readEntry) {
    int count = packet.ReadAsByte();
    for (int i = 0; i < count; ++i) readEntry();
    return count == 0;
}

// ---- The player

bool NetComponent_ReqUserinfo::BaseInfo(Packet& packet) {
    // The fields are read in the order of the message. General_Inven falls back on the gender set
    // here when it chooses a figure, so this has to be handled before that list ends.
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_Nickname = packet.ReadAsString(60);
    // Only 2 means male; every other value gives female.
    player.m_Gender = packet.ReadAsByte() == 2 ? GENDER::MALE : GENDER::FEMALE;
    player.m_Level = packet.ReadAsInt32();
    player.m_Exp = packet.ReadAsInt32();
    player.m_inventoryLevel = packet.ReadAsInt32();
    player.m_macroLevel = packet.ReadAsInt32();
    player.m_coordiSlotLevel = packet.ReadAsUInt32();
    player.m_maxIQ = packet.ReadAsInt32();
    player.m_currntIQ = packet.ReadAsInt32();
    player.m_todayPlayTime = packet.ReadAsUInt32();
    player.m_seasonPlayTime = packet.ReadAsUInt32();
    player.m_couponGauge = packet.ReadAsUInt32();
    player.m_starGauge = packet.ReadAsUInt32();
    return true;
}

bool NetComponent_ReqUserinfo::CashInfo(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.SetCash(packet.ReadAsInt32());
    player.SetGameMoney(packet.ReadAsInt32());
    player.SetGold(packet.ReadAsUInt32());
    player.SetMileage(packet.ReadAsUInt32());
    player.SetStamp(packet.ReadAsUInt32());
    // It must still be read, because the sub cash comes after it.
    packet.ReadAsUInt32();  // flags that nothing reads
    player.SetSubCash(packet.ReadAsInt32());
    return true;
}

bool NetComponent_ReqUserinfo::Ladder_Inven(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_LadderGrade = packet.ReadAsInt32();
    player.m_LadderPoint = packet.ReadAsInt32();
    player.m_BestLadderGrade = packet.ReadAsInt32();
    return true;
}

bool NetComponent_ReqUserinfo::DailyInfo(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    // An unknown state, such as 0, leaves the former one in place, but the stage is still read and
    // set.
    switch (packet.ReadAsUInt32()) {
        case 1:
            player.NowDailyState = DailyChallenge_State::PROGRESS;
            break;
        case 2:
            player.NowDailyState = DailyChallenge_State::SUCCESS;
            break;
        case 3:
            player.NowDailyState = DailyChallenge_State::FAILURE;
            break;
        default:
            break;
    }
    player.NowDailyStage = packet.ReadAsByte();
    return true;
}

bool NetComponent_ReqUserinfo::TitleInven(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    bool isPinned = packet.ReadAsByte() == 1;
    // Declarators are evaluated from left to right, so the titles come in the order of the
    // message. Three reads as arguments of one call would have no fixed order.
    int title1 = packet.ReadAsInt32(), title2 = packet.ReadAsInt32(), title3 = packet.ReadAsInt32();
    player.SetTitleID(isPinned, title1, title2, title3);
    // The shop is over the waiting room, whose other players see the title.
    if (SceneManager::NowScene() == SCENE::SHOP && SceneManager::PreScene() == SCENE::WAITINGROOM)
        EventHub::SendChangeTitle(player.m_UID, title1, title2, title3);
    return true;
}

bool NetComponent_ReqUserinfo::CoinInfo(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    return ReadList(packet, [&] {
        uint32_t kind = packet.ReadAsUInt32();
        int amount = packet.ReadAsInt32();
        // The amount is already read when the kind is looked at, so an unknown kind is skipped
        // without disturbing the entries after it.
        switch (PRICE_TYPE(kind)) {
            case PRICE_TYPE::RecyleCoin:
                return player.SetRecycleCoin(amount);
            case PRICE_TYPE::NpcCoin:
                return player.SetNPCCoin(amount);
            case PRICE_TYPE::ThankCoin:
                return player.SetThankCoin(amount);
            case PRICE_TYPE::Whale:
                return player.SetWhaleCoin(amount);
            case PRICE_TYPE::Pet:
                return player.SetPetCoin(amount);
            case PRICE_TYPE::GameCenter:
                return player.SetArcadeCoin(amount);
            case PRICE_TYPE::NPC_MODETICKET:
                return player.SetNPC_TICKET(amount);
            default:
                return;
        }
    });
}

// ---- Records and counters

static bool ReadScores(Packet& packet, int count, GAMEMODE mode) {
    // Without a song table the scores are dropped, but they are still read, and the count still
    // tells whether the list has ended.
    MusicInfoTable* songs = SoundManager::MusicInfoTable();
    for (int i = 0; i < count; ++i) {
        int song = packet.ReadAsInt32();
        // The text between song and score is not used, only passed over.
        packet.ReadAsString(60);
        int score = packet.ReadAsInt32();
        if (songs) songs->SetMusicInfo(mode, song, score);
    }
    // The same rule as in ReadList: only a message without entries ends the list.
    return count == 0;
}

bool NetComponent_ReqUserinfo::Single_Inven(Packet& packet) {
    return ReadScores(packet, packet.ReadAsByte(), GAMEMODE::INDIVIDUAL_CLASSIC);
}

bool NetComponent_ReqUserinfo::Bubble_Inven(Packet& packet) {
    return ReadScores(packet, packet.ReadAsByte(), GAMEMODE::INDIVIDUAL_BUBBLE);
}

bool NetComponent_ReqUserinfo::MagicCloset(Packet& packet) {
    uint32_t maximum = packet.ReadAsUInt32(), current = packet.ReadAsUInt32(), flags = packet.ReadAsUInt32();
    // The two bits are tested apart from each other and other bits are ignored. Flags of 5 give 0
    // for the first test and 4 for the second; flags of 6 set both.
    EventHub::MagicClosetGauge(maximum, current, flags & 2, flags & 4);
    return true;
}

bool NetComponent_ReqUserinfo::ModeCount(Packet& packet) {
    uint32_t counts[6];
    // Read into an array first, because the order in which arguments of a call are evaluated is
    // not fixed and the counts could be mixed up.
    for (uint32_t& count : counts) count = packet.ReadAsUInt32();
    EventHub::ModeCount(counts[0], counts[1], counts[2], counts[3], counts[4], counts[5]);
    return true;
}

bool NetComponent_ReqUserinfo::LimitedSale(Packet& packet) {
    // The result of ReadList is dropped on purpose. It would be false for a filled list, as if
    // more were to come.
    ReadList(packet, [&] {
        uint32_t key = packet.ReadAsUInt32(), day = packet.ReadAsUInt32(), bought = packet.ReadAsUInt32();
        ItemManager::Item()->UpdateLimitedItem(key, day, bought);
    });
    return true;  // always in one message
}

bool NetComponent_ReqUserinfo::Auction(Packet& packet) {
    std::vector<std::shared_ptr<AuctionInven>> list;
    ReadList(packet, [&] {
        auto entry = std::make_shared<AuctionInven>();
        entry->Type = MARKET_INVEN_TYPE(packet.ReadAsUInt32());
        entry->Value = packet.ReadAsUInt32();
        list.push_back(std::move(entry));
    });
    // Raised for an empty list as well, so listeners also learn that nothing is there.
    EventHub::AuctionInven(list);
    return true;  // always in one message
}

// ---- Owned items

namespace {

// How long a copy is kept.
enum class Period : uint8_t { Default = 0, Unlimited = 1, Until = 2 };

// The fields with which most lists of owned items begin. Members are initialised in the order of
// their declaration, not in that of the initialiser list, so the declarations must stay in the
// order of the message: slot, id, uid, used, period. Making one moves the packet on to the fields
// of the particular list.
struct OwnedHead {
    int slot, id;
    uint64_t uid;
    int used;
    Period period;
    explicit OwnedHead(Packet& packet)
        : slot(packet.ReadAsInt32()),
          id(packet.ReadAsInt32()),
          uid(packet.ReadAsUInt64()),
          used(packet.ReadAsByte()),
          period(Period(packet.ReadAsByte())) {}
};

// Leaves the expiration to the caller, who has to read further in the packet for it and then calls
// SetPeriod.
std::shared_ptr<ItemTableClass> MakeOwned(TABLE_TYPE type, const OwnedHead& head) {
    auto item = std::make_shared<ItemTableClass>(type, head.id, head.used);
    item->ItemUid = head.uid;
    return item;
}

// The text counts only for Until, yet callers read it for each period, since it takes up its place
// in the message regardless. A period other than 0, 1 or 2 leaves the expiration as the item was
// made.
void SetPeriod(ItemTableClass& item, Period period, const std::string& until) {
    if (period == Period::Until) item.Expiration = until;
    if (period == Period::Unlimited) item.Expiration = ItemTableClass::Unlimited;
    if (period == Period::Default) item.Expiration = ItemTableClass::Default;
}

// The player keeps a pointer to the given part and no copy, so the part must live on in the item
// table. Types other than these five change nothing.
void WearPart(PlayerInfo& player, PartsInfo& part) {
    switch (part.Type) {
        case PARTS_TYPE::PART_FACE:
            player.m_Face = &part;
            break;
        case PARTS_TYPE::PART_HAIR:
            player.m_Hair = &part;
            break;
        case PARTS_TYPE::PART_TUNIC:
            player.m_Tunic = &part;
            break;
        case PARTS_TYPE::PART_PANTS:
            player.m_Pants = &part;
            break;
        case PARTS_TYPE::PART_SHOES:
            player.m_Shoes = &part;
            break;
        default:
            break;
    }
}

}  // namespace

bool NetComponent_ReqUserinfo::Parts_Inven(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    return ReadList(packet, [&] {
        OwnedHead head(packet);
        // A field without use here, read to reach the expiration text.
        packet.ReadAsUInt32();
        auto item = MakeOwned(TABLE_TYPE::PARTS, head);
        SetPeriod(*item, head.period, packet.ReadAsString(60));
        ItemManager::Inventory()->AddInven(item, head.slot);
        PartsInfo* part = ItemManager::Item()->GetPartsItem(head.id);
        // The part is in the inventory in any case, but it is worn only if it fits the player's
        // figure. General_Inven settles that figure, so a part read earlier is compared with
        // whatever stood there before.
        if (item->IsUsed && part && part->Figure == player.m_Figure) WearPart(player, *part);
    });
}

bool NetComponent_ReqUserinfo::Acc_Inven(Packet& packet) {
    return ReadList(packet, [&] {
        OwnedHead head(packet);
        // The text comes before the six numbers, so it is kept in a variable until the item can be
        // made from them.
        std::string until = packet.ReadAsString(60);
        uint32_t fusion = packet.ReadAsUInt32(), exp = packet.ReadAsUInt32(), beat = packet.ReadAsUInt32(),
                 couple = packet.ReadAsUInt32(), fam = packet.ReadAsUInt32(), coin = packet.ReadAsUInt32();
        auto item = std::make_shared<ItemTableClass>(TABLE_TYPE::ACCESSORY, head.id, head.used, fusion, exp, beat,
                                                     couple, fam, coin);
        item->ItemUid = head.uid;
        SetPeriod(*item, head.period, until);
        ItemManager::Inventory()->AddInven(item, head.slot);
        // Unlike parts and sets, accessories are put on without comparing figures, and several can
        // be worn at once.
        if (item->IsUsed) PlayerInfo::Inst()->AddAcc(ItemManager::Item()->GetAccItem(head.id));
    });
}

bool NetComponent_ReqUserinfo::Set_Inven(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    return ReadList(packet, [&] {
        OwnedHead head(packet);
        packet.ReadAsUInt32();
        auto item = MakeOwned(TABLE_TYPE::SET, head);
        SetPeriod(*item, head.period, packet.ReadAsString(60));
        ItemManager::Inventory()->AddInven(item, head.slot);
        SetInfo* set = ItemManager::Item()->GetSetItem(head.id);
        // As with parts, a set for another figure stays in the inventory without being worn, and
        // the figure has to be settled first.
        if (item->IsUsed && set && set->Figure == player.m_Figure) player.m_Set = set;
    });
}

bool NetComponent_ReqUserinfo::General_Inven(Packet& packet) {
    PlayerInfo& player = *PlayerInfo::Inst();
    bool isLast = ReadList(packet, [&] {
        OwnedHead head(packet);
        int count = packet.ReadAsInt32();
        auto item = MakeOwned(TABLE_TYPE::GENERAL, head);
        SetPeriod(*item, head.period, packet.ReadAsString(60));
        // A byte of 1 marks an item that is counted rather than timed. Its expiration then holds
        // the number, so 30 pieces give "30". This has to follow SetPeriod, which would overwrite
        // it.
        if (packet.ReadAsByte() == 1) item->Expiration = std::to_string(count);
        ItemManager::Inventory()->AddInven(item, head.slot);
        ItemManager::Inventory()->SetItemCount(TABLE_TYPE::GENERAL, head.id, count);
        GeneralInfo* info = ItemManager::Item()->GetGeneralItem(head.id);
        // The figure is itself an owned item: a worn one with "Bone" in its file name. Once a
        // figure is set, later items do not change it.
        if (item->IsUsed && player.m_Figure == FIGURE::NONE && info && info->FileName.find("Bone") != std::string::npos)
            player.m_Figure = ItemManager::Item()->GetFigureInfo(head.id);
    });
    // Only the empty last message proves that no item brings a figure, so the default by gender
    // waits for it. Chosen earlier, it would keep out a figure from a later message.
    if (isLast && player.m_Figure == FIGURE::NONE)
        player.m_Figure = player.m_Gender == GENDER::MALE ? FIGURE::M1 : FIGURE::F2;
    return isLast;
}

bool NetComponent_ReqUserinfo::Material_Inven(Packet& packet) {
    return ReadList(packet, [&] {
        OwnedHead head(packet);
        int count = packet.ReadAsInt32();
        auto item = MakeOwned(TABLE_TYPE::MATERIAL, head);
        SetPeriod(*item, head.period, packet.ReadAsString(60));
        // Here no extra byte marks counted items; the unlimited period does. Twelve pieces without
        // a time limit get the expiration "12", while the other periods keep what SetPeriod gave
        // them.
        if (head.period == Period::Unlimited) item->Expiration = std::to_string(count);
        ItemManager::Inventory()->AddInven(item, head.slot);
        ItemManager::Inventory()->SetItemCount(TABLE_TYPE::MATERIAL, head.id, count);
    });
}

bool NetComponent_ReqUserinfo::Blueprint_Inven(Packet& packet) {
    return ReadList(packet, [&] {
        OwnedHead head(packet);
        auto item = MakeOwned(TABLE_TYPE::BLUEPRINT, head);
        // Two texts follow each other, first the expiration and then the next time for making
        // something, so these two lines cannot change places.
        SetPeriod(*item, head.period, packet.ReadAsString(60));
        item->NextDiyTime = packet.ReadAsString(60);
        ItemManager::Inventory()->AddInven(item, head.slot);
    });
}

bool NetComponent_ReqUserinfo::ProfileItem_Inven(Packet& packet) {
    return ReadList(packet, [&] {
        // The entry begins without a slot, so OwnedHead does not fit and the fields are read one
        // by one.
        int id = packet.ReadAsInt32();
        uint64_t uid = packet.ReadAsUInt64();
        int used = packet.ReadAsByte();
        uint8_t period = packet.ReadAsByte();
        packet.ReadAsUInt32();  // how many
        std::string until = packet.ReadAsString(60);
        auto item = std::make_shared<ItemTableClass>(TABLE_TYPE::PROFILEITEM, id, used);
        item->ItemUid = uid;
        // Not the rule of SetPeriod: here 0 counts as unlimited just like 1, and the text is used
        // for everything above.
        item->Expiration = period > 1 ? until : ItemTableClass::Unlimited;
        // These have no slots on the server, so the order stands for them.
        ItemManager::Inventory()->AddInven(item, ++profileItemIndex);
    });
}

bool NetComponent_ReqUserinfo::DicountCoupon(Packet& packet) {
    return ReadList(packet, [&] {
        auto coupon = std::make_shared<CouponInfo>();
        coupon->Slot = packet.ReadAsInt32();
        coupon->SetID(packet.ReadAsInt32());
        coupon->UID = packet.ReadAsUInt64();
        coupon->Used = packet.ReadAsByte() == 1;
        // Only 1 means without limit. Every other value, 0 included, marks the coupon as limited.
        coupon->IsLimited = packet.ReadAsByte() != 1;
        coupon->Expiration = packet.ReadAsString(60);
        ItemManager::Inventory()->AddDiscountCoupon(coupon);
    });
}

// ---- Quests

bool NetComponent_ReqUserinfo::Quest_Inven(Packet& packet) {
    bool isLast = ReadList(packet, [&] {
        // The quest is read in full even when there is no manager to take it, which keeps the
        // following entries in step.
        QuestInfo quest;
        quest.Slot = packet.ReadAsInt32();
        quest.ID = packet.ReadAsInt32();
        quest.ItemUid = packet.ReadAsUInt64();
        quest.IsComplete = packet.ReadAsByte() == 1;
        quest.IsLimit = packet.ReadAsByte() == 1;
        quest.NowCount = packet.ReadAsInt32();
        quest.LimitTime = packet.ReadAsString(60);
        quest.CompleteTime = packet.ReadAsString(60);
        if (QuestManager::Inst()) QuestManager::Inst()->UpdateQuest(quest);
    });
    // Listeners and LoadComplete have to see the whole list, so they wait for the empty message.
    // Quests sent in two messages lead to one update, at the third.
    if (isLast) {
        EventHub::UpdateQuest();
        if (QuestManager::Inst()) QuestManager::Inst()->LoadComplete();
    }
    return isLast;
}

bool NetComponent_ReqUserinfo::QuestBookInven(Packet& packet) {
    return ReadList(packet, [&] {
        uint32_t uid = packet.ReadAsUInt32();
        uint64_t idNumber = packet.ReadAsUInt64();
        bool isEquip = packet.ReadAsByte() == 1;
        uint8_t state = packet.ReadAsByte();
        // A single read inside the call is harmless. A second one beside it would have no fixed
        // order, which is why the other fields are read beforehand.
        ItemManager::Func()->RecvQuestBook(uid, idNumber, isEquip, state, packet.ReadAsString(60));
    });
}

bool NetComponent_ReqUserinfo::QuestBookTotalQuestList(Packet& packet) {
    return ReadList(packet, [&] {
        // Each entry belongs to the quest book with this number and takes 17 bytes: eight, four,
        // four and one.
        uint64_t idNumber = packet.ReadAsUInt64();
        uint32_t quest = packet.ReadAsUInt32(), count = packet.ReadAsUInt32();
        ItemManager::Func()->RecvQuestBookTotalQuestList(idNumber, quest, count, packet.ReadAsByte());
    });
}

// The entries have the same layout as in QuestBookTotalQuestList; only the receiving method
// differs, so that the equipped quests are kept apart from the total.
bool NetComponent_ReqUserinfo::QuestBookEquipQuestList(Packet& packet) {
    return ReadList(packet, [&] {
        uint64_t idNumber = packet.ReadAsUInt64();
        uint32_t quest = packet.ReadAsUInt32(), count = packet.ReadAsUInt32();
        ItemManager::Func()->RecvQuestBookEquipQuestList(idNumber, quest, count, packet.ReadAsByte());
    });
}
