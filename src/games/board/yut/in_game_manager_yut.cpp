/*
 * Runs the board game from loading to the result screen. Play loads the board, waits for the
 * server's start message, builds the units and then starts PlayTurns. That loop takes answers from
 * the channel's queue: when it is empty, m_decision asks for a throw or a move, and an answer that
 * arrives is played and its state taken over. m_isCasting, m_isMore, m_nowPlayUser and
 * m_pListYutMoved carry the state from one answer to the next question. Ceremony and FillResult
 * deal with the end.
 */
#include "games/board/yut/in_game_manager_yut.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/board/yut/char_manager_yut.h"
#include "games/board/yut/in_game_ui_yut.h"
#include "games/board/yut/yut_cast_panel.h"
#include "games/board/yut/yut_map_controller.h"
#include "games/board/yut/yut_unit.h"
#include "games/board/yut/yut_unit_select_panel.h"
#include "games/board/zoo/zoo_panels.h"
#include "games/common/game_place.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"

REFLECT(InGameManager_Yut, GameLoop)

Ref<InGameManager_Yut> InGameManager_Yut::Inst() {
    return Scene::FindFirst<InGameManager_Yut>();
}

YutChannel& InGameManager_Yut::Channel() const {
    return m_Net->Channel<YutChannel>();
}

bool InGameManager_Yut::IsMyTurn() const {
    return IsOwnUid(m_nowPlayUser);
}

// ---- Loading

void InGameManager_Yut::OnCreate() {
    GameLoop::OnCreate();
    m_myQuizResultData = QuizResultData::OfRounds(GAMEMODE::QUIZ_YUT_GOLD, 0);
    // Every mode but the gold one is played for Beat.
    m_myQuizResultData.goodsType = m_Mode == GAMEMODE::QUIZ_YUT_GOLD ? DiceGoodsType::Gold : DiceGoodsType::Beat;
    m_pCharMgr = GameCast::Find().As<CharManager_Yut>();
    m_pUI = UIManager::Inst()->UIObj(UITYPE::YUT_UI)->GetInChildren<InGameUI_Yut>(true);
}

void InGameManager_Yut::OnDestroy() {
    if (m_pMapCtrl) Scene::Destroy(m_pMapCtrl->Object());
}

void InGameManager_Yut::SetNetScenario(Ref<NetScenario_Ingame> net) {
    GameLoop::SetNetScenario(net);
    // Play talks to the channel of m_Net, so it can start only after the net has been handed over.
    Play();
}

Routine InGameManager_Yut::Play() {
    co_await LoadBoard();
    Channel().AskForStart();
    if (!co_await Within(LONGEST_WAIT, [this] { return HasEnded() || Channel().start; }))
        co_return GiveUp(TextEnum::Network_Slowness);
    // The wait also succeeds when the game has ended, and then there may be no start message to
    // read.
    if (HasEnded()) co_return;
    const YutStart& start = *Channel().start;
    m_iMoney = start.money;
    m_pMapCtrl->SetMoney(m_myQuizResultData.goodsType, m_iMoney);
    // SetTurn looks up the player's team, so the players have to be built before it is called.
    m_pCharMgr->Build(start, m_pMapCtrl);
    SetTurn(start.firstUid);
    co_await Until([this] { return !m_pCharMgr->Loading; });
    // Waits for the avatars first, because the layers are set on their whole object trees.
    m_pCharMgr->SetLayers();
    m_pUI->FillSlots();
    // The receiver is registered before ShareSeed, so it is in place when a seed arrives. One seed
    // feeds both generators, the game's and the UI's.
    m_Net->TakeSeeds({this, [this](int seed) {
                          QuizRandom = SubtractiveRandom(seed);
                          m_pUI->SetRandomSeed(seed);
                      }});
    m_Net->ShareSeed();
    // The result is not looked at: without a seed the game goes on after the longest wait.
    co_await Within(LONGEST_WAIT, [this] { return HasEnded() || m_Net->RecvSeed(); });
    co_await AgreeOnStart();
    if (HasEnded()) co_return;
    m_pCharMgr->ImplementRemoveUser();
    EventHub::SpeechBalloonSkip(true);  // the slots show what is said
    m_NowLoading = false;
    co_await Until([] { return !SceneManager::Inst()->Loading(); });
    if (!HasEnded()) PlayTurns();
}

