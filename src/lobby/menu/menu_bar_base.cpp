/*
 * Binds the buttons of a bar to operations by their names, keeps the badges up to date and opens
 * the windows behind the buttons. A press runs the operation found by reflection, which as a rule
 * closes what is open and then starts its own window through ToggleWindow, OpenWindow or a popup.
 * UIManager's state tells whether a press should open a window or just close it. Openings that
 * take several steps are kept in Routine members, and a press that comes while one is running
 * doesn't start a second.
 */
#include "lobby/menu/menu_bar_base.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "core/widgets/notice_list_ui.h"
#include "core/widgets/slide_window.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/notices/notice_ui.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"
#include "shop/boards/paper_draw_ui.h"
#include "shop/market/market_records.h"
#include "shop/market/market_ui.h"
#include "shop/scene/menu_bar_shop.h"
#include "social/attendance/attendance_reward_ui.h"
#include "social/couple/couple_manager.h"
#include "social/couple/net_component_req_couple.h"
#include "social/fam/fam_manager.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_system.h"
#include "social/pets/pet_system.h"
#include "social/quest_book.h"
#include "social/quests/map/quest_map_ui.h"

// BindButtons looks operations up by these names. One that is missing here, or is spelt
// differently from its button without an entry in OTHER_NAMES, is not bound to that button.
REFLECT(MenuBar_Base, Component,
        METHODS(ExitButton, ShopButton, InvenButton, CommunityButton, EventButton, NoticeButton, NoticeTap, MailButton,
                OptionButton, CoupleButton, MarketButton, BlueprintButton, RankingButton, FamButton, CoordiButton,
                AttendanceButton, CouponButton, BoardButton, MoreMenuButton, CloseMoreMenu, OpenQuestBook,
                OnQuaveraLab))

// ---- The bar itself

void MenuBar_Base::OnCreate() {
    // This has to come first: BindButtons compares each button's parent with MoreMenu, and
    // FindBadges searches in it for the market button.
    MoreMenu = Object().FindDeep("MoreMenu");
    BindButtons();
    FindBadges();
    EventHub::OnRefreshNew.Add(this, &MenuBar_Base::RefreshNotifySprite);
    EventHub::OnFullSlideMenu.Add(this, &MenuBar_Base::SlideMenu);
    // A market button switched off in the scene hides the market elsewhere too. The flag is only
    // ever raised here, not lowered again.
    if (!m_MarketButton->IsSelfActive()) MarketUI_INI::MARKET_HIDE = true;
    RefreshNotifySprite();
}

void MenuBar_Base::OnStart() {
    // Buttons are placed once, at the start; one that is switched on or off later doesn't move the
    // others.
    LayOutMoreMenu();
    MoreMenu->SetActive(false);
}

// The shared parts can't name a handler: they don't know which bar they will be in. Nor do the operations know which
// buttons a bar keeps in its "more" menu, which closes behind them.
void MenuBar_Base::BindButtons() {
    // Object names on the left, operations on the right: a button called "QuaveraLab Button" calls
    // OnQuaveraLab, while "ShopButton" is not in the map and calls ShopButton.
    static const std::map<std::string_view, std::string_view> OTHER_NAMES = {
        {"MarKetButton", "MarketButton"}, {"QuaveraLab Button", "OnQuaveraLab"}, {"QuestBookButton", "OpenQuestBook"}};
    for (Ref<Button> button : Object().GetAllInChildren<Button>(true)) {
        auto other = OTHER_NAMES.find(button->Name());
        const MethodInfo* operation = Class().FindMethod(other == OTHER_NAMES.end() ? button->Name() : other->second);
        // Buttons that match no operation are left as they are.
        if (!operation) continue;
        // Whether the button belongs to the "more" menu is settled when it is bound, and only
        // direct children of MoreMenu count. The menu closes before the operation runs, so an
        // operation that opens something starts with the menu out of the way.
        auto press = [this, operation, isInMoreMenu = button->Object().Parent() == MoreMenu] {
            if (isInMoreMenu) CloseMoreMenu();
            operation->call(*this, {});
        };
        button->ClickHandlers().Set({this, press});
    }
}

