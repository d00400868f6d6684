/*
 * Works out from the reported totals which team leads, and turns a change in the rounds won into
 * winner and loser events. OnCreate finds the two boards and OnStart deals the dancers out to
 * them, which later lets the boards tell whose result is whose. SetResult splits the result by
 * team, and Fill hands both halves to the result screen together with m_WinnerTeam.
 */
#include "modes/team/board/score_manager_classic_ts.h"

#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/team/board/ts_score_count.h"
#include "modes/team/board/ts_score_team.h"
#include "play/result/game_result.h"
#include "play/row/mode_row.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(ScoreManager_Classic_TS, ResultKeeper)

static TEAM Greater(int64_t ofRed, int64_t ofBlue) {
    return ofRed > ofBlue ? TEAM::TEAM_A : ofRed < ofBlue ? TEAM::TEAM_B : TEAM::NONE;
}

void ScoreManager_Classic_TS::OnCreate() {
    if (Ref<SceneObject> count = Object().FindDeep("LeaderBorad")) m_Count = count->Get<TS_Score_Count>();
    m_Red = Object().FindDeep("TeamRed")->Get<TS_Score_Team>();
    m_Blue = Object().FindDeep("TeamBlue")->Get<TS_Score_Team>();
    // Without rounds the counter is hidden and m_Count becomes null, which is what
    // RecvTeamScore_TS tests.
    if (m_Count && !ModeRow::Of(GAMEMODE(SceneManager::GameMode())).teams.hasRounds) std::exchange(m_Count, nullptr)->Object().SetActive(false);
}

void ScoreManager_Classic_TS::OnStart() {
    EventHub::OnRecvTeamScore_TS.Add(this, &ScoreManager_Classic_TS::RecvTeamScore_TS);
    EventHub::OnWinnerTeamSameLife.Add(this, &ScoreManager_Classic_TS::CheckWinnerTeamSameLife);
    std::vector<std::shared_ptr<UserInfo>> red, blue;
    // Whoever is not in TEAM_A goes to the blue board.
    if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find())
        for (const auto& user : dancers->Info()) (user->m_Team == TEAM::TEAM_A ? red : blue).push_back(user);
    m_Red->SetUserInfo(red);
    m_Blue->SetUserInfo(blue);
}

// ---- The song

// `score`: both teams' scores, then the rounds that they have won, and in the Bubble style their Crazy hits.
void ScoreManager_Classic_TS::RecvTeamScore_TS(bool isComplete, const std::vector<int>& score) {
    if (score.size() < 4) return;
    int redRounds = score[2], blueRounds = score[3];
    // Scores decide only while the rounds are level: at 1 to 1 with 900 against 700, red leads.
    m_WinnerTeam = redRounds != blueRounds ? Greater(redRounds, blueRounds) : Greater(score[0], score[1]);
    if (m_Count) m_Count->SetCount(redRounds, blueRounds, score[0], score[1], m_WinnerTeam);
    if (score.size() >= 6) EventHub::TeamCrazy(score[4], score[5]);
    if (!isComplete) return;
    // The count that differs from the remembered one names the winner. From 1:0 to 1:1 red's is
    // unchanged and blue's is not, so TEAM_B has won. If neither has changed, no event goes out.
    bool hasRedWon = std::exchange(TeamACount, redRounds) != redRounds;
    if (!hasRedWon && std::exchange(TeamBCount, blueRounds) == blueRounds) return;
    EventHub::WinnerTeam(hasRedWon ? TEAM::TEAM_A : TEAM::TEAM_B);
    EventHub::LoserTeam(hasRedWon ? TEAM::TEAM_B : TEAM::TEAM_A);
}

void ScoreManager_Classic_TS::CheckWinnerTeamSameLife() {
    // Equal totals announce TEAM::NONE.
    EventHub::WinnerTeam(Greater(m_Red->GetTeamScore(), m_Blue->GetTeamScore()));
}

std::vector<int> ScoreManager_Classic_TS::GetWinnerSlot(TEAM team) const {
    return Board(team)->GetUserSlotList();
}

int ScoreManager_Classic_TS::GetCrazyCount(TEAM team) const {
    return Board(team)->GetCrazyCount();
}

// ---- The result

ResultRows ScoreManager_Classic_TS::Take(const ResultRows& result, TEAM team) const {
    ResultRows rows;
    for (const std::shared_ptr<ResultSlot>& line : result) {
        // UserOf knows leavers too, so their lines stay in the result. The lines are shared: the
        // name and team written here also show in `result`.
        std::shared_ptr<UserInfo> user = Board(team)->UserOf(line->Slot);
        if (!user) continue;
        NameLine(*line, *user);
        line->Team = team;
        rows.push_back(line);
    }
    // Lines of equal rank keep the order in which they came.
    std::ranges::stable_sort(rows, {}, &ResultSlot::Rank);
    return rows;
}

void ScoreManager_Classic_TS::SetResult(const ResultRows& result) {
    m_TeamAResult = Take(result, TEAM::TEAM_A);
    m_TeamBResult = Take(result, TEAM::TEAM_B);
    m_isRecvResult = true;
}

void ScoreManager_Classic_TS::Fill(GameResult& screen, const PlayTally& tally) const {
    screen.Setting(m_TeamAResult, m_TeamBResult, tally, m_WinnerTeam);
}
