/*
 * Keeps the record of what an avatar wears and tells CharRnd what to show of it. Body parts are
 * recorded even while a set covers them, so SetItem can bring them back when the set changes.
 * Accessories sit in m_Acc by type, and each change of that map is followed by NoteAccessories,
 * which works out the flags that depend on it. The queries at the end search all worn items for
 * the motions they bring.
 */
#include "avatar/animation/animation_types.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/char_info.h"
#include "avatar/model/ride_slot.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/helper.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "diag/debug.h"
#include "events/event_hub.h"

void CharInfo::SetFigure(FIGURE figure) {
    // Set on each call, so it tells about the latest one even when the figure stays the same.
    m_changedFigure = figure != m_Figure;
    if (!m_changedFigure) return;
    // Odd figures are male and even ones female: 3 gives MALE, 4 gives FEMALE.
    m_Gender = int(figure) % 2 ? GENDER::MALE : GENDER::FEMALE;
    m_Figure = figure;
    m_preRideInfo = nullptr;  // the new body gets a ride of its own, which the driver doesn't know yet
    m_isBodyNew = true;
    SetBody(figure);
}

void CharInfo::SetBody(FIGURE figure) {
    m_RndScript->SetBody(figure);
}

bool CharInfo::IsKid() const {
    return CustomFunction::IsKid(m_Figure);
}

int& CharInfo::PartId(PARTS_TYPE type) {
    // The order of the array must match the indexes of BodyPartIndex. Only the pointers are
    // temporary, so the reference to the member stays good. The type has to be a body part, or
    // value() has nothing to return.
    return *std::array{&m_Face, &m_Hair, &m_Tunic, &m_Pants, &m_Shoes}[BodyPartIndex(type).value()];
}

void CharInfo::SetPart(PARTS_TYPE type, int id) {
    // The id is recorded first, whether or not a set covers the part. An id that is already
    // recorded causes no work in the renderer.
    if (std::exchange(PartId(type), id) != id) SetParts(type, id);
}

void CharInfo::SetParts(PARTS_TYPE type, int id) {
    if (CheckRenderingEnable(type)) ChangeParts(type, id);
}

void CharInfo::ChangeParts(PARTS_TYPE type, int id) {
    m_RndScript->ChangeParts(type, id);
}

bool CharInfo::CheckRenderingEnable(PARTS_TYPE type) const {
    return !Helper::IsContainSetParts(type, m_SetType);
}

void CharInfo::SetPartItem(PARTS_TYPE type, int id) {
    if (BodyPartIndex(type) && type != PARTS_TYPE::PART_FACE)
        m_RndScript->EquipPart(CharRnd::GetAnimationOrder(type), id);
}

void CharInfo::SetSet(int id) {
    if (id == m_Set) return;
    SetItem(id);
    m_Set = id;
}

// An id of 0 or less takes the set off. An unknown id is logged and what is shown stays as it was.
void CharInfo::SetItem(int setId) {
    const SetInfo* set = setId > 0 ? ItemManager::Item()->GetSetItem(setId) : nullptr;
    if (setId > 0 && !set)
        return DEBUG::Log(
            fmt::format("캐릭터명 : {1}\n착용할 세트 아이템 오류 : 아이템 없음(ID - {0})", setId, m_NickName));

    // The new type has to be in place before the loop, because CheckRenderingEnable reads it; the
    // old one is kept for comparison.
    SET_TYPE before = std::exchange(m_SetType, set ? set->Type : SET_TYPE::NONE);
    for (PARTS_TYPE type : BODY_PARTS) {
        bool isShown = CheckRenderingEnable(type);
        // True only where the cover changed. A part that was covered and is now free gets its
        // recorded id back; one that was free and is now covered gets -1. The rest are left alone
        // and need no reloading.
        if (isShown == Helper::IsContainSetParts(type, before)) ChangeParts(type, isShown ? PartId(type) : -1);
    }
    if (set)
        m_RndScript->EquipSet(setId);
    else
        m_RndScript->RemoveSet();
}

