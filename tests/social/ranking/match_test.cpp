/*
 * Plays ranking matches from the lobby button to the result, and checks the ways in which a search
 * or a room can end early. DuelWorld steers the client by touches and reads its popup, while
 * Room() looks at the server's side of the same match, so the tests can compare both. Most steps
 * wait for a state with a time limit, because client and server only move on while the bench is
 * stepped. The loading screens are checked too, by setting the fams' gold on the server and
 * reading the rows back.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "modes/ranking_match/ranking_match_result.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "server/play/career.h"
#include "server/play/ladder_queue.h"
#include "server/ranking/regulars.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/fams.h"
#include "support/dancer.h"
#include "support/lobby_world.h"

namespace {

constexpr const char* SEARCH = "RANKING_MATCH_POPUP";

// The player is of the highest grade, and so meets opponents even on days when both styles are open.
class DuelWorld : public LobbyWorld {
public:
    DuelWorld() : LobbyWorld({.prepare = Prepare}) {}

    // Null while the player is in no room, so the tests also use it as a yes-or-no answer. It asks
    // the server, not the client.
    Local::Room* Room() { return servers.Get<Local::Rooms>().RoomOf(Account()); }
    std::string Status() { return bench.Get<Label>("RANKING_MATCH_POPUP/Window/Status").Text(); }
    bool ShowsStatus(TextEnum text, double limit = 15) {
        // The popup has to be up before its label is read, hence the order of the two conditions.
        // Only the beginning is compared, so the status may go on after the text.
        return bench.StepUntil([&] { return bench.Shows(SEARCH) && Status().starts_with(TextManager::GetText(text)); },
                               limit);
    }
    bool Says(TextEnum text, double limit) { return Shows(TextManager::GetText(text), limit); }
    // An ASSERT that fails in here leaves only this helper, and the calling test runs on. The same
    // goes for FinishMatch.
    void Search() {
        Touch("RankingMatch");
        ASSERT_TRUE(ShowsStatus(TextEnum::RankingMatch_SearchForUser));
    }
    // Until the result has been shown, and the lobby is back.
    void FinishMatch(bool dances) {
        // The result is looked up anew on each step, since it doesn't exist until the match is
        // over. Both alphas must have reached 1: the panel fades in as a whole, and its Result
        // sprite has an alpha of its own.
        auto isOver = [] {
            Ref<RankingMatchResult> versus = RankingMatchResult::Find();
            return versus && versus->Object().Get<Panel>()->Alpha() == 1 &&
                   versus->Object().FindChild("Result")->Get<Sprite>()->Alpha() == 1;
        };
        ASSERT_TRUE(dances ? Dancer(bench).DanceUntil(isOver, 300) : bench.StepUntil(isOver, 300));
        ASSERT_TRUE(IsInLobby());
    }

private:
    // Static, because it is handed to the base constructor, when no DuelWorld exists yet.
    static void Prepare(LobbyWorld& world) {
        world.servers.Get<Local::Regulars>().MoveIn();
        world.Own<Local::Badges>().ladderGrade = 10;
    }
};

TEST(RankingMatch, ChosenSearchedCancelledAndPlayedOnEitherSide) {
    DuelWorld world;
    Bench& bench = world.bench;
    std::vector<uint32_t> group;  // the others' points
    for (const auto& account : world.servers.Accounts)
        if (account->uid != world.Account().uid && world.servers.Of<Local::Badges>(*account).ladderGrade == 10)
            group.push_back(world.servers.Of<Local::Career>(*account).ladderPoints);
    std::ranges::sort(group);
    // One point below the middle one of the sorted group, so at least one opponent lies within the
    // 25 points that a win brings. With others at 100, 120, 130 and 150, the player gets 129, and
    // a win would pass two of them, 130 and 150. The group must not be empty.
    uint32_t own = world.Own<Local::Career>().ladderPoints = group[group.size() / 2] - 1;
    auto passed = std::ranges::count_if(group, [=](uint32_t points) { return points > own && points <= own + 25; });

    world.Touch("RankingMatch");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("RANKING_MATCH_MODE/Window/Classic"); }));
    bench.Look("social/ranking/match_style");
    world.Touch("RANKING_MATCH_MODE/Window/Classic");
    ASSERT_TRUE(world.ShowsStatus(TextEnum::RankingMatch_SearchForUser));
    bench.StepSeconds(1);
    bench.Look("social/ranking/match_search");
    EXPECT_EQ(bench.Get<Label>("RANKING_MATCH_POPUP/Window/Group/Played").Text(), "0");
    world.Touch("RANKING_MATCH_POPUP/Window/Cancel");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows(SEARCH); }));
    // Leaves the server time to open a room for the cancelled search after all, which it must not
    // do.
    bench.StepSeconds(8);
    EXPECT_FALSE(world.Room());

    // Search needs no touch on the style window any more, as Classic was chosen above.
    world.Search();  // the second one is hosted by the player
    ASSERT_TRUE(world.ShowsStatus(TextEnum::RankingMatch_WaitForAnswer));
    EXPECT_EQ(world.Room()->masterUid, world.Account().uid);
    ASSERT_TRUE(bench.StepUntil(SceneManager::InGameMode, 60));
    world.FinishMatch(true);
    EXPECT_EQ(world.Own<Local::Career>().DuelsToday(world.servers), 1u);

    world.Search();
    bench.StepSeconds(1);
    bench.Look("social/ranking/match_risen");
    EXPECT_EQ(bench.Get<Label>("RANKING_MATCH_POPUP/Window/Group/Played").Text(), "1");
    // The number was counted before the first match from the points held then, so it is right only
    // if that match was won and added exactly 25. That is why the player dances in it.
    EXPECT_TRUE(bench.Shows(fmt::format("[ffd400]{}[-]", passed))) << "a win brings 25 points";
    ASSERT_TRUE(bench.StepUntil([&] { return world.Room(); }, 15));
    EXPECT_NE(world.Room()->masterUid, world.Account().uid);
    ASSERT_TRUE(bench.StepUntil(SceneManager::InGameMode, 60));
    // Nobody dances this time; the match has to reach its result and the lobby all the same.
    world.FinishMatch(false);
}

TEST(RankingMatch, EndsWhenTheOtherSideIsLate) {
    using Deed = std::function<void(DuelWorld&)>;
    auto keepFromReady = [](DuelWorld& world) {
        // Waits for both members, since the computer player's manners can only be changed once it
        // is in the room.
        world.bench.StepUntil([&] { return world.Room() && world.Room()->members.size() == 2; }, 30);
        for (const Local::Member& member : world.Room()->members)
            if (member.IsComputer()) world.servers.Get<Local::ComputerPlayers>().MannersOf(member).getsReady = false;
    };
    auto fillRoom = [](DuelWorld& world) {
        world.bench.StepUntil([&] { return world.Room(); }, 30);
        // Closes each player slot that is still free, so that no opponent can enter and the host
        // waits in vain.
        for (int slot = 0; slot < Local::Room::PLAYER_SLOTS; ++slot)
            if (!world.Room()->InSlot(Local::Role::Player, slot))
                world.Room()->closedSlots.insert({Local::Role::Player, slot});
    };
    auto slowDownload = [](DuelWorld& world) {
        world.servers.Dice.seed(3);  // draws a song that the lobby hasn't played
        // At 90 seconds the song takes longer than the 80 for which the message is awaited below,
        // so the match can't be saved by a late download.
        world.content->Misbehave("/music/", {.seconds = 90});
    };
    auto keepOptions = [](DuelWorld& world) {
        // An empty handler takes the message and sends nothing back, so the client is left without
        // an answer.
        world.servers.Game.On(337, [](ServerSession&, BodyReader) {});
        world.bench.StepUntil([&] { return world.Room(); }, 30);
    };
    struct Case {
        const char* what;
        Deed spoil;
        TextEnum text;
    };
    for (const Case& it : {Case{"not ready", keepFromReady, TextEnum::RankingMatch_CancelCauseEmenyMusic},
                           {"not there", fillRoom, TextEnum::RankingMatch_TimeOut},
                           {"no song", slowDownload, TextEnum::RankingMatch_CancelCauseMusic},
                           {"no options", keepOptions, TextEnum::RankingMatch_TimeOut}}) {
        SCOPED_TRACE(it.what);
        // A new world for each case, because the deeds change handlers, dice and slots that would
        // otherwise spoil the next one.
        DuelWorld world;
        PlayerInfo::Inst()->SelectGameMode(GAMEMODE::RANK_BUBBLE);
        world.Search();
        // The first search is given up on purpose: the one after it is hosted by the player, and
        // the deeds below count on that.
        world.Touch("RANKING_MATCH_POPUP/Window/Cancel");
        world.bench.StepUntil([&] { return !world.bench.Shows(SEARCH); });
        world.Search();  // the player hosts it
        it.spoil(world);
        EXPECT_TRUE(world.Says(it.text, 80));
        world.bench.StepSeconds(2);
        EXPECT_FALSE(world.Room() || world.bench.Shows(SEARCH));
        EXPECT_TRUE(world.IsInLobby());
    }
}

TEST(RankingMatch, LoadingScreensShowTheLadderGroupAndTheFamsMedals) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.servers.Get<Local::Regulars>().MoveIn(); }});
    Bench& bench = world.bench;
    PlayerInfo::Inst()->SelectGameMode(GAMEMODE::RANK_CLASSIC);
    world.Touch("RankingMatch");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("RankingMatchRoomLoading"); }));
    bench.Step(3);
    bench.Look("social/ranking/loading_ladder");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("LoadingScene"); }, 60));

    // Gives the fams their gold in list order, shows the loading screen afresh and returns its
    // rows as name, gold and rank run together. "Velvet Shoes34" is thus 3 gold on place 4. The
    // first three rows have no rank text, and the player's own fam follows the five best with "-"
    // for a rank.
    auto medals = [&](std::vector<int> gold, uint32_t ownFam) {
        std::vector<Local::Fam>& fams = world.servers.Shared<Local::Fams>().all;
        for (size_t i = 0; i < fams.size(); ++i) fams[i].gold = i < gold.size() ? uint32_t(gold[i]) : 0;
        PlayerInfo::Inst()->SetFam(ownFam != 0 ? FamTie::Member : FamTie::None, ownFam, "Wrens");
        // The screen is taken down and awaited first, or the wait for the medals could be met by
        // rows of the call before.
        UIManager::Inst()->Loading(false);
        bench.StepUntil([&] { return !bench.Shows("RankingFigureRoomLoading"); });
        UIManager::Inst()->SetLoadingBg(BGType::Figure_Classic);
        UIManager::Inst()->Loading(true);
        bench.StepUntil([&] { return bench.Shows("RankingFigureRoomLoading/Medals/1"); });
        std::string shown;
        for (Ref<SceneObject> row : bench.Find("RankingFigureRoomLoading/Medals").Children()) {
            // Rows without a fam are switched off, not removed. With no fam of the player's own,
            // the sixth one is skipped here and five remain.
            if (!row->IsActive()) continue;
            auto text = [&](const char* part) { return row->FindChild(part)->Get<Label>()->Text(); };
            shown += fmt::format("{}{}{} ", text("Name"), text("Gold"), text("Rank"));
        }
        return shown;
    };
    EXPECT_EQ(medals({1, 9, 5, 7, 3, 2}, 6), "Moonwalk9 Larks7 Sunday Club5 Velvet Shoes34 Bassline25 Bassline2- ");
    bench.Look("social/ranking/loading_medals");
    // Fam 99 isn't on the server's list, so its row falls back on the player's own fam name and 0
    // gold.
    EXPECT_EQ(medals({1, 9, 5, 7, 3, 2}, 99), "Moonwalk9 Larks7 Sunday Club5 Velvet Shoes34 Bassline25 Wrens0- ");
    EXPECT_EQ(medals({1, 9, 5, 7, 3, 2}, 0), "Moonwalk9 Larks7 Sunday Club5 Velvet Shoes34 Bassline25 ");
}

TEST(RankingMatch, ACancelThatTheServerDoesNotUnderstandCanBeRepeated) {
    DuelWorld world;
    PlayerInfo::Inst()->SelectGameMode(GAMEMODE::RANK_BUBBLE);
    world.Search();
    int cancels = 0;
    world.servers.Game.On(402, [&](ServerSession& session, BodyReader body) {
        body.Raw(8);
        // Only a cancel, told by the 5 after the first eight bytes, is answered. The first answer
        // carries 9, which the client doesn't know, so it reports an error and keeps the popup
        // open; the second carries 1 and closes it.
        if (body.U8() == 5) session.Send(403, BodyWriter().U8(5).U8(++cancels == 1 ? 9 : 1));
    });
    world.Touch("RANKING_MATCH_POPUP/Window/Cancel");
    EXPECT_TRUE(world.Says(TextEnum::UnKnown_Error, 5));
    EXPECT_TRUE(world.bench.Shows(SEARCH));
    world.Touch("RANKING_MATCH_POPUP/Window/Cancel");
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.bench.Shows(SEARCH); }));
    EXPECT_EQ(cancels, 2);
}

}  // namespace
