/*
 * Takes a game of pairs from loading to the result. Play waits for the order of players and the
 * seed, seats everybody and hands over to OpenGame, which sets the state to Turns; from then on
 * OnFrame takes the server's answers from the channel's queue, one per frame, and runs the clock.
 * Handle shows an answer and begins the next turn through BeginTurn. CheckEnd moves the state to
 * Leaving and starts LeaveGame. The state decides which of these may act, so a routine that has
 * waited must look at it again before it changes it.
 */
#include "games/board/zoo/in_game_manager_zoo.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/board/zoo/in_game_ui_zoo.h"
#include "games/board/zoo/zoo_card.h"
#include "games/board/zoo/zoo_card_manager.h"
#include "games/board/zoo/zoo_channel.h"
#include "games/board/zoo/zoo_panels.h"
#include "games/board/zoo/zoo_slot.h"
#include "games/board/zoo/zoo_top_ui.h"
#include "games/common/party_cast.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"

REFLECT(InGameManager_Zoo, GameLoop)

static constexpr float TURN_TIME = 6.9999f;
// RunClock stops at 1, so a turn lasts about six seconds and the automatic pick begins half a
// second before its end.
static constexpr float PICK_AT = 1.5f;  // seconds left when the clock picks

Ref<InGameManager_Zoo> InGameManager_Zoo::Inst() {
    return Scene::FindFirst<InGameManager_Zoo>();
}

ZooChannel& InGameManager_Zoo::Channel() const {
    return m_Net->Channel<ZooChannel>();
}

// ---- Loading

void InGameManager_Zoo::OnCreate() {
    GameLoop::OnCreate();
    m_myQuizResultData = QuizResultData::OfRounds(GAMEMODE::QUIZ_ZOO_GOLD, 0);
    m_myQuizResultData.goodsType = DiceGoodsType::Gold;
    m_charMgr = GameCast::Find().As<PartyCast>();
    m_pUI = UIManager::Inst()->UIObj(UITYPE::ZOO_UI)->GetInChildren<InGameUI_Zoo>(true);
    EventHub::OnDisconnectUser.Add(this, &InGameManager_Zoo::OnPlayerLeaves);
}

// The base call comes first because Play uses m_Net, through Channel(), as soon as it starts.
void InGameManager_Zoo::SetNetScenario(Ref<NetScenario_Ingame> net) {
    GameLoop::SetNetScenario(net);
    Play();
}

Routine InGameManager_Zoo::Play() {
    constexpr float TIME_TO_DRESS = 2;
    // Set before the request goes out, so that no pair can arrive without a listener.
    Channel().onPair = {this, &InGameManager_Zoo::OnPairArrives};
    Channel().AskForStart();
    // The wait also ends when the game does, so success alone doesn't mean that the order has
    // come; the check of HasEnded below tells the two apart. The later waits follow the same
    // pattern.
    if (!co_await Within(LONGEST_WAIT, [this] { return HasEnded() || !Channel().userOrder.empty(); }))
        co_return GiveUp(TextEnum::Network_Slowness);
    if (HasEnded()) co_return;
    SeatPlayers();
    co_await Seconds(TIME_TO_DRESS);
    m_Net->TakeSeeds({this, [this](int seed) { m_pUI->SetRandomSeed(seed); }});
    m_Net->ShareSeed();
    if (!co_await Within(LONGEST_WAIT, [this] { return HasEnded() || m_Net->RecvSeed(); }))
        co_return GiveUp(TextEnum::Network_Slowness);
    co_await AgreeOnStart();
    if (HasEnded()) co_return;
    m_charMgr->ImplementRemoveUser();
    EventHub::SpeechBalloonSkip(true);  // the slots show what is said
    m_NowLoading = false;
    co_await Until([] { return !SceneManager::Inst()->Loading(); });
    if (!HasEnded()) OpenGame();
}

