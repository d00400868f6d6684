/*
 * Keeps the player's worn look as pointers to catalogue entries and translates it to and from ids,
 * which is the form a FigureChar carries. A change of clothes runs through Wear, which notes the
 * old look, puts on the new one locally and then sends the slots to the server. Ids say what is
 * worn, while m_FigureSlot says which inventory copy it is, so the two must change together.
 * CheckError mends a look that doesn't suit the body type and raises m_isRefresh when it replaces
 * parts or removes accessories. The player's titles are put together here too.
 */
#include "avatar/model/player_info.h"
#include "avatar/model/title_manager.h"
#include "avatar/model/user_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/helper.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "requests/wardrobe/net_component_item_wear.h"

// In the order of BODY_PARTS.
static constexpr std::array WORN_PARTS = {&PlayerInfo::m_Face, &PlayerInfo::m_Hair, &PlayerInfo::m_Tunic,
                                          &PlayerInfo::m_Pants, &PlayerInfo::m_Shoes};

static int IdOrNone(const ItemInfo* item) {
    return item ? item->ID : -1;
}

int PlayerInfo::ID_Part(PARTS_TYPE type) const {
    auto index = BodyPartIndex(type);
    // A type outside BODY_PARTS has no index and answers -1, the same as a body part with nothing
    // on it.
    return index ? IdOrNone(this->*WORN_PARTS[*index]) : -1;
}

int PlayerInfo::ID_Set() const {
    return IdOrNone(m_Set);
}

int PlayerInfo::ID_General() const {
    return IdOrNone(m_General);
}

void PlayerInfo::SetID_Part(PARTS_TYPE type, int id) {
    // Types that are not body parts are ignored, so nothing else in the look changes.
    if (auto index = BodyPartIndex(type)) this->*WORN_PARTS[*index] = ItemManager::Item()->GetPartsItem(id);
}

void PlayerInfo::SetID_Set(int id) {
    m_Set = ItemManager::Item()->GetSetItem(id);
}

void PlayerInfo::SetID_General(int id) {
    m_General = ItemManager::Item()->GetGeneralItem(id);
}

SET_TYPE PlayerInfo::GetSetType() const {
    return m_Set ? m_Set->Type : SET_TYPE::NONE;
}

std::shared_ptr<ItemTableClass> PlayerInfo::ItemTable_Part(PARTS_TYPE type) const {
    // With nothing worn the entry is still made, and its id is -1.
    return std::make_shared<ItemTableClass>(TABLE_TYPE::PARTS, ID_Part(type));
}

OrderedMap<ACCESSORY_TYPE, int> PlayerInfo::ID_Accesory() const {
    OrderedMap<ACCESSORY_TYPE, int> ids;
    // AddAcc turns null away, which is what lets the entries be followed here without a check.
    for (const auto& [type, info] : m_Acc) ids[type] = info->ID;
    return ids;
}

std::vector<int> PlayerInfo::ID_Accesory_Array() const {
    std::vector<int> ids;
    for (const auto& [type, info] : m_Acc) ids.push_back(info->ID);
    return ids;
}

int PlayerInfo::GetBroochSlotNumber() const {
    return ContainsAcc(ACCESSORY_TYPE::BROOCH) ? ItemManager::Inventory()->GetUsedBroochSlotNumber() : -1;
}

void PlayerInfo::AddAcc(AccessoryInfo* info) {
    if (!info) return;
    m_Acc[info->Type] = info;
    // A non-empty name makes m_isDualRideMaster true, so it has to come and go with the accessory
    // itself.
    if (info->Type == ACCESSORY_TYPE::DUALRIDING) m_OwnerDualRideAni = info->AniFilename;
    if (info->Premium != 0) {
        PremiumAccInfo = info;
        HasPremiumAccessory = true;
    }
}

void PlayerInfo::RemoveAcc(ACCESSORY_TYPE type) {
    m_Acc.erase(type);
    if (type == ACCESSORY_TYPE::DUALRIDING) m_OwnerDualRideAni.clear();
    // Only taking off the type that holds the premium accessory clears the mark; removing another
    // type leaves it.
    if (PremiumAccInfo && PremiumAccInfo->Type == type) {
        PremiumAccInfo = nullptr;
        HasPremiumAccessory = false;
    }
}

void PlayerInfo::ResetAcc() {
    m_Acc.clear();
    m_OwnerDualRideAni.clear();
    PremiumAccInfo = nullptr;
    HasPremiumAccessory = false;
}

void PlayerInfo::ResetFigure() {
    for (auto part : WORN_PARTS) this->*part = nullptr;
    m_Set = nullptr;
    m_General = nullptr;
    // This lets go of the player's share only; the inventory's own pointer is not touched.
    m_FigureSlot = nullptr;
    ResetAcc();
}

