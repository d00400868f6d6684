/*
 * Holds the state of the player's own account and tells the rest of the program when it changes.
 * Balances go through setters that store the value and raise an event, while level and pet news
 * arrive through events that OnCreate subscribes to. InitNetComponents prepares the request
 * components, and the methods at the end pass their calls on to them. Fam membership is kept as
 * one record that SetFam replaces as a whole.
 */
#include "avatar/model/player_info.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/wardrobe/preview.h"
#include "core/popups/small_popups.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/net_component_data_collector.h"
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "net/link/packet.h"
#include "platform/device/device.h"
#include "platform/scene/scene.h"
#include "requests/net_component_quest_book.h"
#include "requests/net_component_recv_quiz_event_info.h"
#include "requests/rooms/net_component_room_punching.h"
#include "requests/rooms/net_scenario_waitingroom_to_lobby.h"
#include "social/fam/fam_manager.h"
#include "social/pets/net_component_pet.h"

REFLECT(PlayerInfo, Component)

constinit Ref<PlayerInfo> PlayerInfo::m_instance;

PlayerInfo::PlayerInfo()
    : RankingMode(GAMEMODE::RANK_BUBBLE),
      BubbleTouchParticle(UITYPE::ICE_EFFECT1),
      WinParticle(UITYPE::WIN_EFFECT),
      WowParticle(UITYPE::WOW_EFFECT1) {}

// Nothing saved yet counts as an empty list.
static std::vector<std::string> LastContacts() {
    return PlayerPrefsManager::GetConnectionUserNameList().value_or(std::vector<std::string>());
}

void PlayerInfo::OnCreate() {
    m_instance = this;
    m_NetToLobby = Object().Add<NetScenario_WaitingroomToLobby>();
    m_DeviceUDID = Device::UniqueId();
    LoadOptions();
    m_lastConnectUserList = LastContacts();
    EventHub::OnLevelUp.Add(this, &PlayerInfo::OnLevelUp);
    EventHub::OnPetInfo.Add(this, &PlayerInfo::OnPetInfo);
    EventHub::OnPetResult.Add(this, &PlayerInfo::OnPetResult);
}

// The assignment inside the call takes effect before the event is raised, so a listener that reads
// the member already sees the new value. The setters below work the same way.
void PlayerInfo::SetCash(int value) {
    EventHub::ChangeCash(m_Cash = value);
}
void PlayerInfo::SetSubCash(int value) {
    EventHub::ChangeSubCash(m_SubCash = value);
}
void PlayerInfo::SetGameMoney(int value) {
    EventHub::ChangeGameMoney(m_GameMoney = value);
}
void PlayerInfo::SetNPCCoin(int value) {
    EventHub::ChangeNPCCoin(m_NPCCoin = value);
}
void PlayerInfo::SetRecycleCoin(int value) {
    EventHub::ChangeRecycleCoin(m_RecycleCoin = value);
}
void PlayerInfo::SetThankCoin(int value) {
    EventHub::ChangeThankCoin(m_ThankCoin = value);
}
void PlayerInfo::SetWhaleCoin(int value) {
    EventHub::ChangeWhaleCoin(m_WhaleCoin = value);
}
void PlayerInfo::SetPetCoin(int value) {
    EventHub::ChangePetCoin(m_PetCoin = value);
}
void PlayerInfo::SetNPC_TICKET(int value) {
    EventHub::ChangeNPCTicket(m_NPC_Ticket = value);
}
void PlayerInfo::SetArcadeCoin(int value) {
    EventHub::ChangeArcadeCoin(m_ArcadeCoin = value);
}
// This and the next two balances are unsigned, so a negative value passed in would wrap to a huge
// one.
void PlayerInfo::SetGold(uint32_t value) {
    EventHub::ChangeGold(m_Gold = value);
}
void PlayerInfo::SetMileage(uint32_t value) {
    EventHub::ChangeMileage(m_Mileage = value);
}
void PlayerInfo::SetStamp(uint32_t value) {
    EventHub::ChangeStamp(m_Stamp = value);
}

// Spends sub cash first and takes the rest from cash. With 30 sub cash and 100 cash, spending 50
// leaves sub cash at -20, then cash at 80, then sub cash at 0. Cash has to be set before sub cash
// is zeroed, because the negative balance is the shortfall.
void PlayerInfo::TotalCashMin(int num) {
    SetSubCash(m_SubCash - num);
    if (m_SubCash >= 0) return;
    SetCash(m_Cash + m_SubCash);
    SetSubCash(0);
}

// A fam name without membership means an application: the name alone tells Applied from None.
FamTie PlayerInfo::TieToFam() const {
    return m_IsFam ? FamTie::Member : m_FamName.empty() ? FamTie::None : FamTie::Applied;
}