// The avatars stand far from any stage, one beside the other: only their portraits see them.
void InGameManager_Zoo::SeatPlayers() {
    constexpr glm::vec3 FIRST{1000, 0.05f, 0};
    GameCast::Users players;
    // Players without a user entry are left out, and those behind them move up: slots and places
    // are numbered by this shorter list, not by userOrder.
    for (uint32_t uid : Channel().userOrder)
        if (GameCast::User user = m_charMgr->UserOf(uid)) players.push_back(user);
    m_charMgr->Build(players);
    int number = 0;
    for (const GameCast::User& player : players) {
        Ref<SceneObject> avatar = m_charMgr->GetAvatar(player->m_SlotNum);
        avatar->SetPosition(FIRST + glm::vec3(number, 0, 0));
        avatar->SetEuler({0, 180, 0});
        // A player beyond the last slot still gets an avatar, at x = 1000 plus the number, but no
        // slot.
        if (number < int(m_pUI->Slots().size())) m_pUI->Slots()[size_t(number)]->SetPlayer(*player, *m_charMgr, number);
        ++number;
    }
}

void InGameManager_Zoo::OnPlayerLeaves(int slotNum) {
    GameCast::User user = m_charMgr->GetUserInfoList().get(slotNum);
    // Only the slot changes here. CheckEnd counts the remaining players by itself in the next
    // frame of a running game.
    if (Ref<ZOO_SlotData> slot = user ? m_pUI->SlotOf(user->m_UID) : nullptr) slot->Disable();
}

Routine InGameManager_Zoo::OpenGame() {
    m_state = State::Intro;
    if (PlayerInfo::Inst()->IsObserver()) m_pUI->SetActiveEmotionButton(false);
    m_nowPlayUserID = Channel().userOrder.empty() ? 0 : Channel().userOrder.front();
    ShowTurn();
    m_pUI->PlaySound("Zoo_intro4", false, true, true);
    co_await m_pUI->Intro()->Play();
    // Play may have ended during the intro. OnPlayEnds has then set Leaving, and going on would
    // put the game back into Turns.
    if (m_state != State::Intro) co_return;
    m_state = State::Turns;
    BeginTurn(true);
}

// ---- Turns

bool InGameManager_Zoo::MayPick() const {
    return m_state == State::Turns && IsOwnUid(m_nowPlayUserID) && !m_isGameFinish && !m_isPauseFlag;
}

void InGameManager_Zoo::ShowTurn() const {
    GameCast::User player = m_charMgr->UserOf(m_nowPlayUserID);
    m_pUI->Top()->ShowPlayer(player ? player->NickName() : "");
    m_pUI->Top()->ShowGain(m_displayScore, m_displayCombo);
    // A UID of 0 never lights up, otherwise empty slots would do so while no player is known.
    // During a pause no slot is lit.
    for (Ref<ZOO_SlotData> slot : m_pUI->Slots())
        slot->ShowTurn(slot->UID() != 0 && slot->UID() == m_nowPlayUserID && !m_isPauseFlag);
}

void InGameManager_Zoo::BeginTurn(bool isNewPlayer) {
    // After a right pair the score and combo carry over, because the same run goes on. They must
    // be cleared before ShowTurn, which displays them.
    if (!m_isCorrect) m_displayScore = m_displayCombo = 0;
    ShowTurn();
    m_pUI->Top()->OpenPleaseWaitBox(false);
    m_pUI->Top()->ResetTime();
    // A pick left over from the last turn must not touch cards in this one.
    m_pickForPlayer.Stop();
    m_selectTime = TURN_TIME;
    DrawCandidates();

    bool isOwn = IsOwnUid(m_nowPlayUserID);
    m_pUI->Cards()->Lock(!isOwn);
    if (!isOwn && !PlayerInfo::Inst()->IsObserver() && !m_isGameFinish) m_showIsOver = SayShowIsOver();
    // The sound and the banner come only when the turn changes hands, not again for a player who
    // goes on after a right pair.
    if (!isOwn || !isNewPlayer) return;
    m_pUI->PlaySound("Zoo_turn");
    m_myTurnBanner.Stop();
    m_myTurnBanner = m_pUI->MyTurn()->Play();
}

