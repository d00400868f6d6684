/*
 * Finds the rows that belong to worn items by the names of their clips. A name is split at its
 * underscores, GetTableName makes a family of one piece, and RowsOf picks the rows whose slots
 * contain a key: from the family's own table, or from that of the avatar's current ride if the
 * family is a shared one.
 */
#include "avatar/animation/controllers/item_motions.h"

#include "avatar/animation/animation_manager.h"
#include "avatar/model/char_info.h"
#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_records.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/culture.h"

namespace ItemMotions {

static std::string Piece(std::string_view clipName, size_t index) {
    std::vector<std::string> pieces = Text::Split(clipName, '_');
    return index < pieces.size() ? pieces[index] : "";
}

std::string GetTableName(const std::string& animationName) {
    std::string name = CustomFunction::GetTableName(animationName);
    bool hadFigure = name != Culture::ToLower(animationName);
    // The prefix is added only where CustomFunction changed nothing but the case: if "DR5" comes
    // back as "dr5" and the ride tables have "sht_dr5", that is the family.
    bool isRide = name.find("dr") != name.npos && BinaryDataReader::dicDualRideItemAniTable.contains("sht_" + name);
    return isRide && !hadFigure ? "sht_" + name : name;
}

std::string FamilyOf(const AnimationList& list) {
    // The first slot found speaks for the whole list; the others are not compared with it.
    for (const char* slot : ItemMotionSlots)
        if (list.contains(slot)) return GetTableName(Piece(list.at(slot), 0));
    return {};
}

static Rows RowsOf(const CharInfo& avatar, FIGURE figure, DualRideAniType role, const std::string& piece,
                   std::string_view key) {
    std::string family = GetTableName(piece);
    if (family.empty()) return {};
    bool isSharedRide = family.find("dr") != family.npos || AnimationManager::IsMultiRide(family);
    Rows found;
    for (const auto& [slot, row] : isSharedRide
                                       ? AnimationManager::GetDualAniListForTable(avatar.m_DualRideName, figure, role)
                                       : AnimationManager::GetCharacterAniListForTable("anitable_" + family, figure))
        if (Culture::ContainsIgnoreCase(slot, key)) found.push_back(row);
    return found;
}

Rows GetSpecialAllAni(const CharInfo& avatar, FIGURE figure, DualRideAniType role) {
    Rows all;
    for (const EquipInfo* item : avatar.GetEquipAllSpecialItem()) {
        std::string_view clip = item->AniFileNameSpecial;
        // In a name such as "sht_dr5_special" the prefix is piece 0, so the family comes from
        // piece 1.
        std::string piece = Piece(clip, Culture::ContainsIgnoreCase(clip, "sht") ? 1 : 0);
        std::ranges::move(RowsOf(avatar, figure, role, piece, "special"), std::back_inserter(all));
    }
    return all;
}

Rows GetSpecialAni(const CharInfo& avatar, FIGURE figure, DualRideAniType role, std::string_view key) {
    for (const EquipInfo* item : avatar.GetEquipAllSpecialItem())
        if (Rows rows = RowsOf(avatar, figure, role, Piece(item->AniFileNameSpecial, 0), key); !rows.empty())
            return rows;
    return {};
}

}  // namespace ItemMotions
