/*
 * Plays the fam window end to end: a test arranges accounts and fams on local servers, touches
 * widgets by path, steps simulated time and compares the screen, the client's copies and the
 * servers' records. FamWorld starts the player inside a fam of their own, while LobbyWorld and
 * RoomWorld serve those who begin without one or sit in a room. Callbacks given to the
 * constructors set up the data beforehand; later edits to server data test whether the client asks
 * again or is told by a message. Misbehave makes the servers deny, delay or swallow requests and
 * stays in force until it is set again, so where it stands decides which request is hit.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "net/request/net_loading.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "room/state/waitingroom_state.h"
#include "server/items/belongings.h"
#include "server/ranking/regulars.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/fam_affairs.h"
#include "server/social/fam_office.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_member_rows.h"
#include "social/fam/fam_ui.h"
#include "social/fam/fam_world.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"
#include "social/profile/character_info_ui.h"
#include "support/room_world.h"
#include "support/sample_world.h"
#include "support/wanderer.h"

using namespace std::string_literals;
using Local::Fam;
using Local::FamOffice;
using Local::Fams;

namespace {

// Ids of two things of kind GENERAL. Founding a fam uses up the first and handing one over the
// second, which the tests prove by finding nullptr afterwards.
constexpr uint32_t CHARTER = 1, HANDOVER = 23;

// Picks the fam with the most points, the first of them on a tie. The iterator is dereferenced at
// once, so the list must hold at least one fam before this is called.
std::string FirstFam(LobbyWorld& world) {
    return std::ranges::max_element(world.servers.Shared<Fams>().all, {}, &Fam::points)->name;
}

}  // namespace

TEST(FamWalk, AFoundingDayThatIsKnownOnlyLaterShowsByItself) {
    // One tick past the start of the calendar still lies on its very first day, hence the
    // 0001.01.01 below.
    constexpr int64_t UNKNOWN = 1;
    FamWorld world(1, [](FamWorld& world) { world.OwnFam()->founded = UNKNOWN; });
    world.OpenWindow();
    EXPECT_EQ(world.Text("Card/Fam/Day/Value"), "0001.01.01");
    world.OwnFam()->founded = DateTime(2026, 3, 1).Ticks();
    // Nothing is touched in between: the open window has to pick up the new day on its own within
    // this time.
    world.bench.StepSeconds(1.5);
    EXPECT_EQ(world.Text("Card/Fam/Day/Value"), "2026.03.01");
}

TEST(FamWalk, AFamIsFoundedByTouch) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        // Pays for the charter that is bought below.
        world.Own<Local::Belongings>().cash = 500;
        // Takes the name Owls, so that the last entry in the list of bad names meets a fam that
        // already has it.
        world.servers.Shared<Fams>().all.push_back({.uid = 1, .name = "Owls", .masterUid = 1});
    }});
    Bench& bench = world.bench;
    auto touch = [&](const std::string& what, double seconds = 1) { world.Touch(what), bench.StepSeconds(seconds); };
    auto found = [&](const std::string& name) {
        bench.Get<InputField>("POPUP_FAM_CREATE/Window/Name").SetValue(name);
        touch("POPUP_FAM_CREATE/Window/Create");
    };
    touch("FamButton");
    bench.Look("social/fam/found");
    touch("POPUP_FAM_CREATE/Window/Create");  // there is no charter yet
    // Touching Create without a charter led to this purchase instead of founding anything. The
    // charter must then lie among the belongings before a name is tried.
    touch("BUYINGOPTION_COMMON/Window/Buy");
    EXPECT_NE(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, CHARTER), nullptr);
    bench.StepSeconds(3);

    // Each name breaks one rule only: a space inside, nothing at all, a single letter, and a name
    // that is taken. The popup has to stay open throughout, as the next round types into the same
    // field.
    for (auto [name, complaint] : {std::pair("My Fam", TextEnum::String_Error_Space),
                                   {"", TextEnum::Fam_Error_CreatePopup_NameNull},
                                   {"W", TextEnum::Fam_Error_CreatePopup_FamName},
                                   {"Owls", TextEnum::Fam_Error_CreatePopup_Duplication}}) {
        found(name);
        EXPECT_TRUE(bench.Shows(TextManager::GetText(complaint))) << name;
        bench.StepSeconds(3);
    }
    found("Wrens");
    bench.StepUntil([] { return !Scene::Find("POPUP_FAM_CREATE"); });
    EXPECT_EQ(world.Own<Local::Badges>().famName, "Wrens");
    // The charter is spent by the founding and not by the refused attempts before it, since those
    // left enough to found Wrens.
    EXPECT_EQ(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, CHARTER), nullptr);

    touch("FamButton", 5);
    EXPECT_TRUE(Fam_UI::Opened());
    EXPECT_EQ(bench.Get<Label>("Card/Fam/FamName").Text(), "Level 1 Wrens");
    bench.Look("social/fam/own");
    touch("Tabs/Board");
    EXPECT_EQ(bench.Get<Label>("Beside/Banner/Name").Text(), "Luna");
    touch("FAM_WINDOW/Slide/Close");
    EXPECT_FALSE(Fam_UI::Opened());

    // The client has to learn name and grade afresh from what the servers kept, so this fails if
    // the founding lived only in memory.
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_FamName, "Wrens");
    EXPECT_EQ(PlayerInfo::Inst()->m_FamGrade, FamGrade::MASTER);
}

TEST(FamWalk, ANewFamIsKnownThoughTheNextQuestionGetsNoAnswer) {
    LobbyWorld world(
        {.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().Add(Local::ThingKind::GENERAL, CHARTER); }});
    Bench& bench = world.bench;
    world.Touch("FamButton");
    bench.StepSeconds(1);
    bench.Get<InputField>("POPUP_FAM_CREATE/Window/Name").SetValue("Wrens");
    world.Touch("POPUP_FAM_CREATE/Window/Create");
    // Waits for the server's own record and not for the screen. Silence that began earlier would
    // swallow the founding itself; this way it hits what the client asks next.
    bench.StepUntil([&] { return world.Own<Local::Badges>().famName == "Wrens"; });
    world.servers.Misbehave(Trouble::Silent);
    // The unanswered question has to end in a message the player can close, here within 20
    // seconds, and not in endless waiting.
    EXPECT_TRUE(bench.StepUntil([] { return UIManager::Inst()->IsShowing(UITYPE::POPUP_OK); }, 20));
    world.servers.Misbehave(Trouble::None);
    world.Touch("Popup_Ok/Close");
    EXPECT_TRUE(bench.StepUntil([] { return !Scene::Find("POPUP_FAM_CREATE"); }, 20));
    world.Touch("FamButton");
    EXPECT_TRUE(bench.StepUntil([] { return bool(Fam_UI::Opened()); }, 5)) << "another charter would be sold";
    bench.StepSeconds(1);
    EXPECT_TRUE(bench.Shows("Buttons/BreakUp")) << "its founder is the master";
}

// Who may join, who rises and who goes.
TEST(FamWalk, TheMasterRunsTheFam) {
    FamWorld world(2, [](FamWorld& world) {
        // These two apply before the window opens and a third only after it, so the list under the
        // Waiting tab can't be one that was read before opening.
        for (int i = 2; i < 4; ++i) world.OwnFam()->applicants.push_back(world.Computer(i).uid);
    });
    Bench& bench = world.bench;
    world.OpenWindow();
    world.OwnFam()->applicants.push_back(world.Computer(4).uid);
    world.TouchAndWait("Tabs/Waiting");
    EXPECT_TRUE(bench.Shows(world.Computer(4).name));
    EXPECT_TRUE(bench.Shows("FamReqNotice"));
    bench.Look("social/fam/waiting");
    // Row 0 is touched both times because an answered applicant leaves the list and the next one
    // moves up. The two accepted are computers 2 and 3, which leaves computer 4, the last to
    // apply, for Defuse.
    for (int i = 0; i < 2; ++i) world.TouchAndWait("Card/Waiting/List/View/Rows/0/Accept", 1.5);
    world.TouchAndWait("Card/Waiting/List/View/Rows/0/Defuse", 1.5);
    // The master, the two members from the start and the two just accepted make five.
    EXPECT_EQ(world.Office().Members(*world.OwnFam()).size(), 5u);
    EXPECT_TRUE(world.OwnFam()->applicants.empty());
    EXPECT_EQ(world.Office().FamOf(world.Computer(4)), nullptr);
    EXPECT_FALSE(bench.Shows("FamReqNotice"));

    world.TouchAndWait("Tabs/Members", 1.5);
    bench.Look("social/fam/members");
    const std::string row = "Card/Members/List/View/Rows/1";  // below the master
    std::string name = world.Text(row + "/Text");
    // The row only shows a name, so the account behind it is looked up on the server. That keeps
    // the test free of guesses about which member stands second.
    GameAccount& member = *world.servers.FindByName(name);
    EXPECT_FALSE(bench.Shows("FAM_WINDOW/Slide/Card/Members/List/View/Rows/0/Mail")) << "nobody writes to oneself";
    world.TouchAndWait("Card/Members/EditButton");
    bench.Look("social/fam/edit");
    // Grade changes and expulsions are asked back first, so a touch on the row alone changes
    // nothing until Yes is touched as well.
    auto agree = [&](const std::string& button) {
        world.TouchAndWait("FAM_WINDOW/Slide/" + row + "/" + button);
        world.TouchAndWait("Popup_YesOrNo/Yes", 1.5);
    };
    // The same button works both ways: it raises a plain member to submaster, and the second touch
    // takes that back.
    agree("Rating");
    EXPECT_EQ(world.Office().GradeOf(member), FamOffice::SUBMASTER);
    agree("Rating");
    EXPECT_EQ(world.Office().GradeOf(member), FamOffice::NORMAL);
    agree("Ban");
    EXPECT_EQ(world.Office().Members(*world.OwnFam()).size(), 4u);
    // The client keeps its own member list, which must shrink along with the server's from five to
    // four.
    EXPECT_EQ(FamManager::Inst()->m_FamInfo.MemberList.size(), 4u);

    Fam& fam = *world.OwnFam();
    // Writing the server's record tells the client nothing. The message after it carries the news,
    // and the edit button has to vanish without a touch.
    fam.masterUid = world.Computer(2).uid;
    world.servers.Game.SendAll(388, BodyWriter().U8(25).U32(fam.uid).U32(fam.masterUid));
    bench.StepSeconds(2);
    EXPECT_FALSE(bench.Shows("Members/EditButton")) << "somebody else runs it now";
}

TEST(FamWalk, AnApplicantWhoHasWithdrawnGoesFromTheList) {
    // Both answers get a world of their own, since the first one already empties the client's
    // list.
    for (const char* answer : {"Accept", "Defuse"}) {
        FamWorld world(1, [](FamWorld& world) { world.OwnFam()->applicants.push_back(world.Computer(2).uid); });
        world.OpenWindow();
        world.TouchAndWait("Tabs/Waiting");
        // The row is still on the screen while the server no longer knows the request, so the
        // touch below acts on stale data.
        world.OwnFam()->applicants.clear();
        world.TouchAndWait(std::string("Card/Waiting/List/View/Rows/0/") + answer, 1.5);
        EXPECT_TRUE(world.bench.Shows("This player's request no longer exists.")) << answer;
        EXPECT_TRUE(FamManager::Inst()->m_FamInfo.WaitingUser.empty());
    }
}

// A member is looked at, written to and followed, and the look is taken to the shop.
TEST(FamWalk, AMemberIsMet) {
    constexpr uint32_t TUNIC = 4302;
    FamWorld world(2, [](FamWorld& world) {
        auto& clothes = world.servers.Of<Local::Belongings>(world.Computer(1));
        // Takes off whatever is worn from the same hundred as the tunic: 4302 / 100 is 43, so ids
        // 4300 to 4399 are no longer used and the tunic added next has no rival.
        for (Local::OwnedThing& thing : clothes.things) thing.isUsed = thing.isUsed && thing.id / 100 != TUNIC / 100;
        clothes.Add(Local::ThingKind::PART, TUNIC).isUsed = true;
    });
    Bench& bench = world.bench;
    world.OpenWindow();
    world.TouchAndWait("Tabs/Members", 1.5);
    // Finds the row of the man or the woman among the two computer players, asking the server for
    // the gender behind the name shown. It is called anew before each touch, so a list that has
    // been put in another order does no harm.
    auto rowOf = [&](uint8_t gender) {
        for (int i = 1; i < 3; ++i) {
            std::string row = fmt::format("FAM_WINDOW/Slide/Card/Members/List/View/Rows/{}", i);
            if (world.servers.FindByName(bench.Get<Label>(row + "/Text").Text())->gender == gender) return row;
        }
        return std::string();
    };
    // PlaceOf gives a position on the screen, so the touch lands on whatever takes touches there,
    // in this case the row around the points.
    bench.Touch(bench.PlaceOf(rowOf(GameAccount::MALE) + "/Point"));
    bench.StepSeconds(4);
    std::string he = bench.Get<Label>(rowOf(GameAccount::MALE) + "/Text").Text();
    EXPECT_EQ(world.Text("Beside/Banner/Name"), he);
    // An id without an account must leave the character and the name beside the list as they were.
    FamManager::Inst()->Preview(987654);  // who has deleted the account since
    bench.StepSeconds(1);
    EXPECT_EQ(world.Text("Beside/Banner/Name"), he) << "nobody else can stand there";
    world.TouchAndWait("FAM_WINDOW/Slide/Beside/Outfit");
    EXPECT_TRUE(Fam_UI::Opened()) << "his clothes aren't hers";

    world.TouchAndWait(rowOf(GameAccount::MALE) + "/Mail", 1);
    EXPECT_TRUE(bench.Shows("MAIL_POPUP"));
    world.TouchAndWait("MAIL_POPUP/Window/Close", 1);

    bench.Touch(bench.PlaceOf(rowOf(GameAccount::FEMALE) + "/Point"));
    bench.StepSeconds(4);
    bench.Touch("FAM_WINDOW/Slide/Beside/Outfit");
    EXPECT_TRUE(bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SHOP; }, 20));
    // A count above zero would mean a request or load begun in the window was still held open
    // after the change of scene.
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

TEST(FamWalk, AMemberIsFollowedIntoTheRoom) {
    FamWorld world(0);
    // The fam starts without computer players. The one who opened this room joins afterwards, so
    // row 1, below the player, can only be somebody who sits in a known room.
    Local::Room& room = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {}, 1);
    world.Office().Join(room.members.front().account, *world.OwnFam());
    world.OpenWindow();
    world.TouchAndWait("Tabs/Members", 1.5);
    world.Touch("Members/List/View/Rows/1/Together");
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::WAITINGROOM; }, 60));
    // Reaching the scene isn't enough: the room on the server must list the player too, and it
    // must be this very room.
    EXPECT_TRUE(room.Find(world.Account().uid));
}

// Who is there comes first, then the grades, then the points.
TEST(FamWalk, MembersStandInOrder) {
    FamWorld world(3, [](FamWorld& world) {
        // Writes points and grade straight into the member's record, which exists only once the
        // account belongs to the fam. That is why Ann joins before she is placed.
        auto place = [&](GameAccount& one, uint32_t points, bool isSubmaster) {
            Local::FamMember& member = world.servers.Of<Local::FamMember>(one);
            member.points = points, member.isSubmaster = isSubmaster;
        };
        GameAccount& away = world.servers.AddAccount("phone-2", "Ann", GameAccount::FEMALE);
        world.Office().Join(away, *world.OwnFam());
        // Ann has the most points of those placed and is a submaster, yet she must come last
        // because she isn't there. With these numbers no lower rule can hide a mistake in a higher
        // one.
        place(away, 9000, true);
        // Among those present the submaster with 5 points goes before 1500 and 100, so the grade
        // outweighs the points, and only the two plain members are sorted by points.
        place(world.Computer(0), 100, false);
        place(world.Computer(1), 1500, false);
        place(world.Computer(2), 5, true);
    });
    world.OpenWindow();
    world.TouchAndWait("Tabs/Members", 1.5);
    std::vector<std::string> names;
    for (int i = 0; i < 5; ++i) names.push_back(world.Text(fmt::format("Card/Members/List/View/Rows/{}/Text", i)));
    EXPECT_THAT(names, testing::ElementsAre("Luna", world.Computer(2).name, world.Computer(1).name,
                                            world.Computer(0).name, "Ann"));
    EXPECT_EQ(world.Text("Card/Members/List/View/Rows/4/Time"), "---") << "Ann has never been there";
    // The news carries only an account and its new name. The row must change in place and keep its
    // points, written with a comma between the thousands.
    world.servers.Game.SendAll(395, BodyWriter().U32(world.Computer(1).uid).Text("Zoe", 60));
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Text("Card/Members/List/View/Rows/2/Text"), "Zoe");
    EXPECT_EQ(world.Text("Card/Members/List/View/Rows/2/Point"), "1,500");
}

// What the fam says of itself, and what its members say.
TEST(FamWalk, TheBoardKeepsWhatIsWritten) {
    auto write = [](FamWorld& world, int number) {
        auto& boards = world.servers.Shared<Local::FamBoards>();
        Local::Note& note = boards.Write(world.servers, 7, world.Computer(0).uid, fmt::format("Note {}", number));
        // With ten million ticks to the second, this puts note 0 ten thousand seconds into the
        // past and each later one a second after the one before. Notes written at the same moment
        // would otherwise have no clear order.
        note.written += number * 10'000'000LL - 100'000'000'000LL;
    };
    FamWorld world(1, [&](FamWorld& world) {
        // Thirteen notes exist before the window opens. Number 13 is written after that, so the
        // board must be read when its tab is touched.
        for (int i = 0; i < 13; ++i) write(world, i);
    });
    Bench& bench = world.bench;
    world.OpenWindow();
    write(world, 13);
    world.TouchAndWait("Introduction/Text");
    bench.Type("We [b]dance");
    bench.Touch("Introduction/Edit");
    bench.StepSeconds(1);
    // The opening bracket is stored as its full-width twin, so [b] is shown as typed and doesn't
    // work as a markup tag. The closing bracket alone does nothing and stays.
    EXPECT_EQ(world.OwnFam()->introduction, "We ［b]dance");

    world.TouchAndWait("Tabs/Board", 1);
    EXPECT_TRUE(bench.Shows("Note 13"));
    world.TouchAndWait("Board/Edit");
    bench.Look("social/fam/notice");
    bench.PressKey(Key::Escape);
    bench.StepSeconds(0.5);
    EXPECT_FALSE(bench.Shows("NoticeEditor"));
    world.TouchAndWait("Board/Edit");
    bench.Get<InputField>("NoticeEditor/Notice").SetValue("Team songs at eight, every evening. Bring your best shoes!");
    // A refusal must leave the editor open with its text, because the second Save below sends it
    // without typing it again.
    world.servers.Misbehave(Trouble::Deny);
    world.TouchAndWait("NoticeEditor/Buttons/Save", 4);
    EXPECT_TRUE(bench.Shows("NoticeEditor")) << "nothing is saved yet";
    world.servers.Misbehave(Trouble::None);
    world.TouchAndWait("NoticeEditor/Buttons/Save", 1);
    EXPECT_FALSE(bench.Shows("NoticeEditor"));
    EXPECT_TRUE(bench.Shows(world.OwnFam()->notice));
    EXPECT_FALSE(world.OwnFam()->notice.empty());

    InputField& note = bench.Get<InputField>("Writing/Note");
    // A text that is turned down for its words stays in the field, as does the next one, which the
    // server denies. The field may only be emptied once a note is really on the board.
    note.SetValue("You nitwits");
    world.TouchAndWait("Writing/Send", 1);
    EXPECT_EQ(note.Value(), "You nitwits") << "to be put in other words";
    note.SetValue("Hello [fam]");
    world.servers.Misbehave(Trouble::Deny);
    world.TouchAndWait("Writing/Send", 1);
    EXPECT_EQ(note.Value(), "Hello [fam]");
    world.servers.Misbehave(Trouble::None);
    bench.StepSeconds(4);
    world.TouchAndWait("Writing/Send", 1);
    // A reference to the server's own board, not a copy, so the checks after the deletion see the
    // list as it is by then.
    auto& notes = world.servers.Shared<Local::FamBoards>().boards[7];
    // Notes 0 to 13 are fourteen, and the greeting is the fifteenth. The two failed attempts must
    // have added nothing.
    ASSERT_EQ(notes.size(), 15u);
    EXPECT_EQ(notes.back().text, "Hello ［fam]");
    EXPECT_TRUE(bench.Shows("Hello ［fam]"));
    bench.Look("social/fam/board");

    for (int i = 0; i < 8; ++i) {
        bench.Drag({900, 200}, {900, 560});
        bench.StepSeconds(0.5);
    }
    EXPECT_TRUE(bench.Shows("Note 0")) << "pulling past the end reads the next page";
    // The height comes from the note and the x from the column of buttons at its side, so this
    // hits the one that removes Note 0 and no other.
    bench.Touch(glm::vec2(1186, bench.PlaceOf("Note 0").y));
    bench.StepSeconds(1);
    EXPECT_FALSE(bench.Shows("Note 0"));
    EXPECT_EQ(notes.front().text, "Note 1");
    // Fifteen less the removed note would be fourteen; the answer of a member brings the count
    // back up.
    EXPECT_EQ(notes.size(), 15u) << "a member has answered meanwhile";
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

TEST(FamWalk, WhatAnotherAdministratorWritesIsNotUndone) {
    FamWorld world(1, [](FamWorld& world) { world.OwnFam()->introduction = world.OwnFam()->notice = "Old words"; });
    Bench& bench = world.bench;
    Fam& fam = *world.OwnFam();
    world.OpenWindow();
    // Both texts are being edited, each still showing Old words, when the other administrator's
    // change comes in.
    world.TouchAndWait("Introduction/Text");
    world.TouchAndWait("Tabs/Board");
    world.TouchAndWait("Board/Edit");
    fam.introduction = fam.notice = "New words";
    world.servers.Game.SendAll(390, BodyWriter().U8(18).U8(1).Text("New words", 1000));
    bench.StepSeconds(1);
    // The open editor takes over the new notice. Saving it right after therefore writes New words
    // back, where a stale field would have restored the old ones.
    EXPECT_EQ(bench.Get<InputField>("NoticeEditor/Notice").Value(), "New words");
    world.TouchAndWait("NoticeEditor/Buttons/Save", 1);

    world.TouchAndWait("Tabs/Fam", 1);
    world.TouchAndWait("Introduction/Text");
    // Only one character is typed, so the result shows what the field held before: New words!
    // proves that the introduction was refreshed too.
    bench.Type("!");
    world.TouchAndWait("Introduction/Edit");
    world.TouchAndWait("FAM_WINDOW/Slide/Close", 2);
    EXPECT_EQ(fam.introduction, "New words!");
    // Changed without any message while the window is shut, so opening it again has to ask the
    // server and not show what it remembers.
    fam.introduction = "Newer words";
    world.OpenWindow();
    bench.StepSeconds(2);
    // Joins introduction and notice to check both at once: Newer words from the field, followed by
    // New words from the server.
    EXPECT_EQ(bench.Get<InputField>("Introduction/Text").Value() + fam.notice, "Newer wordsNew words");
}

// Renaming, handing over and dissolving. Each takes its item.
TEST(FamWalk, AFamChangesNameAndMasterAndEnds) {
    // Enough for both things that are bought on the way, one for the new name and one for the
    // handover.
    FamWorld world(1, [](FamWorld& world) { world.Own<Local::Belongings>().cash = 5000; });
    Bench& bench = world.bench;
    // The first touch finds the item missing and offers it for sale. Owning it, the player touches
    // the same option again and gets to the window it opens.
    auto buy = [&](const std::string& option) {
        world.TouchAndWait(option, 1);
        world.TouchAndWait("BUYINGOPTION_COMMON/Window/Buy", 4);
        world.TouchAndWait(option, 1);  // the same button leads on now
    };
    world.OpenWindow();
    world.TouchAndWait("Buttons/Option", 1);
    bench.Look("social/fam/options");
    buy("FAM_OPTION/Window/NameChange");
    bench.Look("social/fam/rename");
    bench.Get<InputField>("FAM_NAME_CHANGNE/Window/Input").SetValue("Larks");
    world.TouchAndWait("FAM_NAME_CHANGNE/Window/Buttons/Confirm");
    world.TouchAndWait("Popup_YesOrNo/Yes", 4);
    EXPECT_EQ(world.OwnFam()->name, "Larks");
    EXPECT_FALSE(bench.Shows("FAM_NAME_CHANGNE"));
    // The page behind the popup has to show the new name without being opened again.
    EXPECT_EQ(world.Text("Card/Fam/FamName"), "Level 1 Larks");

    world.TouchAndWait("Buttons/Option", 1);
    buy("FAM_OPTION/Window/Handover");
    world.TouchAndWait("FAM_HANDOVER/Window/Buttons/Confirm");
    EXPECT_TRUE(bench.Shows("Choose a member first."));
    bench.StepSeconds(3);
    const std::string rows = "FAM_HANDOVER/Window/List/View/Rows/";
    // Row 0 is the player, who can't be chosen. The message has to come up within a second, and
    // the choice then moves on to row 1.
    bench.Touch(bench.PlaceOf(rows + "0/Point"));
    EXPECT_TRUE(bench.StepUntil([&] { return bench.Shows("You are already the master."); }, 1));
    bench.StepSeconds(3);
    bench.Touch(bench.PlaceOf(rows + "1/Point"));
    bench.Look("social/fam/handover");
    world.TouchAndWait("FAM_HANDOVER/Window/Buttons/Confirm");
    world.TouchAndWait("Popup_YesOrNo/Yes", 4);
    EXPECT_EQ(world.OwnFam()->masterUid, world.Computer(0).uid);
    EXPECT_FALSE(Fam_UI::Opened());
    // The handover item is used up only now, with the change of master on the server.
    EXPECT_EQ(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, HANDOVER), nullptr);

    world.OpenWindow();
    // The former master is a plain member after the handover, so leaving takes the place of
    // dissolving.
    EXPECT_FALSE(bench.Shows("Buttons/BreakUp"));
    world.TouchAndWait("Buttons/Leave");
    world.TouchAndWait("Popup_YesOrNo/Yes", 2);
    // OwnFam follows the player's account, so it yields nullptr as soon as the player has left,
    // although the fam itself lives on.
    EXPECT_EQ(world.OwnFam(), nullptr);
    EXPECT_FALSE(Fam_UI::Opened());
    EXPECT_FALSE(PlayerInfo::Inst()->m_IsFam);
    world.TouchAndWait("FamButton", 1);
    EXPECT_TRUE(bench.Shows("POPUP_FAM_CREATE")) << "there is a new one to found";
}

TEST(FamWalk, ASecondTapIsNoAnswerToTheNextApplicant) {
    FamWorld world(1, [](FamWorld& world) {
        for (int i = 2; i < 5; ++i) world.OwnFam()->applicants.push_back(world.Computer(i).uid);
    });
    world.OpenWindow();
    world.TouchAndWait("Tabs/Waiting");
    for (size_t left : {2, 1}) {
        // The position is taken once and touched twice. After the first answer another applicant
        // stands at that very spot, and the second tap would hit them.
        glm::vec2 button = world.bench.PlaceOf(left == 2 ? "Waiting/List/View/Rows/0/Accept" : "Rows/0/Defuse");
        world.bench.Touch(button);
        // In the first round the second tap follows after 0.15 seconds. In the second round
        // answers take 0.6 seconds and the tap comes after 0.75, when the next applicant is
        // already in the row. Of three applicants two and then one must be left, so the guard has
        // to outlast the answer for a moment.
        world.bench.StepSeconds(left == 2 ? 0.15 : 0.75);
        world.bench.Touch(button);
        world.bench.StepSeconds(3);
        EXPECT_EQ(world.OwnFam()->applicants.size(), left);
        world.servers.Misbehave(Trouble::Delay, 0.6);  // the next one comes up before the second tap
    }
}

TEST(FamWalk, ASecondTapDoesNotUndoTheFirst) {
    FamWorld world(1);
    world.OpenWindow();
    world.bench.StepSeconds(2);
    // Each of these buttons switches something on and off. If both taps counted, the panel or the
    // edit mode would be back where it began and the checks would find nothing.
    auto touchTwice = [&](const char* button) {
        world.bench.TouchTwice(button);
        world.bench.StepSeconds(1);
    };
    touchTwice("Beside/Decorate");
    EXPECT_TRUE(world.bench.Shows("Decorations/Window"));
    touchTwice("Beside/Decorate");
    world.TouchAndWait("Tabs/Members", 1.5);
    touchTwice("Members/EditButton");
    EXPECT_TRUE(world.bench.Shows("Members/List/View/Rows/1/Ban"));
}

TEST(FamWalk, ARowThatIsTouchedTwiceIsSentOnce) {
    FamWorld world(1, [](FamWorld& world) { world.OwnFam()->applicants.push_back(world.Computer(2).uid); });
    world.OpenWindow();
    world.TouchAndWait("Tabs/Waiting");
    // Called for its effect, with the result dropped: what was sent while the window opened must
    // not be in the count below.
    world.servers.Game.Received(389);
    // Two seconds of delay keep the first acceptance on its way while the second touch arrives.
    world.servers.Misbehave(Trouble::Delay, 2);
    for (int i = 0; i < 2; ++i) world.Touch("Card/Waiting/List/View/Rows/0/Accept");
    EXPECT_TRUE(world.bench.StepUntil([] { return NetLoading::Inst()->GetLoadingCount() == 0; }, 15));
    // A request of type 389 begins with eight bytes, and the ninth tells its kind. Kind 11 accepts
    // an applicant.
    auto isAcceptance = [](const auto& body) { return body[8] == 11; };
    EXPECT_EQ(std::ranges::count_if(world.servers.Game.Received(389), isAcceptance), 1);
    EXPECT_TRUE(world.OwnFam()->applicants.empty());
}

TEST(FamWalk, WhoWaitsIsRefusedBeforeAFamEnds) {
    FamWorld world(1, [](FamWorld& world) {
        for (int i = 2; i < 5; ++i) world.OwnFam()->applicants.push_back(world.Computer(i).uid);
        // The purse holds beat but no cash, and the question below names only the beat: an amount
        // of zero is left out.
        world.OwnFam()->beat = 25000, world.OwnFam()->cash = 0;
    });
    world.OpenWindow();
    // Empties the record of requests, so that only those sent by dissolving the fam are counted.
    world.servers.Game.Received(389);
    world.TouchAndWait("Buttons/BreakUp");
    EXPECT_TRUE(
        world.bench.Shows("Dissolve the fam? This can't be undone, and all it owns will be lost.\n"
                          "Purse: 25,000 beat"));
    world.TouchAndWait("Popup_YesOrNo/Yes", 3);
    EXPECT_EQ(world.OwnFam(), nullptr);
    EXPECT_TRUE(world.servers.Shared<Fams>().all.empty());
    auto isRefusal = [](const auto& body) { return body[8] == 12; };
    // Three applicants make three refusals, each a request of its own, and all go out before the
    // fam is gone.
    EXPECT_EQ(std::ranges::count_if(world.servers.Game.Received(389), isRefusal), 3);
    EXPECT_FALSE(Fam_UI::Opened());
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

// As long as one of them has no answer, the fam stays.
TEST(FamWalk, ASilentServerDissolvesNothing) {
    FamWorld world(1, [](FamWorld& world) { world.OwnFam()->applicants.push_back(world.Computer(2).uid); });
    world.OpenWindow();
    world.bench.StepSeconds(3);
    world.TouchAndWait("Buttons/BreakUp");
    world.servers.Misbehave(Trouble::Silent, 11);
    // The refusal of the one applicant gets no answer, so the dissolving that would follow it must
    // not happen. The player gets a message, and nothing is left loading.
    world.TouchAndWait("Popup_YesOrNo/Yes", 12);
    EXPECT_TRUE(UIManager::Inst()->IsShowing(UITYPE::POPUP_OK));
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
    EXPECT_NE(world.OwnFam(), nullptr);
}

TEST(FamWalk, OneThatEndsWhileTheServerIsSilentIsGone) {
    FamWorld world(1);
    world.OpenWindow();
    world.bench.StepSeconds(3);
    world.TouchAndWait("Buttons/BreakUp");
    world.servers.Misbehave(Trouble::Delay, 18);
    world.TouchAndWait("Popup_YesOrNo/Yes");
    // Set only after the touch, so the request already sent is still answered late while later
    // questions get quick answers.
    world.servers.Misbehave(Trouble::None);
    // The fam ends on the server long after the touch. The client must find that out for itself
    // and forget both membership and name.
    EXPECT_TRUE(world.bench.StepUntil([] { return !PlayerInfo::Inst()->m_IsFam; }, 25));
    EXPECT_EQ(PlayerInfo::Inst()->m_FamName, "");
}

TEST(FamWalk, WhoeverHasLeftOneOnASlowLinkKeepsTheMenuThatIsOpenByThen) {
    // With somebody else as master the player is a plain member and gets the Leave button.
    FamWorld world(3, [](FamWorld& world) { world.OwnFam()->masterUid = world.Computer(0).uid; });
    world.OpenWindow();
    world.bench.StepSeconds(3);
    world.TouchAndWait("Buttons/Leave");
    world.servers.Misbehave(Trouble::Delay, 8);
    world.TouchAndWait("Popup_YesOrNo/Yes");
    world.servers.Misbehave(Trouble::None);
    world.TouchAndWait("FAM_WINDOW/Slide/Close", 1);
    world.Touch("CommunityButton");
    auto isOpen = [] { return UIManager::Inst()->State() == MenuState::MESSANGER; };
    // The asserts fix the order the test is about: the menu is open first, the player is still a
    // member, and only then does the late answer arrive. If that order failed, the last check
    // would prove nothing.
    ASSERT_TRUE(world.bench.StepUntil(isOpen, 5));
    ASSERT_TRUE(PlayerInfo::Inst()->m_IsFam);
    ASSERT_TRUE(world.bench.StepUntil([] { return !PlayerInfo::Inst()->m_IsFam; }, 15));
    world.bench.StepSeconds(1);
    // Closing the fam's page on the late answer must not close a menu that has nothing to do with
    // it.
    EXPECT_TRUE(isOpen());
}

// From a stranger to a submaster, and out again.
TEST(FamWalk, AVisitorJoinsAndIsSentAway) {
    // Fills the servers with fams and members, which FirstFam and the ranking need.
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.servers.Get<Local::Regulars>().MoveIn(); }});
    Bench& bench = world.bench;
    auto touch = [&](const std::string& what, double seconds = 1) { world.Touch(what), bench.StepSeconds(seconds); };
    auto& office = world.servers.Get<FamOffice>();
    auto& affairs = world.servers.Get<Local::FamAffairs>();
    // Strings together the buttons that are visible, so comparing with "Join " proves that Join is
    // there and the other four are not.
    auto buttons = [&] {
        std::string shown;
        for (const char* button : {"Join", "CancelJoin", "Leave", "BreakUp", "Option"})
            if (bench.Shows(fmt::format("FAM_WINDOW/Slide/Card/Fam/Buttons/{}", button))) shown += button + " "s;
        return shown;
    };
    // Opened has to be checked first, as it yields nothing while there is no window. A window
    // still sliding in isn't ready for touches.
    auto isThere = [] { return Fam_UI::Opened() && !Fam_UI::Opened()->IsSliding(); };
    touch("RankingButton", 4);
    touch("Tabs/Fams", 3);
    // The ranking leads to the fam with the most points. The other one is reached later through
    // its master's profile, so both ways into the page are tried.
    std::string first = FirstFam(world), second = first == "Owls" ? "Comets" : "Owls";
    touch("Buttons/VisitFam");
    EXPECT_TRUE(bench.StepUntil(isThere));
    bench.StepSeconds(2);
    // The label begins with the level, which depends on the regulars, so only its end is compared.
    EXPECT_THAT(bench.Get<Label>("Card/Fam/FamName").Text(), testing::EndsWith(first));
    EXPECT_EQ(buttons(), "Join ");
    EXPECT_FALSE(bench.Shows("FAM_WINDOW/Slide/Tabs/Waiting"));
    bench.Look("social/fam/visit");
    touch("Tabs/Members", 2);
    bench.Look("social/fam/fifty");
    touch("Tabs/Board");
    EXPECT_FALSE(bench.Shows("Writing"));
    touch("Tabs/Fam");
    touch("Buttons/Join");
    EXPECT_EQ(office.AppliedTo(world.Account())->name, first);
    EXPECT_EQ(buttons(), "CancelJoin ");
    touch("Buttons/CancelJoin");
    EXPECT_EQ(office.AppliedTo(world.Account()), nullptr);
    touch("Buttons/Join");
    touch("FAM_WINDOW/Slide/Close");

    CharacterInfo_UI::Inst()->Open(office.FindByName(second)->masterUid);
    bench.StepSeconds(5);
    touch("CHARACTERINFO/Slide/Beside/Fam");
    EXPECT_TRUE(bench.StepUntil(isThere));
    bench.StepSeconds(2);
    // Somebody can apply to one fam at a time. A second application asks first: No keeps the old
    // one, and Yes replaces it.
    touch("Buttons/Join");
    touch("Popup_YesOrNo/No");
    EXPECT_EQ(office.AppliedTo(world.Account())->name, first);
    touch("Buttons/Join");
    touch("Popup_YesOrNo/Yes");
    EXPECT_EQ(office.AppliedTo(world.Account())->name, second);
    EXPECT_TRUE(bench.StepUntil([] { return PlayerInfo::Inst()->m_IsFam; }, 25)) << "a computer player takes them in";
    EXPECT_EQ(buttons(), "Leave ");

    // Done on the server without a touch, so the new tab and the edit button must appear in the
    // open window through the news alone.
    affairs.Promote(world.Account(), true);
    bench.StepSeconds(2);
    EXPECT_TRUE(bench.Shows("FAM_WINDOW/Slide/Tabs/Waiting"));
    EXPECT_TRUE(bench.Shows("Introduction/Edit"));
    touch("Tabs/Members", 2);
    touch("Members/EditButton");
    // Collects the Ban, Rating and Mail buttons seen in the first four rows while editing. If only
    // rows 2 and 3 held plain members, both strings would read "Ban2 Ban3 ". Equality also shows
    // that a submaster gets no Rating button and that Mail is hidden meanwhile.
    std::string mayExpel;
    for (int i = 0; i < 4; ++i)
        for (const char* button : {"Ban", "Rating", "Mail"})
            if (bench.Shows(fmt::format("Members/List/View/Rows/{}/{}", i, button)))
                mayExpel += fmt::format("{}{} ", button, i);
    std::string plainMembers;
    for (int i = 0; i < 4; ++i)
        if (FamManager::Inst()->m_FamInfo.MemberList.at(size_t(i)).Grade == FamGrade::NORMAL)
            plainMembers += fmt::format("Ban{} ", i);
    EXPECT_EQ(mayExpel, plainMembers);
    // Two empty strings would be equal too, so at least one of the four rows must be a plain
    // member for the comparison to mean anything.
    EXPECT_FALSE(plainMembers.empty());
    // The player is thrown out while editing. The tools must go at once, and the page turns back
    // into that of a visitor who may join.
    affairs.Expel(world.Account());
    bench.StepSeconds(2);
    EXPECT_FALSE(bench.Shows("Tabs/Waiting") || bench.Shows("Members/EditButton"));
    touch("Tabs/Fam", 2);
    EXPECT_EQ(buttons(), "Join ");
    EXPECT_EQ(PlayerInfo::Inst()->m_FamGrade, FamGrade::NORMAL);
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

// The question that follows such news may get its answer too late.
TEST(FamWalk, WhoIsSentAwayOnASlowLinkIsFree) {
    for (bool wasMember : {true, false}) {
        SCOPED_TRACE(wasMember ? "expelled" : "turned down");
        // The player is either a plain member under another master or has left and applied again.
        // The name Wrens is known to the client in both cases, so both have something to forget.
        FamWorld world(3, [&](FamWorld& world) {
            Fam& fam = *world.OwnFam();
            fam.masterUid = world.Computer(0).uid;
            if (wasMember) return;
            world.Office().Leave(world.Account());
            fam.applicants = {world.Account().uid};
        });
        EXPECT_EQ(PlayerInfo::Inst()->m_FamName, "Wrens");
        if (wasMember) {
            world.servers.Get<Local::FamAffairs>().Expel(world.Account());
        } else {
            // The application is removed by hand, and the message after it tells the client.
            // Without the message it would have no reason to ask.
            world.servers.Shared<Fams>().all.front().applicants.clear();
            world.servers.Game.SendAll(390, BodyWriter().U8(12).U8(1).U32(world.Account().uid));
        }
        // Comes after the news has gone out and lasts a second, so it is the question asked in
        // reply that is answered late.
        world.servers.Misbehave(Trouble::Delay, 12);
        world.bench.StepSeconds(1);
        world.servers.Misbehave(Trouble::None);
        world.bench.StepSeconds(60);
        EXPECT_FALSE(PlayerInfo::Inst()->m_IsFam);
        EXPECT_EQ(PlayerInfo::Inst()->m_FamName, "");
        // The late answer may or may not have brought up a message. Left open, it would lie above
        // the button touched next.
        if (world.bench.Shows("Popup_Ok/Close")) world.TouchAndWait("Popup_Ok/Close", 1);
        world.TouchAndWait("FamButton", 3);
        EXPECT_TRUE(world.bench.Shows("POPUP_FAM_CREATE"));
    }
}

TEST(FamWalk, AMemberWhoseLogInWasSlowIsOne) {
    constexpr uint8_t MEMBERSHIP = 3;
    FamWorld world(3, [](FamWorld& world) {
        // Runs for each message the game server receives, from before the player logs in. Only the
        // question about membership is held back; any other message sets the server to normal
        // again.
        world.servers.Game.Watch([&world](uint16_t type, BodyReader body) {
            // The first eight bytes are read only to get past them to the kind. The type is
            // checked first, so the bodies of other messages aren't read.
            bool isQuestion = type == 389 && (body.U64(), body.U8() == MEMBERSHIP);
            world.servers.Game.Misbehave(isQuestion ? Trouble::Delay : Trouble::None, 12);
        });
    });
    // The watcher goes before the trouble is cleared, because it would set a delay again on the
    // next such question.
    world.servers.Game.Watch({});
    world.servers.Game.Misbehave(Trouble::None);
    world.bench.StepSeconds(10);
    EXPECT_TRUE(PlayerInfo::Inst()->m_IsFam);
}

// A match of fams can't begin with somebody whose fam it doesn't know.
TEST(FamWalk, AWaitingRoomLearnsWhoHasJoinedOne) {
    RoomWorld world({.player = {.prepare = [](LobbyWorld& world) { world.servers.Get<Local::Regulars>().MoveIn(); }}});
    // The player is already sitting in the room when the fam takes them in, so what the room
    // learned on entering is out of date.
    Fam& fam = world.servers.Shared<Fams>().all.front();
    world.servers.Get<Local::FamAffairs>().TakeIn(fam, world.Account());
    // Asks the room's own entry for the player and not PlayerInfo, since the two are kept apart.
    auto known = [] { return Waitingroom_State::Inst()->GetUserInfo(PlayerInfo::Inst()->m_UID)->FamUID; };
    EXPECT_TRUE(world.bench.StepUntil([&] { return known() == fam.uid; }, 10));
}

TEST(FamWalk, AFamThatIsDissolvedTakesItsPageAlong) {
    FamWorld world(3, [](FamWorld& world) { world.OwnFam()->masterUid = world.Computer(0).uid; });
    world.OpenWindow();
    world.TouchAndWait("Bell/Button", 1);
    EXPECT_TRUE(world.bench.Shows("BUYINGOPTION_COMMON"));
    MailManager::Inst()->MailPopupScript->SendMail("Mina");
    // Copied before the expulsion, after which OwnFam no longer leads to this fam.
    std::string name = world.OwnFam()->name;
    world.servers.Get<Local::FamAffairs>().Expel(world.Account());
    std::erase_if(world.servers.Shared<Local::Fams>().all, [&](const Local::Fam& fam) { return fam.name == name; });
    // The page, the bell offer and the letter lie on top of each other. The message must come up
    // over them, the first two must go, and the letter, which needs no fam, must stay.
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::FamEvent_Donation_NonexistentFam)));
    world.TouchAndWait("Popup_Ok/Close", 1);
    EXPECT_FALSE(world.bench.Shows("Popup_Ok")) << "it lay below the letter";
    EXPECT_TRUE(world.bench.Shows("MAIL_POPUP"));
    EXPECT_FALSE(world.bench.Shows("BUYINGOPTION_COMMON")) << "a bell for nobody";
    EXPECT_FALSE(Fam_UI::Opened());
}

TEST(FamWalk, ALetterOverAVisitedFamsPageListsOnesOwn) {
    FamWorld world(3, [](FamWorld& world) {
        // The reference is taken from the element already in the list, as Join needs the stored
        // fam. Adding to the list may move the others, so a reference to the player's fam from
        // before this would not do.
        Local::Fam& other = world.servers.Shared<Local::Fams>().all.emplace_back(
            Local::Fam{.uid = 8, .name = "Larks", .masterUid = world.Computer(4).uid, .founded = world.servers.Now()});
        world.Office().Join(world.Computer(4), other);
    });
    FamManager& fams = *FamManager::Inst();
    fams.OpenFamWindow("Larks");
    ASSERT_TRUE(world.bench.StepUntil([] { return Fam_UI::Opened() && !Fam_UI::Opened()->IsSliding(); }));
    MailManager::Inst()->MailPopupScript->SendMail("");
    world.bench.StepSeconds(1);
    world.TouchAndWait("Contacts/Toggle", 1);
    // Three computer players are in the player's fam, and the player isn't listed. Larks has just
    // one member, so a list taken from the visited page would be shorter.
    EXPECT_EQ(fams.PlayerFamMemberNameList.size(), 3u);
    // Reading one's own fam for the letter must not overwrite the fam whose page is open
    // underneath.
    EXPECT_EQ(fams.m_FamInfo.FamName, "Larks");
}

TEST(FamWalk, ASongThatStartsTakesTheWindowAway) {
    // A computer player is the master here, so the song starts without the player's doing.
    RoomWorld world({.computers = 1, .isMaster = false, .player = {.prepare = [](LobbyWorld& world) {
                                                            world.servers.Shared<Fams>().all.push_back(
                                                                {.uid = 7, .name = "Wrens"});
                                                        }}});
    FamManager::Inst()->OpenFamWindow("Wrens", nullptr);
    world.bench.StepUntil([] { return bool(Fam_UI::Opened()); });
    world.bench.StepSeconds(3);
    world.bench.Look("social/fam/in_a_room");
    world.Touch("Tabs/Members");  // whose load the song overtakes
    // Opens a further menu over the window, and the next line does the same for the profile, so
    // the start of the song has three windows to clear away.
    Fam_UI::Opened()->Option();
    CharacterInfo_UI::Inst()->Option();
    world.Room().Start();
    world.bench.StepUntil([] { return SceneManager::IsIngame(); }, 60);
    world.bench.StepSeconds(5);
    for (UITYPE type : {UITYPE::FAM_WINDOW, UITYPE::FAM_OPTION, UITYPE::CHARACTERINFO_OPTOIN})
        EXPECT_FALSE(UIManager::Inst()->Loaded(type)) << EnumName(type);
    // Unloading the windows isn't enough: a menu state left behind would still say that one of
    // them is open.
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
}

TEST(FamMembers, WhenTheyWereLastThere) {
    Bench bench;
    SampleWorld tables(bench);
    DateTime now = TimeManager::GetDateTime();
    auto seen = [&](double hours, bool isExact) {
        // The extra second carries each case just past its limit: 1/60 hour becomes 61 seconds and
        // reads as one minute, and 0 hours becomes one second, which is still Just now.
        return FamMemberRow::LastSeen({.ConnectTime = now.AddSeconds(-hours * 3600 - 1)}, isExact);
    };
    EXPECT_EQ(FamMemberRow::LastSeen({.IsOnline = true}, true), "[ffff00]Online[-]");
    // Without a connect time there is nothing to count from, which differs from having been there
    // long ago.
    EXPECT_EQ(FamMemberRow::LastSeen({}, true), "---");
    struct Case {
        double hours;
        const char *inList, *exact;
    };
    // Units are cut off, not rounded: 1.5 hours give 1 hour, and 47 hours give 1 day. Twenty-three
    // hours count as Today whatever the time of day, so the list goes by the time passed and not
    // by midnight.
    for (const Case& c : {Case{0, "Today", "Just now"},
                          {1 / 60.0, "Today", "1 minute ago"},
                          {0.5, "Today", "30 minutes ago"},
                          {1.5, "Today", "1 hour ago"},
                          {23, "Today", "23 hours ago"},
                          {47, "1 day ago", "1 day ago"},
                          {49, "2 days ago", "2 days ago"}}) {
        EXPECT_EQ(seen(c.hours, false), c.inList) << c.hours;
        EXPECT_EQ(seen(c.hours, true), c.exact) << c.hours;
    }
}

// Gives the wanderer a FamWorld whose window is already open as the place to start from.
WANDER(FamWindow, FamWorld, world.OpenWindow())
