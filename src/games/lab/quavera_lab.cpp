#include "games/lab/quavera_lab.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "games/lab/lab_game.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "requests/feedback.h"
#include "shop/buying/arcade_coins.h"

REFLECT(LabMark, DownloadMark)
REFLECT(QuaveraLab, Popup_Base, FIELDS(loadingSprites, wallBoxCollider),
        METHODS(OnStartTodaysNyang, OnStartRuraDivove, OnClose))

namespace {

struct LabEntry {
    UITYPE first;  // its screens follow each other
    int screens;
    bool isUpright;
};
constexpr LabEntry LAB_ENTRIES[] = {{UITYPE::REDIZURIDE_PUNCH, 1, true}, {UITYPE::BEAT_RUNNER_MENU, 2, false}};

UITYPE ScreenOf(const LabEntry& entry, int index) {
    return UITYPE(int(entry.first) + index);
}

bool IsOnDevice(const LabEntry& entry) {
    for (int i = 0; i < entry.screens; ++i)
        if (!UIManager::Inst()->IsDownloadedUI(ScreenOf(entry, i))) return false;
    return true;
}

// Lives as long as somebody may still report to it, whether the lab is open or not.
struct LabDownload : Lifetime {};
std::weak_ptr<LabDownload> s_downloads[std::size(LAB_ENTRIES)];

// Takes the screen away again, also while it is on its way, unless its game has begun.
struct LabEntrance {
    UITYPE screen;
    bool hasBegun = false;
    ~LabEntrance() {
        if (!hasBegun && UIManager::Inst()) UIManager::Inst()->Remove(screen);
    }
};

}  // namespace

void LabMark::Rest() {
    Ref<Sprite> sprite = Object().Get<Sprite>();
    sprite->SetSpriteName("lab_popup_btn_play");
    sprite->SetAlpha(1);
}

// ---- The popup

void QuaveraLab::OnCreate() {
    ListenToClosing();
    m_isMoving.resize(std::size(LAB_ENTRIES));
    for (size_t i = 0; i < std::size(LAB_ENTRIES); ++i) {
        if (IsOnDevice(LAB_ENTRIES[i])) continue;
        m_isMoving[i] = !s_downloads[i].expired();
        m_isMoving[i] ? loadingSprites[i]->DownStart() : loadingSprites[i]->Pop();
    }
    ActiveWallBoxCollider(false);
    EventHub::OnActiveWallObject.Add(this, &QuaveraLab::ActiveWallBoxCollider);
}

void QuaveraLab::OnDestroy() {
    EventHub::OnActiveWallObject.Remove(this, &QuaveraLab::ActiveWallBoxCollider);
}

void QuaveraLab::OnClose() {
    CloseAs(UITYPE::QUAVERA_LAB);
}

void QuaveraLab::OnClosePopup() {
    // What is meant then lies above the game.
    if (!LabGame::Playing()) OnClose();
}

void QuaveraLab::ActiveWallBoxCollider(bool active) {
    if (wallBoxCollider) wallBoxCollider->SetEnabled(active);
}

// ---- Downloads

void QuaveraLab::LoadLab(Lab lab) {
    if (IsOnDevice(LAB_ENTRIES[lab]))
        m_start = Open(lab);
    else if (s_downloads[lab].expired())
        Download(lab);
}

void QuaveraLab::Download(Lab lab) {
    auto download = std::make_shared<LabDownload>();
    s_downloads[lab] = download;
    for (int i = 0; i < LAB_ENTRIES[lab].screens; ++i)
        UIManager::Inst()->DownloadUI(ScreenOf(LAB_ENTRIES[lab], i), i, {*download, [download](int) {}},
                                      {*download, [download] {}});
    m_isMoving[lab] = true;
    loadingSprites[lab]->DownStart();
    AskForPatience(lab);
}

Routine QuaveraLab::AskForPatience(Lab lab) {
    constexpr double AS_USUAL = 6;
    constexpr int PLEASE_WAIT = 11;  // of the server's own texts
    if (!co_await Within(AS_USUAL, [lab] { return s_downloads[lab].expired(); })) Feedback::Result(PLEASE_WAIT);
}

void QuaveraLab::OnFrame() {
    for (size_t i = 0; i < std::size(LAB_ENTRIES); ++i) {
        if (!m_isMoving[i] || !s_downloads[i].expired()) continue;
        m_isMoving[i] = false;
        if (IsOnDevice(LAB_ENTRIES[i])) {
            loadingSprites[i]->DownEnd();
        } else {
            loadingSprites[i]->Pop();
            Feedback::NoAnswer();
        }
    }
}

// ---- On the way into a game

void QuaveraLab::OnStartTodaysNyang() {
    if (!m_start.IsRunning()) LoadLab(CAT_SHOOTER);
}

void QuaveraLab::OnStartRuraDivove() {
    if (!m_start.IsRunning()) m_start = OpenWithCoin();
}

Routine QuaveraLab::OpenWithCoin() {
    Busy busy = Busy::Spinner();
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::COIN_INFO, false)) co_return;
    busy.End();
    if (PlayerInfo::Inst()->ArcadeCoin() <= 0)
        co_await ArcadeCoins::Offer(*this);
    else if (!LabGame::Playing())
        LoadLab(BEAT_RUNNER);
}

Routine QuaveraLab::Open(Lab lab) {
    const LabEntry& entry = LAB_ENTRIES[lab];
    Busy busy = Busy::SpinnerAndNoTouch();  // the game's screen is there before it is ready
    LabVisit visit = LabVisit::Begin();
    LabEntrance entrance{entry.first};
    Ref<LabGame> game = co_await LoadScreen<LabGame>(entry.first, ScreenLife::Independent);
    if (!game) co_return;  // the player has been told
    game->m_screen = entry.first;
    game->Visit = std::move(visit);
    if (entry.isUpright) {
        game->Visit.HideInterface();
        if (game->Visit.TurnUpright()) co_await Seconds(1);
        if (!game) co_return;
    }
    co_await game->Prepare();
    if (!game || !game->IsReady()) co_return Feedback::NoAnswer();

    entrance.hasBegun = true;
    LabGame::s_playing = game;
    loadingSprites[lab]->Hide();                       // the flourish of a download may still be on
    CustomFunction::MoveUpperUIRoot(Object(), false);  // it was opened over another window
    game->Visit.HideInterface();
    ActiveWallBoxCollider(true);
    game->Show();
}
