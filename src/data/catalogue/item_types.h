/*
 * Describes the catalogue's enumerations as list macros of X(name, number) pairs, which are handed
 * to ENUM together with the name of the type. The numbers are written out, with gaps, because
 * recipes and other rows carry them as plain integers that are cast straight to these types;
 * renumbering an entry would change what existing data means, and a cast does not reject a number
 * that no list has. Names with the same number are one value: MONTHLY and ThankCoin, both 12 in
 * PRICE_TYPE, compare equal and can't be separate cases of one switch.
 */
#pragma once
#include "platform/scene/enums.h"

// The kinds of items, and of the currencies and points that rewards grant. Stored in the tables and sent as numbers.
#define TABLE_TYPE_LIST(X)                                                                                        \
    X(NONE, 0)                                                                                                    \
    X(PARTS, 1)                                                                                                   \
    X(ACCESSORY, 7) X(GENERAL, 8) X(SET, 9) X(NPC_COIN, 11) X(THANK_COIN, 12) X(WHALE_COIN, 13) X(PET_COIN, 14)   \
        X(ARCADE_COIN, 15) X(QUEST, 50) X(MATERIAL, 51) X(BLUEPRINT, 52) X(FAM, 53) X(COUPLE, 54)                 \
            X(FAMPROFILEITEM, 55) X(PROFILEITEM, 56) X(QUEST_BOOK, 57) X(EXP, 101) X(COUPLE_POINT, 102)           \
                X(BONUS_CASH, 104) X(CASH, 105) X(FAM_BEAT, 106) X(FAM_CASH, 107) X(LUCKY_COIN, 108) X(GOLD, 109) \
                    X(DISCOUNT_COUPON, 125) X(DISCOUNT_COUPON_ALL, 126)
// Apart from 0, each number here has to stay equal to its counterpart in eItemType, since the
// recipe search binds a TABLE_TYPE as a number and compares it with columns that are otherwise
// read as eItemType. PARTS and Item_Parts are both 1, for example, so a search for PARTS finds
// materials stored as Item_Parts. The exception is 0, which is NONE here but Item_Beat there. The
// reverse doesn't hold either: -1 and 58 exist in eItemType alone, so a cast from there can give a
// value without a name here.
ENUM(TABLE_TYPE, TABLE_TYPE_LIST)

// What a reward, a box line or a recipe names. For items the numbers are those of TABLE_TYPE.
#define EITEMTYPE_LIST(X)                                                                                       \
    X(None, -1)                                                                                                 \
    X(Item_Beat, 0)                                                                                             \
    X(Item_Parts, 1) X(Item_Acce, 7) X(Item_Gene, 8) X(Item_Set, 9) X(Item_NpcCoin, 11) X(Item_ThanksCoin, 12)  \
        X(Item_WhaleCoin, 13) X(Item_PetCoin, 14) X(Item_ArcadeCoin, 15) X(Item_Quest, 50) X(Item_Material, 51) \
            X(Item_Blueprint, 52) X(Item_Fam, 53) X(Item_Couple, 54) X(Item_FamProfile, 55) X(Item_Profile, 56) \
                X(Item_QuestBook, 57) X(Item_RecycleCoin, 58) X(Item_Exp, 101) X(Item_Love, 102)                \
                    X(item_BonusCash, 104) X(Item_Cash, 105) X(Item_FamBeat, 106) X(Item_FamCash, 107)          \
                        X(Item_LuckyCoin, 108) X(Item_Gold, 109) X(Item_Coupon, 125) X(Item_Coupon_ALL, 126)
ENUM(eItemType, EITEMTYPE_LIST)

// The currency of a price. Two pairs of names share a number.
#define PRICE_TYPE_LIST(X)                                                                                       \
    X(NONE, 0)                                                                                                   \
    X(GAMEMONEY, 2)                                                                                              \
    X(CASH, 3) X(GOLD, 4) X(FAMBEAT, 5) X(FAMCASH, 6) X(RecyleCoin, 10) X(NpcCoin, 11) X(NPC, 11) X(MONTHLY, 12) \
        X(ThankCoin, 12) X(Whale, 13) X(Pet, 14) X(GameCenter, 15) X(NPC_MODETICKET, 10001)
ENUM(PRICE_TYPE, PRICE_TYPE_LIST)

// The period for which an item is bought.
#define DAY_LIST(X) X(NONE, 0) X(Day1, 1) X(Day7, 2) X(Day30, 3) X(UNLIMITED, 4)
ENUM(DAY, DAY_LIST)

// The periods that the purchase dialog offers.
#define BUY_DATE_LIST(X) X(NONE, 0) X(All, 1) X(ABC, 2) X(A, 3) X(B, 4) X(C, 5) X(D, 6)
ENUM(BUY_DATE, BUY_DATE_LIST)

