/*
 * Pins down the rules behind the ranking window: what a row says about place, movement and points,
 * how a couple's gauges and sentence are worked out, and how the song filter picks and sorts. The
 * row tests put a record into RankingManager and read back the line that its RankingKind builds
 * from it. Couples and songs need no manager and are computed straight from the values given.
 */
#include <gmock/gmock.h>

#include "app/app_records.h"
#include "platform/device/culture.h"
#include "requests/request_fixture.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_shares.h"
#include "social/ranking/ranking_manager.h"
#include "social/ranking/window/ranking_kinds.h"
#include "social/ranking/window/song_filter.h"

namespace {

// The lines of the ranking window, as "part value" for each part that isn't empty.
class RankingLines : public RequestTest {
protected:
    void SetUp() override {
        RequestTest::SetUp();
        lists = Scene::Create("RankingManager").Add<RankingManager>();
    }
    // Reads only the last line, so a test can add row after row and always sees the newest. The
    // values come in the order in which the parts are asked for, with texts before sprites, and
    // empty ones leave no trace.
    static std::string Line(RANKING_TYPE type, std::initializer_list<std::string_view> parts) {
        RankingListWrap::Lines lines = RankingKind::Of(type).lines();
        std::string text;
        for (std::string_view part : parts)
            for (const RankingLine::Values* values : {&lines.back().texts, &lines.back().sprites})
                for (const auto& [name, value] : *values)
                    if (name == part && !value.empty()) text += value + " ";
        return text;
    }
    Ref<RankingManager> lists;
};

TEST_F(RankingLines, FollowTheFirstFiftyPlaces) {
    struct Case {
        int now, before;
        const char* line;
    };
    // Movement is the earlier place minus the present one: 9 to 4 is up 5, 48 to 50 is down 2. An
    // earlier place outside the first fifty, or 0 for none, makes the row new. From place 51 on no
    // movement is shown, even after place 3.
    for (Case it : {Case{1, 1, "ranking_tag_palce1 ranking_tag_chart_none "},
                    {4, 9, "4 ranking_tag_chart_up [ffd400]5[-] "},
                    {50, 48, "50 ranking_tag_chart_down [002bff]2[-] "},
                    {50, 51, "50 ranking_tag_chart_new "},
                    {50, 0, "50 ranking_tag_chart_new "},
                    {51, 3, "51 ranking_tag_chart_none "},
                    {0, 0, "- ranking_tag_chart_new "}}) {
        auto row = std::make_shared<IQRankingInfo>();
        row->UID = 5, row->NowRank = it.now, row->PreRank = it.before;
        lists->AddIQRanking(row);
        EXPECT_EQ(Line(RANKING_TYPE::IQ_RANKING, {"Rank", "RankEffect", "Fluctuation", "FluctuationLabel"}), it.line);
    }
}

TEST_F(RankingLines, FollowTheFirstHundredCouples) {
    int most = BinaryDataReader::vecCoupleLevelTable.back();
    struct Case {
        uint32_t now, before, points;
        std::string line;
    };
    for (const Case& it :
         {Case{100, 150, 999, "100 ranking_tag_chart_new 999 "},
          {5, 0, 1000, "5 ranking_tag_chart_down 5 1,000 "},
          {2, 4, uint32_t(most), "ranking_tag_palce2 ranking_tag_chart_up 2 " + Culture::Grouped(int64_t(most)) + " "},
          {101, 101, uint32_t(most) + 1, "101 ranking_tag_chart_none " + std::to_string(most) + " "}}) {
        auto row = std::make_shared<CoupleRankingInfo>();
        row->CoupleUID = 5, row->CurrentRank = it.now, row->PrevRank = it.before, row->CouplePoint = it.points;
        lists->AddCoupleRanking(row);
        EXPECT_EQ(
            Line(RANKING_TYPE::COUPLE_RANKING, {"Rank", "RankEffect", "Fluctuation", "FluctuationLabel", "Point"}),
            it.line);
    }
}

TEST_F(RankingLines, MarkTheHighestLevelAndThePlayersOwnRow) {
    auto row = std::make_shared<LevelRankingInfo>();
    row->UID = account->uid, row->NickName = "Ann", row->Level = 7, row->LadderScore = 1'234'567;
    lists->AddLevelRanking(row);
    // Large scores are cut to thousands, not rounded: 1,234,567 becomes 1,234K, where rounding
    // would give 1,235K.
    EXPECT_EQ(Line(RANKING_TYPE::LEVEL_RANKING, {"NickName", "Point", "PointSprite", "Base"}),
              "Lv.7 Ann 1,234K ranking_tag_max ranking_private_slot_me ");
    // The list shares the row with the test, so the changes show without adding it again. With
    // another UID the base is no longer the player's own.
    row->UID = 5, row->LadderScore = 12'345, row->Gender = GENDER::MALE;
    EXPECT_EQ(Line(RANKING_TYPE::LEVEL_RANKING, {"Point", "PointSprite", "Gender", "Base"}),
              "12,345 ranking_tag_exp ranking_tag_male ranking_private_slot ");
}

TEST_F(RankingLines, GiveACoupleTwoGaugesAndASentence) {
    struct Case {
        uint32_t sent, received;
        int sender, receiver;
        int kind, percent;  // of the sentence, which is to name whoever does more
    };
    auto& sentences = BinaryDataReader::dicCoupleLoveTextTable;
    // Both gauges together are 410 long. For 17 to 3 the sender gets 348.5, rounded up to 349, and
    // the receiver the remaining 61, so the sum holds. The percentage is that of whoever does
    // more, cut down: 2 of 3 gives 66. With equal shares, or nothing done at all, it is 50 and the
    // sentence names the sender.
    for (Case it : {Case{0, 0, 205, 205, 2, 50},
                    {1, 1, 205, 205, 2, 50},
                    {1, 2, 137, 273, 3, 66},
                    {1, 3, 103, 307, 3, 75},
                    {41, 59, 168, 242, 3, 59},
                    {5, 3, 256, 154, 2, 62},
                    {17, 3, 349, 61, 2, 85},
                    {7, 0, 410, 0, 2, 100}}) {
        CoupleData couple;
        couple.SenderGender = GENDER::MALE, couple.ReceiverGender = GENDER::FEMALE;
        couple.SenderName = "Him", couple.ReceiverName = "Her";
        couple.SenderContribute = it.sent, couple.ReceiverContribute = it.received;
        CoupleShares shares = CoupleShares::Of(couple);
        EXPECT_EQ(std::pair(shares.sender, shares.receiver), std::pair(it.sender, it.receiver));
        std::string sentence = sentences.get(it.kind).get(it.percent)->Text;
        EXPECT_EQ(shares.title, Text::Replace(sentence, "{0}", it.kind == 2 ? "Him" : "Her"));
    }
    CoupleData sheAsked;
    sheAsked.SenderGender = GENDER::FEMALE, sheAsked.ReceiverGender = GENDER::MALE;
    // The gauge's sprite goes by the sender's gender, not by who asked whom.
    EXPECT_STREQ(CoupleShares::Of(sheAsked).senderSprite, "gauge_her");
}

// ---- Songs

TEST(SongFilterRules, AllStandsForNoOther) {
    // Only the first flag, which stands for All, starts as true; the other three are false.
    std::array<bool, 4> group{true};
    auto set = [&](size_t index, bool isSet) {
        SongFilter::Set(group, index, isSet);
        std::string flags;
        for (bool flag : group) flags += flag ? '1' : '0';
        return flags;
    };
    // Choosing any other flag switches All off, and further ones add up. Clearing the last of them
    // brings All back, and All itself can't be cleared while it stands alone.
    EXPECT_EQ(set(3, true), "0001");
    EXPECT_EQ(set(1, true), "0101");
    EXPECT_EQ(set(3, false), "0100");
    EXPECT_EQ(set(1, false), "1000");
    EXPECT_EQ(set(0, false), "1000");
    set(2, true);
    // Choosing All clears the flag that was set just before.
    EXPECT_EQ(set(0, true), "1000");
}

TEST(SongFilterRules, BandsLevelsGradesAndRewards) {
    auto song = [](int id, int bpm, int level, int record) {
        auto info = std::make_shared<MusicInfo>();
        info->m_ID = id, info->m_BPM = bpm, info->m_Level = level, info->Record = record;
        return info;
    };
    // The speeds sit on the edges of the bands: 90 still belongs to band 1 and 91 to band 2, 200
    // still to band 6 and 201 to band 7.
    SongFilter::Songs songs{song(7, 90, 2, 0), song(5, 91, 2, 3), song(3, 200, 11, 1), song(1, 201, 3, 3)};
    OrderedMap<int, int> rewards{{7, 50}, {5, 10}, {3, 50}};
    auto listed = [&](const SongFilter& filter) {
        std::string ids;
        for (const auto& one : filter.Apply(songs, rewards)) ids += std::to_string(one->m_ID);
        return ids;
    };
    SongFilter filter;
    EXPECT_EQ(listed(filter), "7531");
    for (auto [band, ids] : {std::pair(1, "7"), {2, "5"}, {6, "3"}, {7, "1"}}) {
        filter = {};
        SongFilter::Set(filter.BPM, size_t(band), true);
        EXPECT_EQ(listed(filter), ids);
    }
    filter = {};
    SongFilter::Set(filter.Level, 2, true);
    EXPECT_EQ(listed(filter), "75");
    // The flag's index is the record plus one, since 0 stands for All, so 4 asks for record 3.
    // Songs 5 and 1 have it, but the level chosen above still applies and leaves only song 5.
    SongFilter::Set(filter.Record, 4, true);
    EXPECT_EQ(listed(filter), "5");
    // Song 1 has no reward and counts as the lowest. Songs 7 and 3 tie at 50 and keep their order
    // in both directions, so the second list isn't simply the first one reversed.
    EXPECT_EQ(listed({.order = SongFilter::HIGH_REWARD}), "7351");
    EXPECT_EQ(listed({.order = SongFilter::LOW_REWARD}), "1573");
}

}  // namespace
