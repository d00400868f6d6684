/*
 * Keeps the name tag in step with PlayerInfo. UpdateInfo draws all of it, at the start and
 * whenever the player's info changes, while the narrower listeners rewrite one label from what
 * their event carries. Those events name whom they concern, so each listener compares the uid
 * before it writes. The button for the quest map is shown according to the equipped quest book.
 */
#include "lobby/tag/lobby_tag.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/menu/menu_bar_base.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "social/profile/character_info_ui.h"
#include "social/quest_book.h"

REFLECT(LobbyTag, Component, METHODS(OnClickQuestMap, CharacterInfoOpen, OnStateButton))

void LobbyTag::OnCreate() {
    m_FamBase = Object().FindChild("NameTag/FamBase");
    m_FamName = m_FamBase->GetInChildren<Label>(true);
    m_BeatInTreasure = Object().FindChild("BeatInTreasure");
    if (m_BeatInTreasure) CustomFunction::SetBtnEvent(*m_BeatInTreasure, {this, &LobbyTag::OnClickQuestMap});
    EventHub::OnLevelUp.Add(this, &LobbyTag::LevelUp);
}

// These four listeners come and go with the tag's being enabled. One added here must also be
// removed in OnDisable, or it would stay behind when the tag is switched off.
void LobbyTag::OnEnable() {
    EventHub::OnChangePlayerInfo.Add(this, &LobbyTag::UpdateInfo);
    EventHub::OnChangeFamName.Add(this, &LobbyTag::ChangeFamName);
    EventHub::OnChangeNickName.Add(this, &LobbyTag::ChangeNickName);
    EventHub::OnCheckEquipQuestMap.Add(this, &LobbyTag::OnCheckEquipQuestMap);
}

void LobbyTag::OnDisable() {
    EventHub::OnChangePlayerInfo.Remove(this, &LobbyTag::UpdateInfo);
    EventHub::OnChangeFamName.Remove(this, &LobbyTag::ChangeFamName);
    EventHub::OnChangeNickName.Remove(this, &LobbyTag::ChangeNickName);
    EventHub::OnCheckEquipQuestMap.Remove(this, &LobbyTag::OnCheckEquipQuestMap);
}

// The label is a path below this object, and a child with a Label must stand there.
void LobbyTag::Show(const char* label, const std::string& text) {
    Object().FindChild(label)->Get<Label>()->SetText(text);
}

// ---- Who the player is

void LobbyTag::UpdateInfo() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    bool isQuiz = Server::Inst()->currentServer() == ServerType::Quiz;
    Show("NameTag/LevelLabel",
         isQuiz ? fmt::format("IQ.{}", player.m_currntIQ) : fmt::format("Level.{}", player.m_Level));
    Show("NameTag/NameLabel", player.m_Nickname);
    // Without a fam the name isn't touched: its label lies inside the base, which is hidden with
    // it.
    if (player.m_IsFam) m_FamName->SetText(player.m_FamName);
    m_FamBase->SetActive(player.m_IsFam);
    // The event for the quest book comes only with a change, so the button is also set here, which
    // covers the start.
    OnCheckEquipQuestMap();
}

void LobbyTag::LevelUp(uint32_t uid, const std::string&, int level) {
    if (uid == PlayerInfo::Inst()->m_UID) Show("NameTag/LevelLabel", fmt::format("Level.{}", level));
}

void LobbyTag::ChangeFamName(uint32_t uid, const std::string& name) {
    // The uid of this event is the fam's, not a player's, hence the comparison with m_FamUID.
    if (uid == PlayerInfo::Inst()->m_FamUID) m_FamName->SetText(name);
}

void LobbyTag::ChangeNickName(uint32_t uid, const std::string& newName) {
    if (uid == PlayerInfo::Inst()->m_UID) Show("NameTag/NameLabel", newName);
}

void LobbyTag::CharacterInfoOpen() {
    CharacterInfo_UI::Inst()->Open(PlayerInfo::Inst()->m_UID);
}

void LobbyTag::OnStateButton() {
    UIManager::Inst()->Notice("캐릭터 상세정보 보기기능은 현재 미구현 상태입니다.", NoticeType::Normal);
}

// ---- The quest book's map

void LobbyTag::OnCheckEquipQuestMap() {
    // Shown only for an equipped book that has a record and is a map. The order of the tests keeps
    // a missing book or record from being read.
    const auto& book = ItemManager::Func()->GetEquipQuestBook();
    if (m_BeatInTreasure) m_BeatInTreasure->SetActive(book && book->info && book->info->IsMap());
}

void LobbyTag::OnClickQuestMap() {
    // The book is looked up at the touch, so the map opened is that of the book equipped now.
    // Without a menu bar in the scene nothing happens.
    if (Ref<MenuBar_Base> bar = Scene::FindFirst<MenuBar_Base>())
        bar->OpenQuestMap(ItemManager::Func()->GetEquipQuestBook());
}
