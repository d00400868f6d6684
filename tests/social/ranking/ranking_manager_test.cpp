/*
 * Feeds hand-written server answers to RankingManager and checks the lists and records it makes of
 * them. The fixture silences the server for the request types used here, so a test decides itself
 * when Tell delivers an answer, in what order, and whether one comes at all. Pump lets requests
 * and answers travel in between. The server still notes what it received, which shows how often a
 * record was really fetched.
 */
#include "social/ranking/ranking_manager.h"

#include "core/rules/game_mode.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "requests/request_fixture.h"
#include "support/this_test.h"

class RankingTest : public RequestTest {
protected:
    void SetUp() override {
        RequestTest::SetUp();
        lists = Scene::Create("RankingManager").Add<RankingManager>();
        // Requests of these types are received but not answered; otherwise the server's own
        // answers would mix with those of the tests.
        for (uint16_t type : {381, 400, 402}) world.Game.On(type, [](ServerSession&, BodyReader) {});
    }

    // Joins one field of all rows in the order of the list, with a space after each, so that order
    // and values are checked in one comparison.
    template <class Row, class Field>
    static std::string Column(const Ranking<Row>& ranking, Field field) {
        std::string column;
        for (const auto& [key, row] : ranking) column += fmt::format("{} ", (*row).*field);
        return column;
    }
    void AnswerRecord(bool isTop, int song, uint32_t score) {
        // The request has to be on its way before the answer to it is sent, hence a Pump before as
        // well as after.
        Pump(3);
        BodyWriter body;
        constexpr uint8_t ANY_KIND = 1;
        body.U8(ANY_KIND).U8(1).U32(1).I32(song).U32(9).Text("Ace", 60).Text("2026-01-31 12:00:00", 60).U32(score);
        // Only the top record carries a reward. It stands between the score and the play text, so
        // the order of these writes matters.
        if (isTop) body.U32(50);
        Tell(382, body.Text("301,1101,1201,1301,1401,1501,-1,0/100,4,1,2/250,3,0,3", 4096));
        Pump(3);
    }
    size_t RecordRequests() const { return world.Game.Received(381).size(); }

    Ref<RankingManager> lists;
};

TEST_F(RankingTest, ALadderSharesRanksAndTheGroupAlwaysHoldsThePlayer) {
    PlayerInfo::Inst()->m_LadderPoint = 850;
    int groups = 0;
    lists->SuccessFunctionGroup = {ThisTest(), [&] { ++groups; }};
    lists->ReqAllRanking();
    for (uint8_t kind : {6, 7}) {
        BodyWriter body;
        body.U8(kind).U32(2).U32(14).U8(4);
        uint32_t uid = 500;
        // The rows arrive unsorted. By score, 503 leads with 900, 502 and 504 share place 2 with
        // 800, and 501 is 4th, not 3rd. The player isn't among them, yet the group list must show
        // the 850 set above.
        for (uint32_t score : {700, 800, 900, 800}) body.U32(++uid).U8(2).Text("x", 60).U32(score);
        Tell(403, body);
    }
    Pump(3);
    EXPECT_EQ(Column(lists->GetTopRanking(), &LadderUserInfo::UID), "503 502 504 501 ");
    EXPECT_EQ(Column(lists->GetTopRanking(), &LadderUserInfo::NowRank), "1 2 2 4 ");
    EXPECT_EQ(Column(lists->GetGroupRanking(), &LadderUserInfo::LadderScore), "900 850 800 800 700 ");
    EXPECT_EQ(lists->GetGroupStr(), TextManager::GetText(TextEnum::Ranking_LadderRank02) + "14");
    EXPECT_EQ(groups, 1);
}

TEST_F(RankingTest, AListInPartsIsSortedAndReportedOnceItIsWhole) {
    int reports = 0;
    lists->SuccessFuntionRanking = {ThisTest(), [&] { ++reports; }};
    lists->ReqAllRanking();
    // The third byte tells that a row follows. A part with 0 there, as sent below, ends the list,
    // and only then may it be reported.
    auto fam = [](uint32_t uid, const char* name, uint32_t points) {
        return BodyWriter().U8(2).U8(1).U8(1).U32(1).U32(1).U32(3).U32(uid).Text(name, 60).U32(points).U32(8);
    };
    for (const BodyWriter& part : {fam(1, "Owls", 10), fam(2, "Larks", 10), fam(3, "Wrens", 20)}) Tell(401, part);
    Pump(3);
    EXPECT_EQ(reports, 0);
    Tell(401, BodyWriter().U8(2).U8(1).U8(0));
    Tell(401, BodyWriter().U8(1).U8(2));
    Pump(3);
    // Wrens lead with 20 points. Larks and Owls have 10 each, and Larks come first although Owls
    // arrived before them.
    EXPECT_EQ(Column(lists->GetFamRanking(), &FamRankingInfo::FamName), "Wrens Larks Owls ");
    EXPECT_EQ(reports, 2) << "a refused list counts as empty";
}