void MenuBar_Base::FindBadges() {
    m_MarketButton = MoreMenu->FindChild("MarKetButton");
    // The exit button is the one part that a bar may lack; SlideMenu then does nothing. The quest
    // book button and the badges are used without a check, so a bar without them would fail here.
    if (Ref<SceneObject> exit = Object().FindDeep("ExitButton")) m_ExitButton = exit->Get<Button>();
    QuestBookButton = Object().FindDeep("QuestBookButton")->Get<Button>();
    auto badge = [this](const char* name) { return Object().FindDeep(name)->Get<Sprite>(); };
    MsnNotifySprite = badge("MsnNotify");
    MailNotifySprite = badge("MailNotify");
    MailFullNotifySprite = badge("MailFullNotify");
    MoreNotifySprite = badge("MoreNotify");
    AttendanceNotifySprite = badge("AttendanceNotify");
    QuestBookNotifySprite = badge("QuestBookNotify");
}

void MenuBar_Base::LayOutMoreMenu() {
    constexpr int COLUMNS = 3, TWO_ROWS = 6;
    int count = 0;
    for (const char* name :
         {"OptionButton", "EventButton", "NoticeButton", "AttendanceButton", "CouponButton", "MarKetButton",
          "QuaveraLab Button", "BlueprintButton", "RankingButton", "FamButton", "CoupleButton"}) {
        Ref<SceneObject> button = MoreMenu->FindChild(name);
        if (!button || !button->IsSelfActive()) continue;
        // Columns are 80 apart and rows 81, filled from the left and from the top. The button with
        // count 0 goes to (-80, 38); count 4 is column 1 of row 1 and goes to (0, -43). Since
        // count grows only for buttons that are switched on, hidden ones leave no gap.
        button->SetLocalPosition({count % COLUMNS * 80 - 80, 38 - 81 * (count / COLUMNS), 0});
        ++count;
    }
    Ref<SceneObject> ground = MoreMenu->FindChild("Base");
    // Up to six buttons take two rows, for which the ground gets this size; from seven on it keeps
    // the size it has in the scene.
    if (ground && ground->Get<Sprite>() && count <= TWO_ROWS) ground->Get<Sprite>()->SetSize(252, 208);
}

void MenuBar_Base::SlideMenu(bool isOpen) {
    if (!m_ExitButton) return;
    // The picture goes with what ExitButton does: close a full-size window while there is one,
    // otherwise ask whether to quit.
    std::string sprite = isOpen ? "navi_basic_btn_exit" : "navi_basic_btn_backward";
    m_ExitButton->SetNormalSprite(sprite);
    m_ExitButton->SetPressedSprite(sprite + "_click");
}

// ---- Badges

void MenuBar_Base::RefreshNotifySprite() {
    MsnNotifySprite->SetAlpha(UIManager::Inst()->MsnNotifyOn);
    MailNotifySprite->SetAlpha(UIManager::Inst()->MailNotifyOn);
    // Badges stay active and are shown by their alpha; the condition turns into 1 or 0. Without a
    // MailManager the mailbox doesn't count as full.
    MailFullNotifySprite->SetAlpha(MailManager::Inst() && MailManager::Inst()->Count() >= MailManager::CAPACITY);
    ShowFamAttendance();
    ShowQuestBookState();
    EventHub::CheckEquipQuestMap();
}

void MenuBar_Base::ShowFamAttendance() {
    Ref<FamManager> fams = FamManager::Inst();
    // No fam manager or no attendance hides the badges at once. If the fam's data is loaded, the
    // stamp is known and shown directly; otherwise it is requested, and the badges stay as they
    // were until the answer comes.
    if (!fams || !fams->m_FamInfo.m_isAttendance) return ShowFamStamp(false);
    if (fams->m_infoData) return ShowFamStamp(fams->m_FamInfo.m_isStemp);
    fams->ReqAttendanceInfo(false).Then(this, [this, fams] { ShowFamStamp(fams->m_FamInfo.m_isStemp); });
}

void MenuBar_Base::ShowFamStamp(bool isShown) {
    // Both badges change together, because the attendance button is in the "more" menu and can't
    // be seen while that is closed.
    MoreNotifySprite->SetAlpha(isShown);
    AttendanceNotifySprite->SetAlpha(isShown);
}

static uint8_t QuestBookState() {
    // 0 stands for having no quest book, and is also the answer while there is no ItemManager.
    return ItemManager::Func() ? ItemManager::Func()->GetEquipQuestBookState() : 0;
}

