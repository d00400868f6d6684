/*
 * Puts one stage or waiting room on show, with a separate object that says where avatars stand.
 * LoadStage and LoadWaitingroom add an entry to m_listDestoryStage through Request, and Arrived
 * destroys the older entries once the new model is there, so a room stays in view while the next
 * one loads. The front of the list is thus what is shown and the back what was asked for last. For
 * rooms, MakeDummy has to run before ShowRoom, which may replace its object by the one in the
 * model.
 */
#include "core/stage/stage_loader.h"

#include "app/scene_manager.h"
#include "assets/asset_use.h"
#include "core/tables/table_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/chance.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/animation.h"
#include "platform/template/templates.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "room/state/remembered_room.h"
#include "room/sticks/stick.h"
#include "room/users/user_info_room.h"
#include "room/vip/vip_waiting_room.h"

REFLECT(StageLoader, Component)

constinit Ref<StageLoader> StageLoader::m_Inst;

Ref<StageLoader> StageLoader::Inst() {
    if (!m_Inst) {
        SceneObject& object = Scene::Create("StageLoader");
        if (SceneManager::Inst()) SceneManager::Inst()->AddObject(&object);
        // Sets m_Inst by way of OnCreate, so it can be returned below.
        object.Add<StageLoader>();
    }
    return m_Inst;
}

void StageLoader::OnCreate() {
    m_Inst = this;
    CurrentStageInfo = std::make_shared<STAGEINFO>();
    ReadRooms();
    MakeDummy(0);
}

// Files the default room under 0 and the premium ones under their item; other rooms are left out.
// The sorted map puts them in by item number, with the default first.
void StageLoader::ReadRooms() {
    std::map<uint32_t, std::shared_ptr<WR_INFO>> rooms;
    for (const auto& [id, room] : TableManager::m_WaittingRoomTable) {
        if (room->IsDefault)
            rooms[0] = room;
        else if (room->IsPremium())
            rooms[room->ItemID] = room;
    }
    m_ActiveWaitingroom.clear();
    for (const auto& [item, room] : rooms) m_ActiveWaitingroom.emplace(item, room);
}

// ---- Loading

void StageLoader::LoadStage(int id) {
    // 0 asks for a random stage.
    auto info = TableManager::m_StageTable.get(id ? id : GetRandomStage());
    if (!info) return Log::Error("There is no stage {}", id);
    UnloadingPreStage();
    CurrentStageInfo = info;
    Request(NO_ROOM, info->ABInfo);
}

void StageLoader::LoadWaitingroom(uint32_t id) {
    // The room is the newest entry already, so there is nothing to load; m_isDone just tells
    // whether it has come or is still on its way.
    if (!m_listDestoryStage.empty() && m_listDestoryStage.back().StageID == int(id) && !IsLost()) {
        m_isDone = m_listDestoryStage.back().hasArrived;
        return;
    }
    ReadRooms();
    auto room = GetWRInfo(id);
    if (!room) return;
    // Removes a request that is still out, and its use with it. What is shown lies before it in
    // the list and stays.
    if (!m_listDestoryStage.empty() && !m_listDestoryStage.back().hasArrived) m_listDestoryStage.pop_back();
    Stick::UnlockAll();
    MakeDummy(id);
    // With room A shown and B on its way, asking for A again removes B above and finds A at the
    // back. No load is needed, but MakeDummy has just made new places, so ShowRoom has to run
    // again.
    if (!m_listDestoryStage.empty() && m_listDestoryStage.back().StageID == int(id) && !IsLost()) {
        ShowRoom(int(id));  // the other room never came
        m_isDone = true;
        return;
    }
    Request(int(id), room->ABInfo);
}

// Somebody else has destroyed what was shown.
bool StageLoader::IsLost() const {
    // Reads the back of the list, so callers make sure first that it isn't empty.
    return m_listDestoryStage.back().hasArrived && !m_listDestoryStage.back().obj;
}

void StageLoader::Request(int room, std::shared_ptr<ABInfo> address) {
    m_isDone = false;
    auto use = std::make_shared<AssetUse>();
    // Added before the load starts, because Arrived takes the entry at the back as its own.
    m_listDestoryStage.push_back({room, use});
    use->LoadModel(address, AssetUse::Source::Plain, {this, &StageLoader::Arrived});
}

