#pragma once
#include "social/pet_types.h"

// An item that feeds or bathes a pet.
struct PetCareItem {
    int id;  // of a general item
    PetPacketType kind;
    int value;    // of hunger or cleanliness
    int exp;      // of love
    bool isGift;  // others may care for the pet with it
};

// The numbers that everything about pets shares.
struct Pet_INI {
    static constexpr PetCareItem m_careItems[] = {
        {1421, PetPacketType::FEED, 10, 0, false},     {1422, PetPacketType::FEED, 100, 100, false},
        {1423, PetPacketType::FEED, 100, 100, true},   {1424, PetPacketType::BATHE, 10, 0, false},
        {1425, PetPacketType::BATHE, 100, 100, false}, {1426, PetPacketType::BATHE, 100, 100, true},
    };
    static const PetCareItem* CareItem(int id) {  // null for any other item
        auto found = std::ranges::find(m_careItems, id, &PetCareItem::id);
        return found == std::end(m_careItems) ? nullptr : &*found;
    }

    static constexpr int m_NameChangeItemIDs = 1427;
    static constexpr int m_CleanItemIDs = 1428;  // styling uses it up
    static constexpr int m_EvolutionItemIDs = 1429;
    static constexpr int m_GradeStornID = 430;  // a material

    // Seconds.
    static constexpr float BalloonPlayTime = 2;
    static constexpr float BalloonStartPlayTime = 10000;  // of the wish for a name
    static constexpr float Popup_StateTime = 0.5f;        // between notices that come together
    static constexpr float TAG_TWEEN_PLAYTIME = 1.5f;
    static constexpr float Effect_PlayTime = 1;
    static constexpr float Pester_Time = 2;

    // Love.
    static constexpr int INGAME_EXP = 10;
    static constexpr int PLAY_EXP = 100;
};
