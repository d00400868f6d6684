/*
 * Runs a dice game from loading to its result, with m_state going from None through Order and Play
 * to End. Play loads the board, shares a seed, agrees on the start and only then listens for the
 * order and the rolls. RecvDiceRoll stores a roll and has it shown by ShowRoll and the character
 * manager, after which NextState ends the game or opens the next turn. m_show holds the current
 * showing, so that newer news or a return from pause can cut it short.
 */
#include "games/board/dice/in_game_manager_rps.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "games/board/dice/camera_ctrl_rps.h"
#include "games/board/dice/char_manager_rps.h"
#include "games/board/dice/in_game_ui_rps.h"
#include "games/board/dice/rps_character_view.h"
#include "games/board/dice/rps_dice_panel.h"
#include "games/board/dice/rps_map_controller.h"
#include "games/board/dice/rps_order_panel.h"
#include "games/common/game_place.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"

REFLECT(InGameManager_RPS, GameLoop)

Ref<InGameManager_RPS> InGameManager_RPS::Inst() {
    return Scene::FindFirst<InGameManager_RPS>();
}

DiceChannel& InGameManager_RPS::Channel() const {
    return m_Net->Channel<DiceChannel>();
}

bool InGameManager_RPS::IsMyTurn() const {
    return IsOwnUid(m_nowPlayUser);
}

// ---- Loading

void InGameManager_RPS::OnCreate() {
    GameLoop::OnCreate();
    m_myQuizResultData = QuizResultData::OfRounds(GAMEMODE::QUIZ_DICE_GOLD, 0);
    // GoodsType() reads this field, so it must be set before Play looks up the money row and the
    // map is initialized.
    m_myQuizResultData.goodsType = m_Mode == GAMEMODE::QUIZ_DICE_GOLD ? DiceGoodsType::Gold : DiceGoodsType::Beat;
    m_charManager = GameCast::Find().As<CharManager_RPS>();
    m_ui = UIManager::Inst()->UIObj(UITYPE::RPS_UI)->GetInChildren<InGameUI_RPS>(true);
    m_camera = Templates::Create("Camera/RPS_CameraCtrl")->Get<CameraCtrl_RPS>();
}

void InGameManager_RPS::OnDestroy() {
    // The map controller is null when the board never arrived.
    if (m_mapController) Scene::Destroy(m_mapController->Object());
    if (m_camera) Scene::Destroy(m_camera->Object());
}

void InGameManager_RPS::SetNetScenario(Ref<NetScenario_Ingame> net) {
    // The base goes first because Play works with m_Net.
    GameLoop::SetNetScenario(net);
    Play();
}

Routine InGameManager_RPS::Play() {
    auto row = TableManager::GetDiceMoneyData(int(m_charManager->Info().size()), GoodsType());
    if (!row) co_return GiveUp(TextEnum::UnKnown_Error);
    m_moneyTiers = row->Tiers;
    m_charManager->Build();
    co_await LoadBoard();
    co_await Until([this] { return !m_charManager->Loading; });
    m_ui->Order()->Initialize(m_charManager->rankSort());
    // The listener is in place before the seed is asked for, so the answer can't be missed.
    m_Net->TakeSeeds({this, &InGameManager_RPS::SetRandomSeed});
    co_await ShareSeed();
    co_await AgreeOnStart();
    // The game may have ended during the waits above, and then no turn may open.
    if (HasEnded()) co_return;
    m_charManager->ImplementRemoveUser();
    m_NowLoading = false;
    // This has to come before the early news is told, because RecvOrderResult drops an order in
    // any other state.
    m_state = State::Order;
    Channel().onOrder = {this, &InGameManager_RPS::RecvOrderResult};
    Channel().onRoll = {this, &InGameManager_RPS::RecvDiceRoll};
    m_ui->Order()->Show();
    // Comes last, when both callbacks are set and the panel is up. An order and a roll may arrive
    // here back to back, and the roll then cuts the showing of the order short.
    Channel().TellEarlyNews();
}

// Without the board, or with another one than the server's, there is no game.
Routine InGameManager_RPS::LoadBoard() {
    Ref<SceneObject> board = co_await LoadPlace(GamePlace::Dice);
    if (board) m_mapController = board->GetInChildren<RPS_MapController>(true);
    bool isThere = false;
    if (m_mapController) {
        // Both callbacks are set before the request, so that the reply finds them.
        Channel().onMap = {this, &InGameManager_RPS::RecvMapInfo};
        Channel().onSlot = {this, &InGameManager_RPS::RecvSelctSlot};
        Channel().RequestMapInfo();
        isThere = co_await Within(LONGEST_WAIT, [this] { return m_isMapInfoComplete; });
    }
    // What follows needs the map and its first tile. No board, no answer in time and an empty list
    // of tiles all lead here.
    if (!isThere || m_mapController->TileCount() == 0) {
        GiveUp(TextEnum::UnKnown_Error);
        co_await Abandon();
    }
    m_camera->SetTopViewTransform(m_mapController->TopView());
    m_camera->ChangeTarget(m_mapController->GetTileData(1).place);
}

