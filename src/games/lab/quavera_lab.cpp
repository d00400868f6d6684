#include "games/lab/quavera_lab.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "games/lab/lab_card.h"
#include "games/lab/lab_game.h"
#include "platform/ui/touch_box.h"
#include "requests/feedback.h"
#include "shop/buying/arcade_coins.h"

REFLECT(QuaveraLab, Popup_Base, FIELDS(wallBoxCollider), METHODS(OnClose))

namespace {

// Takes the screen away again, also while it is on its way, unless its game has begun.
struct LabEntrance {
    UITYPE screen;
    bool hasBegun = false;
    ~LabEntrance() {
        if (!hasBegun && UIManager::Inst()) UIManager::Inst()->Remove(screen);
    }
};

}  // namespace

void QuaveraLab::OnCreate() {
    ListenToClosing();
    ActiveWallBoxCollider(false);
    EventHub::OnActiveWallObject.Add(this, &QuaveraLab::ActiveWallBoxCollider);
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

// ---- On the way into a game

void QuaveraLab::Start(UITYPE screen) {
    for (Ref<LabCard> card : Object().GetAllInChildren<LabCard>(true))
        if (card->Screen() == screen) return Start(*card);
}

void QuaveraLab::Start(LabCard& card) {
    if (!m_start.IsRunning()) m_start = LetIn(card);
}

Routine QuaveraLab::LetIn(Ref<LabCard> card) {
    if (card->CostsCoin()) {
        Busy busy = Busy::Spinner();
        if (!co_await ItemManager::Fetch(USERINFO_TYPE::COIN_INFO, false)) co_return;
        busy.End();
        if (PlayerInfo::Inst()->ArcadeCoin() <= 0) co_return co_await ArcadeCoins::Offer(*this);
    }
    if (LabGame::Playing()) co_return;
    if (card->IsOnDevice())
        co_await Open(card);
    else
        card->Download();
}

Routine QuaveraLab::Open(Ref<LabCard> card) {
    Busy busy = Busy::SpinnerAndNoTouch();  // the game's screen is there before it is ready
    LabVisit visit = LabVisit::Begin();
    LabEntrance entrance{card->Screen()};
    Ref<LabGame> game = co_await LoadScreen<LabGame>(entrance.screen, ScreenLife::Independent);
    if (!game) co_return;  // the player has been told
    game->m_screen = entrance.screen;
    game->Visit = std::move(visit);
    if (card->IsUpright()) {
        game->Visit.HideInterface();
        if (game->Visit.TurnUpright()) co_await Seconds(1);
        if (!game) co_return;
    }
    co_await game->Prepare();
    if (!game || !game->IsReady()) co_return Feedback::NoAnswer();

    entrance.hasBegun = true;
    LabGame::s_playing = game;
    card->HideMark();                                  // the flourish of a download may still be on
    CustomFunction::MoveUpperUIRoot(Object(), false);  // it was opened over another window
    game->Visit.HideInterface();
    ActiveWallBoxCollider(true);
    game->Show();
}