// Since the type is NONE afterwards, a later SetItem takes the parts as uncovered already and
// won't bring them back. They have to be put on one by one.
void CharInfo::RemoveSetItem() {
    m_RndScript->RemoveSet();
    m_Set = -1;
    m_SetType = SET_TYPE::NONE;
}

void CharInfo::SetAccesory(AccessoryInfo* info) {
    if (!info || !CustomFunction::isSpecialAccRndering(info->Type)) return;
    if (!isQuizTabeState || !IsRideSlot(info->Type)) AddAcc(info);
}

// Null and an item that is already worn change nothing. The two kinds of ride have separate slots
// but exclude each other, so the other kind is taken off first. That check must run before the new
// item enters m_Acc, while GetRideInfo still finds the old ride.
void CharInfo::AddAcc(AccessoryInfo* info) {
    if (!info || GetAcc(info->ID)) return;
    if (AccessoryInfo* ride = GetRideInfo(); ride && IsRideSlot(info->Type) && ride->Type != info->Type) {
        m_Acc.erase(ride->Type);
        m_RndScript->RemoveAcc(ride);
    }
    m_Acc[info->Type] = info;
    if (info->Type == ACCESSORY_TYPE::RIDING) m_DualRideName.clear();
    if (info->Type == ACCESSORY_TYPE::DUALRIDING) m_DualRideAni = info->AniFilename;
    NoteBroochOrBalloon(*info);
    NoteAccessories();
    m_RndScript->AddAcc(info);
    EventHub::ChangeAcc(true);
}

void CharInfo::NoteBroochOrBalloon(const AccessoryInfo& info) {
    if (info.Type == ACCESSORY_TYPE::BROOCH) BroochID = info.ID;
    if (info.Type != ACCESSORY_TYPE::BALLOON) return;
    // A balloon that the table lacks leaves the previous id in place.
    if (auto balloon = TableManager::GetBalloonInfo_AccID(info.ID)) SpeechBalloonID = balloon->ID;
}

void CharInfo::RemoveAcc(AccessoryInfo* info) {
    if (!info) return;
    // Goes by the type's slot, not by the id. The event below is raised even if the slot was
    // empty, but not for null.
    if (IsEquipItem(info->Type)) {
        m_Acc.erase(info->Type);
        if (info->Type == ACCESSORY_TYPE::DUALRIDING) m_DualRideName.clear();
        NoteAccessories();
        m_RndScript->RemoveAcc(info);
    }
    EventHub::ChangeAcc(false);
}

void CharInfo::RemoveAcc() {
    m_RndScript->RemoveAccAll();
    m_Acc.clear();
    NoteAccessories();
}

// Has to run after m_Acc has changed, as both flags are read from it. A front fix that was asked
// for through SetIsFrontFixAcc(true) ends here unless a worn accessory demands it.
void CharInfo::NoteAccessories() {
    m_isDualRide = IsEquipItem(ACCESSORY_TYPE::DUALRIDING);
    SetIsFrontFixAcc(false);
}

void CharInfo::SetIsFrontFixAcc(bool isFixed) {
    isFrontFixAcc = isFixed || std::ranges::any_of(m_Acc, [](const auto& worn) { return worn.second->Front_Fix; });
}

AccessoryInfo* CharInfo::GetAcc(int id) const {
    for (const auto& [slot, info] : m_Acc)
        if (info->ID == id) return info;
    return nullptr;
}

void CharInfo::HideAcc(int type, bool isHidden) {
    m_RndScript->HideAcc(type, isHidden);
}

bool CharInfo::IsEventAcc(EVENT_TYPE_ACC kind) const {
    const AccessoryInfo* worn = m_Acc.get(ACCESSORY_TYPE::EVENT);
    if (!worn) return false;
    // The first potions are older than the table of sizes.
    if (worn->ID == 2312 || worn->ID == 2313) return kind == EVENT_TYPE_ACC::BIG;
    if (worn->ID == 2314 || worn->ID == 2315) return kind == EVENT_TYPE_ACC::SMALL;
    // Later items answer only to Event, and only if the table has a size for this gender and
    // figure.
    return kind == EVENT_TYPE_ACC::Event && TableManager::GetScaleEventTable(worn->ID, m_Gender, m_Figure);
}

