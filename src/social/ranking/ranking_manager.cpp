/*
 * Loads the play records of songs and keeps the ranking lists in order. Records are loaded one
 * request at a time: each LoadRecords waits for the one in m_lastLoad, and the player's own
 * records are cached by style and song. The rankings are filled by NetComponent_ReqRanking, which
 * calls the sort methods here when a list is through.
 */
#include "social/ranking/ranking_manager.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "platform/device/culture.h"
#include "social/ranking/net_component_req_play_data.h"
#include "social/ranking/net_component_req_ranking.h"

REFLECT(RankingManager, Component)

void RankingManager::OnCreate() {
    m_instance = this;
    m_Net = MakeRequest<NetComponent_ReqPlayData>();
    m_NetRanking = MakeRequest<NetComponent_ReqRanking>(*this);
}

void RankingManager::OnDestroy() {
    m_Net.reset();
    m_NetRanking.reset();
}

// ---- Records

void RankingManager::GetRankingData(GAMEMODE mode, int musicID, RecordsCallback RecvData) {
    LoadForWindow({mode, musicID}, std::move(RecvData));
}

Routine RankingManager::LoadForWindow(Song song, RecordsCallback RecvData) {
    // A counter and not a flag, since several windows' requests may be waiting at once.
    ++LoadingCount;
    // The local copy follows this very load, even when a later request replaces m_lastLoad.
    Routine load = m_lastLoad = LoadRecords(song, RecvData);
    co_await Until([&load] { return !load.IsRunning(); });
    --LoadingCount;
}

Routine RankingManager::LoadRankingData(GAMEMODE mode, int musicID) {
    m_isIngameLoading = true;
    // The callback does nothing but must not be empty, or LoadRecords would give up. The results
    // are left in TopRecord and YourRecord.
    Routine load = m_lastLoad = LoadRecords({mode, musicID}, [](int, Record, Record) {});
    co_await Until([&load] { return !load.IsRunning(); });
    m_isIngameLoading = false;
}

static RankingManager::Record WantedRecord(std::pair<GAMEMODE, int> song, bool isTop) {
    return std::make_shared<PlayData>(PlayData{.MusicID = song.second, .Mode = song.first, .IsTopRecord = isTop});
}

// What a closed window has asked for must not take the place of the running song's records.
Routine RankingManager::LoadRecords(Song song, RecordsCallback receive) {
    m_lastSong = song;
    // Has to be read before the caller stores this routine in m_lastLoad, or it would wait for
    // itself.
    Routine before = m_lastLoad;
    co_await Until([&before] { return !before.IsRunning(); });
    // The window may have closed during the wait, and then the server isn't asked at all.
    if (!receive) co_return;

    Record top = WantedRecord(song, true), own = WantedRecord(song, false);
    // If the top record gets no answer, the own one isn't requested either, which spares a second
    // wait for the time limit.
    bool isServerThere = (co_await m_Net->Fetch(top)).IsAnswered();
    bool hasOwnRecords = song.first == GAMEMODE::INDIVIDUAL_CLASSIC || song.first == GAMEMODE::INDIVIDUAL_BUBBLE;
    if (auto known = m_ownRecords.find(song); known != m_ownRecords.end())
        own = known->second;
    else if (hasOwnRecords && isServerThere && (co_await m_Net->Fetch(own)).IsAnswered())
        m_ownRecords[song] = own;

    // Checked again, since the window may have closed during the requests. The shared records are
    // changed only after this.
    if (!receive) co_return;
    TopRecord = top;
    // Other styles get just the top record: YourRecord keeps its value and the callback isn't
    // called.
    if (!hasOwnRecords) co_return;
    YourRecord = own;
    receive(song.second, top, own);
}

void RankingManager::ClearYourData() {
    // Makes the next load of the song requested last ask the server for the player's own record
    // again.
    m_ownRecords.erase(m_lastSong);
}

// ---- Rankings

void RankingManager::ReqAllRanking() {
    m_NetRanking->ReqAllRanking();
}

Reply RankingManager::ReqExplorerRanking() {
    return m_explorerRequest = m_NetRanking->ReqExplorerRanking();
}

Reply RankingManager::ReqGroupRanking() {
    return m_NetRanking->ReqGroupRanking();
}