void MenuBar_Base::ShowQuestBookState() {
    constexpr uint8_t RUNNING = 2, DONE = 3;
    uint8_t state = QuestBookState();
    // States 0 and 1 give the dimmed button, 2 the lit one without a badge, 3 the lit one with the
    // "done" badge, and anything higher the "expire" badge. The badge's picture is changed only
    // when it is visible.
    QuestBookButton->SetNormalSprite(state >= RUNNING ? "navi_quest_btn" : "navi_quest_btn_dis");
    QuestBookButton->SetPressedSprite(state >= RUNNING ? "navi_quest_btn_click" : "navi_quest_btn_disc");
    QuestBookNotifySprite->SetAlpha(state >= DONE);
    if (state >= DONE) QuestBookNotifySprite->SetSpriteName(state == DONE ? "navi_quest_done" : "navi_quest_expire");
}

// ---- Buttons

static void CloseToolTip() {
    UIManager::Inst()->CloseToolTipPopup();
}

static void CloseOpenMenu() {
    UIManager::Inst()->CloseSlideMenu();
}

// Closes whichever menu is open. If it was this one, that is all that its button does.
static bool ClosesItsOwn(MenuState menu) {
    // The state must be read before closing, since closing the menu can reset it.
    bool isItsOwn = UIManager::Inst()->State() == menu;
    CloseOpenMenu();
    return isItsOwn;
}

// The button of a sliding window. What `hold` begins lasts only while the window loads.
static void ToggleWindow(MenuBar_Base& bar, MenuState menu, UITYPE type, Busy (*hold)()) {
    if (ClosesItsOwn(menu)) return;
    // A window that is already loaded needs no waiting, so nothing is held for it. Either way Open
    // runs once the window is there.
    OpenWindow<SlideWindow>(bar, {.type = type,
                                  .hold = UIManager::Inst()->Loaded(type) ? nullptr : hold,
                                  .then = [](SlideWindow& window) { window.Open(); }});
}

void MenuBar_Base::ExitButton() {
    CloseToolTip();
    // With a full-size window open the button leads back out of it; only without one does it ask
    // about leaving the game.
    if (UIManager::Inst()->FullSizeMenu())
        CloseOpenMenu();
    else
        UIManager::Inst()->Popup_Exit();
}

void MenuBar_Base::ShopButton() {
    CloseToolTip();
    // Going to the shop is not done here: the bar of a scene overrides this, calls it first and
    // then changes the scene itself.
    MenuBar_Shop::InitNowGenger();
}

void MenuBar_Base::InvenButton() {
    // The qualified name avoids the virtual call. A plain ShopButton() would run the override of
    // the lobby's bar, which leaves for the shop on its first tab before InvenButton could choose
    // the closet.
    MenuBar_Base::ShopButton();
}

void MenuBar_Base::CommunityButton() {
    CloseToolTip();
    ToggleWindow(*this, MenuState::MESSANGER, UITYPE::MESSANGER, Busy::NoTouch);
}

void MenuBar_Base::EventButton() {
    CloseMoreMenu();
    ToggleWindow(*this, MenuState::EVENT_UI, UITYPE::EVENTUI, Busy::NoTouch);
}

void MenuBar_Base::NoticeButton() {
    CloseMoreMenu();
    OpenNotices(-1);
}

void MenuBar_Base::NoticeTap(int index) {
    OpenNotices(index);
}

void MenuBar_Base::OpenNotices(int index) {
    // Unlike the toggling buttons, this one leaves its window open when pressed again.
    if (UIManager::Inst()->State() == MenuState::NOTICE_UI) return;
    CloseOpenMenu();
    // The window can still be loaded without being the current state, and a second one must not be
    // opened over it.
    if (UIManager::Inst()->Loaded(UITYPE::NOTICE_UI)) return;
    auto turnTo = [index](NoticeUI& window) { window.List()->SetIndex(index); };  // -1 leaves it at the first
    OpenWindow<NoticeUI>(*this, {.type = UITYPE::NOTICE_UI, .then = {this, turnTo}});
}