// BASIC items are given to everyone and are never sold.
#define ITEM_CONDITION_LIST(X) X(NONE, 0) X(BASIC, 1) X(DEFAULT, 2) X(HOT, 3) X(NEW, 4) X(SOLDOUT, 5)
ENUM(ITEM_CONDITION, ITEM_CONDITION_LIST)

#define EEVENT_STATE_LIST(X) X(NONE, 0) X(ROOM_PUNCHING, 1)
ENUM(eEvent_State, EEVENT_STATE_LIST)

#define PARTS_CATEGORY_LIST(X)                                                                                         \
    X(NONE, 0)                                                                                                         \
    X(ALL, 1)                                                                                                          \
    X(F_FACE_EMPTY, 2) X(F_FACE_FACIAL, 3) X(F_HEAD_SHORT, 4) X(F_HEAD_MIDDLE, 5) X(F_HEAD_LONG, 6) X(F_HEAD_HAT, 7)   \
        X(F_HEAD_ETC, 8) X(F_PANTS_SKIRT, 9) X(F_PANTS_SHORT, 10) X(F_PANTS_LONG, 11) X(F_PANTS_ETC, 12)               \
            X(F_SHOES_BOOTS, 13) X(F_SHOES_CASUAL, 14) X(F_SHOES_SLIPPER, 15) X(F_SHOES_HEEL, 16) X(F_SHOES_ETC, 17)   \
                X(F_TUNIC_OUTWEAR, 18) X(F_TUNIC_SHORT, 19) X(F_TUNIC_LONG, 20) X(F_TUNIC_SLEEVELESS, 21)              \
                    X(F_TUNIC_ETC, 22) X(M_FACE_EMPTY, 23) X(M_FACE_FACIAL, 24) X(M_HEAD_SHORT, 25)                    \
                        X(M_HEAD_MIDDLE, 26) X(M_HEAD_LONG, 27) X(M_HEAD_HAT, 28) X(M_HEAD_ETC, 29)                    \
                            X(M_PANTS_SHORT, 30) X(M_PANTS_LONG, 31) X(M_PANTS_ETC, 32) X(M_SHOES_BOOTS, 33)           \
                                X(M_SHOES_CASUAL, 34) X(M_SHOES_SLIPPER, 35) X(M_SHOES_SANDLE, 36) X(M_SHOES_SUIT, 37) \
                                    X(M_SHOES_ETC, 38) X(M_TUNIC_OUTWEAR, 39) X(M_TUNIC_SHORT, 40) X(M_TUNIC_LONG, 41) \
                                        X(M_TUNIC_SLEEVELESS, 42) X(M_TUNIC_ETC, 43)
ENUM(PARTS_CATEGORY, PARTS_CATEGORY_LIST)

#define ACCESSORY_CATEGORY_LIST(X)                                                                                 \
    X(NONE, 0)                                                                                                     \
    X(ALL, 1)                                                                                                      \
    X(F_ACC_HEAD, 2) X(F_ACC_FACE, 3) X(F_ACC_CHEST, 4) X(F_ACC_BACK, 5) X(F_ACC_ARM, 6) X(F_ACC_LEG, 7)           \
        X(F_ACC_PET, 8) X(F_ACC_RARE, 9) X(F_ACC_RIDING, 10) X(F_ACC_SKIN, 11) X(F_ACC_WAIST, 12) X(F_ACC_ETC, 13) \
            X(F_ACC_TABLE, 14) X(F_ACC_TEAMTABLE, 15) X(M_ACC_HEAD, 16) X(M_ACC_FACE, 17) X(M_ACC_CHEST, 18)       \
                X(M_ACC_BACK, 19) X(M_ACC_ARM, 20) X(M_ACC_LEG, 21) X(M_ACC_PET, 22) X(M_ACC_RARE, 23)             \
                    X(M_ACC_RIDING, 24) X(M_ACC_SKIN, 25) X(M_ACC_WAIST, 26) X(M_ACC_ETC, 27) X(M_ACC_TABLE, 28)   \
                        X(M_ACC_TEAMTABLE, 29)
ENUM(ACCESSORY_CATEGORY, ACCESSORY_CATEGORY_LIST)

#define SET_CATEGORY_LIST(X) X(NONE, 0) X(F_SET_CUTE, 1)
ENUM(SET_CATEGORY, SET_CATEGORY_LIST)

// A BONE item is a body type that the player owns.
#define GENERAL_TYPE_LIST(X) X(NONE, 0) X(BONE, 1)
ENUM(GENERAL_TYPE, GENERAL_TYPE_LIST)

#define GENERAL_CATEGORY_LIST(X) X(NONE, 0)
ENUM(GENERAL_CATEGORY, GENERAL_CATEGORY_LIST)

