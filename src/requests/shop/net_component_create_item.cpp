/*
 * Sends the three blueprint requests and settles their replies by hand. The public methods differ
 * in the packet they build; Await sends it and keeps the reply in m_reply. The constructor
 * registers Recv for the shared answer type, and Recv settles whatever reply is kept there, so a
 * second request must not start before the first is answered.
 */
#include "requests/shop/net_component_create_item.h"

#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "requests/social/social_wire.h"

static constexpr Exchange CraftExchange(int kind) {
    return {PacketType::CS_REQ_DIYITEM, PacketType::SC_ANS_DIYITEM, kind};
}
static constexpr Exchange CREATE = CraftExchange(1), GIFT = CraftExchange(2), RESET = CraftExchange(3);

NetComponent_CreateItem::NetComponent_CreateItem() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_DIYITEM, this, &NetComponent_CreateItem::Recv);
}

Reply NetComponent_CreateItem::Create(int bpSlotNum, FIGURE figure) {
    return Await(CREATE.Request(uint32_t(bpSlotNum), uint8_t(figure)));
}

Reply NetComponent_CreateItem::Gift(const std::string& receiver, int bpSlotNum, FIGURE figure) {
    // The receiver is noted before the server has answered, so a refused gift leaves the name
    // there too.
    PlayerInfo::Inst()->SetLastConnectUserList(receiver);
    return Await(GIFT.Request(SocialWire::Name(receiver), uint32_t(bpSlotNum), uint8_t(figure)));
}

Reply NetComponent_CreateItem::ResetTimer(int bpSlotNum, uint32_t price) {
    return Await(RESET.Request(uint32_t(bpSlotNum), price));
}

Reply NetComponent_CreateItem::Await(const Packet& request) {
    request.Send();
    m_reply = Expect().Costs().Says({{2, TextEnum::UnKnown_Error},
                                     {3, TextEnum::User_Error_NotFind},
                                     {4, TextEnum::Blueprint_Error_NotFindBlueprint},
                                     {5, TextEnum::Blueprint_Error_NotEnoughMaterial},
                                     {6, TextEnum::Blueprint_Error_Gender},
                                     {7, TextEnum::Blueprint_ResetError},
                                     {8, TextEnum::Blueprint_PayError},
                                     {9, TextEnum::Blueprint_NoMoney}});
    // The kept reply is the one Recv settles, and through it the caller's wait ends.
    return m_reply;
}

// An answer's kind needn't be the request's. No touch gets through until it is there, so only one is ever awaited.
void NetComponent_CreateItem::Recv(Packet& packet) {
    // The kind is dropped but must be read, because the result lies behind it.
    packet.ReadAsByte();
    int result = packet.ReadAsByte();
    // 1 is success. Another number picks its text from the table in Await: 5, for instance, tells
    // of missing material.
    m_reply.Settle(result == 1, result);
}
