/*
 * Sends requests that open with a kind byte, and sorts the notices that come back under a single
 * packet type. RecvNotify reads the kind, drops what doesn't suit the scene, and hands the
 * half-read packet to the reader for that kind. The readers take their fields strictly in wire
 * order, so even an unused field has to be read to reach the next. What they learn ends up in
 * shared tables and settings, in EventHub, or in a text on the screen.
 */
#include "requests/net_component_notify.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"
#include "social/fam/fam_manager.h"

NetComponent_Notify::NetComponent_Notify() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_NOTIFY, this, &NetComponent_Notify::RecvNotify);
}

// ---- Requests

static Packet MakeNotify(uint8_t type) {
    Packet packet(PacketType::CS_REQ_NOTIFY, true);
    packet.Write(type);
    return packet;
}

// Builds the part that both cat reports share and leaves the packet unsent, so that a caller can
// still append to it. The name takes a field of 60.
static Packet MakeCatReport(uint8_t type, const std::string& catName, int catType, int catLevel) {
    Packet packet = MakeNotify(type);
    packet.Write(catName, 60);
    packet.Write(uint32_t(catType));
    packet.Write(uint32_t(catLevel));
    return packet;
}

void NetComponent_Notify::ReqNotify(uint8_t type) {
    MakeNotify(type).Send();
}

void NetComponent_Notify::ReqPolymorph(uint32_t eventUID) {
    Packet packet = MakeNotify(19);
    packet.Write(eventUID);
    packet.Send();
}

void NetComponent_Notify::ReqUseResearch() {
    MakeNotify(20).Send();
}

void NetComponent_Notify::ReqRedizUridePunchChangeLevel(const std::string& catName, int catType, int catLevel) {
    MakeCatReport(22, catName, catType, catLevel).Send();
}

void NetComponent_Notify::ReqRedizUridePunchChangeState(const std::string& catName, int catType, int catLevel,
                                                        int state) {
    Packet packet = MakeCatReport(23, catName, catType, catLevel);
    // Follows the shared fields, and goes out as one byte: only states from 0 to 255 arrive
    // unchanged.
    packet.Write(uint8_t(state));
    packet.Send();
}

// ---- Notices

void NetComponent_Notify::RecvNotify(Packet& packet) {
    SCENE scene = SceneManager::NowScene();
    constexpr int FAM_HAS_BOUGHT = 9;  // each day of it brings a present, so it counts in a game too
    int kind = packet.ReadAsByte();
    // A notice that is dropped here is not kept for later. In a game, kind 7 ends at the next line
    // while kind 9 goes on; at the log-in and the choice of gender, kind 9 is dropped as well.
    bool isPlaying = SceneManager::InGameMode() && kind != FAM_HAS_BOUGHT;
    if (isPlaying || scene == SCENE::LOGIN || scene == SCENE::SELECTGENDER) return;
    switch (kind) {
        case 1:
            return LevelUpCharacter(packet);
        case 2:
            return LevelUpFam(packet);
        case 3:
            return LevelUpCouple(packet);
        case 5:
            return HotMusic(packet);
        case 7:
            return HotItem(packet);
        case 8:
            return SaleItem(packet);
        case FAM_HAS_BOUGHT:
            return PurchaseFamAttendance(packet);
        case 15:
            return EventHub::RoomMaxLevel(packet.ReadAsByte());
        case 16:
            return EventHub::RoomAverageLevel(packet.ReadAsByte());
        case 17:
            return EventHub::RoomMinLevel(packet.ReadAsByte());
        case 19: {
            // Read into a variable first, because C++ doesn't fix the order in which arguments are
            // evaluated. With both reads inside the call, the two numbers could change places.
            uint32_t user = packet.ReadAsUInt32();
            return EventHub::NotifyPolymorph(user, packet.ReadAsUInt32());
        }
        case 21:
            PlayerInfo::Inst()->keyboardLogicType = packet.ReadAsByte();
            return;
        // An unknown kind is ignored, with the rest of its packet unread.
        default:
            return;
    }
}

static void ShowItemNotice(const std::string& text) {
    // Without a UI manager the text is dropped, not queued.
    if (Ref<UIManager> screens = UIManager::Inst()) screens->ItemNotice(text);
}

void NetComponent_Notify::LevelUpCharacter(Packet& packet) {
    // Not used, but it stands before the name in the packet.
    packet.ReadAsUInt32();
    std::string nickname = packet.ReadAsString(60);
    ShowItemNotice(TextManager::GetText(TextEnum::Notify_LevelUP_Character, nickname, packet.ReadAsUInt32()));
}

void NetComponent_Notify::LevelUpFam(Packet& packet) {
    packet.ReadAsUInt32();
    std::string fam = packet.ReadAsString(60);
    ShowItemNotice(TextManager::GetText(TextEnum::Notify_LevelUP_Fam, fam, packet.ReadAsUInt32()));
}

void NetComponent_Notify::LevelUpCouple(Packet& packet) {
    packet.ReadAsUInt64();  // the couple and the first of the two
    std::string first = packet.ReadAsString(60);
    packet.ReadAsUInt32();
    std::string second = packet.ReadAsString(60);
    ShowItemNotice(TextManager::GetText(TextEnum::Notify_LevelUP_Couple, first, second, packet.ReadAsUInt32()));
}

