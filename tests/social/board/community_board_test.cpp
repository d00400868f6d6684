/*
 * Walks through the community board as a player does, from the lobby's button to writing, reading,
 * liking and deleting, and compares what the screen shows with the posts the local server holds.
 * OpenBoard, TouchAndWait and FillIn are the steps the walks share; each test builds its own world
 * and so starts with the same posts. Other tests speak to the board's requests directly, let the
 * computer players write, or make the server slow or silent. The newest post stands last in the
 * server's list, which many checks rely on.
 */
#include "server/social/community_board.h"
#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "requests/social/net_component_free_bbs.h"
#include "server/rooms/computer_players.h"
#include "server/social/gossip.h"
#include "server/social/post_office.h"
#include "social/board/free_bbs_data.h"
#include "social/board/free_bbs_text_list.h"
#include "social/mail/mail_alert.h"
#include "support/heard.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

namespace {

using Local::BoardPosts;

// The pause gives the answer and the sliding pages time. Steps that look for a short notice call
// Touch alone, so as not to lose that time.
void TouchAndWait(LobbyWorld& world, const std::string& what) {
    world.Touch(what);
    world.bench.StepSeconds(0.4);
}

// A failed ASSERT leaves only this function, not the test that called it; the test then goes on
// and fails at its next steps.
void OpenBoard(LobbyWorld& world) {
    TouchAndWait(world, "BoardButton");
    ASSERT_TRUE(world.Shows("COMMUNITY_BOARD/Slide/Posts"));
    world.bench.StepSeconds(0.5);
}

// Sets the values instead of typing them, so a field that already holds a text gets the new one in
// its place. Changing a post needs that.
void FillIn(LobbyWorld& world, const std::string& title, const std::string& text) {
    world.bench.Get<InputField>("Writing/TitleInput").SetValue(title);
    world.bench.Get<InputField>("Writing/ContextInput").SetValue(text);
}

TEST(CommunityBoard, APostIsWrittenChangedLikedAndDeleted) {
    LobbyWorld world;
    Bench& bench = world.bench;
    OpenBoard(world);
    bench.Look("social/board/posts");
    TouchAndWait(world, "Posts/Write");
    // The first draft lacks both title and text but is told of the title only, so the title is
    // checked first. The second has a title and gets as far as the text.
    for (auto [title, text, told] : {std::tuple("", "", TextEnum::FreeBBS_Error_EmpyTitle),
                                     std::tuple("My look", "", TextEnum::FreeBBS_Error_EmpyContext)}) {
        FillIn(world, title, text);
        world.Touch("Publish");
        EXPECT_TRUE(world.Shows(TextManager::GetText(told), 1));
        bench.StepSeconds(4);
    }
    // An opening bracket could begin a colour tag in a label. The row therefore shows it as the
    // wide ［, and the touch below has to look for that form, while the closing bracket stays as
    // typed.
    FillIn(world, "My [new] look", "Made for tonight.\nDo you like it?");
    bench.Look("social/board/writing");
    TouchAndWait(world, "Publish");
    EXPECT_FALSE(bench.Shows("Writing"));

    TouchAndWait(world, "My ［new] look");
    bench.StepSeconds(2);
    bench.Look("social/board/own_post");
    // One's own post has no actions towards its writer. The next test sees them on somebody
    // else's.
    EXPECT_FALSE(bench.Shows("Slide/Actions"));
    TouchAndWait(world, "Buttons/Like");
    EXPECT_EQ(bench.Get<Label>("Post/Likes").Text(), "1");
    // A second like is refused with a notice. That it isn't counted shows further down, where the
    // server still has one.
    world.Touch("Buttons/Like");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::FreeBBS_Error_Like), 1));
    bench.StepSeconds(4);

    TouchAndWait(world, "Buttons/Modify");
    FillIn(world, "My old look", "Changed my mind.");
    TouchAndWait(world, "Publish");
    EXPECT_EQ(bench.Get<Label>("Post/Title").Text(), "My old look");
    // Refers to an element of the server's list, so it must not be read any more once the post is
    // deleted below.
    const Local::BoardPost& post = world.servers.Shared<BoardPosts>().posts.back();
    EXPECT_EQ(post.title, "My old look");
    // Changing a post keeps its likes.
    EXPECT_EQ(post.likes.size(), 1u);

    TouchAndWait(world, "Buttons/Delete");
    TouchAndWait(world, "Popup_YesOrNo/Yes");
    EXPECT_TRUE(bench.Shows("Slide/Posts"));
    EXPECT_FALSE(bench.Shows("My old look"));
    // The other post is still there, so the deletion took just the one.
    EXPECT_TRUE(bench.Shows("Party tonight"));
    bench.PressKey(Key::Escape);
    bench.StepSeconds(0.5);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::COMMUNITY_BOARD));
}