void MenuBar_Base::MailButton() {
    CloseToolTip();
    // Mail that is open must be left to OpenOrClose. Closed here first, it would be found closed
    // and opened again by the same press.
    if (UIManager::Inst()->State() != MenuState::MAIL) CloseOpenMenu();
    UIManager::Inst()->UIObj(UITYPE::MAIL_SYSTEM)->Get<MailSystem>()->OpenOrClose();
}

void MenuBar_Base::OptionButton() {
    CloseToolTip();
    CloseOpenMenu();
    CloseMoreMenu();
    UIManager::Inst()->PopupUI(UITYPE::OPTION_SLECET_POPUP);
}

void MenuBar_Base::CoupleButton() {
    CloseToolTip();
    if (UIManager::Inst()->State() == MenuState::COUPLE_UI) return UIManager::Inst()->CloseSlideMenu();
    // Whoever is single is only told so, and gets the menu that is on its way.
    if (CoupleManager::Inst()->GetOwnCoupleUID() != 0) SlideWindow::AskFor(UITYPE::COUPLE_UI);
    // A press while the window is still on its way renews the request above but starts no second
    // routine.
    if (!m_couple.IsRunning()) m_couple = OpenCouple();
}

Routine MenuBar_Base::OpenCouple() {
    // Shared, because the callback and the routine both hold it and either may end first. It tells
    // an answer from a request that ended without one, in which case nothing is shown.
    auto hasCome = std::make_shared<bool>(false);
    Ref<CoupleManager> couples = CoupleManager::Inst();
    co_await couples->ReqCoupleData(PlayerInfo::Inst()->m_UID, {this, [hasCome] { *hasCome = true; }});
    if (!*hasCome) co_return;
    if (!couples->GetCoupleData()) co_return UIManager::Inst()->Popup_Message(TextEnum::Couple_IsNotCouple);
    // The couple's inventory is fetched before the screen loads, and only for a player who turned
    // out to have a couple.
    co_await couples->Net->ReqCoupleInventory();
    co_await LoadScreen(UITYPE::COUPLE_UI);
}

void MenuBar_Base::MarketButton() {
    SlideWindow::AskFor(UITYPE::MARKET_UI);  // again, if it is on its way and the player has looked at another menu
    if (m_marketOrBlueprints.IsRunning()) return;
    CloseToolTip();
    CloseOpenMenu();
    // If something is still open after the attempt to close it, the market gives way.
    if (UIManager::Inst()->State() != MenuState::NONE) return;
    CloseMoreMenu();
    m_marketOrBlueprints = OpenWindow<MarKetUI>(
        *this,
        {.type = UITYPE::MARKET_UI, .hold = Busy::LingeringSpinner, .then = [](MarKetUI& market) { market.Open(); }});
}

void MenuBar_Base::BlueprintButton() {
    CloseToolTip();
    // Market and blueprints share one routine, so neither can be opened while the other is still
    // loading.
    if (m_marketOrBlueprints.IsRunning()) return;
    CloseOpenMenu();
    if (ItemManager::Inventory()->GetBlueprintItem().empty())
        return UIManager::Inst()->Popup_Message(TextEnum::Blueprint_NoneBlueprint);
    m_marketOrBlueprints = OpenWindow(*this, {.type = UITYPE::BLUEPRINT_MANAGER});
}

void MenuBar_Base::RankingButton() {
    CloseToolTip();
    ToggleWindow(*this, MenuState::RANKING_LIST, UITYPE::RANKING_LIST, Busy::SpinnerAndNoTouch);
}

void MenuBar_Base::FamButton() {
    CloseToolTip();
    if (ClosesItsOwn(MenuState::FAM)) return;
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Any tie other than None, whatever its kind, leads to the window of the fam; without one the
    // player is offered to found a fam.
    if (player.TieToFam() == FamTie::None) return UIManager::Inst()->PopupUI(UITYPE::POPUP_FAM_CREATE);
    FamManager::Inst()->OpenFamWindow(player.m_FamName);
}

void MenuBar_Base::FamYesOrNoSquence(bool isYes) {
    // The question is closed for both answers; yes goes on to founding a fam.
    UIManager::Inst()->PopupClose(UITYPE::POPUP_YESORNO);
    if (isYes) UIManager::Inst()->PopupUI(UITYPE::POPUP_FAM_CREATE);
}