// Reads a count and then that many ids, but stops when the packet runs out. A count of 1000 with
// 12 bytes left gives three ids, so a wrong count can't keep the loop going.
static std::vector<int> ReadIds(Packet& packet) {
    std::vector<int> ids;
    for (uint32_t count = packet.ReadAsUInt32(); count > 0 && packet.Left() > 0; --count)
        ids.push_back(packet.ReadAsInt32());
    return ids;
}

void NetComponent_Notify::HotMusic(Packet& packet) {
    // Two styles follow each other, each led by a byte that is 1 for classic. The songs of all
    // groups in a style are joined into one list, in the order they come. A style without songs
    // still sets its list, to an empty one.
    for (int style = 0; style < 2; ++style) {
        bool isClassic = packet.ReadAsByte() == 1;
        std::vector<int> songs;
        for (uint32_t groups = packet.ReadAsUInt32(); groups > 0 && packet.Left() > 0; --groups) {
            // The group's own number is skipped, so the list no longer shows where one group ends.
            packet.ReadAsUInt32();
            std::ranges::copy(ReadIds(packet), std::back_inserter(songs));
        }
        if (MusicInfoTable* table = SoundManager::MusicInfoTable()) table->SetHotMusicList(isClassic, std::move(songs));
    }
}

void NetComponent_Notify::HotItem(Packet& packet) {
    OrderedMap<uint32_t, std::vector<int>> ranking;
    int total = 0;
    for (int kind = 0; kind < 3; ++kind) {
        uint32_t type = packet.ReadAsByte();
        std::vector<int> ids = ReadIds(packet);
        total += int(ids.size());
        // Kinds without ids get no entry, so lists of 4, 0 and 3 ids give two entries and a total
        // of 7.
        if (!ids.empty()) ranking[type] = std::move(ids);
    }
    if (Ref<ItemTable> catalogue = ItemManager::Item()) catalogue->SetHotItemList(ranking, total);
}

void NetComponent_Notify::SaleItem(Packet& packet) {
    ItemTable::Sale sale;
    sale.onSale = packet.ReadAsBoolean();
    packet.ReadAsString(200);
    sale.startTime = TimeManager::ConvertDateTime(packet.ReadAsString(60));
    sale.endTime = TimeManager::ConvertDateTime(packet.ReadAsString(60));
    sale.thisYearSaleRate = packet.ReadAsByte();
    sale.oneYearSaleRate = packet.ReadAsByte();
    sale.twoYearsSaleRate = packet.ReadAsByte();
    sale.threeYearsSaleRate = packet.ReadAsByte();
    uint32_t flags = packet.ReadAsUInt32();
    // Bit 0 is not looked at. Bits 1 to 12 are the months, stored from index 0, and the bits from
    // 13 on follow the order of KINDS. Flags of 0x2002 have bits 1 and 13 set: the first month and
    // the first of KINDS are on sale.
    auto isSet = [flags](int bit) { return (flags >> bit & 1) != 0; };
    for (int month = 1; month <= 12; ++month) sale.OnSaleMonth[size_t(month - 1)] = isSet(month);
    int bit = 13;
    // The order of KINDS is thus part of the protocol: moving an entry changes which bit it gets.
    // With 32 bits there is room for 19 entries.
    for (auto [kind, isOnSale] : ItemTable::Sale::KINDS) sale.*isOnSale = isSet(bit++);
    if (Ref<ItemTable> catalogue = ItemManager::Item()) catalogue->SetSaleItem(std::move(sale));
}

void NetComponent_Notify::PurchaseFamAttendance(Packet& packet) {
    packet.ReadAsUInt32();
    std::string fam = packet.ReadAsString(60);
    // The last field of the packet, so nothing is misread when there is no item manager to look it
    // up. The board stays null then, and the message below shows an empty item name.
    GeneralInfo* board = ItemManager::Item() ? ItemManager::Item()->GetGeneralItem(packet.ReadAsInt32()) : nullptr;
    const PlayerInfo& player = *PlayerInfo::Inst();
    // The notice also reaches players of other fams. Only those whose own fam has this name start
    // a new attendance, counted from day 0.
    if (player.m_IsFam && player.m_FamName == fam) {
        std::string uid = std::to_string(player.m_UID);
        // The UID leads the key, so players who share a device keep separate attendance: UID 42
        // writes to 42AttendanceFamOn.
        Settings::SetInt(uid + "AttendanceFamOn", 1);
        Settings::SetInt(uid + "AttendanceFamDay", 0);
        if (FamManager::Inst()) FamManager::Inst()->StartAttendance();
    }
    // During a game the attendance has been set up by now, and only the message and the redrawn
    // menu bar are left out.
    if (SceneManager::InGameMode()) return;
    Feedback::Message(
        TextManager::GetText(TextEnum::Notify_Purchase_Fam, fam, board ? board->ItemName.str() : std::string()));
    if (Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>()) bar->RefreshImage();
}
