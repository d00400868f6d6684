/*
 * Keeps the menus that stand among the rooms of the list: quick menu, package shop, mode of the
 * day and Varuva's shop. PutMenu adds each as a made-up entry with a negative number, and Setting
 * then lays the list out with them. Two routines run on beside this: one changes the mode each
 * day, the other opens the shop in its periods. On the quiz server another set of menus is shown
 * and the mode of the day is left out.
 */
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/tables/table_manager.h"
#include "games/game_records.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "lobby/rooms/quiz_event_tile.h"
#include "lobby/rooms/room_list_ui.h"
#include "lobby/rooms/rotation_days.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "requests/quiz_event_info.h"
#include "shop/doors/shop_door_timer.h"
#include "shop/doors/slot_shop_package.h"

// Numbers that no room has, in the order of the list. The quick menu has two, to fill a row.
enum MenuEntry { QUICK_LEFT = -5, QUICK_RIGHT, PACKAGE_ENTRY, ROTATION_ENTRY, VARUVA_ENTRY };

static bool ListsQuizRooms() {
    return Server::Inst()->currentServer() == ServerType::Quiz;
}

void RoomListUI::PutMenu(int id, bool RoomInfo::*kind) {
    // A repeated call replaces the entry, as SetRoomInfo first erases the one with the same
    // number. Since the entry counts as waiting and open, number -5 sorts at 119,999,995, just
    // ahead of open room 1 at 120,000,001. The screen changes only at the next Setting.
    auto entry = std::make_shared<RoomInfo>(RoomInfo::DummyRoom(0));
    entry->m_RoomID = id;
    entry->m_isWait = true;
    (*entry).*kind = true;
    SetRoomInfo(entry);
}

// For the next floor of the tower; half of it for a floor that was climbed before.
static int GoldOfNextFloor() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    int floors = int(TableManager::m_IQTowerRewardTable.size()), floor = player.m_currntIQ;
    // On the top floor the number is held at the last one, so that floor's full reward is shown.
    // With 10 floors, floor 4 and a best of 7, the reward of floor 5 is halved and rounded up: 301
    // gives 151.
    auto reward = TableManager::m_IQTowerRewardTable.get(std::min(floor + 1, floors));
    if (!reward) return 0;
    return floor < floors && floor < player.m_maxIQ ? (reward->Gold + 1) / 2 : reward->Gold;
}

void RoomListUI::SetHoldingMenu() {
    for (int id : {QUICK_LEFT, QUICK_RIGHT}) PutMenu(id, &RoomInfo::m_IsQuickMenu);
    bool isQuiz = ListsQuizRooms();
    SerentaMenu->SetActive(!isQuiz);
    QuizMenu->SetActive(isQuiz);
    if (isQuiz)
        QuizMenu->FindChild("IQTower")->GetInChildren<Label>(true)->SetText(Culture::Grouped(GoldOfNextFloor()));
    // Both menus have a child of this name; the one that belongs to this server is kept for later
    // event news.
    m_quizEventTile = (isQuiz ? QuizMenu : SecretMenu)->FindChild("QuizEvent")->Get<QuizEventTile>();
    m_quizEventTile->Show(m_Info.get(), isQuiz);
    SecretMenu->SetActive(!isQuiz && m_Info && m_Info->State == EventRoomState::Enter);
    Setting();
}

// The other servers show the event only during the last minutes before it.
void RoomListUI::OnQuizEventInfo(const std::shared_ptr<QuizEventInfo>& info) {
    constexpr double LAST_MINUTES = 10;
    m_Info = info;
    // News that comes before SetHoldingMenu has found the tile is only stored in m_Info, and
    // SetHoldingMenu shows it then.
    if (!m_quizEventTile || !info || !IsDeclared(info->State)) return;
    m_quizEventTile->Show(info.get(), ListsQuizRooms());
    bool isAboutToBegin =
        info->State == EventRoomState::Enter && TimeManager::LeftTime(info->EventTime).TotalMinutes() <= LAST_MINUTES;
    SecretMenu->SetActive(!ListsQuizRooms() && isAboutToBegin);
}

void RoomListUI::RefreshMenuList() {
    Setting();
    for (Ref<SceneObject> menu : {QuickMenuList, MeetingRoomMenu, RotationMenu, VaruvasShop, PackageShop}) {
        if (!menu || !menu->IsSelfActive()) continue;
        menu->SetActive(false);  // shown again, it lays itself out in its row
        menu->SetActive(true);
    }
}