// The server hears from everybody in every turn.
Routine InGameManager_Zoo::SayShowIsOver() {
    co_await Seconds(1);
    Channel().SayShowIsOver();
}

void InGameManager_Zoo::OnPairPicked() {
    // Zero stops the clock: RunClock returns at once until BeginTurn sets a new time.
    m_selectTime = 0;
    m_pUI->Top()->MarkTimeShort(false);
    m_pUI->Top()->AlertTimeOver(false);
}

void InGameManager_Zoo::DrawCandidates() {
    m_list_rand = m_pUI->Cards()->ClosedCards();
    // The first two steps of a shuffle: place 0 is swapped with a card from place 0 onwards, then
    // place 1 with one from place 1 onwards. That gives two different cards without shuffling the
    // rest; with fewer than two closed, the list is just shorter.
    for (size_t drawn = 0; drawn < 2 && drawn < m_list_rand.size(); ++drawn)
        std::swap(m_list_rand[drawn], m_list_rand[size_t(Chance::Cosmetic().Int(int(drawn), int(m_list_rand.size())))]);
    m_list_rand.resize(std::min<size_t>(m_list_rand.size(), 2));
}

void InGameManager_Zoo::RunClock(float delta) {
    constexpr float SHORT = 2.9f, ALERT = 3, END = 1;
    if (m_selectTime <= 0) return;
    m_selectTime -= delta;
    if (m_selectTime <= END) {
        m_selectTime = 0;
        return;
    }
    // In a turn from 6.9999 the number appears below 6, the alert for the player whose turn it is
    // at 3, the short-time mark at 2.9 and the automatic pick at 1.5. At 1 the clock stops.
    if (m_selectTime <= SHORT) m_pUI->Top()->MarkTimeShort(true);
    if (m_selectTime < 6) m_pUI->Top()->ShowTime(m_selectTime);
    if (!MayPick()) return;
    if (m_selectTime <= ALERT) m_pUI->Top()->AlertTimeOver(true);
    // Without the check for a running pick, every frame below 1.5 would start another.
    if (m_selectTime > PICK_AT || m_pickForPlayer.IsRunning()) return;
    // Locked before the pick begins, so that a late touch doesn't mix with it.
    m_pUI->Cards()->Lock(true);
    m_pickForPlayer = PickForPlayer();
}

// What the player has picked already counts.
Routine InGameManager_Zoo::PickForPlayer() {
    constexpr float BETWEEN = 0.3f;
    ZOO_CardManager& cards = *m_pUI->Cards();
    // Read before the loop, because PickByClock may change the count. With one card already
    // picked, one more completes the pair.
    bool isOneMissing = cards.PickedCards() == 1;
    // A copy, since BeginTurn can draw new candidates while this routine waits between two cards.
    for (int card : std::vector(m_list_rand)) {
        // The turn may have passed or the game paused during the wait, so it is asked again for
        // each card. A card that is still flipping is skipped without a substitute.
        if (!MayPick() || cards.Card(card).IsFlipping()) continue;
        cards.PickByClock(card);
        if (isOneMissing) break;
        co_await Seconds(BETWEEN);
    }
    m_selectTime = 0;
}

void InGameManager_Zoo::WatchForLateJudgement(float delta) {
    constexpr float LATE = 1.5f;
    // Exactly one open card neither adds to the wait nor resets it. Two or more start the count,
    // and the box appears after 1.5 seconds; it goes away when no card is open or the game is
    // paused.
    size_t opened = m_pUI->Cards()->OpenedCards();
    if (m_isPauseFlag || opened == 0) {
        m_cardResultLatency = 0;
        m_pUI->Top()->OpenPleaseWaitLatencyBox(false);
    } else if (opened >= 2) {
        m_cardResultLatency += delta;
        if (m_cardResultLatency >= LATE) m_pUI->Top()->OpenPleaseWaitLatencyBox(true);
    }
}

// ---- The server's answers

