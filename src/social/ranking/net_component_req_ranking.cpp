/*
 * Requests the ranking lists and reads them into the RankingManager. Each request gives AskForList
 * an exchange, a reader and perhaps a sort. The reader runs for each answer and picks the
 * ReadRankingRow overload by row type; when the request is over, the list is sorted once and the
 * manager is told. The order of the reads is the packets' layout, so no read can be moved or
 * dropped on its own.
 */
#include "social/ranking/net_component_req_ranking.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "social/ranking/ranking_manager.h"

namespace {

constexpr Exchange RankingInParts(int kind) {
    // The exchange takes this byte, which tells how the parts go on, so the readers begin at the
    // number of rows.
    return {PacketType::CS_REQ_RANK, PacketType::SC_ANS_RANK, kind, Exchange::Results::TwoIsFailure,
            [](Packet& rest) { return rest.ReadAsByte() == 0; }};
}
// The ladder's lists use another pair of packets and have no such byte for parts.
constexpr Exchange LadderRanking(int kind) {
    return {PacketType::CS_REQ_LADDER, PacketType::SC_ANS_LADDER, kind, Exchange::Results::None};
}
constexpr Exchange EXPLORER_RANKING{PacketType::CS_REQ_RANK, PacketType::SC_ANS_RANK, 5,
                                    Exchange::Results::TwoIsFailure};

// ---- Rows

void ReadRankedPlayer(Packet& packet, LadderUserInfo& row) {
    // The gender precedes the UID here. Ladder rows have the two the other way round and so can't
    // use this helper.
    row.Gender = GENDER(packet.ReadAsByte());
    row.UID = packet.ReadAsUInt32();
    row.NickName = packet.ReadAsString(60);
}

void ReadRankingRow(Packet& packet, LevelRankingInfo& row) {
    row.NowRank = packet.ReadAsInt32();
    row.PreRank = packet.ReadAsInt32();
    row.Level = packet.ReadAsInt32();
    ReadRankedPlayer(packet, row);
    row.LadderScore = packet.ReadAsInt32();
}

void ReadRankingRow(Packet& packet, IQRankingInfo& row) {
    row.NowRank = packet.ReadAsInt32();
    row.PreRank = packet.ReadAsInt32();
    ReadRankedPlayer(packet, row);
    row.IQ = packet.ReadAsInt32();
}

void ReadRankingRow(Packet& packet, ExplorerRankingInfo& row) {
    row.LadderGrade = packet.ReadAsInt32();
    ReadRankedPlayer(packet, row);
    row.LadderScore = packet.ReadAsInt32();
}

void ReadRankingRow(Packet& packet, RewardInfo& row) {
    row.NowRank = packet.ReadAsInt32();
    ReadRankedPlayer(packet, row);
    row.AmountReword = packet.ReadAsInt32();
    row.IsTail = true;
}

void ReadRankingRow(Packet& packet, FamRankingInfo& row) {
    row.NowRank = packet.ReadAsInt32();
    row.PreRank = packet.ReadAsInt32();
    row.FamLevel = packet.ReadAsInt32();
    row.UID = packet.ReadAsUInt32();
    row.FamName = packet.ReadAsString(60);
    row.FamPoint = packet.ReadAsInt32();
    row.MasterUID = packet.ReadAsUInt32();
}

void ReadRankingRow(Packet& packet, CoupleRankingInfo& row) {
    // The list is walked from left to right, so the order of the pointers is the order in the
    // packet.
    for (uint32_t* number : {&row.CurrentRank, &row.PrevRank, &row.CoupleUID, &row.CoupleLevel, &row.CouplePoint})
        *number = packet.ReadAsUInt32();
    row.User1UID = packet.ReadAsUInt32();
    row.User1Gender = GENDER(packet.ReadAsByte());
    row.User1Name = packet.ReadAsString(60);
    row.User2UID = packet.ReadAsUInt32();
    row.User2Gender = GENDER(packet.ReadAsByte());
    row.User2Name = packet.ReadAsString(60);
}

void ReadRankingRow(Packet& packet, LadderUserInfo& row) {
    row.UID = packet.ReadAsUInt32();
    row.Gender = GENDER(packet.ReadAsByte());
    row.NickName = packet.ReadAsString(60);
    row.LadderScore = packet.ReadAsInt32();
}

// ---- Lists

template <class Row>
std::vector<std::shared_ptr<Row>> ReadRankingRows(Packet& packet) {
    // The count is one byte, so a single answer holds at most 255 rows.
    std::vector<std::shared_ptr<Row>> rows(packet.ReadAsByte());
    // Creates the row, stores it in its slot and fills it through the overload for its type.
    for (auto& row : rows) ReadRankingRow(packet, *(row = std::make_shared<Row>()));
    return rows;
}

// Add is a template argument and not a parameter, so that each instance is a plain function that
// fits Reader. A lambda with a capture would not.
template <class Row, void (RankingManager::*Add)(std::shared_ptr<Row>)>
void ReadRanking(Packet& packet, RankingManager& lists) {
    for (const auto& row : ReadRankingRows<Row>(packet)) (lists.*Add)(row);
}

template <void (RankingManager::*Add)(std::shared_ptr<LadderUserInfo>)>
void ReadLadder(Packet& packet, RankingManager& lists) {
    // Sent once for the whole list. Each row gets a copy, and RankingManager::GetGroupStr reads it
    // from the first one.
    int grade = packet.ReadAsInt32(), group = packet.ReadAsInt32();
    for (const auto& row : ReadRankingRows<LadderUserInfo>(packet)) {
        row->LadderGrade = grade;
        row->LadderGroup = group;
        (lists.*Add)(row);
    }
}

void ReadRewards(Packet& packet, RankingManager& lists) {
    Ranking<RewardInfo> part;
    for (const auto& row : ReadRankingRows<RewardInfo>(packet)) {
        // Keeps the first row of a UID within this part. The manager then adds the part to those
        // it already has.
        part.emplace(row->UID, row);
        if (row->UID == PlayerInfo::Inst()->m_UID) PlayerInfo::Inst()->m_amountReward = uint32_t(row->AmountReword);
    }
    lists.SetRewardRankingList(part);
}

// The player hears once of getting onto the list, and once of dropping off it.
void TellExplorerNews(bool isListed) {
    // The last known state is kept in the preferences, so news comes only with a change. If 1 is
    // stored and the player isn't listed, the state is cleared and the failure text appears.
    if (isListed == (PlayerPrefsManager::GetGreatExplorer() == 1)) return;
    PlayerPrefsManager::SetGreatExplorer(isListed);
    EventHub::SystemMessage(
        TextManager::GetText(isListed ? TextEnum::GreatExplorer_Achieve : TextEnum::GreatExplorer_Fail));
}

void ReadExplorers(Packet& packet, RankingManager& lists) {
    constexpr uint32_t EMPTY_PLACES = 6;
    using Row = ExplorerRankingInfo;
    const PlayerInfo& player = *PlayerInfo::Inst();
    Ranking<Row> list;
    // Puts an empty row under the key and returns it to be filled. It would replace a row that
    // already has that key.
    auto add = [&list](uint32_t key) -> Row& { return *(list[key] = std::make_shared<Row>()); };
    add(Row::HEAD_KEY).IsHead = true;

    auto rows = ReadRankingRows<Row>(packet);
    for (const auto& row : rows) list.emplace(row->UID, row);
    // An empty answer says nothing about the player, so it doesn't count as dropping off the list.
    if (!rows.empty()) TellExplorerNews(list.contains(player.m_UID));
    for (uint32_t rank = 1; rows.empty() && rank <= EMPTY_PLACES; ++rank) {
        // These keys lie just below TAIL_KEY: rank 1 gets TAIL_KEY - 6 and rank 6 gets TAIL_KEY -
        // 1, so none meets the player's own row.
        Row& nobody = add(Row::TAIL_KEY - EMPTY_PLACES - 1 + rank);
        // The UID is assigned first and then copied, so both fields hold the rank.
        nobody.LadderGrade = int(nobody.UID = rank);
    }

    // The player's own row is added last and under its own key, so a listed player appears both in
    // the list and here.
    Row& own = add(Row::TAIL_KEY);
    own.IsTail = true;
    own.Gender = player.m_Gender;
    own.UID = player.m_UID;
    own.NickName = player.m_Nickname;
    own.LadderScore = int(player.m_starGauge);
    lists.SetExplorerRankingList(std::move(list));
}

}  // namespace