// The shared ride comes first. IsRide checks the same two slots, so callers that ask it beforehand
// don't get null.
AccessoryInfo* CharInfo::GetRideInfo() const {
    AccessoryInfo* shared = m_Acc.get(ACCESSORY_TYPE::DUALRIDING);
    return shared ? shared : m_Acc.get(ACCESSORY_TYPE::RIDING);
}

int CharInfo::GetCurrentRideID() const {
    return IsRide() ? GetRideInfo()->ID : -1;
}

std::string CharInfo::Owner_DualRideAni() const {
    return m_isDualRide ? std::string(GetRideInfo()->AniFilename) : "";
}

bool CharInfo::GetUseBlending() const {
    return IsRide() ? GetRideInfo()->UseBlending : m_UseBlending;
}

// An empty name matches each item that has a motion file, because find returns 0 for it.
// GetEquipAllSpecialItem depends on this.
static bool BringsMotion(const EquipInfo& item, std::string_view name) {
    std::string_view file = item.AniFileNameSpecial;
    return !file.empty() && file.find(name) != file.npos;
}

bool CharInfo::IsRideEmotionCheck(std::string_view group) const {
    // The empty group is refused here, since BringsMotion would accept it for any motion file.
    return !group.empty() &&
           std::ranges::any_of(m_Acc, [&](const auto& worn) { return BringsMotion(*worn.second, group); });
}

bool CharInfo::GetSpecialAni(const FigureChar& figure) {
    return figure.m_Acc.contains(ACCESSORY_TYPE::SPECIAL) && figure.m_PremiumAccID == 0;
}

// The order matters, as GetAlchemySpecialItem takes the first hit: parts, then accessories, the
// two rares and last the set. The lookups and the rares may be null and are dropped at the end. An
// item found in two of these places is listed twice.
std::vector<EquipInfo*> CharInfo::GetAlchemySpecialItemList(std::string_view name) const {
    std::vector<EquipInfo*> items;
    const ItemTable& catalogue = *ItemManager::Item();
    for (int id : {m_Hair, m_Pants, m_Shoes, m_Tunic, m_Set}) items.push_back(catalogue.GetPartsItem(id));
    for (const auto& [slot, info] : m_Acc) items.push_back(info);
    items.insert(items.end(), {m_Rare1, m_Rare2, catalogue.GetSetItem(m_Set)});
    std::erase_if(items, [&](const EquipInfo* item) { return !item || !BringsMotion(*item, name); });
    return items;
}

EquipInfo* CharInfo::GetAlchemySpecialItem(std::string_view name) const {
    std::vector<EquipInfo*> items = GetAlchemySpecialItemList(name);
    return items.empty() ? nullptr : items[0];
}

EquipInfo* CharInfo::GetAlchemyEmotionItem(std::string_view name) const {
    return name.empty() ? nullptr : GetAlchemySpecialItem(name);
}

// TableType decides the cast. Whatever is neither a part nor a set is read as an accessory, so no
// other kind may be passed in.
static bool IsForComposition(const EquipInfo& item) {
    if (item.TableType == TABLE_TYPE::PARTS) return static_cast<const PartsInfo&>(item).EmotionComposition;
    if (item.TableType == TABLE_TYPE::SET) return static_cast<const SetInfo&>(item).Emotion_Composition;
    return static_cast<const AccessoryInfo&>(item).EmotionComposition;
}

std::string CharInfo::GetAlchemySpecialAniName(std::string_view name) const {
    // Items without the composition mark are passed over: if the hair and the set both match and
    // only the set is marked, the set's file is returned.
    for (const EquipInfo* item : GetAlchemySpecialItemList(name))
        if (IsForComposition(*item)) return item->AniFileNameSpecial;
    return "";
}
