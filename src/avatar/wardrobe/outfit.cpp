/*
 * Changes a look, and the inventory slots beside it if there are any, by the rules of what can be
 * worn together. Both belong to the caller and are held by reference, so they must outlive the
 * Outfit. Putting on first removes what clashes; taking off compares the look with PlayerInfo and
 * the inventory's used slots to choose between what the player wears and the body type's default.
 * Look and slots have to change together, which is why parts go through Wear, sets through WearSet
 * and removed accessories through Empty.
 */
#include "avatar/wardrobe/outfit.h"

#include "avatar/model/player_info.h"
#include "avatar/model/ride_slot.h"
#include "core/rules/helper.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"

static FigureChar_Slot WornSlots() {
    return ItemManager::Inventory()->GetUsedItemSlot();
}

static int SlotOf(const FigureChar_Slot& slots, ACCESSORY_TYPE type) {
    return slots.m_Acc.contains(type) ? slots.m_Acc.get(type) : -1;
}

// Picks the one name under which the face's tones are looked up: PremiumFixedFace if the face has
// a PremiumFacialAniType, else AniFilename, else FileName.
static bool HasSkinTones(const PartsInfo& face) {
    const SharedText& key = !face.PremiumFacialAniType.empty() ? face.PremiumFixedFace
                            : !face.AniFilename.empty()        ? face.AniFilename
                                                               : face.FileName;
    return ItemManager::Item()->ExistSubFacial(key);
}

FigureChar Outfit::UsualLook(FIGURE figure) {
    auto usual = ItemManager::Item()->GetDefaultFigureInfo(figure);
    return usual ? *usual : FigureChar{.m_Figure = figure};
}

bool Outfit::IsOfPlayersFigure() const {
    return m_look.m_Figure == PlayerInfo::Inst()->m_Figure;
}

bool Outfit::IsCovered(PARTS_TYPE type) const {
    return Helper::IsContainSetParts(type, m_look.m_SetType);
}

void Outfit::Wear(PARTS_TYPE type, int id, int slot) {
    m_look.SetPart(type, id);
    if (m_slots) m_slots->SetPartSlot(type, slot);
}

void Outfit::WearUsual(PARTS_TYPE type) {
    FIGURE figure = m_look.m_Figure;
    Wear(type, UsualLook(figure).Part(type), ItemManager::Item()->GetDefaultFigureInfoSlot(figure).PartSlot(type));
}

void Outfit::WearSet(int id, SET_TYPE type, int slot) {
    m_look.m_Set = id;
    m_look.m_SetType = type;
    if (!m_slots) return;
    m_slots->m_SetSlot = slot;
    m_slots->m_SetType = type;
}

bool Outfit::Allows(const PartsInfo& part) const {
    return part.Type != PARTS_TYPE::PART_FACE || !m_look.m_Acc.contains(ACCESSORY_TYPE::SKIN) || HasSkinTones(part);
}

// Only a skin with no premium is tested against the face, and a look without a known face takes
// any skin.
bool Outfit::Allows(const AccessoryInfo& accessory) const {
    if (accessory.Type != ACCESSORY_TYPE::SKIN || accessory.Premium != 0) return true;
    if (!m_slots && m_look.m_Acc.contains(ACCESSORY_TYPE::SKIN)) return true;  // the shop only asks for the first
    const PartsInfo* face = ItemManager::Item()->GetPartsItem(m_look.m_Face);
    return !face || HasSkinTones(*face);
}

// A part that the current set covers would stay hidden, so the set goes. Parts that were left at
// -1 under it then need something to show. With a set over tunic and pants, both -1, putting on
// tunic 12 ends with no set, tunic 12 and the default pants. The part is written first so that the
// loop doesn't take its place for an empty one.
void Outfit::PutOn(const PartsInfo& part, int slot) {
    Wear(part.Type, part.ID, slot);
    if (!IsCovered(part.Type)) return;
    WearSet(-1, SET_TYPE::NONE, -1);
    for (PARTS_TYPE type : BODY_PARTS)
        if (m_look.Part(type) == -1) WearUsual(type);
}

void Outfit::PutOn(const SetInfo& set, int slot) {
    WearSet(set.ID, set.Type, slot);
}

void Outfit::PutOn(AccessoryInfo& accessory, int slot) {
    if (accessory.Type == ACCESSORY_TYPE::RIDING) Empty(ACCESSORY_TYPE::DUALRIDING);
    if (accessory.Type == ACCESSORY_TYPE::DUALRIDING) Empty(ACCESSORY_TYPE::RIDING);
    // One premium accessory at a time. This must precede AddAcc: if the old one has the same type
    // as the new one, emptying that type afterwards would remove the new one.
    if (accessory.Premium != 0) Empty(m_look.m_PremiumAccType);
    m_look.AddAcc(accessory);
    if (m_slots) m_slots->m_Acc[accessory.Type] = slot;
}

void Outfit::Empty(ACCESSORY_TYPE type) {
    m_look.TakeOff(type);
    if (m_slots) m_slots->m_Acc.erase(type);
}

// Goes back in two steps. If the player wears tunic 12 and tries on 30, the first call brings back
// 12 and a second one puts on the body type's default. On another body type there is nothing worn
// to return to, so the default comes at once.
void Outfit::TakeOff(const PartsInfo& part) {
    PARTS_TYPE type = part.Type;
    int worn = IsOfPlayersFigure() ? PlayerInfo::Inst()->ID_Part(type) : -1;
    int wornSlot = WornSlots().PartSlot(type);
    // With slots the copies are compared and not the ids, because the player may own the same item
    // twice.
    bool showsWorn = m_slots ? m_slots->PartSlot(type) == wornSlot : m_look.Part(type) == worn;
    if (worn == -1 || showsWorn)
        WearUsual(type);
    else
        Wear(type, worn, wornSlot);
}

