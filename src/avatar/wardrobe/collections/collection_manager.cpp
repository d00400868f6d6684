/*
 * Keeps the player's own collection book and one for whoever else was asked about last, and
 * registers items in the player's own. Init builds both from the table and asks for the player's
 * state, which SetState writes into the book that the reply's uid belongs to. RegisterItem puts
 * items in a queue that a single routine sends off one request at a time, and ChangeState applies
 * the answers. ReqUID ties the second book to its player, so LoadCollectionData must come before
 * GetColletionData for anyone else.
 */
#include "avatar/wardrobe/collections/collection_manager.h"

#include "avatar/model/avatar_records.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "requests/wardrobe/net_component_collection.h"
#include "social/profile/character_info_ui.h"

REFLECT(CollectionManager, Component)

constinit Ref<CollectionManager> CollectionManager::m_Inst;

void CollectionManager::OnCreate() {
    m_Inst = this;
    m_Net = MakeRequest<NetComponent_Collection>();
    m_Net->OnCallRecvState = {this, &CollectionManager::SetState};
    m_Net->OnCallChangeState = {this, &CollectionManager::ChangeState};
    m_Net->OnCallCoordi = {this, [this](uint32_t uid, uint32_t, uint32_t, const FigureChar* look) {
                               // An answer may come late, so it is used only if its player is
                               // still the one asked about and the card is still open.
                               Ref<CharacterInfo_UI> card = CharacterInfo_UI::Inst();
                               if (look && uid == ReqUID && card && card->IsOpen()) card->CollectionRenderingChar(*look);
                           }};
}

Reply CollectionManager::Init() {
    m_seasonCtegory.clear();
    for (const auto& [id, row] : BinaryDataReader::dicCollection) {
        auto mine = m_MyState[id] = std::make_shared<CollectionData_User>(row);
        // Both books share the table's row, but each has its own flags.
        m_OtherState[id] = std::make_shared<CollectionData_User>(row);
        for (int slot = 0; slot < mine->ItemCount(); ++slot)
            for (GENDER gender : {GENDER::MALE, GENDER::FEMALE})
                if (const ItemInfo* item = mine->GetItem(slot, gender)) m_CollectionItem.insert(item);
        // Keeps each season once, in the table's order. Rows of seasons 1, 1, 2, 3 give 1, 2, 3,
        // and the reversal below makes that 3, 2, 1.
        if (!std::ranges::count(m_seasonCtegory, row->m_Season)) m_seasonCtegory.push_back(row->m_Season);
    }
    std::ranges::reverse(m_seasonCtegory);
    return m_Net->ReqCollectionState(PlayerInfo::Inst()->m_UID);
}

bool CollectionManager::m_isLoading() const {
    return m_Net->IsWaiting();
}

std::shared_ptr<CollectionData> CollectionManager::GetCollectionData(uint32_t collUID) {
    return BinaryDataReader::dicCollection.get(collUID);
}

bool CollectionManager::CheckCollectionItem(const ItemTableClass& item) const {
    return CheckCollectionItem(item.TableType, item.ID);
}

bool CollectionManager::CheckCollectionItem(TABLE_TYPE type, int id) const {
    return CheckCollectionItem(ItemManager::Item()->GetItemInfo(type, id));
}

ItemInfo* CollectionManager::GetItem(uint32_t collUID, int slot) const {
    return GetItem(collUID, slot, PlayerInfo::Inst()->m_Gender);
}

ItemInfo* CollectionManager::GetItem(uint32_t collUID, int slot, GENDER gender) const {
    auto collection = m_MyState.get(collUID);
    return collection ? collection->GetItem(slot, gender) : nullptr;
}

bool CollectionManager::GetState(uint32_t collUID, int slot) const {
    auto collection = m_MyState.get(collUID);
    // An unknown collection or a slot out of range, negative ones included, counts as not
    // registered.
    return collection && size_t(slot) < collection->State.size() && collection->State[size_t(slot)];
}

Reply CollectionManager::LoadCollectionData(uint32_t uid, GENDER gender) {
    // Set before the request, since SetState drops a reply about another player whose uid isn't
    // this one.
    ReqUID = uid;
    m_ReqGender = gender;
    // Clears what the last player had, or it would pass for this one's until the reply is in. The
    // player's own book keeps its flags meanwhile.
    if (uid != PlayerInfo::Inst()->m_UID)
        for (const auto& [id, collection] : m_OtherState) collection->SetState(0);
    return m_Net->ReqCollectionState(uid);
}

const CollectionManager::Book* CollectionManager::GetColletionData(uint32_t uid) {
    // Null unless this player was the last one asked about, as m_OtherState would hold somebody
    // else's flags. Asking for the own book moves ReqUID, after which a late reply about another
    // player is dropped.
    if (uid != PlayerInfo::Inst()->m_UID) return uid == ReqUID ? &m_OtherState : nullptr;
    ReqUID = uid;
    return &m_MyState;
}

const CollectionManager::Book& CollectionManager::GetColletionData() {
    m_ReqGender = PlayerInfo::Inst()->m_Gender;
    // Can't be null, since the player's own uid leads to m_MyState.
    return *GetColletionData(PlayerInfo::Inst()->m_UID);
}

