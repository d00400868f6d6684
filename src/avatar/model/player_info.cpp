#include "avatar/model/player_info.h"

#include "app/scene_manager.h"
#include "avatar/model/avatar_records.h"
#include "data/catalogue/item_records.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "requests/net_component_quest_book.h"

REFLECT(PlayerInfo, Component)

constinit Ref<PlayerInfo> PlayerInfo::m_instance;

void PlayerInfo::OnCreate() {
    m_instance = this;
}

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
void PlayerInfo::SetGold(uint32_t value) {
    EventHub::ChangeGold(m_Gold = value);
}
void PlayerInfo::SetMileage(uint32_t value) {
    EventHub::ChangeMileage(m_Mileage = value);
}
void PlayerInfo::SetStamp(uint32_t value) {
    EventHub::ChangeStamp(m_Stamp = value);
}

void PlayerInfo::TotalCashMin(int num) {
    SetSubCash(m_SubCash - num);
    if (m_SubCash >= 0) return;
    SetCash(m_Cash + m_SubCash);
    SetSubCash(0);
}

void PlayerInfo::SetFamLevel(int level) {
    m_FamLevel = level;
    // Goods ask for a fam level, so a shop that shows them lists them anew.
    // pending: MenuBar_Shop.NOWBUTTONSTATE, ShopUI.ReloadItem (in the shop)
}

void PlayerInfo::ChangeFamName(uint32_t uid, const std::string& name) {
    if (uid == m_FamUID) m_FamName = name;
}

bool PlayerInfo::FamAdministrator() const {
    bool isFamKnown = false;  // pending: FamManager.m_FamInfo, whose FamUID equals m_FamUID
    return isFamKnown && (m_FamGrade == FamGrade::MASTER || m_FamGrade == FamGrade::SUBMASTER);
}

GENDER PlayerInfo::PreviewGender() const {
    return GENDER::NONE;  // pending: Preview.GetFigureChar, female for F1 to F4 and else male
}

void PlayerInfo::AddAcc(AccessoryInfo* info) {
    if (!info) return;
    m_Acc[info->Type] = info;
    if (info->Type == ACCESSORY_TYPE::DUALRIDING) m_OwnerDualRideAni = info->AniFilename;
    if (info->Premium != 0) {
        PremiumAccInfo = info;
        HasPremiumAccessory = true;
    }
}

void PlayerInfo::SetTitleID(bool titlePinned, int titleID1, int titleID2, int titleID3) {
    m_TitlePinned = titlePinned;
    m_Title1_ID = titleID1;
    m_Title2_ID = titleID2;
    m_Title3_ID = titleID3;
    m_TitleCount = titleID1 == 0 ? 0 : titleID3 != 0 ? 3 : titleID2 != 0 ? 2 : 1;
    std::array ids = {titleID1, titleID2, titleID3};
    std::array texts = {&m_Title1_Str, &m_Title2_Str, &m_Title3_Str};
    for (int i = 0; i < 3; ++i) {
        if (i >= m_TitleCount) texts[i]->clear();
        auto title = i < m_TitleCount ? BinaryDataReader::dicTitleList.get(ids[i]) : nullptr;
        if (!title) continue;  // one that the table lacks leaves the text as it was
        bool isLast = i == m_TitleCount - 1;
        *texts[i] = fmt::format("[{}]{}[-]", title->IsGoodTitle() ? "0d49ff" : "e52222",
                                isLast ? title->m_Back : title->m_Front);
    }
}

bool PlayerInfo::AddExplorerRanker(uint32_t uid) {
    if (std::ranges::find(m_explorerRankerList, uid) != m_explorerRankerList.end()) return false;
    m_explorerRankerList.push_back(uid);
    return true;
}

void PlayerInfo::RemoveExplorerRanker(uint32_t uid) {
    std::erase(m_explorerRankerList, uid);
}

bool PlayerInfo::IsIngameChatting() const {
    return !SceneManager::IsIngame() || m_IsIngameChatting;
}

void PlayerInfo::RequestQuestBookState(uint8_t type, uint64_t idNumber) {
    NetComponent_QuestBook::OfPlayer()->ReqQuestBook(type, idNumber);
}

void PlayerInfo::RequestQuestBookReward(uint32_t questOrder) {
    NetComponent_QuestBook::OfPlayer()->ReqQuestRewardRecive(questOrder);
}