TEST(CommunityBoard, OthersLooksArePreviewedAndOlderPostsFollow) {
    LobbyWorld world;
    Bench& bench = world.bench;
    OpenBoard(world);
    // The way from the middle of a row's title to its two buttons. When the layout of a row
    // changes, these have to follow, or the touches go astray.
    constexpr glm::vec2 TO_HANGER{272, 0}, TO_HEART{354, 0};
    bench.Touch(bench.PlaceOf("Party tonight") + TO_HANGER);
    bench.StepSeconds(2);
    bench.Look("social/board/preview");
    EXPECT_TRUE(bench.Shows("Slide/Actions"));
    bench.Touch(bench.PlaceOf("Party tonight") + TO_HEART);
    bench.Step(5);
    // "Party tonight" is the newest post, hence back() on the server. The newest like stands last
    // in turn.
    EXPECT_EQ(world.servers.Shared<BoardPosts>().posts.back().likes.back(), world.Account().uid);

    glm::vec2 list = bench.PlaceOf("Posts/List");
    // y grows upwards, so each drag pulls the list up by 320. Eight of them are more than a page
    // needs; if pages grow, the number may have to grow too.
    auto scrollToEnd = [&] {
        for (int drag = 0; drag < 8; ++drag) {
            bench.Drag(list - glm::vec2(0, 150), list + glm::vec2(0, 170));
            bench.StepSeconds(0.5);
        }
    };
    scrollToEnd();
    EXPECT_FALSE(bench.Shows("Hello board!"));
    bench.Look("social/board/end_of_page");
    // At the end of a page this spot, 200 below the middle of the list, calls up the older posts.
    // Only then does the same scrolling reach "Hello board!".
    bench.Touch(list - glm::vec2(0, 200));
    bench.StepSeconds(0.5);
    scrollToEnd();
    EXPECT_TRUE(bench.Shows("Hello board!"));
}

TEST(CommunityBoard, EachPostIsReadFromItsBeginning) {
    LobbyWorld world;
    Bench& bench = world.bench;
    OpenBoard(world);
    auto write = [&](const std::string& title, const std::string& text) {
        TouchAndWait(world, "Posts/Write");
        FillIn(world, title, text);
        TouchAndWait(world, "Publish");
        bench.StepSeconds(1);
    };
    // Thirty lines don't fit into the view, so the long post can really be scrolled before the
    // short one is opened.
    std::string lines;
    for (int i = 0; i < 30; ++i) lines += "Line\n";
    write("A long one", lines);
    write("A short one", "Brief");
    TouchAndWait(world, "A long one");
    glm::vec2 letter = bench.PlaceOf("Post/Letter");
    for (int drag = 0; drag < 3; ++drag) bench.Drag(letter - glm::vec2(0, 150), letter + glm::vec2(0, 150));
    TouchAndWait(world, "Post/Buttons/Return");
    TouchAndWait(world, "A short one");
    // y is greater further up. If the short post took over the scroll position of the long one,
    // its text would not stand in the upper half.
    EXPECT_GT(bench.PlaceOf("Post/Letter/View/Text").y, letter.y) << "in the upper half of the page";
}

TEST(CommunityBoard, AWritersNameAndLookLeadOn) {
    LobbyWorld world;
    OpenBoard(world);
    TouchAndWait(world, "Party tonight");
    world.bench.StepSeconds(2);
    world.Touch("Actions/Tooltip");
    ASSERT_TRUE(world.Shows("POPUP_USERTOOLTIP"));
    world.bench.Look("social/board/writer");
    world.Touch("POPUP_USERTOOLTIP/Window/Letter");
    ASSERT_TRUE(world.Shows("MAIL_POPUP"));
    world.bench.PressKey(Key::Escape);
    world.bench.Step(5);
    EXPECT_FALSE(world.bench.Shows("MAIL_POPUP"));
    EXPECT_TRUE(world.bench.Shows("Post/Title")) << "the letter lay on top";
    world.Touch("Actions/Cart");
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SHOP; }));
    // The cart comes later than the scene and may not exist yet at first, so each try tests for it
    // before it asks for the list.
    EXPECT_TRUE(
        world.bench.StepUntil([] { return ItemManager::Cart() && !ItemManager::Cart()->GetItemList().empty(); }, 60));
}

