/*
 * Names the stored fields of the small catalogue records and holds the methods that turn their raw
 * values into usable ones. Bone scales become a map by bone name, position texts become vectors,
 * and item types become table types. The methods only read the record they are called on, so they
 * need no order of calls. Missing or short data gives a neutral result, such as 0, null or a bone
 * left out, instead of an error.
 */
#include "data/catalogue/small_item_records.h"

#include "core/rules/custom_function_items.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/nrbf.h"
#include "platform/device/culture.h"

// Each STORED line lists the members of one record in the order in which the header declares them.
// A member renamed there has to be renamed here.
STORED(JewelInfo, void, GradeType, StateType, Min, Max)
STORED(LimitedSaleItemInfo, void, LimitedUID, LimitedType, LimitedCount, TableType, UID)
STORED(SeasonTextColor, void, id, season, active, textcolor, shadowcolor)
STORED(RareInfo, void, Rare1_ID, Rare2_ID, Title)
STORED(RareAniInfo, void, ABInfo, Type, ADD_Bip, PlayTime, Scale, ScaleBIP, RemoveAccType)
STORED(MagicCloset_PerInfo, void, Level, Percent)
STORED(ScaleItemData, void, ItemNO, eGender, Figure, Bip, SPINE, L_thigh, L_calf, L_foot, R_thigh, R_calf, R_foot,
       SPINE1, NECK, HEAD, L_CLAVICLE, L_UPPERARM, L_FOREARM, R_CLAVICLE, R_UPPERARM, R_FOREARM)
STORED(Composition_MatrialData, void, isGroup, id, itemCount, itemType)
STORED(CompositionTable, void, Composutuon_Seq, Delivery_Type, isDrawing, Sender, composition_Type, Subject, message,
       rewardItemType, rewardItem_Seq, rewardItem_owner, ElementTotal, matrials)
STORED(DyeingTable, void, sn, m_Type, GroupId, RareID)
STORED(InveotorySlotTable, void, Price, Parts, Accessory, Set, General, Material, Blueprint, Coupon)
STORED(PetInfo, void, pet0_iItemSN, pet1_iItemSN, pet2_iItemSN, pet3_iItemSN, paperdraw_seq, reward_message1,
       reward_message2, base_minBonusExp, base_minBonusBeat, base_minBonusLove, base_minBonusFam, base_maxBonusExp,
       base_maxBonusBeat, base_maxBonusLove, base_maxBonusFam, levelupBonusExp, levelupBonusBeat, levelupBonusLove,
       levelupBonusFam, reinforceBonusExp, reinforceBonusBeat, reinforceBonusLove, reinforceBonusFam,
       reward1_man_itemtype, reward1_man_itemseq, reward1_woman_itemtype, reward1_woman_itemseq, reward2_man_itemtype,
       reward2_man_itemseq, reward2_woman_itemtype, reward2_woman_itemseq, pet_cardaddpos, pet_fovAdd, pet_pos,
       pet_speed, effect_pos_card, effect_pos_world, effect_evlution_timescale, effect_levelup_timescale, pet_soloemo1,
       pet_duetemo1, char_duetemo1, pet_duetemo2, char_duetemo2, MixAni, Clips, Frame)
STORED(PetLevel, void, Level, pet_exp, man_itemtype, man_itemseq, man_itemowner, woman_itemtype, woman_itemseq,
       woman_itemowner)