// Without the board there is no game.
Routine InGameManager_Yut::LoadBoard() {
    Ref<SceneObject> board = co_await LoadPlace(GamePlace::Yut);
    if (board) m_pMapCtrl = board->GetInChildren<YUT_MapController>(true);
    if (m_pMapCtrl) co_return;
    GiveUp(TextEnum::UnKnown_Error);
    // Play uses m_pMapCtrl without a check after LoadBoard, so it relies on Abandon not to let it
    // continue.
    co_await Abandon();
}

// ---- Turns

void InGameManager_Yut::SetTurn(uint32_t uid) {
    // The UID is kept even if the player has left; then only the display of the turn stays as it
    // was.
    m_nowPlayUser = uid;
    if (const YutPlayer* player = m_pCharMgr->GetUserData(uid)) m_pMapCtrl->ShowTurn(player->team);
}

Routine InGameManager_Yut::PlayTurns() {
    m_pUI->PlaySound("Yut_logo", false, true, true);
    co_await m_pUI->Intro()->Play();
    // Being away during loading or the intro does not count, as no turn has been missed yet.
    m_wasAway = false;
    while (!HasEnded()) {
        if (IsOver()) co_return EndPlay(EndRequest::Now);
        std::deque<YutAnswer>& answers = Channel().answers;
        // If answers are already waiting, nobody is asked and the next one is played at once.
        if (answers.empty()) {
            // m_isMore is used up by the question, so the notice for another throw belongs to one
            // throw only.
            m_decision = m_isCasting ? AskForThrow(std::exchange(m_isMore, false)) : AskForMove();
            co_await Until([this, &answers] { return !answers.empty() || HasEnded() || IsOver(); });
            // The answer can come before the local player has clicked, so the question is stopped
            // and its controls are closed in either case.
            m_decision.Stop();
            m_pUI->CloseDecision();
        }
        // Back to the top, where the loop ends or IsOver closes the game.
        if (answers.empty() || HasEnded()) continue;
        if (std::exchange(m_wasAway, false)) CatchUp();
        YutAnswer answer = std::move(answers.front());
        answers.pop_front();
        co_await PlayAnswer(answer);
    }
}

// Others ask as well when the time is over: by then their show has ended.
Routine InGameManager_Yut::AskForThrow(bool isMore) {
    constexpr float CLICK_TIME = 5;
    m_pUI->SetTimer(CLICK_TIME);
    m_pUI->SetMessageBox(m_nowPlayUser, InGameUI_Yut::Thinking::AboutThrow);
    if (!isMore) m_pUI->PlaySound("Yut_turn", false, true, true);
    if (!IsMyTurn()) {
        co_await Until([this] { return m_pUI->GetTimePercent() <= 0; });
        if (!PlayerInfo::Inst()->IsObserver()) Channel().Cast(false);
        co_return;
    }
    co_await (isMore ? m_pUI->MoreTurn() : m_pUI->MyTurn())->Play();
    m_pUI->OfferThrow(true);
    // Running out of time counts like a click: the throw is sent either way. The timer was started
    // before the announcement, so that takes up part of the five seconds.
    co_await Until([this] { return m_pUI->HasClicked() || m_pUI->GetTimePercent() <= 0; });
    m_pUI->OfferThrow(false);
    Channel().Cast(true);
}

