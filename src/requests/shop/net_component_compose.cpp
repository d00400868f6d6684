/*
 * Asks the server to fuse or to follow a recipe, and reads what was made from the answer. Both
 * requests share one pair of packet types and differ in the kind, 1 or 2. Each sends its target, a
 * count and then the materials, and returns a reply to await.
 */
#include "requests/shop/net_component_compose.h"

#include "core/texts/text_enum.h"

// Members are initialised in the order of their declaration, which must therefore stay the order
// in the packet: type, ID, days.
ComposedItem::ComposedItem(Packet& rest)
    : itemType(TABLE_TYPE(rest.ReadAsByte())), itemID(rest.ReadAsInt32()), ItemDay(DAY(rest.ReadAsByte())) {}

// Here too the declaration order of the fields decides which number lands in which.
BroochBonus::BroochBonus(Packet& rest)
    : exp(rest.ReadAsUInt32()),
      beat(rest.ReadAsUInt32()),
      couple(rest.ReadAsUInt32()),
      fam(rest.ReadAsUInt32()),
      coin(rest.ReadAsUInt32()) {}

Reply NetComponent_Compose::RequestCompose(int accssorySlotNumber, const std::vector<int>& materialUID) {
    constexpr Exchange FUSE{PacketType::CS_REQ_COMPOSE, PacketType::SC_ANS_COMPOSE, 1};
    // The count travels as one byte, so a list may hold at most 255 materials.
    Packet request = FUSE.Request(uint32_t(accssorySlotNumber), uint8_t(materialUID.size()));
    for (int id : materialUID) request.Write(uint32_t(id));
    return AskWith(FUSE, request).Costs();
}

Reply NetComponent_Compose::ReqDyeing(int compositionNo, const std::vector<DyeingReqData>& listData) {
    constexpr Exchange FOLLOW_RECIPE{PacketType::CS_REQ_COMPOSE, PacketType::SC_ANS_COMPOSE, 2};
    Packet request = FOLLOW_RECIPE.Request(uint32_t(compositionNo), uint8_t(listData.size()));
    for (const DyeingReqData& material : listData) {
        request.Write(uint8_t(material.ItemType));
        request.Write(uint32_t(material.itemSlot));
        request.Write(uint32_t(material.ItemCount));
    }
    return AskWith(FOLLOW_RECIPE, request)
        .Costs()
        .Says({{3, TextEnum::CreateCharacter_Error_CreatedCharacter},
               {4, TextEnum::CreateCharacter_Error_Duplication},
               {5, TextEnum::CreateCharacter_Error_UnfitForUseName},
               {6, TextEnum::ID_Banishment},
               {7, TextEnum::Item_Shortage}})
        .Otherwise(TextEnum::UnKnown_Error);
}