// A list that is refused or stays out counts as complete, or the window would wait for it.
Reply NetComponent_ReqRanking::AskForList(const Exchange& exchange, Reader read, Sort sort) {
    constexpr double PATIENCE = 10;
    return Ask(exchange)
        .Limit(PATIENCE)
        .Says({{2, TextEnum::Ranking_Error_RecvError}})
        .OnEach(this, [this, read](Packet& rest) { read(rest, m_lists); })
        .Then(this, [this, sort] {
            // Runs once after all parts, and also after a failure, so a sort must cope with an
            // empty list. It comes before the manager is told, so that the list is in order by
            // then.
            if (sort) (m_lists.*sort)();
            m_lists.SuccessFuntionRanking();
        });
}

Reply NetComponent_ReqRanking::ReqLevelRanking() {
    // The reader only adds rows, so without this those of the last request would stay. It happens
    // before asking, as a reset after the first part would lose it.
    m_lists.ResetLevelRanking();
    return AskForList(RankingInParts(1), ReadRanking<LevelRankingInfo, &RankingManager::AddLevelRanking>,
                      &RankingManager::SortLevelRanking);
}

Reply NetComponent_ReqRanking::ReqFamRanking() {
    m_lists.ResetFamRanking();
    return AskForList(RankingInParts(2), ReadRanking<FamRankingInfo, &RankingManager::AddFamRanking>,
                      &RankingManager::SortFamRanking);
}

