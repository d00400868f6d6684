/*
 * Defines the enums that describe a look, each as a list of names with fixed numbers that ENUM
 * turns into a type. Other code calculates with some of these numbers, so they can't be reordered
 * freely. BodyPartIndex subtracts PART_FACE from a part, which needs PART_FACE to PART_SHOES to
 * stay consecutive, now 2 to 6, in the order of BODY_PARTS.
 */
#pragma once
#include "platform/scene/enums.h"

// The body types. The T members only key the emotes of the receiving side.
#define FIGURE_LIST(X)                                                                                        \
    X(NONE, 0)                                                                                                \
    X(M1, 1)                                                                                                  \
    X(F1, 2) X(M2, 3) X(F2, 4) X(M3, 5) X(F3, 6) X(M4, 7) X(F4, 8) X(M1T, 9) X(F2T, 12) X(M3T, 13) X(F3T, 14) \
        X(M4T, 15) X(F4T, 16) X(COMMON, 17)
// FigureChar::GenderOf relies on these numbers: M1 to F4 must stay one unbroken range with odd
// numbers for male and even ones for female. M4 is 7 and gives MALE, F4 is 8 and gives FEMALE. The
// T members and COMMON lie above that range and give NONE, odd or even. The numbers 10 and 11 are
// not in use.
ENUM(FIGURE, FIGURE_LIST)

#define GENDER_LIST(X) X(NONE, 0) X(MALE, 2) X(FEMALE, 3)
ENUM(GENDER, GENDER_LIST)

// The body parts that an item replaces.
#define PARTS_TYPE_LIST(X) X(NONE, 1) X(PART_FACE, 2) X(PART_HAIR, 3) X(PART_TUNIC, 4) X(PART_PANTS, 5) X(PART_SHOES, 6)
ENUM(PARTS_TYPE, PARTS_TYPE_LIST)

// The accessory slots. A look holds one accessory in each.
#define ACCESSORY_TYPE_LIST(X)                                                                                         \
    X(NONE, 0)                                                                                                         \
    X(ARM_ARM, 1)                                                                                                      \
    X(ARM_ELBOW, 2) X(ARM_HAND, 3) X(ARM_LEFT, 4) X(ARM_LEFT_FINGER, 5) X(ARM_RIGHT, 6) X(ARM_WRIST_LEFT, 7)           \
        X(BACK_BACK, 8) X(BACK_WING, 9) X(CHEST_CHEST, 10) X(CHEST_BELLY, 11) X(CHEST_NECK, 12) X(BALLOON, 13)         \
            X(COUPLE_NICKNAME, 14) X(DESTINY, 15) X(FOOTHOLD, 16) X(FACE_EAR, 17) X(FACE_EYE, 18) X(FACE_MOUTH, 19)    \
                X(FACE_NOSE, 20) X(HEAD_HEAD, 21) X(HEAD_FALL, 22) X(HEAD_TOP, 23) X(LEG_ANKLE_RIGHT, 24)              \
                    X(LEG_KNEE, 25) X(LEG_LEG, 26) X(LEG_THIGH_LEFT, 27) X(PET, 28) X(RARE_1, 29) X(RARE_2, 30)        \
                        X(RIDING, 31) X(DUALRIDING, 32) X(SKIN, 33) X(WAIST_WAIST, 34) X(EFFECT, 35) X(FOLLOW_TOP, 36) \
                            X(FOLLOW_RIGHT, 37) X(FOLLOW_LEFT, 38) X(LEG_ANKLE_LEFT, 39) X(FACE_AIR, 40) X(BROOCH, 41) \
                                X(EVENT, 42) X(Table, 43) X(TeamTable, 44) X(SPECIAL, 45)
ENUM(ACCESSORY_TYPE, ACCESSORY_TYPE_LIST)

// What a set item replaces.
#define SET_TYPE_LIST(X) \
    X(NONE, 0)           \
    X(ALL, 1)            \
    X(NONE_FACE, 2) X(HAIR_TOP, 3) X(HAIR_TOP_BOTTOM, 4) X(TOP_BOTTOM, 5) X(TOP_BOTTOM_SHOES, 6) X(BOTTOM_SHOES, 7)
ENUM(SET_TYPE, SET_TYPE_LIST)

// How a worn event accessory scales the avatar.
#define EVENT_TYPE_ACC_LIST(X) X(BIG, 0) X(SMALL, 1) X(Event, 2)
ENUM(EVENT_TYPE_ACC, EVENT_TYPE_ACC_LIST)
