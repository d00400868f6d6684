#pragma once
#include "social/pet_types.h"

struct ItemTableClass;
struct PetData;

// What a pet needs, and what it may do. All are asked as PetSystem::IsFeed and so on.
struct PetRules {
    static constexpr int AddRewardExp = 18000;  // the love beyond the last level that earns a reward
    static constexpr int FULL = 100;            // hunger and cleanliness
    static constexpr int STYLING_LEVEL = 10, PLAY_LEVEL = 15, DRAW_LEVEL = 30;
    static constexpr int PLAY_HUNGER = 50;  // a hungrier one doesn't play

    static bool IsFeed(const PetData& pet);     // hungry
    static bool IsBathe30(const PetData& pet);  // dirty
    static bool IsBathe50(const PetData& pet);  // not clean
    static bool IsReward(const PetData& pet);
    static bool IsFirstReward(const PetData& pet);  // it has been taken: the second one comes next
    static bool IsEvolution(const PetData& pet);
    static int EvolutionStage(const PetData& pet);  // 0 to 3

    // What its owner's card shows; the other what its name tag does, or the tags of others who may help (isSend).
    static ePET_ALRAM_STATE UpdateState(const PetData* pet);
    static ePET_ALRAM_STATE UpdateState(const PetData* pet, bool isSend);

    static std::shared_ptr<ItemTableClass> NextReward(const PetData& pet);  // for love
    static int GetRewardPer(const PetData& pet);                            // percent
    static float NextLevelPrograss(const PetData& pet);  // 0 to 1; on the last level, towards the reward
    static bool ReadBit(uint32_t flag, int index) { return flag >> (index % 32) & 1; }

    static constexpr int LONGEST_NAME = 8;
    static std::string WithoutBlanks(std::string_view text);
    // Both tell the player what is wrong.
    static bool CheckMent(std::string text, int min, int maxLength);
    static bool CheckName(const std::string& name);  // none of the player's pets has it

    static bool IsIngameResult();  // a game has ended, and its result still covers the waiting room
};

// A bonus of a pet that stones may boost, grade by grade.
struct PetBoost {
    PetPacketType kind;
    int firstBit;              // of PrograssStemp: one bit for each grade
    int levelStep;             // a pet may have a grade for every so many levels
    std::vector<int> chances;  // percent, from each grade to the next
    int PetData::*bonus;
    const char *unit, *icon;

    int MaxGrade() const { return int(chances.size()); }
    int NowGrade(const PetData& pet) const;
    bool IsGrade(const PetData& pet) const;  // it may be boosted now
    int GradePer(const PetData& pet) const;

    static const std::vector<PetBoost>& All();
    static const PetBoost* Of(PetPacketType kind);  // null for what is no boost
};