Routine InGameManager_Yut::AskForMove() {
    constexpr float SELECT_TIME = 10;
    using Choice = YUT_UnitSelectPanel::Choice;
    m_pUI->SetTimer(SELECT_TIME);
    m_pUI->SetMessageBox(m_nowPlayUser, InGameUI_Yut::Thinking::AboutUnit);
    if (!IsMyTurn()) {
        co_await Until([this] { return m_pUI->GetTimePercent() <= 0.7f; });
        if (!PlayerInfo::Inst()->IsObserver()) Channel().MoveUnit(false, 0, 0, eYUT_TYPE::NONE);
        co_return;
    }
    const YutPlayer* own = m_pCharMgr->GetUserData(m_nowPlayUser);
    if (!own) co_return;
    Ref<YUT_UnitSelectPanel> panel = m_pUI->UnitSelect();
    CharManager_Yut::Units units = m_pCharMgr->GetTeamUnit(own->team);
    panel->View(units, m_pListYutMoved);
    // The first possible choice is the fallback when the time runs out without a click.
    std::optional<Choice> choice = panel->FirstChoice();
    if (choice) {
        co_await Until([this, panel] { return panel->Chosen() || m_pUI->GetTimePercent() <= 0; });
        if (panel->Chosen()) choice = panel->Chosen();
    }
    panel->Close();
    if (!choice) {  // a step back that nobody can take: whoever is still in the game stays where they are
        auto unit = std::ranges::find_if(units, [](Ref<YUT_Unit> one) { return one->Stone() != YutRoutes::FINISH; });
        if (unit == units.end()) co_return;
        // The unit is sent with the stone it already stands on, so the server still gets an answer
        // for this turn.
        choice = Choice{(*unit)->Index(), (*unit)->Stone(), eYUT_TYPE::BACK_DO};
    }
    Channel().MoveUnit(true, choice->unitIndex, choice->targetStone, choice->value);
}

Routine InGameManager_Yut::PlayAnswer(YutAnswer answer) {
    // From here on, somebody who leaves stays on the board, so the show below does not lose its
    // units.
    m_pCharMgr->SetMoving(true);
    // If the player is gone or nothing was thrown or moved, the show is skipped, but the state is
    // still taken over below.
    if (m_pCharMgr->GetUserData(answer.nowUid) && answer.value != eYUT_TYPE::NONE) {
        SetTurn(answer.nowUid);
        if (answer.isMove) {
            m_pUI->ScrollPanel()->RemoveItem(answer.value);
            co_await m_pCharMgr->PlayMove(answer);
        } else {
            m_pUI->PlaySound("Yut_throw", false, false, true);
            co_await m_pUI->CastPanel()->Play(answer.value);
            if (HasEnded()) co_return;
            m_pUI->PlaySound("RPS_diceresult", false, false, true);
            co_await m_pUI->ScrollPanel()->Play(answer.value);
        }
    }
    // The positions come in while the leavers still have their units; SetMoving(false) then
    // removes them and rebuilds the discs from the new stones.
    TakeState(answer);
    m_pCharMgr->SetMoving(false);
}

void InGameManager_Yut::TakeState(const YutAnswer& answer) {
    m_pCharMgr->RefreshCharacterData(answer.teams);
    m_iMoney = answer.money;
    m_pMapCtrl->SetMoney(m_myQuizResultData.goodsType, m_iMoney);
    m_isCasting = answer.reCast;
    // Another throw counts as an extra one only if the same player has it; for the next player it
    // is an ordinary turn.
    m_isMore = answer.reCast && answer.nextUid == answer.nowUid;
    // The lookup below reads m_nowPlayUser, so the turn has to change first.
    SetTurn(answer.nextUid);
    const YutPlayer* next = m_pCharMgr->GetUserData(m_nowPlayUser);
    // Stays empty if the next player is no longer there. Otherwise it gets the throws that the
    // player's team still holds, which AskForMove offers.
    m_pListYutMoved.clear();
    for (const YutTeam& team : answer.teams)
        if (next && team.team == next->team) m_pListYutMoved = team.held;
    if (m_pListYutMoved.empty()) m_pUI->ScrollPanel()->Clear();
    // After a turn that nobody played the next one throws, unless a mate has left them a throw.
    m_isCasting |= answer.isMove && answer.value == eYUT_TYPE::NONE && m_pListYutMoved.empty();
}

// ---- A phone that was put away: only the last of what has happened is played.

void InGameManager_Yut::OnPause(bool isPaused) {
    if (!isPaused) m_wasAway = true;
}

void InGameManager_Yut::CatchUp() {
    std::deque<YutAnswer>& answers = Channel().answers;
    // Stops at one, which PlayTurns then shows as usual. Of three waiting answers, two are only
    // taken over and the third is played.
    while (answers.size() > 1) {
        const YutAnswer& answer = answers.front();
        // The panel is kept up by hand, since the animations that would change it are skipped: a
        // move uses up a throw, a cast adds one.
        if (answer.isMove)
            m_pUI->ScrollPanel()->RemoveItem(answer.value);
        else
            m_pUI->ScrollPanel()->AddItem(answer.value);
        TakeState(answer);
        // Only now, because answer refers to the front of the queue.
        answers.pop_front();
    }
}