void InGameManager_Zoo::OnFrame() {
    // Answers that come during the intro stay in the queue until the turns begin.
    if (m_state != State::Turns) return;
    std::deque<RecvData_Zoo>& answers = Channel().answers;
    if (!answers.empty()) {
        // Taken out of the queue before it is handled, so that the reference passed to Handle
        // doesn't depend on the deque.
        RecvData_Zoo answer = std::move(answers.front());
        answers.pop_front();
        Handle(answer);
    }
    RunClock(Time::Delta());
    WatchForLateJudgement(Time::Delta());
    CheckEnd();
}

void InGameManager_Zoo::Handle(const RecvData_Zoo& answer) {
    if (!answer.isPair) {
        if (m_isPauseFlag) return;  // the next pair brings the whole board
        m_pUI->PlayPop();
        return m_pUI->Cards()->Open(answer.cardPos_1, answer.cardIdx_1);
    }
    uint32_t before = m_nowPlayUserID;
    m_nowPlayUserID = answer.nowUid;
    // A skipped turn is never a right pair, even if its two card numbers are equal. BeginTurn
    // reads this flag, so it must be set before the call at the end.
    m_isCorrect = !answer.IsSkippedTurn() && answer.cardIdx_1 == answer.cardIdx_2;
    // This is where a pause really ends: the first pair after it clears the flag. That pair is
    // shown without effects, since the cards on the screen may be out of date.
    bool isCatchingUp = std::exchange(m_isPauseFlag, false);
    if (!isCatchingUp && !answer.IsSkippedTurn()) {
        if (m_isCorrect) ShowMatch(answer);
        m_pUI->Top()->BlinkSign(m_isCorrect);
        m_pUI->Cards()->ShowPair(answer, m_isCorrect);
    }
    // The server has judged, so the local picks are dropped before the board is brought in line
    // with the answer.
    m_pUI->Cards()->ForgetPicks();
    m_pUI->Cards()->Reconcile(answer, !isCatchingUp);
    // What a turn has brought so far stands above; it counts when the turn is over.
    if (!m_isCorrect || isCatchingUp || m_isGameFinish) ShowScores();
    BeginTurn(m_nowPlayUserID != before);
}

void InGameManager_Zoo::ShowMatch(const RecvData_Zoo& pair) {
    constexpr int LAST_ORDINARY = 16, LAST = 20;
    if (pair.cardPos_1 >= m_pUI->Cards()->Count() || pair.cardPos_2 >= m_pUI->Cards()->Count()) return;
    // Cards 1 to 16 bring 100, 17 to 20 bring 200, and any other number nothing. A run of card 3
    // and then card 18 stands at 300 with a combo of 2.
    int points = pair.cardIdx_1 < 1 || pair.cardIdx_1 > LAST ? 0 : pair.cardIdx_1 <= LAST_ORDINARY ? 100 : 200;
    m_displayScore += points;
    ++m_displayCombo;
    m_pUI->PlayAnimal(m_pUI->Cards()->Card(pair.cardPos_1).AnimalName());
    for (int card : {pair.cardPos_1, pair.cardPos_2})
        m_pUI->Effects()->Play(*m_pUI->Cards()->Card(card).Animal(), points, m_displayCombo);
}

// The last pair ends the game at once, whatever the screen still shows.
void InGameManager_Zoo::OnPairArrives(const RecvData_Zoo& pair) {
    // The flag is set only when the board is open, and the scores are shown only the first time.
    // It can run ahead of the screen, so CheckEnd also waits until no card is closed.
    if (!pair.IsBoardOpen() || std::exchange(m_isGameFinish, true)) return;
    ShowScores();
}

// Nobody wears a crown before the first pair.
void InGameManager_Zoo::ShowScores() const {
    int top = 0;
    for (const auto& [uid, score] : Channel().dic_pScore) top = std::max(top, score);
    for (const auto& [uid, score] : Channel().dic_pScore) {
        Ref<ZOO_SlotData> slot = m_pUI->SlotOf(uid);
        if (!slot) continue;
        slot->ShowScore(score);
        // Everybody with the top score is crowned: 300, 300 and 100 give two crowns, and the third
        // player's is taken off.
        if (top > 0) slot->Crown(score == top);
    }
}