void StageLoader::Arrived(Ref<SceneObject> object) {
    // Only the newest request is ever out: the one before it was cancelled.
    OldLoadStage& newest = m_listDestoryStage.back();
    if (!object) {
        Log::Error("The stage {} can't be had", newest.use->Path());
        // What was shown before stays on show, and m_isDone stays false. `newest` refers to the
        // removed entry, so the message has to come first.
        m_listDestoryStage.pop_back();  // so that it can be asked for again
        return;
    }
    newest.obj = object;
    newest.hasArrived = true;
    // Erasing may move the entries, so `newest` isn't used after this and the list is read anew.
    for (; m_listDestoryStage.size() > 1; m_listDestoryStage.erase(m_listDestoryStage.begin()))
        Scene::Destroy(m_listDestoryStage.front().obj);

    m_Obj = object;
    object->SetName("GameStage");
    object->SetLocalPosition(glm::vec3(0));
    object->SetLocalScale(glm::vec3(1));
    m_shownRoom = m_listDestoryStage.back().StageID;
    if (m_shownRoom != NO_ROOM) ShowRoom(m_shownRoom);
    m_isDone = true;
    Stick::UnlockAll();
}

void StageLoader::ShowRoom(int room) {
    // A room is no stage, so the information of the last stage gives way to an empty one.
    CurrentStageInfo = std::make_shared<STAGEINFO>();
    bool isPremium = BinaryDataReader::dicVIPWaitingroomTable.contains(room);
    // Rooms outside the VIP table count as 0, and the rest below doesn't concern them.
    WaitingRoomState::Inst()->iWaitingroomID = isPremium ? uint32_t(room) : 0;
    if (!isPremium) return;
    if (UserInfo_Room::Inst()) UserInfo_Room::Inst()->SetVIP();
    Ref<SceneObject> places = m_Obj->FindDeep("Dummy");
    // Places from a template of the room's own go before those in its model.
    if (!places || m_hasOwnDummy) return;
    // The room itself says where its avatars stand. Its own object stays for the next time, where nobody finds it.
    places->SetActive(false);
    Scene::Destroy(m_Dummy.Get());
    m_Dummy = Scene::Copy(*places, places->Parent());
    m_Dummy->SetParent(nullptr);
    m_Dummy->SetActive(true);
    if (UserInfo_Room::Inst()) UserInfo_Room::Inst()->ResetWalkingZone();
}

void StageLoader::MakeDummy(uint32_t room) {
    Scene::Destroy(m_Dummy.Get());
    const char* usual = "Dummy/WR_Dummy";
    // A room whose asset is named Sky looks for Dummy/Sky_Dummy and falls back to the usual
    // template without such a file. A room other than 0 has to be in m_ActiveWaitingroom, which
    // LoadWaitingroom has checked.
    std::string own = room ? fmt::format("Dummy/{}_Dummy", m_ActiveWaitingroom.at(room)->ABInfo->AssetName) : usual;
    m_hasOwnDummy = room && Files::Exists(fmt::format("{}/{}.json", Files::BuiltinFolder(), own));
    m_Dummy = Templates::Create(m_hasOwnDummy ? own : usual);
    if (!m_Dummy) return;
    m_Dummy->SetName("Dummy");
    if (UserInfo_Room::Inst()) UserInfo_Room::Inst()->ResetWalkingZone();
}

void StageLoader::UnloadingPreStage() {
    // The list is empty before the first object goes. The entries taken out live until the loop
    // ends, so the models are destroyed before their uses are let go.
    for (const OldLoadStage& old : std::exchange(m_listDestoryStage, {})) Scene::Destroy(old.obj);
    m_Obj = nullptr;
    m_shownRoom = NO_ROOM;
    CurrentStageInfo = std::make_shared<STAGEINFO>();
}

void StageLoader::DestroyStage() {
    Scene::Destroy(m_Dummy.Get());
    UnloadingPreStage();
}

void StageLoader::SetLayer(int layer) {
    if (m_Obj) m_Obj->SetLayerDeep(layer);
}

// ---- Stages

int StageLoader::IngameStageCount() const {
    return int(TableManager::m_StageTable.size());
}

