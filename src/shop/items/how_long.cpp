/*
 * Tells items that are counted in pieces from those that run for a time, and words their
 * Expiration text to match.
 */
#include "shop/items/how_long.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"

bool IsCounted(const ItemTableClass& item) {
    // Outside GENERAL the table type decides alone; a general item is counted unless it has a body
    // type or is "Premium".
    if (item.TableType != TABLE_TYPE::GENERAL) return item.TableType == TABLE_TYPE::MATERIAL;
    const GeneralInfo* info = ItemManager::Item()->GetGeneralItem(item.ID);
    bool isRoom = info && info->GeneralItemType == "Premium";
    return item.Figure() == FIGURE::NONE && !isRoom;
}

std::string HowLongText(const ItemTableClass& item) {
    const std::string& text = item.Expiration;
    bool isBook = item.TableType == TABLE_TYPE::QUEST_BOOK;  // which names no period
    if (isBook || text == ItemTableClass::Unlimited || text == ItemTableClass::Default)
        return TextManager::GetText(TextEnum::Expiration_Indefinite);
    // For a counted item the text is the number of pieces, and "1" selects the singular.
    if (IsCounted(item)) return TextManager::GetText(text == "1" ? TextEnum::Item_Piece : TextEnum::Item_Pieces, text);
    return TimeManager::Expiration_Str(text);
}