void InGameManager_RPS::RecvMapInfo(int prizeMoney, const std::vector<DICEOFFATE_MAP_DATA>& tiles) {
    // Only the first map counts; a second one would initialize the board again in the middle of
    // the game.
    if (std::exchange(m_isMapInfoComplete, true)) return;
    m_roll.prizeMoney = prizeMoney;
    m_mapController->Initialize(prizeMoney, tiles, GoodsType());
}

Routine InGameManager_RPS::ShareSeed() {
    m_Net->ShareSeed();
    // Returns on a seed, on the end of the game or after LONGEST_WAIT, without saying which.
    // Callers ask HasEnded themselves.
    co_await Within(LONGEST_WAIT, [this] { return HasEnded() || m_Net->RecvSeed(); });
}

// Only the first since the last request counts.
void InGameManager_RPS::SetRandomSeed(int seed) {
    if (m_Net->RecvSeed()) return;
    QuizRandom = SubtractiveRandom(seed);
    m_ui->SetRandomSeed(seed);
}

// ---- Who begins

void InGameManager_RPS::RecvSelctSlot(bool isRefused, uint32_t uid, int slot) {
    if (!isRefused) return m_ui->Order()->UserSelectSlot(slot, uid);
    if (uid == PlayerInfo::Inst()->m_UID) m_ui->Order()->ResetSelect();  // a room may hear of others' refusals too
}

void InGameManager_RPS::RecvOrderResult(const std::vector<RPSOrderInfo>& order) {
    if (m_state != State::Order) return;
    // The list arrives sorted and never empty. The first player is also set as the next one,
    // because NextState takes the turn from m_nextPlayUser.
    m_nowPlayUser = m_nextPlayUser = order.front().UID;
    m_charManager->SetCameraTarget(m_nowPlayUser);
    m_charManager->SetOrder(order);
    // The state stays Order until NextState, which is how RecvDiceRoll knows that the players'
    // views haven't been set up yet.
    m_show = ShowOrder(order);
}

// The order is taken by value, since the routine outlives the caller's list.
Routine InGameManager_RPS::ShowOrder(std::vector<RPSOrderInfo> order) {
    constexpr float TO_READ = 2;
    m_ui->Order()->OrderResult(order);
    co_await Seconds(TO_READ);
    m_show = {};
    ShowPlayers();
    NextState();
}

void InGameManager_RPS::ShowPlayers() {
    m_ui->ShowPlay();
    for (const CharManager_RPS::Player& player : m_charManager->rankSort()) m_ui->Views()->SetPlayer(*player);
}

// ---- Turns

void InGameManager_RPS::SendDiceRoll(DiceChannel::RollType type) {
    if (!PlayerInfo::Inst()->IsObserver()) Channel().DiceRoll(type);
}

void InGameManager_RPS::RecvDiceRoll(const RPSRoll& roll) {
    if (m_state == State::End || HasEnded()) return;
    // The last one may still be on its way.
    if (m_show.IsRunning() || m_charManager->IsMoving()) {
        m_show.Stop();
        if (m_state == State::Order) ShowPlayers();
        m_charManager->SetUserDataState(true);
    }
    m_state = State::Play;
    m_roll = roll;
    m_nowPlayUser = roll.mover;
    m_nextPlayUser = roll.nextUser;
    m_nextState = roll.nextState;
    CheckTileState(roll);

    CharManager_RPS::Player mover = m_charManager->GetCharacterData(roll.mover);
    // Has to be read before SetUserState, which brings in the tiles after the roll.
    int startTile = mover ? mover->nowTile : 0;
    m_charManager->SetUserState(roll.users);
    // The roll is stored by now, and CatchUp will open the turn from it.
    if (m_isSynchronization) return;
    m_ui->HidePanel();
    if (!mover) return NextState();
    m_ui->Dice()->PlayDice(mover->order, roll.diceA, roll.diceB);
    m_show = ShowRoll(roll, startTile);
}

Routine InGameManager_RPS::ShowRoll(RPSRoll roll, int startTile) {
    constexpr float CLOSING_PAUSE = 0.8f;
    co_await Until([this] { return !m_ui->Dice()->IsRolling(); });
    m_show = {};
    // Asked again because the mover may have left while the dice rolled. From tile 5 with 3 and 4
    // the move goes to 12.
    if (m_charManager->GetCharacterData(roll.mover))
        m_charManager->CharacterMove(roll.mover, startTile, startTile + roll.diceA + roll.diceB,
                                     roll.nextState == RPSRoll::WithoutPause ? 0 : CLOSING_PAUSE);
    else
        NextState();
}