Reply NetComponent_ReqRanking::ReqCoupleRanking() {
    m_lists.ResetCoupleRanking();
    return AskForList(RankingInParts(3), ReadRanking<CoupleRankingInfo, &RankingManager::AddCoupleRanking>,
                      &RankingManager::SortCoupleRanking);
}

Reply NetComponent_ReqRanking::ReqIQRanking() {
    m_lists.ResetIQRanking();
    return AskForList(RankingInParts(4), ReadRanking<IQRankingInfo, &RankingManager::AddIQRanking>,
                      &RankingManager::SortIQRanking);
}

Reply NetComponent_ReqRanking::ReqExplorerRanking() {
    // No reset: ReadExplorers builds a new list and hands it over whole, so the old one stays
    // until an answer is read. The rows keep the order they came in.
    return AskForList(EXPLORER_RANKING, ReadExplorers, nullptr);
}

Reply NetComponent_ReqRanking::ReqRewardRanking() {
    m_lists.ResetRewardRanking();
    // Without a sort, the rewards stay in the order in which the server sent them.
    return AskForList(RankingInParts(7), ReadRewards, nullptr);
}

Reply NetComponent_ReqRanking::ReqGroupRanking() {
    m_lists.ResetGroupRanking();
    // This list also reports its own success or failure, besides the completion that AskForList
    // reports for every list.
    return AskForList(LadderRanking(6), ReadLadder<&RankingManager::AddGroupLadderRanking>,
                      &RankingManager::SortGroupRanking)
        .OnSuccess(this, [this] { m_lists.SuccessGroupRanking(); })
        .OnFailure(this, [this] { m_lists.FailureGroupRanking(); });
}

Reply NetComponent_ReqRanking::ReqTopRanking() {
    m_lists.ResetTopRanking();
    return AskForList(LadderRanking(7), ReadLadder<&RankingManager::AddTopLadderRanking>,
                      &RankingManager::SortTopRanking);
}

void NetComponent_ReqRanking::ReqAllRanking() {
    // Doesn't wait for one answer before the next request. Each list reports its completion by
    // itself.
    ReqFamRanking();
    ReqLevelRanking();
    ReqGroupRanking();
    ReqTopRanking();
    ReqCoupleRanking();
    ReqIQRanking();
    ReqExplorerRanking();
    ReqRewardRanking();
}