void Outfit::TakeOff(const SetInfo&) {
    constexpr int SET_TAKEN_OFF = 0;  // as the server is told it
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (!IsOfPlayersFigure())
        return WearSet(-1, SET_TYPE::NONE, ItemManager::Item()->GetDefaultFigureInfoSlot(m_look.m_Figure).m_SetSlot);
    // A set that was only tried on gives way to the player's own state, which may be no set at
    // all. Only when the look already matches that state does the code below remove the set, and
    // then all body parts go back to the default, covered or not.
    if (m_look.m_Set != player.ID_Set() || m_look.m_SetType != player.GetSetType())
        return WearSet(player.ID_Set(), player.GetSetType(), WornSlots().m_SetSlot);
    WearSet(-1, SET_TYPE::NONE, SET_TAKEN_OFF);
    for (PARTS_TYPE type : BODY_PARTS) WearUsual(type);
}

bool Outfit::ShowsWorn(const AccessoryInfo& worn) const {
    return Shows(worn, SlotOf(WornSlots(), worn.Type));
}

void Outfit::BringBack(AccessoryInfo& worn) {
    // Has to be read before PutOn, which empties the premium place. Say the player wears premium A
    // and, in another place, plain B, and tries on premium C in B's place: C pushes out both.
    // Bringing back A removes C, and B is then put on again too.
    const AccessoryInfo* premium = worn.Premium != 0 ? m_look.m_Acc.get(m_look.m_PremiumAccType) : nullptr;
    PutOn(worn, SlotOf(WornSlots(), worn.Type));
    // The one that gives way may have taken the place of something else that the player wears.
    AccessoryInfo* other = premium && premium->Type != worn.Type ? PlayerInfo::Inst()->GetAcc(premium->Type) : nullptr;
    if (other) PutOn(*other, SlotOf(WornSlots(), other->Type));
}

// Both kinds of rides share a place.
static AccessoryInfo* WornInPlaceOf(ACCESSORY_TYPE type) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    AccessoryInfo* ride = IsRideSlot(type) ? player.GetAcc(ACCESSORY_TYPE::RIDING) : nullptr;
    return ride ? ride : player.GetAcc(IsRideSlot(type) ? ACCESSORY_TYPE::DUALRIDING : type);
}

void Outfit::BringBackWorn(const AccessoryInfo& gone, bool alsoInItsPlace) {
    // What the player wears belongs to the player's body type, so nothing of it is brought onto
    // another one.
    if (!IsOfPlayersFigure()) return;
    AccessoryInfo *premium = PlayerInfo::Inst()->PremiumAccInfo, *worn = WornInPlaceOf(gone.Type);
    if (premium && gone.Premium != 0) BringBack(*premium);
    if (worn && alsoInItsPlace) BringBack(*worn);
}

void Outfit::TakeOff(const AccessoryInfo& accessory, bool bringsBackWorn) {
    const AccessoryInfo* worn = PlayerInfo::Inst()->GetAcc(accessory.Type);
    // Must be known before Empty erases the entry it is judged by. Taking off the player's own
    // accessory leaves the place bare; taking off one that was tried on brings the worn one back.
    // With a RIDING worn and a DUALRIDING tried on, GetAcc finds none of that type, so the ride
    // returns.
    bool isOwn = worn && ShowsWorn(*worn);
    Empty(accessory.Type);
    if (!isOwn) BringBackWorn(accessory, bringsBackWorn);
}

bool Outfit::Shows(const ItemInfo& item, int slot) const {
    switch (item.TableType) {
        case TABLE_TYPE::PARTS: {
            PARTS_TYPE type = static_cast<const PartsInfo&>(item).Type;
            // A part under a set isn't seen, so it doesn't count as shown even if its id or slot
            // matches.
            if (!BodyPartIndex(type) || IsCovered(type)) return false;
            return m_slots ? m_slots->PartSlot(type) == slot : m_look.Part(type) == item.ID;
        }
        case TABLE_TYPE::ACCESSORY: {
            ACCESSORY_TYPE type = static_cast<const AccessoryInfo&>(item).Type;
            if (m_slots) return m_slots->m_Acc.contains(type) && m_slots->m_Acc.get(type) == slot;
            return m_look.m_Acc.contains(type) && m_look.m_Acc.get(type)->ID == item.ID;
        }
        case TABLE_TYPE::SET: {
            SET_TYPE type = static_cast<const SetInfo&>(item).Type;
            if (m_slots) return m_slots->m_SetType == type && m_slots->m_SetSlot == slot;
            return m_look.m_SetType == type && m_look.m_Set == item.ID;
        }
        case TABLE_TYPE::GENERAL:
            return m_look.m_Figure == item.Figure;
        default:
            return false;
    }
}

// Only for an Outfit that was built with slots. The look itself stays as it is; just the slot
// numbers follow the copy.
void Outfit::Moved(const ItemInfo& item, int slot) {
    if (item.TableType == TABLE_TYPE::SET) {
        if (m_look.m_Set == item.ID && m_slots->m_SetType == static_cast<const SetInfo&>(item).Type)
            m_slots->m_SetSlot = slot;
    } else if (item.TableType == TABLE_TYPE::ACCESSORY) {
        ACCESSORY_TYPE type = static_cast<const AccessoryInfo&>(item).Type;
        if (m_slots->m_Acc.contains(type)) m_slots->m_Acc[type] = slot;
    } else if (item.TableType == TABLE_TYPE::PARTS && Outfit(m_look).Shows(item, slot)) {
        m_slots->SetPartSlot(static_cast<const PartsInfo&>(item).Type, slot);
    }
}