void PlayerInfo::SetFam(FamTie tie, uint32_t uid, std::string name) {
    bool isMember = tie == FamTie::Member;
    // A member keeps the present grade; anyone else falls back to NORMAL. The new record is
    // complete before it replaces m_fam, so reading the old grade here works.
    m_fam = {isMember, uid, isMember ? m_fam.grade : FamGrade::NORMAL, std::move(name)};
}

void PlayerInfo::ReadFam(Packet& answer) {
    bool isMember = answer.ReadAsBoolean();
    // Read into a variable because the fields must leave the packet in order, and C++ doesn't fix
    // the order in which call arguments are evaluated.
    uint32_t uid = answer.ReadAsUInt32();
    SetFam(isMember ? FamTie::Member : FamTie::Applied, uid, answer.ReadAsString(60));
}

void PlayerInfo::SetFamLevel(int level) {
    m_FamLevel = level;
    // Goods ask for a fam level, so a shop that shows them lists them anew.
    EventHub::ReloadItem_Shop();
}

void PlayerInfo::ChangeFamName(uint32_t uid, const std::string& name) {
    // News about other fams is ignored.
    if (uid == m_FamUID) m_fam.name = name;
}

bool PlayerInfo::FamAdministrator() const {
    // The grade counts only once FamManager holds the details of this same fam.
    bool isFamKnown = FamManager::Inst() && FamManager::Inst()->m_FamInfo.FamUID == m_FamUID;
    return isFamKnown && (m_FamGrade == FamGrade::MASTER || m_FamGrade == FamGrade::SUBMASTER);
}

GENDER PlayerInfo::PreviewGender() const {
    Ref<Preview> preview = Scene::FindFirst<Preview>();
    return preview ? preview->Gender() : GENDER::NONE;
}

void PlayerInfo::OnLevelUp(uint32_t uid, const std::string& nickname, int level) {
    // The event also carries the level-ups of others.
    if (uid != m_UID) return;
    m_Level = level;
    // After a game the result screen tells it.
    if (!SceneManager::IsIngame() && !UIManager::Inst()->Loaded(UITYPE::GAMERESULT)) LevelUpAnimation();
}

Routine PlayerInfo::LevelUpAnimation() {
    // Lives as long as the coroutine, so touch stays blocked while the popup loads.
    Busy busy = Busy::NoTouch();
    Ref<LevelUp_Popup> popup = co_await LoadScreen<LevelUp_Popup>(UITYPE::POPUP_LEVELUP, ScreenLife::PopupOfScene);
    // The level is read after loading, so a further level-up in the meantime is the one shown.
    if (popup) popup->LevelUP(m_Level);
}

void PlayerInfo::SetLastConnectUserList(std::span<const std::string> userNames) {
    // The list only grows here, so comparing sizes shows whether there is anything to save. Adding
    // b, c, c to a, b gives three names, as the second c finds the first.
    size_t before = m_lastConnectUserList.size();
    for (const std::string& name : userNames)
        if (!std::ranges::count(m_lastConnectUserList, name)) m_lastConnectUserList.push_back(name);
    if (m_lastConnectUserList.size() != before) PlayerPrefsManager::SetConnectionUserNameList(m_lastConnectUserList);
}

void PlayerInfo::InitNetComponents() {
    m_lastConnectUserList = LastContacts();  // another account may have logged in since the start
    NetComponent_DataCollector::OfPlayer();
    NetComponent_QuestBook::OfPlayer();
    // This method can run again for another login; the check keeps the callback from being added
    // twice.
    if (!m_RoomPunching) {
        m_RoomPunching = MakeRequest<NetComponent_RoomPunching>();
        m_RoomPunching->ResultCallback.Add(this, &PlayerInfo::RoomPunchingEventResult);
    }
    NetComponent_RecvQuizEventInfo::OfPlayer();
    NetComponent_Pet::OfPlayer();
}

// From here on the methods keep nothing themselves and hand their arguments to the component that
// OfPlayer returns.
void PlayerInfo::SendDeviceData(const std::string& deviceData, int latency) {
    NetComponent_DataCollector::OfPlayer()->SendDeviceData(deviceData, latency);
}

void PlayerInfo::SendSelectedGender(bool isMale) {
    NetComponent_DataCollector::OfPlayer()->SendSelectedGender(isMale);
}

void PlayerInfo::SendGetLuckyCoin() {
    NetComponent_DataCollector::OfPlayer()->SendGetLuckyCoin();
}

void PlayerInfo::RequestQuestBookState(uint8_t type, uint64_t idNumber) {
    NetComponent_QuestBook::OfPlayer()->ReqQuestBook(type, idNumber);
}

void PlayerInfo::RequestQuestBookReward(uint32_t questOrder) {
    NetComponent_QuestBook::OfPlayer()->ReqQuestRewardRecive(questOrder);
}
