/*
 * Declares two enums as lists of name and number pairs, which the ENUM macro receives as its
 * second argument. Each number is written out instead of following from its place in the list, so
 * an entry can be added or moved without changing the others. Both lists have NONE at 0.
 */
#pragma once
#include "platform/scene/enums.h"

// The parts of the player's data that can be fetched again.
#define USERINFO_TYPE_LIST(X)                                                                                   \
    X(NONE, 0)                                                                                                  \
    X(BASE_INFO, 1) X(CASH_INFO, 2) X(PARTS_INVEN, 3) X(ACC_INVEN, 4) X(SET_INVEN, 5) X(GENERAL_INVEN, 6)       \
        X(QUEST_INVEN, 7) X(MATERIAL_INVEN, 8) X(BLUEPRINT_INVEN, 9) X(SINGLE_INVEN, 10) X(BUBBLE_INVEN, 11)    \
            X(LADDER_INVEN, 12) X(DAILY_INFO, 13) X(DISCOUNT_COUPON, 14) X(TITLE_INVEN, 15) X(LIMITED_SALE, 16) \
                X(PROFILEITEM, 17) X(MAGICCLOSET_GAUGE, 18) X(MODEPLAY_COUNT, 19) X(COIN_INFO, 21)              \
                    X(AUCTION_INVEN, 23) X(QUESTBOOK_INVEN, 26) X(QUESTBOOK_TOTAL_QUESTLIST, 27)                \
                        X(QUESTBOOK_EQUIP_QUESTLIST, 28) X(USE_BONUSITEM_SETTING_GET, 29)                       \
                            X(USE_BONUSITEM_SETTING_SET, 30)
// The numbers have gaps: 20, 22, 24 and 25 are not taken, so a value between NONE and the last
// entry is not sure to have a name. Keep the existing numbers as they are when adding an entry.
ENUM(USERINFO_TYPE, USERINFO_TYPE_LIST)

// What the use of an item leads to.
#define ITEMUSETYPE_LIST(X)                                                                                 \
    X(NONE, 0)                                                                                              \
    X(RandomBox, 1) X(PackageBox, 2) X(Emotion, 3) X(NickNameChange, 4) X(ETC, 5) X(Doggebi, 6) X(Macro, 7) \
        X(SelectBox, 8) X(MagicCloset, 9)
ENUM(ItemUseType, ITEMUSETYPE_LIST)
