#pragma once
#include "avatar/model/figure_char.h"
#include "data/catalogue/item_types.h"

class Packet;

// A player's card, as the server tells it.
struct CharacterInfomation {
    std::string Name;  // empty: there is no such player
    int Level = 0;
    int Exp = 0;  // in all
    std::string Introduce;
    uint32_t UID = 0;
    uint32_t FamUID = 0;  // 0 without a fam
    std::string FamName;
    int LadderRank = 0;
    FigureChar Char;
    std::string CreationDate;
    uint32_t CurrentIQ = 0, RecordIQ = 0;
    uint32_t Skin = 0, Pose = 0, Background = 0;  // what decorates it

    static CharacterInfomation Read(Packet& packet, uint32_t uid);
    uint32_t Decoration(COUPLE_TYPE kind) const;  // 0 for a kind that cards don't have
};

// Everybody has these three without owning them. The server writes 0 for each, so a card that is shown has them filled
// in, and one that is sent has them as 0 again.
struct CardDecoration {
    COUPLE_TYPE kind;
    uint32_t CharacterInfomation::*id;
    uint32_t usual;
};
inline constexpr CardDecoration CARD_DECORATIONS[] = {{COUPLE_TYPE::Skin, &CharacterInfomation::Skin, 3},
                                                      {COUPLE_TYPE::Pose, &CharacterInfomation::Pose, 1},
                                                      {COUPLE_TYPE::Background, &CharacterInfomation::Background, 2}};
