/*
 * Sends the pet requests and turns what comes back into EventHub events. Request and ReqInfo build
 * the exchange, keep the reply in m_requests, where Send looks for one that still waits, and hang
 * the event on its outcome. Recv listens to the same packet type and handles what isn't the answer
 * to a request: alerts, wishes, care given by others, and successes that come after their request
 * was given up.
 */
#include "social/pets/net_component_pet.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "requests/user_info_types.h"
#include "social/pets/pet_data.h"

namespace {

constexpr int NAME = 60, LINE = 200;  // bytes

// All kinds share one pair of packet types, so the kind goes along to tell their answers apart.
constexpr Exchange PetExchange(PetPacketType type) {
    return {PacketType::CS_REQ_PET, PacketType::SC_ANS_PET, int(type)};
}

bool IsCare(PetPacketType type) {
    return type == PetPacketType::FEED || type == PetPacketType::BATHE;
}

struct Care {
    uint64_t pet;
    uint32_t giver, owner;
    int item;

    // Each read takes the next field, so the order of these lines is the order on the wire.
    static Care Read(Packet& packet) {
        Care care{};
        care.pet = packet.ReadAsUInt64();
        care.giver = packet.ReadAsUInt32();
        care.owner = packet.ReadAsUInt32();
        care.item = packet.ReadAsInt32();
        return care;
    }
    // Pet 7, giver 3, owner 4 and item 21 become "7_3_4_21", the text that goes out with
    // EventHub::PetResult.
    std::string Text() const { return fmt::format("{}_{}_{}_{}", pet, giver, owner, item); }
};

// The room hears of every successful feeding.
bool IsOthersCare(int result, Packet& rest) {
    // The result is looked at first, so a failure isn't searched for a giver and counts as the
    // answer to the player's own request.
    return result == 1 && Care::Read(rest).giver != PlayerInfo::Inst()->m_UID;
}

// Chooses the text that listeners get beside success or failure: the care fields, the player's own
// UID for PETSTER, or the result code where the kind of failure matters. The other kinds give an
// empty text.
std::string ParamOf(PetPacketType type, Outcome& outcome) {
    using enum PetPacketType;
    if (IsCare(type)) return Care::Read(outcome.Rest).Text();
    if (type == PETSTER) return std::to_string(PlayerInfo::Inst()->m_UID);
    bool tellsResult = type == NAME_SETTING || type == NAME_CHANGE || type == LOVE_REREWARD;
    return tellsResult ? std::to_string(outcome.Result) : "";
}

}  // namespace

NetComponent_Pet::NetComponent_Pet() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_PET, this, &NetComponent_Pet::Recv);
}

Ref<NetComponent_Pet> NetComponent_Pet::OfPlayer() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player) return nullptr;
    if (!player->m_PetNet) player->m_PetNet = MakeRequest<NetComponent_Pet>();
    return player->m_PetNet.get();
}

// Finished replies may still be in the list, so its size says nothing; only a waiting one counts.
bool NetComponent_Pet::Send() const {
    return std::ranges::any_of(m_requests, &Reply::IsWaiting);
}

// ---- Requests

template <class... Fields>
Reply NetComponent_Pet::Request(PetPacketType type, const Fields&... fields) {
    Reply reply = Ask(PetExchange(type), fields...).Limit(NET_WAIT).Quiet();
    // Without this, someone else's feeding in the room would be taken for the answer to the
    // player's own.
    if (IsCare(type)) reply.Ignoring(IsOthersCare);
    // Finished replies are swept out at each new request, which keeps the list from growing.
    std::erase_if(m_requests, [](const Reply& request) { return !request.IsWaiting(); });
    m_requests.push_back(reply);
    return reply.Then(this, [this, type](Outcome& outcome) { Tell(type, outcome); });
}

void NetComponent_Pet::Tell(PetPacketType type, Outcome& outcome) {
    EventHub::PetResult(type, outcome.IsSuccess, ParamOf(type, outcome));
}

Reply NetComponent_Pet::ReqNameSetting(int accSlot, const std::string& name) {
    return Request(PetPacketType::NAME_SETTING, accSlot, FixedText{name, NAME});
}

Reply NetComponent_Pet::ReqNameChange(int accSlot, const std::string& name) {
    return Request(PetPacketType::NAME_CHANGE, accSlot, FixedText{name, NAME}).Costs();
}

Reply NetComponent_Pet::ReqPlay() {
    return Request(PetPacketType::PLAY);
}

// The type has to be FEED or BATHE: for another one IsCare is false, and neither the filter for
// others' care nor the care text applies.
Reply NetComponent_Pet::ReqFeedAndBathe(PetPacketType type, uint64_t petUID, uint32_t ownerUID, int itemID) {
    return Request(type, petUID, ownerUID, itemID).Costs();
}

Reply NetComponent_Pet::ReqLoveReword(uint64_t petUID) {
    return Request(PetPacketType::LOVE_REREWARD, petUID).Costs();
}

Reply NetComponent_Pet::ReqBoost(PetPacketType type, uint64_t petUID) {
    return Request(type, petUID).Costs();
}

Reply NetComponent_Pet::ReqEvolution(uint64_t petUID, uint32_t accSlot) {
    return Request(PetPacketType::EVOLUTION, petUID, accSlot).Costs();
}

Reply NetComponent_Pet::ReqStyling(uint64_t petUID, int accSlot, uint16_t styleLevel) {
    return Request(PetPacketType::STYLING, petUID, accSlot, styleLevel).Costs();
}

// The step goes out as one byte, so only 0 to 255 arrive unchanged.
Reply NetComponent_Pet::ReqMessageChange(uint64_t petUID, int step, const std::string& message) {
    return Request(PetPacketType::MESSAGE_CHANGE, petUID, uint8_t(step), FixedText{message, LINE});
}

