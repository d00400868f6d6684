/*
 * Builds the result screen in two stages. SetMode chooses the look and starts LoadBackgrounds,
 * which reveals the content and raises m_isActive; then the caller fills the screen through one of
 * the Setting overloads. These pass the player's own row to the panels and the rows to the bars,
 * and CheckLoading starts the loading tween when the animations are over. m_Bar is one flat list,
 * which the layouts for teams divide into ranges.
 */
#include "play/result/game_result.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/render/layers.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/quiz/quiz_result_data.h"
#include "net/link/network_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "play/result/result_bar.h"
#include "play/result/result_boards.h"
#include "play/result/result_player.h"
#include "play/result/result_quiz_menu.h"
#include "play/result/reward_popups.h"
#include "play/row/mode_result.h"
#include "social/mail/mail_alert.h"
#include "social/rewards/achievements.h"

REFLECT(GameResult, Component,
        FIELDS(m_Bar, m_Player, m_LevelUp, m_Loading, m_BaseBG, m_ScoreBG, m_JudgeSprite, m_ExplorerInfo,
               m_PoolpartyInfo, m_GetItem, m_QuizSubMenu, m_Content),
        METHODS(Close, TimeChecker))

static Awaitable<std::shared_ptr<Texture>> LoadResultPicture(int id) {
    return LoadPicture(TableManager::m_TextureTable.get(id));
}

// Null too when the UI manager is already gone, so callers have to check.
Ref<GameResult> GameResult::Shown() {
    Ref<SceneObject> screen = UIManager::Inst() ? UIManager::Inst()->UIObj(UITYPE::GAMERESULT) : nullptr;
    return screen ? screen->Get<GameResult>() : nullptr;
}

void GameResult::OnCreate() {
    if (SceneManager::Inst()) SceneManager::Inst()->CloseLoading();
    EventHub::OnEndSceneChange.Add(this, &GameResult::EndLoading);
    EventHub::OnReconnect.Add(this, &GameResult::Close);
}

// ---- The backgrounds

void GameResult::SetMode(GAMEMODE mode) {
    currentMode = mode;
    if (ModeResult::Current().hasJudgeHeader)
        m_JudgeSprite->SetSpriteName(CustomFunction::IsBubbleMode(mode) ? "result_judge_bubble"
                                                                        : "result_judge_classic");
    Achievements::PlayMode(mode);
    m_Player->SetGameMode(mode);
    m_QuizSubMenu->Object().SetActive(CustomFunction::IsQuizSubMenu(mode));
    LoadBackgrounds();
}

Routine GameResult::LoadBackgrounds() {
    const ModeResult& mode = ModeResult::Current();
    // The pictures are all asked for before the first is awaited, and then taken in the order of
    // teamGrounds, because a team's number is later the index into m_SlotTexture.
    std::vector<Awaitable<std::shared_ptr<Texture>>> rows;
    for (int id : mode.teamGrounds) rows.push_back(LoadResultPicture(id));
    auto base = LoadResultPicture(mode.ground);
    auto score = LoadResultPicture(mode.scoreGround);

    for (const auto& row : rows) m_SlotTexture.push_back(co_await row);
    m_BaseBG->SetTexture(co_await base);
    m_ScoreBG->SetTexture(co_await score);
    // A mode with team grounds doesn't show the common one. It still serves as the model that
    // FillBarsOnGrounds copies.
    m_ScoreBG->SetEnabled(rows.empty());

    m_Content->SetActive(true);
    for (Ref<Result_Bar> bar : m_Bar) bar->Empty();
    // The content is active but on the hidden layer; the quiz layout moves it back to this
    // object's layer once it has rows.
    if (ModeResult::Current().waitsForRows) m_Content->SetLayerDeep(Layers::Index(GameLayers::HIDDEN));
    // Comes last, since Setting must not run before the bars are emptied above.
    m_isActive = true;
}

// ---- What the layouts share

void GameResult::Celebrate(const ResultSlot& row) {
    // The level shown is the one PlayerInfo holds at this moment, not one from the row.
    if (row.Has(ResultFlag::LevelUp)) m_LevelUp->LevelUP(PlayerInfo::Inst()->m_Level);
    m_GetItem->SetInfo(row, m_LevelUp);
    FetchWinnings(row);
}

// Can be called for one team after another: a list without the player's own row changes nothing.
// For a spectator, ShowSpectator fills the panel instead.
void GameResult::ShowOwnRows(const ResultRows& rows, const PlayTally& tally, TEAM winner) {
    for (const auto& row : rows) {
        if (!row->IsPlayer) continue;
        m_Player->SetInfo(*row, tally, winner);
        Celebrate(*row);
    }
}