// The style filter of the shop.
#define ITEMFILLTERTYPE_LIST(X)                                                                                     \
    X(NONE, 0)                                                                                                      \
    X(ALL, 1)                                                                                                       \
    X(Head_Short, 2) X(Head_Middle, 3) X(Head_Long, 4) X(Head_Hat, 5) X(Head_Etc, 6) X(Face_Empty, 7)               \
        X(Face_Facial, 8) X(Tunic_Short, 9) X(Tunic_Long, 10) X(Tunic_Sleeveless, 11) X(Tunic_Outwear, 12)          \
            X(Tunic_Etc, 13) X(Pants_Short, 14) X(Pants_Long, 15) X(Pants_Skirt, 16) X(Pants_Etc, 17)               \
                X(Shoes_Casual, 18) X(Shoes_Suit, 19) X(Shoes_Heel, 20) X(Shoes_Etc, 21) X(Acc_Head, 22)            \
                    X(Acc_Face, 23) X(Acc_Chest, 24) X(Acc_Back, 25) X(Acc_Arm, 26) X(Acc_Waist, 27) X(Acc_Leg, 28) \
                        X(Acc_Riding, 29) X(Acc_Etc, 30)
ENUM(ItemFillterType, ITEMFILLTERTYPE_LIST)

// The colour filter of the shop.
#define COLORFILLTER_LIST(X)                                                                                    \
    X(NONE, 0)                                                                                                  \
    X(ALL, 1)                                                                                                   \
    X(Red, 2) X(Orange, 3) X(Yellow, 4) X(Blue, 5) X(Green, 6) X(Pink, 7) X(Purple, 8) X(Beige, 9) X(Brown, 10) \
        X(Navy, 11) X(Black, 12) X(Gray, 13) X(White, 14) X(Etc, 15) X(Mint, 16) X(Ivory, 17) X(Rare, 18)
ENUM(ColorFillter, COLORFILLTER_LIST)

// The tabs of the shop, the closet and the warehouse, and what a coupon applies to.
#define FILTER_TYPE_LIST(X)                                                                                  \
    X(NONE, 0)                                                                                               \
    X(ALL, 1)                                                                                                \
    X(NEW, 2) X(HOT, 3) X(FACE, 4) X(HAIR, 5) X(TUNIC, 6) X(PANTS, 7) X(SHOES, 8) X(SET, 9) X(ACCESSORY, 10) \
        X(PREM, 11) X(PET, 12) X(GENERAL, 13) X(CLOTHE, 14) X(BLUEPRINT, 15) X(MATERIAL, 16) X(COUPLE, 17)   \
            X(BALLOON, 18) X(EFFECT, 19) X(LIMITED, 20) X(EVENT, 21) X(RARE, 22) X(BROOCH, 23) X(JEWEL, 24)  \
                X(TABLE, 25) X(PROFILE, 26) X(FAMPROFILE, 27) X(EMOTION, 28) X(VARUVA, 29) X(SEARCH, 30)     \
                    X(QUESTBOOK, 31) X(PREM_ROOM, 32) X(QUESTMAP, 33) X(SKIN, 34)
ENUM(FILTER_TYPE, FILTER_TYPE_LIST)

#define RATING_TYPE_LIST(X) X(NONE, 0) X(NORMAL, 1) X(MAGIC, 2) X(SECRET, 3) X(EVENT, 4) X(JEWEL, 5)
ENUM(RATING_TYPE, RATING_TYPE_LIST)

// The kinds of couple and profile items.
#define COUPLE_TYPE_LIST(X) X(NONE, 0) X(Flower, 1) X(Pose, 2) X(Skin, 3) X(Background, 4) X(Attendance, 5)
ENUM(COUPLE_TYPE, COUPLE_TYPE_LIST)

#define COUPLE_CATEGORY_LIST(X) X(NONE, 0)
ENUM(COUPLE_CATEGORY, COUPLE_CATEGORY_LIST)

// The grade of a jewel.
#define GRADE_TYPE_LIST(X) X(LOW, 1) X(MIDDLE, 2) X(HIGH, 3)
ENUM(GRADE_TYPE, GRADE_TYPE_LIST)

// The bonus that a jewel raises.
#define STATE_TYPE_LIST(X) X(BEAT, 1) X(EXP, 2) X(FAM, 3) X(COUPLE, 4) X(COIN, 5)
ENUM(STATE_TYPE, STATE_TYPE_LIST)

#define RAREANITYPE_LIST(X) X(PARTICLE, 0) X(ADD_OBJ, 1) X(CHAR_ANIMATION, 2)
ENUM(RareAniType, RAREANITYPE_LIST)

// None stands for any type in a search.
#define COMPOSITIONTYPE_LIST(X) X(Dyeing, 0) X(Alchemy, 1) X(None, 2)
ENUM(CompositionType, COMPOSITIONTYPE_LIST)
