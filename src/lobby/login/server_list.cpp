/*
 * Fills two tabs with copies of one template entry, one for each server that may be shown, and
 * moves the player to the server whose entry is clicked. The entries are built at once from the
 * list that Server already holds; only then is a refresh asked for, and the entries redraw their
 * load when it is over. Fresh data reaches an entry by EventHub::OnServerList, where it looks up
 * its own UID and swaps its ServerInfo.
 */
#include "lobby/login/server_list.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "net/session/net_scenario_change_server.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "platform/ui/sprite.h"
#include "platform/ui/toggle.h"

REFLECT(ServerList, Component, FIELDS(ServerItem, m_Category, m_CategoryTaps, m_ViewGrid, m_Scroll, m_mainPanel),
        METHODS(Close, OnChange_Serenti, OnChange_Orivel))
REFLECT(ServerItem, Component, FIELDS(m_UILabel, m_Base, m_Count), METHODS(OnClick))

static constexpr size_t NORMAL_TAB = 0, QUIZ_TAB = 1;

void ServerList::OnCreate() {
    SetServerList();
    RefreshCounts();
    UIManager::Inst()->CloseSlideMenu();  // which may have been opened meanwhile
    UIManager::Inst()->SetState(MenuState::SERVER_LIST);
    // A quiz server starts the list on the quiz tab, every other type, beginners' servers
    // included, on the normal one.
    m_CategoryTaps[Server::Inst()->currentServer() == ServerType::Quiz ? QUIZ_TAB : NORMAL_TAB]->Set(true);
    m_Category->Reposition();
}

// Normal servers, then those for beginners, then the quiz servers. Some are not for everybody's eyes.
void ServerList::SetServerList() {
    // Sorting works on a local vector, but the ServerInfo objects in it are shared. The sort is
    // stable, so servers of one type keep the order in which Server gave them.
    std::vector<std::shared_ptr<ServerInfo>> servers = Server::Inst()->GetServer();
    std::ranges::stable_sort(servers, {}, &ServerInfo::Type);
    for (const auto& server : servers) {
        // A UserCount of -1 marks a server that gets no entry; it is not a load.
        if (server->UserCount == -1) continue;
        Grid& grid = *m_ViewGrid[server->Type == ServerType::Quiz ? QUIZ_TAB : NORMAL_TAB];
        SceneObject& entry = Scene::Copy(*ServerItem, &grid.Object());
        entry.SetActive(true);
        entry.SetLocalScale(glm::vec3(1));
        // Inside ServerList the plain name ServerItem is the template field, so the component
        // class needs the leading colons.
        entry.Get<::ServerItem>()->SetServer(server);
    }
    for (const Ref<Grid>& grid : m_ViewGrid) grid->SetRepositionNow(true);
}

Routine ServerList::RefreshCounts() {
    Server::Inst()->RefreshServer();
    // The wait also ends when Server is gone; testing that first keeps IsLoading from being called
    // on nothing.
    co_await Until([] { return !Server::Inst() || !Server::Inst()->IsLoading(); });
    for (Ref<::ServerItem> entry : Object().GetAllInChildren<::ServerItem>(true)) entry->Refresh();
}

void ServerList::OnChange_Serenti() {
    // A toggle that was switched off does nothing here; the one that was switched on shows its
    // tab.
    if (Toggle::Current()->IsOn()) ShowTab(NORMAL_TAB);
}
void ServerList::OnChange_Orivel() {
    if (Toggle::Current()->IsOn()) ShowTab(QUIZ_TAB);
}

void ServerList::ShowTab(size_t index) {
    constexpr size_t VISIBLE_ENTRIES = 5;
    for (size_t i = 0; i < m_ViewGrid.size(); ++i) m_ViewGrid[i]->Object().SetActive(i == index);
    // Five entries fit without scrolling: with 5 the scroll view is off, with 6 it is on.
    m_Scroll->SetEnabled(m_ViewGrid[index]->Object().ChildCount() > VISIBLE_ENTRIES);
    // A spring still running from the last scroll would pull the panel away from the start
    // position set below.
    if (auto spring = m_mainPanel->Object().Get<SpringPanel>()) spring->SetEnabled(false);
    m_mainPanel->SetClipOffset({0, 0});
    m_mainPanel->Object().SetLocalPosition({0, 0, 0});
}

void ServerList::Close() {
    UIManager::Inst()->SetState(MenuState::NONE);
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::SERVER_LIST);
}

// ---- One server

void ServerItem::OnCreate() {
    m_Scenario = Object().Add<NetScenario_ChangeServer>();
    EventHub::OnServerList.Add(this, &ServerItem::LoadedServer);
}

void ServerItem::SetServer(std::shared_ptr<ServerInfo> info) {
    m_ServerInfo = std::move(info);
    m_UILabel->SetText(m_ServerInfo->ServerName);
    ServerType type = m_ServerInfo->Type;
    m_Base->SetSpriteName(type == ServerType::Quiz     ? "server_slot04"
                          : type == ServerType::Novice ? "server_slot03"
                                                       : "server_slot01");
    Refresh();
}

void ServerItem::Refresh() {
    if (!m_ServerInfo) return;
    // OnClick uses the same limit, so an entry drawn as full is also one that refuses the click.
    bool hasRoom = m_ServerInfo->UserCount < GameDefine::Maximum_ServerUser;
    m_Count->SetSpriteName(hasRoom ? "server_graph_on" : "server_graph_off");
}

void ServerItem::LoadedServer(const Servers& servers) {
    if (!m_ServerInfo) return;
    auto fresh = servers.find(m_ServerInfo->UID);
    // A server missing from the new list keeps its last known data.
    if (fresh == servers.end()) return;
    m_ServerInfo = fresh->second;
    Refresh();
}

void ServerItem::OnClick() {
    bool isNovice = PlayerInfo::Inst()->m_Level <= GameDefine::NoviceLevel;
    if (m_ServerInfo->Type == ServerType::Novice && !isNovice)
        return UIManager::Inst()->Popup_OK(TextEnum::Server_Error_Novice);
    if (m_ServerInfo->UserCount >= GameDefine::Maximum_ServerUser)
        return UIManager::Inst()->Popup_OK(TextEnum::Server_Full);
    // Without a current server the click counts as a change; on the current one it merely closes
    // the list.
    auto now = Server::Inst()->m_NowServer;
    if (now && now->UID == m_ServerInfo->UID)
        Object().GetInParents<ServerList>(true)->Close();
    else
        ChangeServer();
}

void ServerItem::ChangeServer() {
    NetworkManager::Inst()->EnterLobby(false);
    // Set before Connect, so that whatever Connect sets off already finds the flag.
    Server::Inst()->m_isChangeServer = true;
    m_Scenario->Connect(m_ServerInfo);
}