Reply RankingManager::ReqRewardRanking() {
    return m_NetRanking->ReqRewardRanking();
}

void RankingManager::SetRewardRankingList(const Ranking<RewardInfo>& part) {
    // Called for each part. A UID that is already listed keeps its first row.
    for (const auto& [uid, row] : part) m_RewardRank.emplace(uid, row);
}

std::string RankingManager::GetGroupStr() const {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // The list's own grade and group come first, and the player's serve while it is empty. Group 0
    // gives no name.
    const LadderUserInfo* first = m_GroupLadderRank.empty() ? nullptr : m_GroupLadderRank.front().second.get();
    int grade = first ? first->LadderGrade : player.m_LadderGrade;
    int group = first ? first->LadderGroup : player.m_LadderGroup;
    return group == 0 ? "" : ResourcesFileDefine::RankingUI::GetLadderName(grade) + std::to_string(group);
}

template <class Row, class IsBefore>
static void SortRanking(Ranking<Row>& ranking, IsBefore isBefore) {
    // A Ranking keeps the order of insertion, so it is sorted by emptying and refilling it. The
    // copied pointers keep the rows alive meanwhile, and the stable sort leaves equal rows as they
    // were.
    std::vector<std::pair<uint32_t, std::shared_ptr<Row>>> rows(ranking.begin(), ranking.end());
    std::ranges::stable_sort(rows, [&](const auto& a, const auto& b) { return isBefore(*a.second, *b.second); });
    ranking.clear();
    for (auto& [key, row] : rows) ranking.emplace(key, std::move(row));
}

static bool HasHigherScore(const LadderUserInfo& a, const LadderUserInfo& b) {
    return a.LadderScore > b.LadderScore;
}

// The server doesn't rank a ladder. Equal scores share a rank: 1, 2, 2, 4.
static void RankLadder(Ranking<LadderUserInfo>& ladder) {
    SortRanking(ladder, HasHigherScore);
    const LadderUserInfo* above = nullptr;
    int place = 0;
    for (auto& [uid, row] : ladder) {
        ++place;
        // With scores 90, 80, 80, 70 the third row is at place 3 but takes rank 2 from the row
        // above, and the fourth gets its place, 4.
        row->NowRank = above && above->LadderScore == row->LadderScore ? above->NowRank : place;
        above = row.get();
    }
}

void RankingManager::SortTopRanking() {
    RankLadder(m_TopLadderRank);
}

// Players are always in their own group, even before their first match.
void RankingManager::SortGroupRanking() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Does nothing if the server has sent the player's row. It must precede RankLadder, so that an
    // added row is sorted and ranked too.
    m_GroupLadderRank.emplace(player.m_UID, std::make_shared<LadderUserInfo>(LadderUserInfo{
                                                .UID = player.m_UID,
                                                .LadderGrade = player.m_LadderGrade,
                                                .LadderScore = player.m_LadderPoint,
                                                .Gender = player.m_Gender,
                                                .NickName = player.m_Nickname,
                                            }));
    RankLadder(m_GroupLadderRank);
}

void RankingManager::SortLevelRanking() {
    // The order follows LadderScore and not Level. NowRank stays as the server sent it.
    SortRanking(m_LevelRank, HasHigherScore);
}

void RankingManager::SortIQRanking() {
    SortRanking(m_IQRank, [](const IQRankingInfo& a, const IQRankingInfo& b) { return a.IQ > b.IQ; });
}

void RankingManager::SortFamRanking() {
    SortRanking(m_FamRank, [](const FamRankingInfo& a, const FamRankingInfo& b) {
        // Fams with equal points are ordered by name.
        return a.FamPoint != b.FamPoint ? a.FamPoint > b.FamPoint : Culture::Compare(a.FamName, b.FamName) < 0;
    });
}

void RankingManager::SortCoupleRanking() {
    SortRanking(m_CoupleLadderRank, [](const CoupleRankingInfo& a, const CoupleRankingInfo& b) {
        // With equal points the lower CoupleUID comes first, so the order doesn't depend on how
        // the rows arrived.
        return a.CouplePoint != b.CouplePoint ? a.CouplePoint > b.CouplePoint : a.CoupleUID < b.CoupleUID;
    });
}