TEST_F(RankingTest, ExplorersHearOnceOfGettingOnTheListAndOfDroppingOff) {
    Heard messages(EventHub::OnSystemMessage);
    auto list = [&](std::optional<uint32_t> uid) {
        lists->ReqExplorerRanking();
        BodyWriter body;
        body.U8(5).U8(1).U8(uid.has_value());
        Tell(401, uid ? body.U32(1).U8(2).U32(*uid).Text("x", 60).U32(30) : body);
        PumpUntil([&] { return lists->RecvExplorerRanking(); });
    };
    list(std::nullopt);
    // An empty list still shows eight rows, which stand in for the missing explorers; the last is
    // marked as the tail.
    EXPECT_EQ(Column(lists->GetExplorerRankingList(), &LadderUserInfo::LadderGrade), "0 1 2 3 4 5 6 0 ");
    EXPECT_TRUE(lists->IsExplorerRanker(0xFFFFFFF9) && lists->GetExplorerRankingList().back().second->IsTail);
    // Only a change is told: getting on gives one message, staying on none, dropping off the
    // second, staying off none. The empty list before gave none either.
    for (uint32_t uid : {account->uid, account->uid, 999u, 999u}) list(uid);
    ASSERT_EQ(messages.Count(), 2);
    EXPECT_EQ(std::get<0>(messages.Last()), TextManager::GetText(TextEnum::GreatExplorer_Fail));
}

TEST_F(RankingTest, TheOwnRecordIsFetchedOnceUntilItIsBeaten) {
    lists->LoadRankingData(GAMEMODE::INDIVIDUAL_CLASSIC, 4);
    AnswerRecord(true, 4, 900);
    AnswerRecord(false, 4, 250);
    EXPECT_FALSE(lists->m_isIngameLoading);
    EXPECT_EQ(std::tuple(lists->TopRecord->TotalScore, lists->TopRecord->Reward), std::tuple(900, 50));
    ASSERT_TRUE(lists->YourRecord->IsAvailable);
    const JudgePlayData& report = lists->YourRecord->PlayDataArray.at(0);
    EXPECT_EQ(std::tuple(report.Score, report.Judge, report.Fever, report.Combo),
              std::tuple(100, MISSION_JUDGE::WOW, 1, 2));

    lists->LoadRankingData(GAMEMODE::INDIVIDUAL_CLASSIC, 4);
    AnswerRecord(true, 4, 950);
    // The first load asked for two records, the top one and the player's own. Loading the same
    // song again asks for the top one alone, which makes 3; after ClearYourData both are due
    // again, which makes 5.
    EXPECT_EQ(RecordRequests(), 3u);
    lists->ClearYourData();
    lists->LoadRankingData(GAMEMODE::INDIVIDUAL_CLASSIC, 4);
    AnswerRecord(true, 4, 950);
    EXPECT_EQ(RecordRequests(), 5u);
}

TEST_F(RankingTest, ALostAnswerIsNoRecordAndAClosedWindowsLoadsAreDropped) {
    auto window = std::make_unique<Lifetime>();
    // Requests go out one at a time, so only song 1 is sent and the others wait. The callbacks
    // hang on the window's lifetime and must not run after it has ended.
    for (int song : {1, 2, 3})
        lists->GetRankingData(GAMEMODE::INDIVIDUAL_CLASSIC, song, {*window, [](int, auto, auto) { ADD_FAILURE(); }});
    lists->LoadRankingData(GAMEMODE::INDIVIDUAL_CLASSIC, 4);
    window.reset();
    // Long enough for the client to give up on both lost answers. Songs 2 and 3 are dropped
    // unsent, while song 4, which doesn't belong to the window, still gets its turn.
    Pump(22 * 60);
    EXPECT_FALSE(lists->IsLoading() || lists->m_isIngameLoading);
    EXPECT_EQ(RecordRequests(), 2u) << "one for song 1, and one for song 4";
    EXPECT_EQ(lists->TopRecord->MusicID, 4);
    EXPECT_FALSE(lists->TopRecord->IsAvailable || lists->YourRecord->IsAvailable);
}

TEST_F(RankingTest, ABrokenTextIsNoRecord) {
    const std::string look = "301,1101,1201,1301,1401,1501,-1,";
    // The number after the seven parts of the look says how many more follow: 1 with 2009 is
    // right, 2 with 2009 alone is not. Then comes at least one judgement of three numbers or more,
    // set off by a slash. A comma or slash left over at the end does no harm.
    for (auto [text, isAvailable] : {std::pair(look + "1,2009/10,4,1", true),
                                     {look + "0,/10,4,1/", true},
                                     {look + "0", false},
                                     {look + "2,2009/10,4,1", false},
                                     {"301,1101/10,4,1", false},
                                     {look + "0/10,4", false},
                                     {look + "0/10,4,1/x,y,z", false},
                                     {"", false}}) {
        PlayData record{.UserUID = 9, .TotalScore = 10, .Mode = GAMEMODE::INDIVIDUAL_BUBBLE};
        record.ReadText(text);
        EXPECT_EQ(record.IsAvailable, isAvailable) << text;
        // A text that can't be read also wipes the score that the record had before, from 10 to 0.
        EXPECT_EQ(record.TotalScore, isAvailable ? 10u : 0u) << text;
    }
}
