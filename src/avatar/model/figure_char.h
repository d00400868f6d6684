#pragma once
#include "avatar/model/look_types.h"
#include "data/tables/ordered_map.h"

struct AccessoryInfo;

inline constexpr std::array BODY_PARTS = {PARTS_TYPE::PART_FACE, PARTS_TYPE::PART_HAIR, PARTS_TYPE::PART_TUNIC,
                                          PARTS_TYPE::PART_PANTS, PARTS_TYPE::PART_SHOES};
// The part's place in that list; none for what is no part.
constexpr std::optional<size_t> BodyPartIndex(PARTS_TYPE type) {
    size_t index = size_t(type) - size_t(BODY_PARTS[0]);
    return index < BODY_PARTS.size() ? std::optional(index) : std::nullopt;
}

// An avatar's look by item ids: a body type, five parts, a set that covers some of them, and one accessory in each
// slot. -1 stands for no part and no set. The accessories are catalogue entries, shared with everyone.
struct FigureChar {
    FIGURE m_Figure = FIGURE::NONE;
    int m_Hair = -1;
    int m_Face = -1;
    int m_Tunic = -1;
    int m_Pants = -1;
    int m_Shoes = -1;
    int m_Set = -1;
    SET_TYPE m_SetType = SET_TYPE::NONE;
    OrderedMap<ACCESSORY_TYPE, AccessoryInfo*> m_Acc;
    std::vector<int> m_AccList;  // the ids of m_Acc in the order they were added
    std::string m_Rare1;         // animation files of the rare accessories
    std::string m_Rare2;
    int m_BroochID = 0;
    int m_PremiumAccID = 0;
    ACCESSORY_TYPE m_PremiumAccType = ACCESSORY_TYPE::NONE;

    // Puts an accessory on by the rules of a look: one in each slot, one premium accessory, one ride. An id that the
    // catalogue lacks changes nothing, here and in the operations below.
    void AddAcc(int id);
    void AddAcc(AccessoryInfo& info);
    // Fills the slot without those rules.
    void AddAccInfo(AccessoryInfo& info);
    void TakeOff(ACCESSORY_TYPE slot);
    void SetPart(int id);
    void SetPart(PARTS_TYPE type, int id);  // without a look into the catalogue
    void SetSet(int id);
    void SetPremiumAccType(const AccessoryInfo* info);  // none clears it
    void SetPremiumAccType();                           // finds it among the worn accessories
    void ResetAcc();  // keeps the brooch and the premium accessory, which whoever shows the look works out anew

    int Part(PARTS_TYPE type) const;  // -1 for what is no part
    int AccCount() const { return int(m_AccList.size()); }
    GENDER Gender() const { return GenderOf(m_Figure); }
    bool IsSpecialAniTunic() const;
    ACCESSORY_TYPE PremiumAccType() const { return m_PremiumAccType; }
    int GetRideID() const;  // -1 without a ride
    std::string GetDualRideName() const;
    std::vector<AccessoryInfo*> GetAcc() const;
    std::vector<int> GetAll_AccID() const { return m_AccList; }

    // The variants of the receiving side have no gender.
    static GENDER GenderOf(FIGURE figure);
};

// The same look by the inventory slots of its items, as the server is told what to wear.
struct FigureChar_Slot {
    FIGURE m_Figure = FIGURE::NONE;
    int m_HairSlot = -1;
    int m_FaceSlot = -1;
    int m_TunicSlot = -1;
    int m_PantsSlot = -1;
    int m_ShoesSlot = -1;
    int m_SetSlot = -1;
    SET_TYPE m_SetType = SET_TYPE::NONE;
    OrderedMap<ACCESSORY_TYPE, int> m_Acc;

    int PartSlot(PARTS_TYPE type) const;  // -1 for what is no part
    void SetPartSlot(PARTS_TYPE type, int slot);
    void AddAcc(int slot);
    void SetAcc(int slot, int id);
    void Clear() { *this = {}; }
};