void MenuBar_Base::CoordiButton() {
    CloseToolTip();
    CloseOpenMenu();
    // A scene without a CoordinationManager opens nothing, though other menus have been closed by
    // then.
    if (Ref<CoordinationManager> looks = Scene::FindFirst<CoordinationManager>()) looks->Open();
}

void MenuBar_Base::AttendanceButton() {
    CloseOpenMenu();
    CloseMoreMenu();
    OpenWindow(*this, {.type = UITYPE::ATTENDANCE_REWORD});
    // The day is remembered as soon as the opening has been started, without waiting for the
    // window to appear.
    AttendanceRewardUI::RememberToday();
}

void MenuBar_Base::CouponButton() {
    CloseOpenMenu();
    CloseMoreMenu();
    UIManager::Inst()->PopupUI(UITYPE::POPUP_COUPON);
}

void MenuBar_Base::BoardButton() {
    ToggleWindow(*this, MenuState::FREEBOARD, UITYPE::COMMUNITY_BOARD, Busy::SpinnerAndNoTouch);
    CloseMoreMenu();
}

void MenuBar_Base::MoreMenuButton() {
    CloseToolTip();
    CloseOpenMenu();
    MoreMenu->SetActive(true);
}

bool MenuBar_Base::IsMoreMenuOpen() const {
    return MoreMenu->IsActive();
}

void MenuBar_Base::CloseMoreMenu() {
    // Operations that call this need not close the tool tip themselves.
    CloseToolTip();
    MoreMenu->SetActive(false);
}

bool BackKey::CloseMoreMenu() {
    // Stops at the first bar with an open menu and returns true; false means that there was
    // nothing to close.
    for (Ref<MenuBar_Base> bar : Scene::FindAll<MenuBar_Base>()) {
        if (!bar->IsMoreMenuOpen()) continue;
        bar->CloseMoreMenu();
        return true;
    }
    return false;
}

void MenuBar_Base::OpenQuestBook() {
    // Only state 0 is turned away. In state 1 the button looks dimmed, but the window still opens.
    if (QuestBookState() == 0) return UIManager::Inst()->Popup_Message(TextEnum::QuestBook_NoQuestBook);
    CloseMoreMenu();
    ToggleWindow(*this, MenuState::QUESTBOOK_UI, UITYPE::QUESTBOOK_UI, Busy::NoTouch);
}

void MenuBar_Base::OnQuaveraLab() {
    CloseOpenMenu();
    CloseMoreMenu();
    OpenWindow(*this, {.type = UITYPE::QUAVERA_LAB, .life = ScreenLife::LastingPopup});
}

// ---- For other screens

void MenuBar_Base::OpenQuestMap(std::shared_ptr<QuestBook> book) {
    // Nothing happens for a missing book or one without info, nor while a quest map is being
    // opened by this bar or is noted in QuestMap_UI's own static member.
    if (!book || !book->info || m_questMap.IsRunning() || QuestMap_UI::LoadQuestMapObject) return;
    m_questMap = QuestMap_UI::Open(*this, book);
}

void MenuBar_Base::OpenPet(uint32_t masterUID, uint64_t petUID) {
    if (m_petOrPaperDraw.IsRunning() || UIManager::Inst()->Loaded(UITYPE::PetInfo)) return;
    // Only a pet found in the player's own inventory can be opened, whatever masterUID says.
    if (!ItemManager::Inventory()->GetAcc(petUID)) return;
    // Both numbers are captured by value, since Select runs after this method has returned, and
    // not before isReady sees m_IsStart.
    auto select = [masterUID, petUID](PetSystem& window) { window.Select(masterUID, petUID); };
    m_petOrPaperDraw = OpenWindow<PetSystem>(*this, {.type = UITYPE::PetInfo,
                                                     .life = ScreenLife::PopupOfScene,
                                                     .hold = Busy::LingeringSpinner,
                                                     .isReady = [](PetSystem& window) { return window.m_IsStart; },
                                                     .then = {this, select}});
}

void MenuBar_Base::OnPaperDraw(int drawId) {
    // Shares its routine with OpenPet: a draw asked for while a pet window is still opening is
    // dropped, and the other way round.
    if (m_petOrPaperDraw.IsRunning()) return;
    m_petOrPaperDraw = PaperDraw_UI::Open(*this, drawId);
}