void PlayerInfo::SetFigureChar(const FigureChar& look) {
    m_Figure = look.m_Figure;
    for (PARTS_TYPE type : BODY_PARTS) SetID_Part(type, look.Part(type));
    // Clearing first drops accessories that the new look lacks, and AddAcc then rebuilds the ride
    // name and the premium mark. m_FigureSlot is not set here, so the caller has to supply the
    // matching slots.
    ResetAcc();
    for (AccessoryInfo* info : look.GetAcc()) AddAcc(info);
    SetID_Set(look.m_Set);
}

FigureChar PlayerInfo::GetFigureChar() const {
    FigureChar look{.m_Figure = m_Figure,
                    .m_Hair = ID_Hair(),
                    .m_Face = ID_Face(),
                    .m_Tunic = ID_Tunic(),
                    .m_Pants = ID_Pants(),
                    .m_Shoes = ID_Shoes(),
                    .m_Set = ID_Set(),
                    .m_SetType = GetSetType()};
    for (const auto& [type, info] : m_Acc) look.AddAcc(*info);
    return look;
}

FigureChar PlayerInfo::GetFigureChar_RemoveRidingObject() const {
    // Works on a copy, so the player stays on the ride.
    FigureChar look = GetFigureChar();
    look.TakeOff(ACCESSORY_TYPE::RIDING);
    look.TakeOff(ACCESSORY_TYPE::DUALRIDING);
    return look;
}

std::shared_ptr<UserInfo> PlayerInfo::GetUserInfo() const {
    auto user = std::make_shared<UserInfo>();
    user->m_FigureChar = GetFigureChar();
    user->SetNickName(m_Nickname);
    user->m_UID = m_UID;
    user->Level = m_Level;
    // An applicant also has a fam uid and name, so membership is checked before others are shown
    // them.
    if (m_IsFam) {
        user->FamUID = m_FamUID;
        user->FamName = m_FamName;
    }
    user->IQ = m_currntIQ;
    return user;
}

bool PlayerInfo::IsIncludeSetParts(PARTS_TYPE type) const {
    return Helper::IsContainSetParts(type, GetSetType());
}

bool PlayerInfo::CheckEquipped(const ItemInfo& item) const {
    switch (item.TableType) {
        case TABLE_TYPE::PARTS: {
            PARTS_TYPE type = static_cast<const PartsInfo&>(item).Type;
            // A part that the set covers keeps its id but doesn't count as worn: with hair 12 on
            // under a set that includes hair, item 12 answers false.
            return BodyPartIndex(type) && !IsIncludeSetParts(type) && ID_Part(type) == item.ID;
        }
        case TABLE_TYPE::ACCESSORY: {
            const AccessoryInfo* worn = GetAcc(static_cast<const AccessoryInfo&>(item).Type);
            return worn && worn->ID == item.ID;
        }
        case TABLE_TYPE::SET:
            return m_Set && m_Set->ID == item.ID;
        case TABLE_TYPE::GENERAL:
            // A general item counts as worn by body type, not by comparing its id with m_General.
            return item.Figure == m_Figure;
        default:
            return false;
    }
}

bool PlayerInfo::CheckEquipped(const ItemInfo& item, int slot) const {
    // Answered before the slots are looked at, because body type alone decides it, even while
    // m_FigureSlot is null.
    if (item.TableType == TABLE_TYPE::GENERAL) return CheckEquipped(item);
    if (!m_FigureSlot) return false;
    switch (item.TableType) {
        case TABLE_TYPE::PARTS: {
            PARTS_TYPE type = static_cast<const PartsInfo&>(item).Type;
            // Compares slots rather than ids, so of two copies of one item in slots 3 and 8, only
            // the one that was put on matches.
            return BodyPartIndex(type) && !IsIncludeSetParts(type) && m_FigureSlot->PartSlot(type) == slot;
        }
        case TABLE_TYPE::ACCESSORY: {
            ACCESSORY_TYPE type = static_cast<const AccessoryInfo&>(item).Type;
            return m_FigureSlot->m_Acc.contains(type) && m_FigureSlot->m_Acc.get(type) == slot;
        }
        case TABLE_TYPE::SET:
            return m_Set && m_Set->Type == static_cast<const SetInfo&>(item).Type && m_FigureSlot->m_SetSlot == slot;
        default:
            return false;
    }
}