OrderedMap<std::string, glm::vec3> ScaleItemData::GetData() const {
    // The table points into this very record, so it is built on each call and cannot be static.
    const std::pair<const char*, const std::vector<float>*> bones[] = {
        {"Bip01", &Bip},
        {"Bip01 Spine", &SPINE},
        {"Bip01 L Thigh", &L_thigh},
        {"Bip01 L Calf", &L_calf},
        {"Bip01 L Foot", &L_foot},
        {"Bip01 R Thigh", &R_thigh},
        {"Bip01 R Calf", &R_calf},
        {"Bip01 R Foot", &R_foot},
        {"Bip01 Spine1", &SPINE1},
        {"Bip01 Neck", &NECK},
        {"Bip01 Head", &HEAD},
        {"Bip01 L Clavicle", &L_CLAVICLE},
        {"Bip01 L UpperArm", &L_UPPERARM},
        {"Bip01 L Forearm", &L_FOREARM},
        {"Bip01 R Clavicle", &R_CLAVICLE},
        {"Bip01 R UpperArm", &R_UPPERARM},
        {"Bip01 R Forearm", &R_FOREARM},
    };
    OrderedMap<std::string, glm::vec3> scales;
    for (const auto& [name, scale] : bones) {
        // A bone needs three values, one per axis. An empty or shorter list leaves the bone out
        // and keeps the indexing below within bounds.
        if (scale->size() < 3) continue;
        glm::vec3 factor((*scale)[0], (*scale)[1], (*scale)[2]);
        // One axis at exactly 1 is enough to drop the bone: 1.1, 1.2, 1.1 is kept, while 1, 1.2,
        // 1.2 is left out.
        if (factor.x != 1 && factor.y != 1 && factor.z != 1) scales.emplace(name, factor);
    }
    return scales;
}

TABLE_TYPE Composition_MatrialData::GetTableType() const {
    return CustomFunction::ConvertTableType(itemType);
}

TABLE_TYPE DyeingTable::GetTableType() const {
    return CustomFunction::ConvertTableType(m_Type);
}

// Group flag and type have to match along with the id, since the same number can name both a group
// and an item. Places may be null, as a new table starts with ten null pointers, so each is
// checked before it is read.
std::shared_ptr<Composition_MatrialData> CompositionTable::GetMaterial(bool isGroup, eItemType type, int id) const {
    for (const auto& material : matrials)
        if (material && material->id == id && material->isGroup == isGroup && material->itemType == type)
            return material;
    return nullptr;
}

glm::vec3 PetInfo::GetVector(const std::string& text) {
    glm::vec3 vector(0);
    std::string_view rest = text;
    for (int axis = 0; axis < 3; ++axis) {
        size_t comma = rest.find(',');
        // Without a further comma the whole rest is read and the next axes get empty text. So
        // "1,2" gives 1, 2, 0, and a fourth value is ignored. A number that cannot be parsed
        // becomes 0 without disturbing the other axes.
        vector[axis] = Culture::ParseFloat(rest.substr(0, comma)).value_or(0);
        rest = comma == std::string_view::npos ? std::string_view() : rest.substr(comma + 1);
    }
    return vector;
}

int PetInfo::GetFrame(std::string_view animation) const {
    static constexpr std::string_view animations[] = {
        "Stand1",         "Stand2",         "Walk",           "Evolution",     "Feed",
        "Bathe",          "Play",           "Emotion",        "Pair_Emotion1", "Pair_Emotion2",
        "Pester_Patting", "Pester_Playing", "Pester_Feeding", "Pester_Fail",   "Pester_Praise"};
    // The place in this list is the index into Frame, so its order must match the data. "Feed" is
    // at place 4 and reads Frame[4]. An unknown name gives the list's size, 15, and fails the
    // first test; a Frame list that is too short fails the second. Both return 0.
    size_t place = std::ranges::find(animations, animation) - std::begin(animations);
    return place < std::size(animations) && place < Frame.size() ? Frame[place] : 0;
}

// Any gender other than MALE gets the woman's reward, NONE included. Each call makes a new entry,
// so a change to one is not seen by later callers.
std::shared_ptr<ItemTableClass> PetInfo::GetRewardFirst(GENDER gender) const {
    return gender == GENDER::MALE
               ? std::make_shared<ItemTableClass>(TABLE_TYPE(reward1_man_itemtype), reward1_man_itemseq)
               : std::make_shared<ItemTableClass>(TABLE_TYPE(reward1_woman_itemtype), reward1_woman_itemseq);
}

// Works as GetRewardFirst does, from the second pair of rewards.
std::shared_ptr<ItemTableClass> PetInfo::GetRewardSecond(GENDER gender) const {
    return gender == GENDER::MALE
               ? std::make_shared<ItemTableClass>(TABLE_TYPE(reward2_man_itemtype), reward2_man_itemseq)
               : std::make_shared<ItemTableClass>(TABLE_TYPE(reward2_woman_itemtype), reward2_woman_itemseq);
}