int StageLoader::GetStageID(int position) const {
    // The position has to lie between 0 and IngameStageCount() - 1; nothing checks it here.
    return std::next(TableManager::m_StageTable.begin(), position)->first;
}

int StageLoader::GetStageID(StageType type) const {
    for (const auto& [id, stage] : TableManager::m_StageTable)
        if (stage->StageType == type) return id;
    return 0;
}

int StageLoader::GetStageIndex(int id) const {
    int position = 0;
    for (const auto& [key, stage] : TableManager::m_StageTable) {
        if (key == id) return position;
        ++position;
    }
    // An unknown stage gets 1, the first position that GetRandomStage draws from.
    return 1;
}

bool StageLoader::isSelectStage(int id) const {
    auto stage = TableManager::m_StageTable.get(id);
    return stage && stage->StageType == StageType::NORMAL;
}

// Every player of a room draws the same one. The first entry only stands for this choice.
int StageLoader::GetRandomStage() const {
    int count = IngameStageCount();
    bool hasChoice = false;
    // Looks for a normal stage first, since the draw below would not end without one. If there is
    // none, the first entry is taken, or 0 from an empty table.
    for (int i = 1; i < count; ++i) hasChoice |= isSelectStage(GetStageID(i));
    if (!hasChoice) return count ? GetStageID(0) : 0;
    while (true)
        if (int id = GetStageID(Chance::Int(1, count)); isSelectStage(id)) return id;
}

std::shared_ptr<ABInfo> StageLoader::LargeIconABInfo(int id) const {
    auto stage = TableManager::m_StageTable.get(id);
    return stage ? stage->Icon_Large : nullptr;
}

std::shared_ptr<ABInfo> StageLoader::SmallIconABInfo(int id) const {
    auto stage = TableManager::m_StageTable.get(id);
    return stage ? stage->Icon_Small : nullptr;
}

// ---- Waiting rooms

uint32_t StageLoader::WaitingRoomAt(int position) const {
    return std::next(m_ActiveWaitingroom.begin(), position)->first;
}

uint32_t StageLoader::GetWaitingRoomID(uint32_t id) const {
    // A room that isn't on offer becomes 0, the default room.
    return m_ActiveWaitingroom.contains(id) ? id : 0;
}

std::shared_ptr<WR_INFO> StageLoader::GetWRInfo(uint32_t id) const {
    auto room = m_ActiveWaitingroom.get(id);
    if (room) return room;
    // Lists the rooms on offer for the message: with 0 and 12 there and 7 asked for, it reads
    // "0,12,None Value:7".
    std::string active;
    for (const auto& [item, other] : m_ActiveWaitingroom) active += fmt::format("{},", item);
    Log::Error("{}None Value:{}", active, id);
    return nullptr;
}

std::shared_ptr<WR_INFO> StageLoader::GetNowWaitroomInfo() const {
    return GetWRInfo(uint32_t(GetCurrentStage()));
}

std::shared_ptr<ABInfo> StageLoader::LargeWaitingRoomIconABInfo(uint32_t id) const {
    auto room = GetWRInfo(id);
    return room ? room->Icon_ABInfo : nullptr;
}

bool StageLoader::CheckInvenVIPItem(int id) {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    return inventory && inventory->CheckPurchase(TABLE_TYPE::GENERAL, id);
}

int StageLoader::GetCurrentStage() const {
    // The front differs from GetNextWaitingRoom's back just while a new model is on its way behind
    // the shown one. A first request is both, even before it arrives.
    return m_listDestoryStage.empty() ? NO_ROOM : m_listDestoryStage.front().StageID;
}

uint32_t StageLoader::GetNextWaitingRoom() const {
    return uint32_t(m_listDestoryStage.empty() ? NO_ROOM : m_listDestoryStage.back().StageID);
}

std::string StageLoader::VIPName() const {
    if (!m_isDone) return "";
    Ref<VipWaitingRoom> room = Scene::FindFirst<VipWaitingRoom>();
    // The room's component may not turn up in the scene search, so the shown model is searched as
    // well.
    if (!room && m_Obj) room = m_Obj->GetInChildren<VipWaitingRoom>(true);
    return room ? room->m_MotionIndexName : "";
}