void PlayerInfo::CheckError() {
    // F1 and M2 have no skeleton.
    if (m_Figure == FIGURE::NONE || m_Figure == FIGURE::F1 || m_Figure == FIGURE::M2)
        m_Figure = m_Gender == GENDER::MALE ? FIGURE::M1 : FIGURE::F2;
    // Must come before the parts are checked: once the set is gone it covers nothing, so the parts
    // under it are examined as well.
    if (m_Set && m_Set->Figure != m_Figure) m_Set = nullptr;

    auto usual = ItemManager::Item()->GetDefaultFigureInfo(m_Figure);
    for (PARTS_TYPE type : BODY_PARTS) {
        const PartsInfo* worn = this->*WORN_PARTS[*BodyPartIndex(type)];
        bool fits = worn && worn->ID != -1 && worn->Figure == m_Figure;
        // Parts under a set are left as they are, and without a default look for this body type
        // there is nothing to replace them with.
        if (fits || IsIncludeSetParts(type) || !usual) continue;
        SetID_Part(type, usual->Part(type));
        m_isRefresh = true;
    }

    // Collected first and removed afterwards, because RemoveAcc erases from the map that this loop
    // is walking.
    std::vector<ACCESSORY_TYPE> unfit;
    for (const auto& [type, info] : m_Acc)
        if (info->Figure != FIGURE::COMMON && info->Figure != m_Figure) unfit.push_back(type);
    for (ACCESSORY_TYPE type : unfit) RemoveAcc(type);
    if (!unfit.empty()) m_isRefresh = true;

    // The two kinds of ride exclude each other. Neither is preferred, so both come off.
    if (ContainsAcc(ACCESSORY_TYPE::RIDING) && ContainsAcc(ACCESSORY_TYPE::DUALRIDING)) {
        RemoveAcc(ACCESSORY_TYPE::RIDING);
        RemoveAcc(ACCESSORY_TYPE::DUALRIDING);
        m_isRefresh = true;
    }
}

Reply PlayerInfo::SetWear(const WearSlots& slots) {
    // The request is made at the first use and kept for later changes.
    if (!m_NetWear) m_NetWear = MakeRequest<NetComponent_ItemWear>();
    return m_NetWear->SetWear(slots);
}

// The inventory shares the slots, and the closet begins with both.
static void TakeLook(std::shared_ptr<FigureChar> look, std::shared_ptr<FigureChar_Slot> inSlots) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.SetFigureChar(*look);
    // The closet is updated only if the scene has one. This comes before the slots are moved away
    // below, since it still reads them.
    if (Ref<Preview> preview = Scene::FindFirst<Preview>()) {
        preview->SetInvenSlot(*inSlots);
        preview->SetInvenChar(std::move(look));
    }
    player.m_FigureSlot = ItemManager::Inventory()->m_UsedItemSlot = std::move(inSlots);
}

Reply PlayerInfo::Wear(std::shared_ptr<FigureChar> look, std::shared_ptr<FigureChar_Slot> inSlots,
                       const WearSlots& slots) {
    // Both copies must be taken before TakeLook, which overwrites the look and the inventory's
    // slots.
    auto before = std::make_shared<FigureChar>(GetFigureChar());
    auto slotsBefore = std::make_shared<FigureChar_Slot>(ItemManager::Inventory()->GetUsedItemSlot());
    TakeLook(std::move(look), std::move(inSlots));
    return SetWear(slots).OnFailure(this, [before, slotsBefore](int result) {
        // Only a result of 0 or more brings the old look back; after a negative one the new
        // clothes stay on.
        if (result >= 0) TakeLook(before, slotsBefore);
    });
}

void PlayerInfo::SetTitleID(bool titlePinned, int titleID1, int titleID2, int titleID3) {
    m_TitlePinned = titlePinned;
    m_Title1_ID = titleID1;
    m_Title2_ID = titleID2;
    m_Title3_ID = titleID3;
    TitleManager::Words words = TitleManager::Compose(titleID1, titleID2, titleID3);
    // A first id of 0 means no title, whatever the others hold. A third id makes it 3 even without
    // a second: ids 7, 0, 9 give 3. Otherwise the second composed word, not titleID2, decides
    // between 2 and 1.
    m_TitleCount = titleID1 == 0 ? 0 : titleID3 != 0 ? 3 : words[1] ? 2 : 1;
    std::array texts = {&m_Title1_Str, &m_Title2_Str, &m_Title3_Str};
    for (size_t i = 0; i < texts.size(); ++i) {
        if (int(i) >= m_TitleCount) texts[i]->clear();
        if (words[i]) *texts[i] = *words[i] + "[-]";  // one that the table lacks leaves the text as it was
    }
}

std::string PlayerInfo::m_TitleString() const {
    std::array texts = {m_Title1_Str, m_Title2_Str, m_Title3_Str};
    // Joins only the titles that count: with a count of 2, texts "A[-]" and "B[-]" give "A[-]
    // B[-]".
    return fmt::format("{}", fmt::join(std::span(texts).first(size_t(m_TitleCount)), " "));
}

std::string PlayerInfo::m_LastTitle() const {
    // The empty string in front makes the count usable as the index: 0 gives no text, 2 gives the
    // second title.
    return std::array{std::string(), m_Title1_Str, m_Title2_Str, m_Title3_Str}[size_t(m_TitleCount)];
}