// ---- The end

bool InGameManager_Yut::IsOver() const {
    if (m_pCharMgr->TeamsLeft() <= 1) return true;
    for (const YutPlayer& player : m_pCharMgr->Players()) {
        CharManager_Yut::Units units = m_pCharMgr->GetTeamUnit(player.team);
        auto hasFinished = [](Ref<YUT_Unit> unit) { return unit->Stone() == YutRoutes::FINISH; };
        // all_of is true for an empty list, so a team without units has to be ruled out or it
        // would end the game.
        if (!units.empty() && std::ranges::all_of(units, hasFinished)) return true;
    }
    return false;
}

// The winning team's units come to the front, and have the board to themselves.
Routine InGameManager_Yut::ShowWinners() {
    // The board's camera object is held on to, so that the same one can be switched on again at
    // the end.
    Ref<SceneObject> boardView = Camera::Main()->Object(), rig = Templates::Create("Camera/YUT_ResultCtrl");
    boardView->SetActive(false);
    m_pMapCtrl->ShowTurn(TEAM::NONE);
    m_pCharMgr->HideOthers(m_eVictoryTeam);
    std::vector<Ref<SceneObject>> places = rig->FindChild("Places")->Children();
    CharManager_Yut::Units winners = m_pCharMgr->GetTeamUnit(m_eVictoryTeam);
    m_pUI->PlaySound("Yut_win", false, true, true);
    // Units beyond the number of places stay where they are, and places without a unit stay empty.
    for (size_t i = 0; i < std::min(winners.size(), places.size()); ++i) {
        winners[i]->Object().SetPosition(places[i]->Position());
        winners[i]->Object().SetEuler({0, 180, 0});
        winners[i]->PlayGesture("ending_win", 1);
    }
    EventHub::HideNameTag(true);
    m_pUI->ShowWon(true);
    co_await Seconds(4.5f);
    m_pUI->ShowWon(false);
    Scene::Destroy(rig);
    boardView->SetActive(true);
}

Routine InGameManager_Yut::Ceremony() {
    m_decision.Stop();
    m_pUI->ClearForResult();
    // If the game ended during loading or no result arrives, there is no winner to show.
    if (m_NowLoading || !co_await ResultComes()) co_return;
    for (const auto& row : ResultKeeper::Find()->m_Result) {
        GameCast::User user = m_pCharMgr->GetUserInfoList().get(row->Slot);
        if (user && row->Rank == 1 && !row->isScoreNegative) m_eVictoryTeam = user->m_Team;
    }
    // The winners' units may have gone with their players; then the show is left out.
    if (m_eVictoryTeam != TEAM::NONE && !m_pCharMgr->GetTeamUnit(m_eVictoryTeam).empty()) co_await ShowWinners();
}

void InGameManager_Yut::FillResult(GameResult& screen) {
    ResultRows rows = ResultKeeper::Find()->m_Result;
    std::map<TEAM, int> players;
    for (const auto& row : rows)
        if (GameCast::User user = m_pCharMgr->GetUserInfoList().get(row->Slot)) {
            // Everybody in a team gets the same rank, taken from the sign of the score. The teams
            // are counted along the way, so this loop has to finish before the money is shared
            // out.
            row->Team = user->m_Team;
            row->Rank = row->isScoreNegative ? 2 : 1;
            ++players[row->Team];
        }
    for (const auto& row : rows) {
        if (!row->IsPlayer) continue;
        // The money is split evenly among the winning or losing team: 1000 for a team of two makes
        // 500. The lower limit of 1 prevents a division by zero if no user was found for the
        // team's rows.
        m_myQuizResultData.SetMoney(*row, m_iMoney / std::max(players[row->Team], 1));
        m_myQuizResultData.diceTotal = int(row->Score);  // the rank says whether it is a loss
    }
    screen.Setting(rows, m_myQuizResultData, true);
}