// A factor raises the values at once; the labels follow when the move is shown.
void InGameManager_RPS::CheckTileState(const RPSRoll& roll) {
    auto mover = std::ranges::find(roll.users, roll.mover, &RPSRoundUserInfo::UID);
    if (mover == roll.users.end()) return;
    const DICEOFFATE_MAP_DATA& tile = m_mapController->GetTileData(mover->tile).tileInfo;
    if (tile.Tile_GoldType != RPS_MapTile::TaxUp) return m_mapController->SetTileState(mover->tile);
    // Factors multiply over the game: a 2 and later a 3 make 6. The map is given the whole
    // product, not the latest factor.
    m_nowTexScale *= float(tile.Tile_GoldValue);
    m_mapController->SetTexUp(m_nowTexScale);
}

void InGameManager_RPS::NextState() {
    if (HasEnded() || m_state == State::End) return;
    m_ui->HidePanel();
    m_state = State::Play;
    // Comes before the checks, so that m_nowPlayUser is already the next player in all that
    // follows.
    m_nowPlayUser = m_nextPlayUser;
    if (m_nextState == RPSRoll::GameOver) return GameEnd(false);
    // An empty list means that everybody has left, which isn't shown as a bankruptcy of all.
    if (m_charManager->CheckGamePlayEnd()) return GameEnd(!m_charManager->rankSort().empty());
    // With WithoutPause or an unlisted state no turn opens here; the next message from the server
    // carries on.
    if (m_nextState != RPSRoll::NextTurn) return;
    CharManager_RPS::Player player = m_charManager->GetCharacterData(m_nowPlayUser);
    if (!player) return SendDiceRoll(DiceChannel::RollType::Plain);  // in their place
    m_ui->Views()->ChangeTurn(player->order);
    m_mapController->ShowTurnFlag(player->nowTile);
    m_charManager->SetCameraTarget(m_nowPlayUser);
    m_ui->Dice()->Show(IsMyTurn(), player->order);
}

// ---- A phone that was put away

void InGameManager_RPS::OnPause(bool isPaused) {
    bool isPlaying = m_state == State::Order || m_state == State::Play;
    // Acts on the return only, and not while an earlier catch-up still waits for its seed.
    if (isPaused || HasEnded() || !isPlaying || m_isSynchronization) return;
    CatchUp();
}

// Whatever comes until the new seed is there is only noted. Then everybody stands where they belong, and the turn
// opens. While the order is picked, the player is given one of the free dice.
Routine InGameManager_RPS::CatchUp() {
    m_isSynchronization = true;
    // The old seed has to be given up first, or ShareSeed would find it and return at once.
    m_Net->AwaitSeed();
    co_await ShareSeed();
    m_isSynchronization = false;
    if (HasEnded()) co_return;
    // A roll that came during the wait has already set the state to Play, and then no die is
    // picked.
    if (m_state == State::Order) m_ui->Order()->SendRandom();
    if (m_state != State::Play) co_return;
    m_show.Stop();
    m_ui->HidePanel();
    // Places everybody by the latest stored roll, and NextState then goes by that roll's
    // m_nextState.
    m_charManager->SetUserDataState(true);
    NextState();
}

// ---- The end

void InGameManager_RPS::GameEnd(bool isUserAllBankruptcy) {
    // Kept for Ceremony, which chooses between the banner and the winner by it.
    m_isUserAllBankruptcy = isUserAllBankruptcy;
    m_state = State::End;
    EndPlay(EndRequest::Now);
}

Routine InGameManager_RPS::Ceremony() {
    constexpr float BANNER = 4, WINNER = 5;
    // Set here as well, since the game can also end without GameEnd. From now on NextState and
    // RecvDiceRoll return at once.
    m_state = State::End;
    m_show.Stop();
    // Without a board, or before loading is done, there is nothing to celebrate on.
    if (!m_mapController || m_NowLoading) co_return;
    m_ui->HidePanel();
    m_charManager->SetUserDataState(false);
    m_ui->PlaySound(m_isUserAllBankruptcy ? "RPS_bankrupt" : "RPS_win", false, false, true);
    if (m_isUserAllBankruptcy)
        m_ui->ShowUserAllBankruptcy();
    else
        m_charManager->EndingWinnerEvent();
    co_await Seconds(m_isUserAllBankruptcy ? BANNER : WINNER);
    m_ui->ClearForResult();
}

void InGameManager_RPS::FillResult(GameResult& screen) {
    ResultRows rows = ResultKeeper::Find()->m_Result;
    for (const auto& row : rows)
        if (row->IsPlayer) m_myQuizResultData.SetMoney(*row, PrizeMoney());
    screen.Setting(rows, m_myQuizResultData, false);
}