// ---- A phone that was put away. The next pair brings the board back in line.

void InGameManager_Zoo::OnPause(bool isPaused) {
    if (m_state != State::Turns || m_isGameFinish || HasEnded()) return;
    if (isPaused) {
        // Set before ShowTurn, which reads it to put out the light of every slot.
        m_isPauseFlag = true;
        ShowTurn();
        m_selectTime = 0;
        m_pickForPlayer.Stop();
        m_pUI->Cards()->ForgetPicks();
        m_pUI->Cards()->Lock(true);
        m_pUI->Top()->ResetTime();
    } else {
        // Coming back doesn't clear the pause flag or unlock the cards. The player waits behind
        // this box until the next pair has been handled and BeginTurn closes it.
        m_pUI->Top()->OpenPleaseWaitBox(true);
    }
}

// ---- The end

void InGameManager_Zoo::CheckEnd() {
    constexpr float TIME_TO_SEE = 3;
    int players = m_charMgr->PlayersLeft();
    // With two or more players the game goes on until the last pair has arrived and no closed card
    // is left on the screen. With one or none it ends at once.
    if (players > 1 && !(m_isGameFinish && m_pUI->Cards()->ClosedCards().empty())) return;
    if (players == 1 && !PlayerInfo::Inst()->IsObserver())
        if (Ref<ZOO_SlotData> own = m_pUI->SlotOf(PlayerInfo::Inst()->m_UID)) own->Crown(true);
    // OnFrame does nothing in this state, so LeaveGame is started only once from here.
    m_state = State::Leaving;
    // The three seconds let the players see the last cards; when the others have left there is no
    // delay.
    LeaveGame(players > 1 ? TIME_TO_SEE : 0);
}

Routine InGameManager_Zoo::LeaveGame(float delay) {
    co_await RealSeconds(delay);
    EndPlay(EndRequest::Later);
    std::vector<ZOO_ResultPanel::Line> lines;
    // A user without an avatar gets no line in the table.
    for (const GameCast::User& user : m_charMgr->GetUserInfo())
        if (m_charMgr->GetAvatar(user->m_SlotNum))
            lines.push_back({user->NickName(), Channel().dic_pScore.get(user->m_UID)});
    // Highest score first; the stable sort keeps players with equal scores in the order of the
    // user list.
    std::ranges::stable_sort(lines, std::greater{}, &ZOO_ResultPanel::Line::score);
    co_await m_pUI->Result()->Show(std::move(lines));
    // Sent only after the result panel has finished.
    SendEndPacket();
}

void InGameManager_Zoo::OnPlayEnds() {
    // Play can also end without CheckEnd, so the state is set here too. It stops OnFrame and keeps
    // OpenGame from starting the turns.
    m_state = State::Leaving;
    m_showIsOver.Stop();
    m_pickForPlayer.Stop();
    m_pUI->Top()->AlertTimeOver(false);
    m_pUI->Top()->OpenPleaseWaitBox(false);
    m_pUI->Top()->OpenPleaseWaitLatencyBox(false);
    m_pUI->Cards()->Lock(true);
}

Routine InGameManager_Zoo::Ceremony() {
    m_pUI->ClearForResult();
    // There is nothing to wait for; co_return is what makes this function a coroutine.
    co_return;
}

void InGameManager_Zoo::FillResult(GameResult& screen) {
    ResultRows rows = ResultKeeper::Find()->m_Result;
    auto winners = int(std::ranges::count_if(rows, [](const auto& row) { return row->Rank == 1; }));  // share the pot
    // A pot of 900 with three rows of rank 1 gives 300 each. The lower limit of 1 avoids a
    // division by zero when no row has that rank.
    for (const auto& row : rows)
        if (row->IsPlayer) m_myQuizResultData.SetMoney(*row, Channel().money / std::max(winners, 1));
    screen.Setting(rows, m_myQuizResultData, false);
}
