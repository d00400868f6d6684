/*
 * Sends the options chosen for a room and turns the server's announcements back into records. The
 * ChangeOption overloads build a wish, settle its song and go through SendByModesRules, which
 * keeps the sent copy in m_sent and counts the request. RecvOption counts it off, drops the copy
 * once nothing is outstanding, and hands the new record to EventHub. The copy, the count and the
 * time of the first open request decide together what Latest offers as the base for the next
 * change.
 */
#include "requests/rooms/net_component_game_room_option_change.h"

#include "app/server.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/option_rules.h"
#include "room/state/change_talk_room.h"
#include "room/state/waitingroom_state.h"

static constexpr Exchange CHANGE_OPTION{PacketType::CS_REQ_GAMEROOMOPTION, PacketType::SC_BROADCAST_GAMEROOMOPTION, 1};
// Asking and changing differ only in the kind and are both followed by the same broadcast, so
// RecvOption can't tell which request an announcement belongs to and merely counts.
static constexpr Exchange ASK_OPTION{PacketType::CS_REQ_GAMEROOMOPTION, PacketType::SC_BROADCAST_GAMEROOMOPTION, 2};

static void SendAsItIs(const GameRoomOption& option, int song) {
    // The flags run opposite ways on the wire: secret is 1 for yes and 2 for no, while both random
    // flags are 2 for yes and 1 for no. ReadOption decodes them by the same rule.
    Packet packet = CHANGE_OPTION.Request(FixedText{option.m_RoomName, 60}, uint8_t(option.m_isSecret ? 1 : 2),
                                          FixedText{option.m_Password, 20}, option.m_WRType, uint32_t(option.m_Mode),
                                          option.m_Stage, uint32_t(song), uint8_t(option.m_isRandomMusic ? 2 : 1),
                                          uint8_t(option.m_isRandomStage ? 2 : 1), uint8_t(option.m_RandomMusic),
                                          uint8_t(option.m_LevelSection), uint8_t(option.m_MusicBPMSection));
    // The three item fields are appended only when there is an item, so the message has two
    // possible lengths.
    if (option.m_ItemType != 0) {
        packet.Write(option.m_ItemType);
        packet.Write(option.m_ItemNumber);
        packet.Write(option.m_ItemUseType);
    }
    packet.Send();
}

NetComponent_GameRoomOptionChange::NetComponent_GameRoomOptionChange() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_GAMEROOMOPTION, this,
                                  &NetComponent_GameRoomOptionChange::RecvOption);
}

// Takes the option by value, because the caller may pass the very record that Latest returned.
// That one lives in m_sent, which is replaced below.
void NetComponent_GameRoomOptionChange::SendByModesRules(GameRoomOption option, int song) {
    option.m_Stage = OptionRules::StageOf(option);
    OptionRules::FixChance(option);
    SendAsItIs(option, song);
    // The song travels apart from the record, so it has to be written into the copy that is kept.
    // Otherwise a change built on Latest would start from the old song.
    option.SetMusicID(song);
    // Any other choice meanwhile would give up the prize that is being paid. A server may refuse it without a word.
    if (std::exchange(option.m_ItemType, 0) != 0)  // it is put up once
        m_stake = Expect()
                      .Holding(Busy::SpinnerAndNoTouch())
                      .Quiet()
                      .Then(this, &NetComponent_GameRoomOptionChange::AskAfterSilence);
    m_sent = std::make_shared<GameRoomOption>(std::move(option));
    CountRequest();
}

bool NetComponent_GameRoomOptionChange::IsAnswerLate() const {
    return Time::RealSinceStart() - m_askedAt > Reply::LIMIT;
}

// By the first one's time: each change repeats what a server has refused without a word, until that is forgotten.
void NetComponent_GameRoomOptionChange::CountRequest() {
    if (IsAnswerLate()) m_unanswered = 0;
    // Only the step from 0 to 1 sets the clock: requests at 10 and 12 seconds leave a count of 2
    // and m_askedAt at 10.
    if (m_unanswered++ == 0) m_askedAt = Time::RealSinceStart();
}

GameRoomOption& NetComponent_GameRoomOptionChange::Latest(GameRoomOption& ofRoom) {
    // The reference may point into m_sent, so it must not be kept: the next change or announcement
    // can release that record.
    return m_sent && !IsAnswerLate() ? *m_sent : ofRoom;
}

void NetComponent_GameRoomOptionChange::ChangeOption(const GameRoomOption& option) {
    OnEvent();
    SendByModesRules(option, OptionRules::SongOf(option, option.m_MusicID()));
}

void NetComponent_GameRoomOptionChange::ChangeOption(const GameRoomOption& option, int minLevel, int maxLevel) {
    OnEvent();
    // The song is picked by mode and level range here and doesn't pass through
    // OptionRules::SongOf.
    SendByModesRules(option, SoundManager::MusicInfoTable()->GetRandomMusicId(option.m_Mode, minLevel, maxLevel));
}

void NetComponent_GameRoomOptionChange::ChangeOption(const GameRoomOption& option, const std::string& name,
                                                     const std::string& password) {
    GameRoomOption wish = option;
    wish.m_RoomName = name;
    wish.m_Password = password;
    // The secret flag follows from the password: an empty one opens the room.
    wish.m_isSecret = !password.empty();
    ChangeOption(wish);
}