Reply NetComponent_Pet::ReqPetster(uint64_t petUID, int kind) {
    return Request(PetPacketType::PETSTER, petUID, uint8_t(kind));
}

// Goes around Request, so it doesn't count in Send and raises no PetResult. One that comes in
// lands in RecvAlert.
void NetComponent_Pet::ReqAlert(uint32_t targetUID, ePet_ALRAM_PLUG kind, uint32_t senderUID, uint64_t data,
                                uint64_t data2, const std::string& message) {
    PetExchange(PetPacketType::ALERT)
        .Request(targetUID, uint32_t(kind), senderUID, data, data2, FixedText{message, LINE})
        .Send();
}

// The server sends all pets in several answers, and an empty one ends them.
Reply NetComponent_Pet::ReqInfo(uint64_t petUID) {
    // While a listing of this pet is out, a second call gets the same reply; after that a new
    // request takes its place in the map.
    if (auto same = m_listings.find(petUID); same != m_listings.end() && same->second.IsWaiting()) return same->second;
    bool isAll = petUID == 0;
    Exchange exchange = PetExchange(PetPacketType::INFO);
    // The byte is the number of pets in this answer. Answers with 3, 2 and 0 pets put five into
    // the shared list, and the 0 completes it.
    if (isAll) exchange.isLast = [](Packet& rest) { return rest.ReadAsByte() == 0; };

    auto list = std::make_shared<std::vector<std::shared_ptr<PetData>>>();
    auto read = [list](Packet& rest) {
        // Ends at the count or when less than a whole record is left: a count of 5 with data for 3
        // gives 3 pets.
        for (int count = rest.ReadAsByte(); count > 0 && rest.Left() >= PetData::WIRE_SIZE; --count)
            list->push_back(std::make_shared<PetData>(PetData::Read(rest)));
    };
    auto tell = [list, isAll](Outcome& outcome) {
        // Pets read before a failure aren't passed on, and m_Pets stays as it was.
        if (!outcome) return EventHub::PetInfo(false, {});
        // A list of one is taken for news of that pet.
        if (isAll) PlayerInfo::Inst()->m_Pets.clear();
        EventHub::PetInfo(true, *list);
    };
    Reply reply = Ask(exchange, petUID).Limit(NET_WAIT).Quiet();
    std::erase_if(m_requests, [](const Reply& request) { return !request.IsWaiting(); });
    m_requests.push_back(reply);
    return m_listings[petUID] = reply.OnEach(this, read).Then(this, tell);
}

// ---- What comes unasked

void NetComponent_Pet::Recv(Packet& packet) {
    // Has to come first: the request raises its own event for such a packet, and going on would
    // handle it twice.
    if (IsAnswer()) return;
    PetPacketType type = PetPacketType(packet.ReadAsByte());
    switch (type) {
        case PetPacketType::ALERT:
            return RecvAlert(packet);
        case PetPacketType::LEVEL_MAX_ALRET:
            return RecvMaxLevel(packet);
        case PetPacketType::RECV_PETSTER:
            return RecvPetster(packet);
        // A list that no request waits for is dropped; passed on, it could end in CatchUp, which
        // asks for a list again.
        case PetPacketType::INFO:
            return;
        default:
            break;
    }
    // Failures that no request took end here, as they changed nothing.
    if (!IsDeclared(type) || packet.ReadAsByte() != 1) return;
    // The check reads from a copy, so that Care::Read finds the same fields in packet afterwards.
    if (Packet rest = packet; IsCare(type) && IsOthersCare(1, rest))
        EventHub::PetResult(type, true, Care::Read(packet).Text());
    else
        CatchUp(type);
}

void NetComponent_Pet::RecvAlert(Packet& packet) {
    int kind = packet.ReadAsInt32();
    uint32_t sender = packet.ReadAsUInt32();
    // Read into variables one after the other, because the order in which the arguments of a call
    // are evaluated isn't fixed.
    uint64_t data = packet.ReadAsUInt64(), data2 = packet.ReadAsUInt64();
    EventHub::PetAlret(kind, sender, data, data2, packet.ReadAsString(LINE));
}

void NetComponent_Pet::RecvMaxLevel(Packet& packet) {
    SCENE now = SceneManager::NowScene();
    if (SceneManager::InGameMode() || now == SCENE::LOGIN || now == SCENE::SELECTGENDER) return;
    // This number and the one after the name aren't used; they are read to get to the names behind
    // them.
    packet.ReadAsUInt32();
    std::string player = packet.ReadAsString(NAME);
    packet.ReadAsUInt32();
    UIManager::Inst()->ItemNotice(TextManager::GetText(TextEnum::Pet_MaxLevel, player, packet.ReadAsString(NAME)));
}

void NetComponent_Pet::RecvPetster(Packet& packet) {
    uint64_t pet = packet.ReadAsUInt64();
    uint64_t kind = packet.ReadAsByte();
    // Added at the end, which keeps the oldest first. No event is raised, so whoever wants the
    // wishes has to look into the list.
    listPetster.push_back(
        {ePet_ALRAM_PLUG::REFLASH_STATE, PlayerInfo::Inst()->m_UID, kind, pet, packet.ReadAsString(NAME)});
}

// An answer that was given up has changed something all the same.
void NetComponent_Pet::CatchUp(PetPacketType type) {
    // Reads all pets anew instead of raising PetResult, since the sender has already been told of
    // a failure.
    ReqInfo(0);
    if (type == PetPacketType::EVOLUTION || type == PetPacketType::STYLING)
        ItemManager::UpdateUserInfo(USERINFO_TYPE::ACC_INVEN, false);
}