void GameResult::FillBar(size_t bar, const ResultSlot& row, bool isWinner, DiceGoodsType goods) {
    // Rows beyond the last bar are dropped here, so callers may count on past the end.
    if (bar >= m_Bar.size()) return;
    m_Bar[bar]->SetInfo(row, m_GetItem, goods);
    if (isWinner) m_Bar[bar]->SetWinner(row);
}

void GameResult::FillBars(size_t first, size_t count, const ResultRows& rows, bool areWinners) {
    for (size_t i = 0; i < std::min(count, rows.size()); ++i)
        FillBar(first + i, *rows[i], areWinners, DiceGoodsType::None);
}

void GameResult::FillBarsInOrder(const ResultRows& rows, DiceGoodsType goods) {
    // The bars follow the order of the list, which isn't sorted here. The winner's mark goes by
    // rank, so players who tie for first all get it.
    for (size_t i = 0; i < rows.size(); ++i) FillBar(i, *rows[i], rows[i]->Rank == 1, goods);
}

void GameResult::ShowSpectator(const PlayTally& tally) {
    if (PlayerInfo::Inst()->IsObserver()) m_Player->SetInfo_Observer(tally);
}

// ---- Each for themselves

void GameResult::Setting(const ResultRows& rows, const PlayTally& tally) {
    // If the panels still animate after CHECK_TIME, TimeChecker disconnects; CheckLoading cancels
    // that call when they finish sooner.
    CallLater("TimeChecker", CHECK_TIME);
    ShowOwnRows(rows, tally, TEAM::NONE);
    if (!ModeResult::Current().hasRecordStars) m_Player->DisbleRecordStarSprite();
    for (const auto& row : rows)
        if (row->IsPlayer) m_Player->NewRecord(*row);
    FillBarsInOrder(rows, DiceGoodsType::None);
    ShowSpectator(tally);
    ShowSpecialBoards(rows);
    CheckLoading();
}

void GameResult::ShowSpecialBoards(const ResultRows& rows) {
    const ModeResult& mode = ModeResult::Current();
    // The rank gives way only if SetStar reports success; otherwise it stays.
    if (mode.showsStarLevel && m_ExplorerInfo->SetStar()) m_Player->DisableRankSprite();
    if (mode.pointsMask) m_PoolpartyInfo->SetPoint(rows, mode.pointsMask);
}

// ---- Teams

void GameResult::Setting(const ResultRows& teamA, const ResultRows& teamB, const PlayTally& tally, TEAM winner) {
    constexpr size_t PLACES = 3;
    // A team without rows loses, whatever the caller passed. If both are empty, TEAM_B counts as
    // the winner, but there is no bar to mark.
    if (teamA.empty())
        winner = TEAM::TEAM_B;
    else if (teamB.empty())
        winner = TEAM::TEAM_A;
    m_Player->DisbleRecordStarSprite();  // no team wins any
    ShowOwnRows(teamA, tally, winner);
    ShowOwnRows(teamB, tally, winner);
    if (ModeResult::Current().marksAces) {
        if (winner == TEAM::TEAM_A) MarkAces(0, PLACES, teamA);
        if (winner == TEAM::TEAM_B) MarkAces(PLACES, PLACES, teamB);
    }
    // Team A has bars 0 to 2 and team B bars 3 to 5, so a short team leaves gaps and doesn't shift
    // the other. With a winner that is neither team, no bar is marked.
    FillBars(0, PLACES, teamA, winner == TEAM::TEAM_A);
    FillBars(PLACES, PLACES, teamB, winner == TEAM::TEAM_B);
    ShowSpectator(tally);
    CheckLoading();
}

// Looks for the best score among all the winners' rows, even those without a bar. Scores of 900,
// 900 and 400 mark the first two; if nobody scored, nobody is an ace.
void GameResult::MarkAces(size_t first, size_t count, const ResultRows& winners) {
    uint32_t best = 0;
    for (const auto& row : winners) best = std::max(best, row->Score);
    for (size_t i = 0; i < std::min(count, winners.size()); ++i)
        if (best != 0 && winners[i]->Score == best) m_Bar[first + i]->SetAce();
}

