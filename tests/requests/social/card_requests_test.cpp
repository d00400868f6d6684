/*
 * Checks profile cards, decorations, genders and guest books through the client's requests, with
 * the server's own records set up beforehand and examined afterwards. Several requests are often
 * under way together, so the tests also show that each answer finds its asker and that answers
 * keep the order of the questions. Callbacks are bound to the fixture's asker, while replies are
 * either given a callback or polled until they no longer wait.
 */
#include <gmock/gmock-matchers.h>

#include "core/screens/ui_manager.h"
#include "requests/request_fixture.h"
#include "requests/social/net_component_character_info.h"
#include "requests/social/net_component_guest_book.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/rooms.h"
#include "server/social/cards.h"
#include "server/social/pen_pals.h"
#include "social/notes/board_notes.h"
#include "social/profile/character_infomation.h"

using testing::ElementsAre;

namespace {

using Card = std::shared_ptr<CharacterInfomation>;

struct CardRequests : RequestTest {
    Request<NetComponent_CharacterInfo> cards = MakeRequest<NetComponent_CharacterInfo>();
    Lifetime asker;
};

TEST_F(CardRequests, EachAskerGetsWhomItAskedFor) {
    GameAccount& pal = Local::PenPal(world, 0);
    Local::Card& hers = world.Of<Local::Card>(pal);
    hers = {"Hello [there]", 6, 4, 5, DateTime(2026, 2, 3).Ticks()};
    // A second component asks at the same time as the first; an answer must reach only the one
    // that asked.
    auto others = MakeRequest<NetComponent_CharacterInfo>();
    std::vector<Card> mine, theirs;
    cards->ReqInfomation(account->uid, {asker, [&](Card card) { mine.push_back(card); }});
    others->ReqInfomation(pal.uid, {asker, [&](Card card) { theirs.push_back(card); }});
    // An unknown UID still gets an answer, a card with UID 0 and no name. Without one the asker
    // would wait forever.
    cards->ReqInfomation(999'999, {asker, [&](Card card) { mine.push_back(card); }});
    ASSERT_TRUE(PumpUntil([&] { return mine.size() == 2 && theirs.size() == 1; }));
    EXPECT_EQ(std::tuple(mine[0]->UID, mine[0]->Name, mine[0]->Level), std::tuple(account->uid, "춤꾼", 7));
    EXPECT_EQ(mine[0]->Char.m_Figure, FIGURE::M1);
    EXPECT_EQ(std::tuple(mine[1]->UID, mine[1]->Name), std::tuple(0u, "")) << "nobody has this UID";

    const CharacterInfomation& card = *theirs[0];
    EXPECT_EQ(std::tuple(card.UID, card.Name, card.Introduce), std::tuple(pal.uid, pal.name, "Hello [there]"));
    EXPECT_EQ(std::tuple(card.Skin, card.Pose, card.Background), std::tuple(6u, 4u, 5u));
    EXPECT_EQ(card.CreationDate, "2026/02/03-00:00:00:000");
    EXPECT_EQ(card.Char.Gender(), GENDER::FEMALE);
}

// Only decoration 4, a pose, is owned. Zero stands for none and needs no owning. The second
// request fails on skin 6 although its pose is fine, and the third because owning 4 as a pose
// doesn't make it a skin.
TEST_F(CardRequests, DecorationsAreWornOnlyByTheirOwner) {
    Own().Add(Local::ThingKind::PROFILE, 4);
    std::vector<bool> outcomes;
    auto wear = [&](uint32_t skin, uint32_t pose, uint32_t background) {
        cards->SendChangeProfileItem(skin, pose, background).Then(&asker, [&](Outcome& outcome) {
            outcomes.push_back(outcome.IsSuccess);
        });
    };
    wear(0, 4, 0);
    wear(6, 4, 0);  // never bought
    wear(4, 0, 0);  // a pose
    ASSERT_TRUE(PumpUntil([&] { return outcomes.size() == 3; }));
    EXPECT_THAT(outcomes, ElementsAre(true, false, false));
    // Still 4: the refused requests changed nothing, not even the third, which asked for pose 0.
    EXPECT_EQ(Own<Local::Card>().pose, 4u);
}

TEST_F(CardRequests, AnUnknownPlayerHasNoGender) {
    std::vector<GENDER> genders;
    // The last name is made a std::string explicitly, since all elements of the list must have one
    // type.
    for (const std::string& name : {Local::PenPal(world, 0).name, Local::PenPal(world, 1).name, std::string("Nobody")})
        cards->ReqGender(name, {asker, [&](GENDER gender) { genders.push_back(gender); }});
    ASSERT_TRUE(PumpUntil([&] { return genders.size() == 3; }));
    EXPECT_THAT(genders, ElementsAre(GENDER::FEMALE, GENDER::MALE, GENDER::NONE));
}

// Notes are read from the newest down, ten at most, beginning below the given UID; 0 means from
// the top. With notes 1 to 12 the first page runs from 12 to 3, and the one below 3 holds just 2
// and 1.
TEST_F(CardRequests, AGuestBookIsWrittenReadByPagesAndEmptied) {
    Local::GuestBooks& books = world.Shared<Local::GuestBooks>();
    for (int i = 1; i <= 12; ++i) books.Write(world, account->uid, 0, std::to_string(i));
    auto book = MakeRequest<NetComponent_GuestBook>();
    Heard notes(EventHub::OnAddGuestBookTalk);
    auto readFrom = [&](uint64_t below, int count) {
        // Forgets the page before, so the count is that of this page alone.
        notes.Forget();
        book->Read(account->uid, below);
        EXPECT_TRUE(PumpUntil([&] { return notes.Count() == count; }));
        return std::get<0>(notes.Last());
    };
    EXPECT_EQ(readFrom(0, 10)->Talk, "3");
    EXPECT_EQ(readFrom(3, 2)->Talk, "1");

    // One character more than a note may have; the server keeps the first 150.
    Reply written = book->Wirte(std::string(151, 'a'), account->uid);
    ASSERT_TRUE(PumpUntil([&] { return !written.IsWaiting(); }));
    EXPECT_EQ(books.boards[account->uid].back().text, std::string(150, 'a'));
    // Below 12 come the notes 11 to 2, so the last one heard is note 2, at index 1 of the board.
    std::shared_ptr<TalkInfo> note = readFrom(12, 10);
    // The client shows 17 characters of the date, without the first two digits of the year and
    // without what follows the seconds.
    EXPECT_EQ(note->Day, Local::DateText(books.boards[account->uid][1].written).substr(2, 17));

    // A note on somebody else's board, which this account may not delete.
    uint64_t foreign = books.Write(world, 4711, 0, "not mine").uid;
    Reply refused = book->Delete(foreign), deleted = book->Delete(1);
    ASSERT_TRUE(PumpUntil([&] { return !refused.IsWaiting() && !deleted.IsWaiting(); }));
    // Twelve notes and the long one make 13, less the one deleted.
    EXPECT_EQ(books.boards[account->uid].size(), 12u);
    EXPECT_EQ(books.boards[4711].size(), 1u);
    Reply emptied = book->DeleteAll();
    ASSERT_TRUE(PumpUntil([&] { return !emptied.IsWaiting(); }));
    EXPECT_TRUE(books.boards[account->uid].empty());
}

}  // namespace
