/*
 * Finds motion rows by walking the nested tables of BinaryDataReader key by key, keeping no state
 * of its own. Most lookups are a single GetNested call. GetDualAniListForTable first settles which
 * role to use as the key and then goes through GetMultiAniListForTable, while GetActionItemAniList
 * filters and renames what GetCharacterAniListForTable returns.
 */
#include "avatar/animation/animation_manager.h"

#include "data/tables/binary_data_reader.h"
#include "data/tables/nested_lookup.h"
#include "platform/device/culture.h"

AnimationManager::Row AnimationManager::GetNormalAniInfo(FIGURE figure, const std::string& aniType) {
    return GetNested(BinaryDataReader::dicAnitable_normal, figure, aniType);
}

AnimationManager::Motions AnimationManager::GetCharacterAniListForTable(const std::string& tablename, FIGURE figure) {
    return GetNested(BinaryDataReader::dicItemAniTable, tablename, figure);
}

std::vector<std::shared_ptr<RareAniInfo>> AnimationManager::GetRareAniListForTable(const std::string& tablename,
                                                                                   FIGURE figure) {
    return GetNested(BinaryDataReader::dicRareAniTable, tablename, figure);
}

// Turns a role into a seat: MASTER_KID becomes SLOT1 and SLAVE_KID becomes SLOT2. Whatever is
// neither a master, a solo rider nor a slave passes through unchanged, so SLOT4 stays SLOT4 and
// NONE stays NONE.
static DualRideAniType SeatOf(DualRideAniType role) {
    using enum DualRideAniType;
    if (role == SOLO || role == MASTER || role == MASTER_KID) return SLOT1;
    return role == SLAVE || role == SLAVE_KID ? SLOT2 : role;
}

AnimationManager::Motions AnimationManager::GetDualAniListForTable(const std::string& tablename, FIGURE figure,
                                                                   DualRideAniType role) {
    // Only a ride with "mtr" in its name, in either case, has its role turned into a seat. For
    // other rides the role itself is the last key, so SLAVE looks up the SLAVE rows.
    return GetMultiAniListForTable(tablename, figure, IsMultiRide(tablename) ? SeatOf(role) : role);
}

AnimationManager::Motions AnimationManager::GetMultiAniListForTable(const std::string& tablename, FIGURE figure,
                                                                    DualRideAniType role) {
    return GetNested(BinaryDataReader::dicDualRideItemAniTable, tablename, figure, role);
}

AnimationManager::Motions AnimationManager::GetActionItemAniList(bool isNormalAni, const std::string& tablename,
                                                                 FIGURE figure) {
    Motions all = GetCharacterAniListForTable(tablename, figure), chosen;
    // With isNormalAni false, "Walk" reads the row "ActionWalk" but stores it under "Walk", so
    // callers use the same keys for both sets. A slot without a row is left out rather than stored
    // as null.
    for (std::string slot : ItemMotionSlots)
        if (Row row = all.get(isNormalAni ? slot : "Action" + slot)) chosen[slot] = row;
    return chosen;
}

bool AnimationManager::IsMultiRide(std::string_view rideName) {
    return Culture::ContainsIgnoreCase(rideName, "mtr");
}