void NetComponent_GameRoomOptionChange::ChangeOption(const GameRoomOption& option, GAMEMODE mode, int stage,
                                                     bool isRandomStage, int music, bool isRandomMusic,
                                                     LevelSection levelSection, MusicBPMSection bpmSection,
                                                     uint32_t wrType) {
    GameRoomOption wish = option;
    wish.m_Mode = mode;
    wish.m_Stage = stage;
    wish.m_isRandomStage = isRandomStage;
    wish.m_isRandomMusic = isRandomMusic;
    wish.m_LevelSection = levelSection;
    wish.m_MusicBPMSection = bpmSection;
    wish.m_WRType = wrType;
    // The code has only guarded the prize.
    if (option.m_Mode == GAMEMODE::ROOM_PUNCHING && mode != GAMEMODE::ROOM_PUNCHING) {
        wish.m_Password.clear();
        wish.m_isSecret = false;
    }
    OnEvent();
    SendByModesRules(wish, OptionRules::SongOf(wish, music));
}

// Starts from a default record and bypasses SendByModesRules, so stage and chance are not
// adjusted, and neither m_sent nor the count changes.
void NetComponent_GameRoomOptionChange::ChangeRoomOptionRuraDivove(GAMEMODE mode, const std::string& name,
                                                                   const std::string& password, int music) {
    GameRoomOption option;
    option.m_RoomName = name;
    option.m_isSecret = true;
    option.m_Password = password;
    option.m_Mode = mode;
    OnEvent();
    SendAsItIs(option, music);
}

// What has become of the prize shows in the room's options, which are always told. A change that is only late comes
// before them.
void NetComponent_GameRoomOptionChange::AskAfterSilence(Outcome& outcome) {
    // Only silence needs a follow-up. A stake that RecvOption has settled ends here.
    if (outcome.Result != Outcome::NO_ANSWER) return;
    m_sent = nullptr;
    // Has to be cleared before ReqRoomOption, which counts its own request. The count is then 1,
    // and the next whole announcement brings it to 0 and settles the new stake.
    m_unanswered = 0;
    ReqRoomOption();
    m_stake = Expect().Costs();
}

void NetComponent_GameRoomOptionChange::ReqRoomOption() {
    OnEvent();
    ASK_OPTION.Request().Send();
    CountRequest();
}

// False when the message hasn't as many as it says.
template <class Wire, class Slot>
static bool ReadCountedSlots(Packet& packet, std::vector<Slot>& slots) {
    if (packet.Left() < 4) return false;
    uint32_t count = packet.ReadAsUInt32();
    // Dividing the bytes that are left avoids the overflow that multiplying a huge count could
    // cause. With 12 bytes left and 4-byte slots, a count of 3 passes and 4 is refused.
    if (count > packet.Left() / sizeof(Wire)) return false;
    while (slots.size() < count) slots.push_back(Slot(sizeof(Wire) == 1 ? packet.ReadAsByte() : packet.ReadAsUInt32()));
    return true;
}

static bool ReadOption(Packet& packet, GameRoomOption& option) {
    option.m_RoomName = packet.ReadAsString(60);
    option.m_isSecret = packet.ReadAsByte() == 1;
    option.m_Password = packet.ReadAsString(20);
    option.m_WRType = packet.ReadAsUInt32();
    option.m_Mode = GAMEMODE(packet.ReadAsUInt32());
    option.m_Stage = packet.ReadAsInt32();
    option.SetMusicID(packet.ReadAsInt32());
    option.m_isRandomMusic = packet.ReadAsByte() != 1;
    option.m_isRandomStage = packet.ReadAsByte() != 1;
    option.m_RandomMusic = MusicOption(packet.ReadAsByte());
    option.m_LevelSection = LevelSection(packet.ReadAsByte());
    option.m_MusicBPMSection = MusicBPMSection(packet.ReadAsByte());
    // The lists are read in wire order, and the first bad one stops the rest, since the place
    // where the next would begin is then unknown.
    bool isWhole = ReadCountedSlots<uint8_t>(packet, option.m_SlotState) &&
                   ReadCountedSlots<uint8_t>(packet, option.m_ObserverSlotState) &&
                   ReadCountedSlots<uint8_t>(packet, option.m_GhostSlotState) &&
                   ReadCountedSlots<uint32_t>(packet, option.m_VIPSlotState);
    option.m_ObserverCount = int(option.m_ObserverSlotState.size());
    option.m_GhostCount = int(option.m_GhostSlotState.size());
    option.m_VIPCount = int(option.m_VIPSlotState.size());
    return isWhole;
}

// The host of a punching room has just paid for its prize.
static void ShowPrizePaid() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    if (!room || !room->IsMaster()) return;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
}

void NetComponent_GameRoomOptionChange::RecvOption(Packet& packet) {
    auto option = std::make_shared<GameRoomOption>();
    // Left before any state is touched: a message that is cut short neither counts as an
    // announcement nor changes Server.
    if (!ReadOption(packet, *option)) return Log::Warning("A room's options are cut short, and were skipped");
    if (!CustomFunction::IsNormalRoom(option->m_Mode)) Change_TalkRoom::CloseIfAny();
    // Announcements can also arrive without a counted request, as after
    // ChangeRoomOptionRuraDivove, so the count is kept from falling below 0.
    m_unanswered = std::max(m_unanswered - 1, 0);
    // With two changes under way, the first announcement leaves a count of 1 and m_sent stays,
    // because it already holds the second change.
    if (m_unanswered == 0) m_sent = nullptr;
    // The stake ends with the last outstanding announcement, or sooner when the room is announced
    // as a punching room.
    if (m_unanswered == 0 || option->m_Mode == GAMEMODE::ROOM_PUNCHING) m_stake.Settle(true, 1);
    Server::Inst()->m_RoomName = option->m_RoomName;
    Server::Inst()->m_RoomPassword = option->m_Password;
    if (option->m_Mode == GAMEMODE::ROOM_PUNCHING) ShowPrizePaid();
    EventHub::ChangeGameRoomOption(option);
    Next();
}