Reply CollectionManager::GetFigureData(uint32_t collUID, int slot) {
    // Asks about the owner of the book that was loaded or fetched last, so one of those calls has
    // to come first.
    return m_Net->ReqCollectionCoordiInto(ReqUID, collUID, uint32_t(slot)).Holding(Busy::NoTouch());
}

void CollectionManager::SetState(const NetComponent_Collection::States& states, uint32_t uid) {
    bool isMine = uid == PlayerInfo::Inst()->m_UID;
    if (!isMine && uid != ReqUID) return;
    for (auto [id, bits] : states) {
        auto collection = (isMine ? m_MyState : m_OtherState).get(id);
        // Skips collections that the table doesn't have.
        if (!collection) continue;
        collection->SetState(bits);
        // Raises the flag without a message; the message is for a collection that ChangeState
        // completes.
        if (isMine && collection->IsComplete()) HasCompleteCollection = true;
    }
}

void CollectionManager::RegisterItem(TABLE_TYPE type, int id, bool isChange, std::optional<FigureChar> look) {
    RegisterItem(ItemManager::Item()->GetItemInfo(type, id), isChange, std::move(look));
}

void CollectionManager::RegisterItem(const ItemInfo* item, bool isChange, std::optional<FigureChar> look) {
    // Items outside the collections are dropped here, so callers may pass whatever was gained.
    if (!CheckCollectionItem(item)) return;
    m_RegistQueue.push_back({item, isChange, std::move(look)});
    // A running routine reaches the new entry by itself; a second one would send requests side by
    // side.
    if (!m_registering.IsRunning()) m_registering = RegisterQueued();
}

Routine CollectionManager::RegisterQueued() {
    co_await Until([this] { return !m_isLoading(); });  // the book itself may be on its way
    // An entry leaves the queue only after its last request has been answered.
    for (; !m_RegistQueue.empty(); m_RegistQueue.pop_front()) {
        RegistCollectionData entry = m_RegistQueue.front();
        // Walks a copy of the book, because Init may change the map while a request is awaited.
        // GetItem and GetState still ask the present one.
        for (Book book = m_MyState; const auto& [id, collection] : book) {
            for (int slot = 0; slot < collection->ItemCount(); ++slot) {
                // A registered slot is passed over unless its look is to be changed. This is asked
                // before the looks are gone through, so the first of several doesn't keep the
                // others from being sent.
                if (GetItem(id, slot) != entry.Info || (GetState(id, slot) && !entry.IsChange)) continue;
                for (const FigureChar& look : LooksFor(entry))
                    co_await Register(id, slot, *entry.Info, look, entry.IsChange);
            }
        }
    }
}

// An item that fits every body type is registered on each of the player's gender.
std::vector<FigureChar> CollectionManager::LooksFor(const RegistCollectionData& entry) {
    using enum FIGURE;
    const PlayerInfo& player = *PlayerInfo::Inst();
    // From the most exact to the most general: the look handed in, the player's present one if the
    // item is for that figure, the default one of the item's figure, and last the usual look of
    // each figure of the gender.
    if (entry.Figure) return {*entry.Figure};
    if (entry.Info->Figure == player.m_Figure) return {player.GetFigureChar()};
    if (auto usual = ItemManager::Item()->GetDefaultFigureInfo(entry.Info->Figure)) return {*usual};
    std::vector<FigureChar> looks;
    for (FIGURE figure : player.m_Gender == GENDER::MALE ? std::array{M1, M3, M4} : std::array{F2, F3, F4})
        looks.push_back(Outfit::UsualLook(figure));
    return looks;
}

// The look is a copy, so the item can be put on it before it is sent. An item of another type than
// these three leaves it as it is.
Reply CollectionManager::Register(uint32_t collUID, int slot, const ItemInfo& item, FigureChar look,
                                  bool changeCoordi) {
    if (item.TableType == TABLE_TYPE::SET) look.SetSet(item.ID);
    if (item.TableType == TABLE_TYPE::ACCESSORY) look.AddAcc(item.ID);
    if (item.TableType == TABLE_TYPE::PARTS) look.SetPart(item.ID);
    int invenSlot = ItemManager::Inventory()->GetSlotNum(item.TableType, item.ID);
    Reply reply = m_Net->ReqCollectionRegister(collUID, uint32_t(slot), item.TableType, invenSlot, look, changeCoordi);
    return changeCoordi ? reply : reply.Quiet();  // the player hasn't asked for it, and the next start tries again
}

void CollectionManager::ChangeState(uint32_t collUID, uint32_t state, bool changeCoordi) {
    // An id of 0 stands for a refused registration, and there is no collection to look up.
    if (collUID == 0) return UIManager::Inst()->Popup_Message(TextEnum::Collection_RegisterFailure);
    auto collection = m_MyState.get(collUID);
    if (!collection) return;
    // Read before the new bits go in, so the message comes once, on completion. With four slots,
    // going from 7 to 15 shows it; a changed look that leaves 15 at 15 doesn't.
    bool wasComplete = collection->IsComplete();
    collection->SetState(state);
    if (!wasComplete && collection->IsComplete()) {
        HasCompleteCollection = true;
        std::string text =
            TextManager::GetText(TextEnum::Collection_CompleteMessage, collection->Data->m_CollectionName);
        UIManager::Inst()->Popup_Message(text);
        EventHub::SystemMessage(text);
    }
    if (changeCoordi) UIManager::Inst()->Popup_Message(TextEnum::Collection_ChangeCoordi);
}