void GameResult::Setting(const ResultRows& teamA, const ResultRows& teamB, const ResultRows& teamC,
                         const PlayTally& tally, const std::map<TEAM, int>& placings) {
    constexpr size_t PLACES = 2;
    const std::array teams{&teamA, &teamB, &teamC};
    m_Player->DisbleRecordStarSprite();
    for (const ResultRows* rows : teams) ShowOwnRows(*rows, tally, TEAM::NONE);
    for (size_t i = 0; i < teams.size(); ++i) {
        // The three lists stand for teams 1, 2 and 3, with bars 0-1, 2-3 and 4-5. A team missing
        // from the placings doesn't win, and several may share first place.
        auto placing = placings.find(TEAM(i + 1));
        FillBars(i * PLACES, PLACES, *teams[i], placing != placings.end() && placing->second == 1);
    }
    ShowSpectator(tally);
    CheckLoading();
    if (PlayerInfo::Inst()->m_EnterType != ENTER_TYPE::PLAYER) m_Loading->StartTween();
}

// ---- Quizzes and party games

void GameResult::Setting(const ResultRows& rows, const QuizResultData& quizResult, bool isTeamGame) {
    m_Content->SetLayerDeep(Object().Layer());
    auto own = std::ranges::find_if(rows, &ResultSlot::IsPlayer);
    // Without a row of their own, as when watching, the menu gets null and there is nothing to
    // celebrate.
    m_QuizSubMenu->SetInfo(own == rows.end() ? nullptr : own->get(), quizResult);
    if (own != rows.end()) Celebrate(**own);

    if (!isTeamGame)
        FillBarsInOrder(rows, quizResult.goodsType);
    else if (!m_SlotTexture.empty())
        FillBarsOnGrounds(rows, quizResult.goodsType);
    else
        FillQuizTeamBars(rows, quizResult.goodsType);
    CheckLoading();
}

// The teams in the order of their best players, each on a ground of its colour.
void GameResult::FillBarsOnGrounds(ResultRows rows, DiceGoodsType goods) {
    std::ranges::stable_sort(rows, {}, &ResultSlot::Rank);
    // The second sort needs an unchanged list to look teams up in. If A has ranks 1 and 3 and B
    // has 2 and 4, A's key is 0 and B's is 1, which gives A1, A3, B2, B4. Being stable, the sort
    // keeps the ranks in order within a team.
    ResultRows byRank = rows;
    std::ranges::stable_sort(rows, {}, [&](const auto& row) {
        return std::ranges::find(byRank, row->Team, &ResultSlot::Team) - byRank.begin();
    });
    FillBarsInOrder(rows, goods);

    for (size_t place = 0; place < m_Bar.size(); ++place) {
        // Every bar gets a ground, also those without a player, which take the picture of
        // TEAM::NONE.
        auto team = size_t(place < rows.size() ? rows[place]->Team : TEAM::NONE);
        SceneObject& ground = Scene::Copy(m_ScoreBG->Object(), m_ScoreBG->Object().Parent());
        // The grounds lie 102 apart, at heights 235, 133, 31 and so on, so they must match the
        // spacing of the bars.
        ground.SetLocalPosition({261, 235 - 102 * int(place), 0});
        Ref<TextureWidget> picture = ground.Get<TextureWidget>();
        // The copy comes from a widget that LoadBackgrounds has switched off.
        picture->SetEnabled(true);
        picture->SetTexture(team < m_SlotTexture.size() ? m_SlotTexture[team] : nullptr);
        picture->MakePixelPerfect();
    }
}

void GameResult::FillQuizTeamBars(const ResultRows& rows, DiceGoodsType goods) {
    // The first bar of each team, counted on as its rows come. Any team other than A and B starts
    // at bar 4.
    std::array<size_t, 3> nextBar{0, 2, 4};
    for (const auto& row : rows) {
        size_t team = row->Team == TEAM::TEAM_A ? 0 : row->Team == TEAM::TEAM_B ? 1 : 2;
        FillBar(nextBar[team]++, *row, row->Rank == 1, goods);
    }
}

// ---- The way out

bool GameResult::m_Wait() const {
    // On the quiz server the player panel isn't waited for.
    return !m_isFilled || m_LevelUp->m_Wait() || m_GetItem->m_Wait() || (m_Player->m_Wait() && !IsOnQuizServer());
}

Routine GameResult::CheckLoading() {
    // Must be set before the wait below, since m_Wait stays true without it.
    m_isFilled = true;
    co_await Until([this] { return !m_Wait(); });
    m_Loading->StartTween();
    CancelCalls("TimeChecker");
}

void GameResult::TimeChecker() {
    NetworkManager::Inst()->Disconnect();
}

void GameResult::EndLoading() {
    m_Loading->EndTween({m_Loading, &Result_Loading::SetSecondLoadingBar});
}

void GameResult::Close() {
    if (MailAlert::Inst()) MailAlert::Inst()->ShowAlert();
    if (SceneManager::Inst()) SceneManager::Inst()->RemoveUI_AddScene(UITYPE::GAMERESULT);
    UIManager::Inst()->Remove(UITYPE::GAMERESULT);
}
