/*
 * Ranks the teams of a show while the song runs and sorts the result by team after it. Two lists
 * hold the same rows: TeamSlot stays in the order of the teams, so that a score finds its row by
 * index, while m_ScoreSorting is sorted anew with each score and loses a row when its team is
 * empty. OnCreate has to run before Init, which may already take rows out of the sorted list.
 * UpdatePos writes the ranks into the rows, and the questions about the leader and the final
 * screen read them from there.
 */
#include "modes/show/board/smtb_score.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/show/board/smtb_score_slot.h"
#include "modes/show/show_teams.h"
#include "modes/team/board/score_observer.h"
#include "modes/team/cameras/camera_ctrl_smtb.h"
#include "platform/scene/scene.h"
#include "play/loop/play_loop.h"
#include "play/result/game_result.h"

REFLECT(SMTB_Score, ResultKeeper, FIELDS(TeamSlot, m_Observer))

Ref<SMTB_Score> SMTB_Score::Find() {
    return Scene::FindFirst<SMTB_Score>(true);
}

void SMTB_Score::OnCreate() {
    m_ScoreSorting = TeamSlot;
    EventHub::OnRecvScoreBoardData_SMTB.Add(this, &SMTB_Score::RecvScore);
    m_Observer->Object().SetActive(PlayerInfo::Inst()->IsObserver());
}

// ---- The teams

void SMTB_Score::Init(const std::vector<std::shared_ptr<UserInfo>>& users) {
    for (size_t i = 0; i < TeamSlot.size(); ++i) {
        auto team = TEAM(int(TEAM::TEAM_A) + int(i));
        std::vector<std::shared_ptr<UserInfo>> members;
        for (const auto& user : users)
            if (user->m_Team == team) members.push_back(user);
        TeamSlot[i]->SetInfo(team, members);
        // A team nobody plays in goes at once: with two teams the third row leaves, two remain,
        // and the game goes on.
        if (members.empty()) EmptySlot(team);
    }
    if (auto camera = Scene::FindFirst<CameraCtrl_SMTB>()) camera->SetTeamCount(int(TeamsOfShow().size()));
}

void SMTB_Score::EmptySlot(TEAM team) {
    for (const Ref<SMTB_ScoreSlot>& row : TeamSlot) {
        // Erasing nothing means that the row has already left, so a second call for the same team
        // does nothing. The loop runs over TeamSlot because m_ScoreSorting shrinks inside it.
        if (row->Team() != team || std::erase(m_ScoreSorting, row) == 0) continue;
        row->SetEmpty();
        UpdatePos();
        // Only the step down to exactly one team ends the game; when that last team leaves as
        // well, the size is 0 and the loop isn't asked again.
        if (m_ScoreSorting.size() != 1) continue;
        if (auto loop = Scene::FindFirst<PlayLoop>()) loop->EndEarly();
    }
}

// ---- The song

void SMTB_Score::RecvScore(int teamAScore, int teamBScore, int teamCScore, int teamABeat, int teamBBeat,
                           int teamCBeat) {
    // A row that has left still takes its score, but UpdatePos no longer places or ranks it.
    TeamSlot[0]->SetScore(teamAScore, teamABeat);
    TeamSlot[1]->SetScore(teamBScore, teamBBeat);
    TeamSlot[2]->SetScore(teamCScore, teamCBeat);
    UpdatePos();
}

void SMTB_Score::UpdatePos() {
    constexpr float TOP = 308, STEP = 72, TOP_OF_OBSERVER = 326;
    // The sort is stable, so teams with equal values don't change places with each new score.
    std::ranges::stable_sort(m_ScoreSorting, std::greater(), [](const auto& row) { return row->OrderValue(); });
    int rank = 0;
    float y = TOP;
    std::optional<int64_t> above;
    for (const Ref<SMTB_ScoreSlot>& row : m_ScoreSorting) {
        // Equal values share a rank and the next one follows without a gap: 500, 500, 300 become
        // 1, 1, 2. The empty optional differs from any value, so the first row gets 1.
        if (std::exchange(above, row->OrderValue()) != row->OrderValue()) ++rank;
        row->SetRank(rank);
        glm::vec3 place = row->Object().LocalPosition();
        row->Object().SetLocalPosition({place.x, y, place.z});
        y -= STEP;
    }
    // The observer's part moves up when a row leaves: 326 - 3 * 72 = 110 with three rows, 182 with
    // two.
    m_Observer->SetPos(TOP_OF_OBSERVER - STEP * float(m_ScoreSorting.size()));
}

// ---- Who leads

Ref<SMTB_ScoreSlot> SMTB_Score::Leader() const {
    // A row that has left has a rank other than 1 and is passed over.
    for (const Ref<SMTB_ScoreSlot>& row : TeamSlot)
        if (row->Rank() == 1) return row;
    return nullptr;
}

TEAM SMTB_Score::GetWinnerTeam() const {
    Ref<SMTB_ScoreSlot> leader = Leader();
    return leader ? leader->Team() : TEAM::NONE;
}

std::vector<int> SMTB_Score::GetWinnerSlot() const {
    Ref<SMTB_ScoreSlot> leader = Leader();
    return leader ? leader->Slots() : std::vector<int>();
}

std::map<TEAM, int> SMTB_Score::GetTeamRank() const {
    std::map<TEAM, int> ranks;
    for (const Ref<SMTB_ScoreSlot>& row : TeamSlot) ranks[row->Team()] = row->Rank();
    return ranks;
}

int SMTB_Score::TopTeamBeat() const {
    return m_ScoreSorting.empty() ? 0 : m_ScoreSorting.front()->Beat();
}

// ---- The result

void SMTB_Score::SetResult(const ResultRows& result) {
    // A new result replaces the old one. A line whose slot belongs to nobody on the board, such as
    // a player who has left, is dropped.
    m_results.clear();
    for (const std::shared_ptr<ResultSlot>& line : result)
        for (const Ref<SMTB_ScoreSlot>& row : m_ScoreSorting)
            if (std::shared_ptr<UserInfo> user = row->UserIn(line->Slot)) {
                NameLine(*line, *user);
                line->Team = user->m_Team;
                m_results[user->m_Team].push_back(line);
            }
    // The lowest rank comes first; lines of equal rank keep the order they came in.
    for (auto& [team, rows] : m_results) std::ranges::stable_sort(rows, {}, &ResultSlot::Rank);
    m_isRecvResult = true;
}

void SMTB_Score::Fill(GameResult& screen, const PlayTally& tally) const {
    // A team without lines gets an empty list; find also leaves the map unchanged, as this const
    // method must.
    auto rowsOf = [this](TEAM team) {
        auto found = m_results.find(team);
        return found == m_results.end() ? ResultRows() : found->second;
    };
    screen.Setting(rowsOf(TEAM::TEAM_A), rowsOf(TEAM::TEAM_B), rowsOf(TEAM::TEAM_C), tally, GetTeamRank());
}