TEST(CommunityBoard, CommentsAreWrittenListedAndDeleted) {
    constexpr uint8_t STYLE = 2;
    LobbyWorld world;
    uint64_t post = world.servers.Shared<BoardPosts>().posts.back().uid;
    auto board = MakeRequest<NetComponent_FreeBBS>();
    // Has to listen before the request goes out, or the answer could pass unheard.
    Heard comments(EventHub::OnSetFreeBBSCommentData);
    board->WriteComment(STYLE, post, 0, 1, "Lovely, 귀여워!");
    // Asks for the list without waiting for the comment to be stored. That the comment is in the
    // answer shows that the server takes the requests in their order.
    board->ShowCommentList(STYLE, post);
    ASSERT_TRUE(world.bench.StepUntil([&] { return comments.Count() == 1; }));
    const FreeBBSCommentData& comment = std::get<0>(comments.Last());
    EXPECT_EQ(comment.TextUID, post);
    EXPECT_EQ(comment.WriterName, "Luna");
    EXPECT_EQ(comment.Context, "Lovely, 귀여워!");
    EXPECT_FALSE(comment.Costume);
    bool isDeleted = false;
    // The success is only noted here and waited for below; the server's list is looked at after
    // that, when the deletion has surely happened.
    board->DeleteComment(STYLE, comment.CommentUID).OnSuccess(&*board, [&] { isDeleted = true; });
    EXPECT_TRUE(world.bench.StepUntil([&] { return isDeleted; }));
    EXPECT_TRUE(world.servers.Shared<BoardPosts>().posts.back().comments.empty());
}

TEST(CommunityBoard, ComputerPlayersShoutPostWriteAndInvite) {
    LobbyWorld world;
    Local::Room& disco = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Disco"}, 2);
    // Counted before the computer players begin to talk, since the wait below looks for one post
    // more than this.
    size_t posts = world.servers.Shared<BoardPosts>().posts.size();
    world.servers.Get<Local::Gossip>().KeepTalking();
    EXPECT_TRUE(world.Shows("SHOUT_POPUP/Edge/Banner", 600));
    // These waits follow one another but look at what is there, not at events. A letter that comes
    // while the test still waits for the post is found all the same.
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.servers.Shared<BoardPosts>().posts.size() > posts; }, 3600));
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.Own<Local::Mailbox>().letters.empty(); }, 3600));
    auto isInvited = [] {
        auto alerts = MailAlert::Inst()->Object().GetAllInChildren<AlertButton>();
        return std::ranges::count(alerts, eMailMenuButtons::InviteFromUser,
                                  [](Ref<AlertButton> alert) { return alert->GetButtonType(); }) > 0;
    };
    EXPECT_TRUE(world.bench.StepUntil(isInvited, 3600));
    EXPECT_TRUE(disco.awaited.contains(world.Account().uid)) << "it won't begin its song without her";
    EXPECT_TRUE(world.bench.StepUntil([&] { return disco.awaited.empty(); }, 320)) << "but for ever it won't wait";
}

TEST(CommunityBoard, ASecondTapDoesNotPublishAgain) {
    LobbyWorld world;
    OpenBoard(world);
    TouchAndWait(world, "Posts/Write");
    FillIn(world, "My look", "Only once");
    // The delay keeps the first request on its way while the second tap falls. With a quick answer
    // the form could be gone by then, and the test would prove nothing.
    world.servers.Misbehave(Trouble::Delay, 1);
    world.bench.TouchTwice("Publish");
    world.bench.StepSeconds(4);
    EXPECT_EQ(std::ranges::count(world.servers.Shared<BoardPosts>().posts, "My look", &Local::BoardPost::title), 1);
}

TEST(CommunityBoard, ASilentServerIsToldAndTheTextStays) {
    LobbyWorld world;
    OpenBoard(world);
    TouchAndWait(world, "Posts/Write");
    FillIn(world, "My look", "Still here");
    world.servers.Misbehave(Trouble::Silent);
    world.Touch("Publish");
    // By then the request must have been given up: a question is on the screen, the loading mark
    // is gone, and what was written hasn't been lost.
    world.bench.StepSeconds(10.5);
    EXPECT_TRUE(UIManager::Inst()->IsAsking());
    EXPECT_FALSE(NetLoading::m_isNowLoading);
    EXPECT_EQ(world.bench.Get<InputField>("Writing/ContextInput").Value(), "Still here");
}

TEST(CommunityBoard, RowsShowCountsAndBareDates) {
    // 99,999 is the highest number that is written out; one like more gives "99999+". The count of
    // comments has wide brackets so that it isn't read as a tag, unlike the colour before it. A
    // time without a date gives an empty text.
    FreeBBSTextData post{.Title = "Look", .CommentCount = 3, .LikeCount = 99'999};
    EXPECT_EQ(FreeBBSTextSlot::ShownTitle(post), "Look[FFFF00]［3］");
    EXPECT_EQ(FreeBBSTextSlot::ShownLikes(post), "99999");
    ++post.LikeCount;
    EXPECT_EQ(FreeBBSTextSlot::ShownLikes(post), "99999+");
    EXPECT_EQ(FreeBBSTextSlot::ShownTime("days"), "");
}

// OpenBoard(world) is put into the macro's own code, so world has to be the name it uses there.
WANDER(CommunityBoard, LobbyWorld, OpenBoard(world))

}  // namespace
