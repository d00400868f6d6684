#pragma once
#include "assets/address_records.h"
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"
#include "data/tables/ordered_map.h"

struct ItemTableClass;

// The small tables around the item catalogue.

// The bonus of a material that can be set into a brooch.
struct JewelInfo {
    GRADE_TYPE GradeType{};
    STATE_TYPE StateType{};
    int Min = 0;  // in percent
    int Max = 0;
};

// How many of an item a player may buy.
struct LimitedSaleItemInfo {
    uint32_t LimitedUID = 0;
    uint32_t LimitedType = 0;  // 1: for each account, 2: for each day
    uint32_t LimitedCount = 0;
    TABLE_TYPE TableType{};
    uint32_t UID = 0;  // the item
};

// The colours of the log-in texts in a season, as 0xRRGGBBAA.
struct SeasonTextColor {
    int id = 0;
    std::string season;
    bool active = false;
    uint32_t textcolor = 0;
    uint32_t shadowcolor = 0;
};

// The rare accessories that the magic closet gives to a body type.
struct RareInfo {
    int Rare1_ID = 0;
    int Rare2_ID = 0;
    std::string Title;
};

// One effect of a rare animation.
struct RareAniInfo {
    std::shared_ptr<::ABInfo> ABInfo;
    RareAniType Type{};
    std::string ADD_Bip;
    float PlayTime = 0;  // seconds into the animation
    float Scale = 0;
    std::string ScaleBIP;
    ACCESSORY_TYPE RemoveAccType{};
};

// The chance, in percent, of a grade of the magic closet's box.
struct MagicCloset_PerInfo {
    int Level = 0;
    float Percent = 0;
};

// How a premium accessory scales the bones of a body type.
struct ScaleItemData {
    int ItemNO = 0;
    GENDER eGender{};
    FIGURE Figure{};
    std::vector<float> Bip;
    std::vector<float> SPINE;
    std::vector<float> L_thigh;
    std::vector<float> L_calf;
    std::vector<float> L_foot;
    std::vector<float> R_thigh;
    std::vector<float> R_calf;
    std::vector<float> R_foot;
    std::vector<float> SPINE1;
    std::vector<float> NECK;
    std::vector<float> HEAD;
    std::vector<float> L_CLAVICLE;
    std::vector<float> L_UPPERARM;
    std::vector<float> L_FOREARM;
    std::vector<float> R_CLAVICLE;
    std::vector<float> R_UPPERARM;
    std::vector<float> R_FOREARM;

    // The scale by bone name, for bones that differ from 1 on every axis.
    OrderedMap<std::string, glm::vec3> GetData() const;
};

struct Composition_MatrialData {
    bool isGroup = false;  // the id names an item group
    int id = 0;            // 0: an empty place
    int itemCount = 0;
    eItemType itemType{};

    TABLE_TYPE GetTableType() const;
};

// A recipe of alchemy or dyeing.
struct CompositionTable {
    int Composutuon_Seq = 0;
    int Delivery_Type = 0;
    int isDrawing = 0;
    std::string Sender;
    int composition_Type = 0;  // a CompositionType
    std::string Subject;
    std::string message;
    eItemType rewardItemType = eItemType::None;
    int rewardItem_Seq = 0;
    DAY rewardItem_owner{};
    int ElementTotal = 0;
    std::vector<std::shared_ptr<Composition_MatrialData>> matrials = decltype(matrials)(10);

    std::shared_ptr<Composition_MatrialData> GetMaterial(bool isGroup, eItemType type, int id) const;
};

// An item group that can be dyed.
struct DyeingTable {
    int sn = 0;
    eItemType m_Type{};
    int GroupId = 0;
    std::vector<int> RareID = std::vector<int>(5);

    TABLE_TYPE GetTableType() const;
};

// What the closet holds at a level of the inventory.
struct InveotorySlotTable {
    int Price = 0;
    int Parts = 0;
    int Accessory = 0;
    int Set = 0;
    int General = 0;
    int Material = 0;
    int Blueprint = 0;
    int Coupon = 0;
};

// A pet, with the accessory of each stage of its life.
struct PetInfo {
    int pet0_iItemSN = 0;
    int pet1_iItemSN = 0;
    int pet2_iItemSN = 0;
    int pet3_iItemSN = 0;
    int paperdraw_seq = 0;
    int reward_message1 = 0;
    int reward_message2 = 0;
    int base_minBonusExp = 0;
    int base_minBonusBeat = 0;
    int base_minBonusLove = 0;
    int base_minBonusFam = 0;
    int base_maxBonusExp = 0;
    int base_maxBonusBeat = 0;
    int base_maxBonusLove = 0;
    int base_maxBonusFam = 0;
    int levelupBonusExp = 0;
    int levelupBonusBeat = 0;
    int levelupBonusLove = 0;
    int levelupBonusFam = 0;
    int reinforceBonusExp = 0;
    int reinforceBonusBeat = 0;
    int reinforceBonusLove = 0;
    int reinforceBonusFam = 0;
    int reward1_man_itemtype = 0;
    int reward1_man_itemseq = 0;
    int reward1_woman_itemtype = 0;
    int reward1_woman_itemseq = 0;
    int reward2_man_itemtype = 0;
    int reward2_man_itemseq = 0;
    int reward2_woman_itemtype = 0;
    int reward2_woman_itemseq = 0;
    std::string pet_cardaddpos;  // positions are "x,y,z"
    float pet_fovAdd = 0;
    std::string pet_pos;
    float pet_speed = 0;
    std::string effect_pos_card;
    std::string effect_pos_world;
    float effect_evlution_timescale = 0;
    float effect_levelup_timescale = 0;
    int pet_soloemo1 = 0;
    int pet_duetemo1 = 0;
    int char_duetemo1 = 0;
    int pet_duetemo2 = 0;
    int char_duetemo2 = 0;
    std::string MixAni;
    std::vector<std::string> Clips;  // in the order of the pet's animation list, as are the frames
    std::vector<int> Frame;

    std::array<int, 4> Stages() const { return {pet0_iItemSN, pet1_iItemSN, pet2_iItemSN, pet3_iItemSN}; }
    glm::vec3 CardAddPos() const { return GetVector(pet_cardaddpos); }
    glm::vec3 Pos() const { return GetVector(pet_pos); }
    glm::vec3 CardPos_Fx() const { return GetVector(effect_pos_card); }
    glm::vec3 WarldPos_Fx() const { return GetVector(effect_pos_world); }
    static glm::vec3 GetVector(const std::string& text);
    // The frame count of an animation, 0 for one that the pet lacks.
    int GetFrame(std::string_view animation) const;
    std::shared_ptr<ItemTableClass> GetRewardFirst(GENDER gender) const;
    std::shared_ptr<ItemTableClass> GetRewardSecond(GENDER gender) const;
};

// A level of a pet, with its reward.
struct PetLevel {
    int Level = 0;
    int pet_exp = 0;  // the love at which the level begins
    int man_itemtype = 0;
    int man_itemseq = 0;
    int man_itemowner = 0;
    int woman_itemtype = 0;
    int woman_itemseq = 0;
    int woman_itemowner = 0;
};
