/*
 * Asks the server to delete the item in a given slot, passing on what is to become of it, and
 * gives results 3, 4 and 5 their own texts and other refusals a general one.
 */
#include "requests/shop/net_component_item_delete.h"

#include "core/texts/text_enum.h"

Reply NetComponent_ItemDelete::DeleteItem(TABLE_TYPE type, int itemSlot, eItemDelectType delectType) {
    constexpr Exchange DELETE_ITEM{PacketType::CS_REQ_ITEMDELETE, PacketType::SC_ANS_ITEMDELETE};
    return Ask(DELETE_ITEM, uint8_t(type), uint32_t(itemSlot), uint8_t(delectType))
        .Costs()
        .Says({{3, TextEnum::Shop_Delete_Error_Slot},
               {4, TextEnum::Shop_Delete_Error_Equipment},
               {5, TextEnum::Shop_Delete_Error_Prohibition}})
        .Otherwise(TextEnum::UnKnown_Error);
}