Ref<ShopPackageSlot> RoomListUI::SetShopPackage() {
    PutMenu(PACKAGE_ENTRY, &RoomInfo::m_isPackageShopMenu);
    Ref<ShopPackageSlot> doors = PackageShop->Get<ShopPackageSlot>();
    doors->Load();
    return doors;
}

// ---- The mode of the day

void RoomListUI::SetRotationMode() {
    const std::vector<RotationGameMode>& week = BinaryDataReader::listRotationMode;
    size_t today = size_t(TimeManager::GetDayOfWeek());
    // A table with fewer days than the week gives NONE instead of a read past its end.
    SetRotationMode(today < week.size() ? week[today] : RotationGameMode::NONE);
    // FollowRotation calls this method itself, so without the test each new day would replace the
    // very routine that is running.
    if (!m_rotation.IsRunning()) m_rotation = FollowRotation();
}

Routine RoomListUI::FollowRotation() {
    while (true) {
        co_await Until(TimeManager::NextDay());
        SetRotationMode();
    }
}

void RoomListUI::SetRotationMode(RotationGameMode mode) {
    bool isMeeting = mode == RotationGameMode::MEETING;
    MeetingRoomMenu->SetActive(!ListsQuizRooms() && isMeeting);
    RotationMenu->SetActive(!ListsQuizRooms() && !isMeeting);
    // Both menus are hidden by now, and the quiz server gets neither an entry nor a mode of the
    // day.
    if (ListsQuizRooms()) return;
    m_todaysGameMode = mode;
    // Both kinds share one number, so the entry of a new day takes the place of yesterday's
    // instead of standing beside it.
    PutMenu(ROTATION_ENTRY, isMeeting ? &RoomInfo::m_isMeetingRoomMenu : &RoomInfo::m_isRotationModeMenu);
    if (isMeeting) return;

    std::optional<int> stake = RotationDay::Of(mode).SmallestStake();
    Ref<SceneObject> stakeLabel = RotationMenu->FindDeep("Dice_Beat");
    stakeLabel->SetActive(stake.has_value());
    if (stake) stakeLabel->Get<Label>()->SetText(Culture::Grouped(*stake));
    RotationMenu->GetInChildren<RotationModeSprite>(true)->SetMode(mode);
}

// ---- Varuva's shop

void RoomListUI::RefreshTrishsShop() {
    using Net = NetComponent_ReqShopSecret;
    netShopSecret = MakeRequest<Net>();
    netShopSecret->OnRecvData = {this, [this](const Net::Entries&, const Net::Entries&, const Net::Periods& periods) {
                                     RefreshedVaruvasShop = true;
                                     // The old routine has to stop first, or two of them would
                                     // open, close and count down the same shop.
                                     m_varuvasTimes.Stop();
                                     m_varuvasTimes = IUpdateVaruvasShop(periods);
                                     netShopSecret.reset();
                                 }};
    netShopSecret->Refresh();
}

Routine RoomListUI::IUpdateVaruvasShop(NetComponent_ReqShopSecret::Periods periods) {
    auto now = [] { return TimeManager::GetDateTime().Ticks(); };
    for (const auto& [start, end] : periods) {
        while (now() < start) co_await NextFrame();
        // A period includes its start but not its end. At time 50, a period from 10 to 40 is
        // passed over without opening the shop, and one from 60 to 90 is waited for. With no
        // periods at all, the shop is closed straight away.
        if (now() >= end) continue;
        OpenVaruvasShop();
        Ref<ShopDoorTimer> timer = VaruvasShop->GetInChildren<ShopDoorTimer>(true);
        while (now() < end) {
            // The time left is worked out anew from the clock in each frame, so slow frames don't
            // add up to an error.
            TimeSpan left{end - now()};
            timer->SetTime(left.Days(), left.Hours(), left.Minutes(), left.Seconds());
            co_await NextFrame();
        }
    }
    CloseVaruvasShop();
}

void RoomListUI::OpenVaruvasShop() {
    VaruvasShop->SetActive(true);
    PutMenu(VARUVA_ENTRY, &RoomInfo::m_isVaruvasShopMenu);
    Setting();
}

void RoomListUI::CloseVaruvasShop() {
    // DeleteRoom marks the list as changed, so OnLateFrame lays it out again and no Setting is
    // needed here. If the entry isn't in the list, nothing is removed.
    DeleteRoom(VARUVA_ENTRY, 0);
    VaruvasShop->SetActive(false);
}

void RoomListUI::GotoVaruvasShop() {
    // Set before the button is pressed, so that the shop can find it on opening.
    PlayerInfo::Inst()->EnterVaruvasShop = true;
    if (Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>()) bar->ShopButton();
}
