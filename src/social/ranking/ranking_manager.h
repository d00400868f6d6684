#pragma once
#include "net/request/reply.h"
#include "platform/scene/component.h"
#include "social/ranking/play_data.h"
#include "social/ranking/ranking_rows.h"

class NetComponent_ReqPlayData;
class NetComponent_ReqRanking;

// Keeps the eight rankings and the songs' records, as the server has told them. It is made during the log-in.
class RankingManager : public Component {
    COMPONENT(RankingManager)
public:
    static Ref<RankingManager> Inst() { return m_instance; }
    void OnCreate() override;
    void OnDestroy() override;

    // ---- Records, of the modes INDIVIDUAL_CLASSIC and INDIVIDUAL_BUBBLE. Loads take turns. One that can't be had is
    // a record that is not available.
    using Record = std::shared_ptr<PlayData>;
    using RecordsCallback = Callback<void(int musicID, Record top, Record yours)>;
    void GetRankingData(GAMEMODE mode, int musicID, RecordsCallback RecvData);  // dropped once its owner is gone
    bool IsLoading() const { return LoadingCount > 0; }
    Routine LoadRankingData(GAMEMODE mode, int musicID);  // for the song that is about to be played
    bool m_isIngameLoading = false;
    void ClearYourData();          // the player has beaten the record of the song that was asked for last
    Record TopRecord, YourRecord;  // of the song that was loaded last

    // ---- Asking for rankings
    void ReqAllRanking();
    Reply ReqExplorerRanking();
    Reply ReqGroupRanking();
    Reply ReqRewardRanking();
    bool RecvExplorerRanking() const { return !m_explorerRequest.IsWaiting(); }
    Callback<void()> SuccessFuntionRanking;  // after each list, also one that has failed
    Callback<void()> SuccessFunctionGroup, FailureFunctionGroup;
    void SuccessGroupRanking() const { SuccessFunctionGroup(); }
    void FailureGroupRanking() const { FailureFunctionGroup(); }

    // ---- The rankings
    Ranking<LadderUserInfo>& GetTopRanking() { return m_TopLadderRank; }
    Ranking<LadderUserInfo>& GetGroupRanking() { return m_GroupLadderRank; }
    Ranking<LevelRankingInfo>& GetLevelRanking() { return m_LevelRank; }
    Ranking<IQRankingInfo>& GetIQRanking() { return m_IQRank; }
    Ranking<FamRankingInfo>& GetFamRanking() { return m_FamRank; }
    Ranking<CoupleRankingInfo>& GetCoupleRanking() { return m_CoupleLadderRank; }
    Ranking<ExplorerRankingInfo>& GetExplorerRankingList() { return m_ExplorerRank; }
    Ranking<RewardInfo>& GetRewardRankingList() { return m_RewardRank; }
    bool IsExplorerRanker(uint32_t uid) const { return m_ExplorerRank.contains(uid); }
    std::string GetGroupStr() const;  // the name of the player's ladder group; empty without one

    // ---- How the requests fill them. A row takes the place of one with its UID.
    void AddTopLadderRanking(std::shared_ptr<LadderUserInfo> row) { m_TopLadderRank[row->UID] = row; }
    void AddGroupLadderRanking(std::shared_ptr<LadderUserInfo> row) { m_GroupLadderRank[row->UID] = row; }
    void AddLevelRanking(std::shared_ptr<LevelRankingInfo> row) { m_LevelRank[row->UID] = row; }
    void AddIQRanking(std::shared_ptr<IQRankingInfo> row) { m_IQRank[row->UID] = row; }
    void AddFamRanking(std::shared_ptr<FamRankingInfo> row) { m_FamRank[row->UID] = row; }
    void AddCoupleRanking(std::shared_ptr<CoupleRankingInfo> row) { m_CoupleLadderRank[row->CoupleUID] = row; }
    void SetExplorerRankingList(Ranking<ExplorerRankingInfo> list) { m_ExplorerRank = std::move(list); }
    void SetRewardRankingList(const Ranking<RewardInfo>& part);  // adds those that are new
    void ResetTopRanking() { m_TopLadderRank.clear(); }
    void ResetGroupRanking() { m_GroupLadderRank.clear(); }
    void ResetLevelRanking() { m_LevelRank.clear(); }
    void ResetIQRanking() { m_IQRank.clear(); }
    void ResetFamRanking() { m_FamRank.clear(); }
    void ResetCoupleRanking() { m_CoupleLadderRank.clear(); }
    void ResetRewardRanking() { m_RewardRank.clear(); }
    void SortTopRanking();
    void SortGroupRanking();
    void SortLevelRanking();
    void SortIQRanking();
    void SortFamRanking();
    void SortCoupleRanking();

private:
    using Song = std::pair<GAMEMODE, int>;
    Routine LoadForWindow(Song song, RecordsCallback RecvData);
    Routine LoadRecords(Song song, RecordsCallback receive);

    static inline Ref<RankingManager> m_instance;
    std::shared_ptr<NetComponent_ReqPlayData> m_Net;
    std::shared_ptr<NetComponent_ReqRanking> m_NetRanking;
    Reply m_explorerRequest;

    std::map<Song, Record> m_ownRecords;
    Song m_lastSong{};
    Routine m_lastLoad;
    int LoadingCount = 0;

    Ranking<LadderUserInfo> m_TopLadderRank, m_GroupLadderRank;
    Ranking<LevelRankingInfo> m_LevelRank;
    Ranking<IQRankingInfo> m_IQRank;
    Ranking<FamRankingInfo> m_FamRank;
    Ranking<CoupleRankingInfo> m_CoupleLadderRank;
    Ranking<ExplorerRankingInfo> m_ExplorerRank;
    Ranking<RewardInfo> m_RewardRank;
};
