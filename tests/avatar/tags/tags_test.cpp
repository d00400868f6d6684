/*
 * Puts dancers on a test stage and checks what hangs over them: name tag, title, rank badge, coin,
 * grade and speech balloon. The fixture makes the users and waits until a dancer's balloon is
 * loaded. A test then sends events or calls the avatar, lets frames pass and reads the widgets by
 * their object names. Where names, balloons or grades have to keep clear of something, the test
 * first sends the camera through ChangeCamera. It then turns widget corners into screen points, so
 * that things seen by different cameras can be compared.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "app/scene_type.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/tags/char_name_tag.h"
#include "avatar/tags/names_keep_off.h"
#include "avatar/tags/speech_balloon.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_tools.h"
#include "play/judge_types.h"
#include "play/stage/dancers/head_judge.h"
#include "social/chat_types.h"
#include "support/avatar_bench.h"

class OverTheHead : public testing::Test {
protected:
    using Size = SpeechBalloon::eSIZE;

    // Level 12 is what the name texts below expect as "Lv. 12". Titles, family and ladder grade
    // keep their defaults until a test sets them on the returned copy.
    static UserInfo User(uint32_t uid, const std::string& name, FIGURE figure, std::vector<int> accessories = {}) {
        UserInfo user{.m_UID = uid, .Level = 12, .m_nickName = name, .m_FigureChar = AvatarBench::UsualLook(figure)};
        for (int id : accessories) user.AccesoryID(id);
        return user;
    }
    // Steps on until the balloon is loaded, so the tests may use it straight after this call. The
    // x shifts the dancer sideways, and neighbours that stand 0.3 to 0.5 apart have names that
    // collide.
    CharInfo& Enter(const UserInfo& user, float x = 0) {
        CharInfo& avatar = stage.Add(user, {x, 0, 0});
        stage.Settle();
        stage.bench.StepUntil([&] { return Balloon(avatar).IsLoadBaloon(); });
        return avatar;
    }
    // The result of FindDeep is dereferenced unchecked, so the object must exist. A test that
    // expects an object to be gone, as with "Emote" below, calls FindDeep itself.
    template <class T>
    static T& In(CharInfo& avatar, const char* name) {
        return *avatar.Object().FindDeep(name)->Get<T>();
    }
    static SpeechBalloon& Balloon(CharInfo& avatar) { return *avatar.GetCharRnd()->GetBalloon(); }

    AvatarBench stage;
};

TEST_F(OverTheHead, TheTagTellsWhoItIs) {
    UserInfo me = User(AvatarBench::PLAYER_UID, "Mina", FIGURE::F2),
             member = User(5, "준호", FIGURE::M4, {2001, 9000003});
    UserInfo npc = User(6, "DJ Nok", FIGURE::M3);
    // All three get the same first title, so the empty title expected of the DJ comes from his
    // level 0 and not from a missing id.
    me.TitleID1 = npc.TitleID1 = member.TitleID1 = 1;
    member.TitleID2 = 4, member.FamName = "Night Owls", me.LadderGrade = 7, npc.Level = 0;
    PlayerInfo::Inst()->SetTitleID(false, 1, 0, 0);
    CharInfo &mine = Enter(me, -1.6f), &his = Enter(member), &games = Enter(npc, 1.6f);

    // A name reads "Lv.", the level, two blanks and the nickname, with the family in wide brackets
    // on a second line. Level 0 drops the level part and turns the name yellow.
    EXPECT_EQ(In<Label>(mine, "Name").Text(), "Lv. 12  Mina");
    EXPECT_EQ(In<Label>(his, "Name").Text(), "Lv. 12  준호\n［Night Owls］");
    EXPECT_EQ(In<Label>(games, "Name").Text(), "DJ Nok");
    EXPECT_EQ(In<Label>(games, "Name").GetColor(), Color(1, 1, 0, 1));
    EXPECT_EQ(In<Label>(his, "Name").GetColor(), Color());
    EXPECT_EQ(In<Label>(games, "Title").Text(), "");
    // The plate follows its title's width with 40 units to spare, so a longer title can't run over
    // its edge.
    EXPECT_EQ(In<Sprite>(his, "Plate").Width(), In<Label>(his, "Title").Width() + 40);
    EXPECT_EQ(In<TextureWidget>(his, "RankIcon").Width(), 150);
    EXPECT_EQ(In<TextureWidget>(mine, "RankIcon").Width(), 100);
    EXPECT_TRUE(mine.Object().FindDeep("ItsMe")->IsActive());
    EXPECT_FALSE(his.Object().FindDeep("ItsMe")->IsActive());

    // Both events go to all tags, and the uid picks the one that changes: user 5 rises to 13 and
    // keeps his family line, while Mina stays at 12. The bracketed "[b]" has to stay in the new
    // nickname as it was typed.
    EventHub::LevelUp(5, "준호", 13);
    EventHub::ChangeNickName(6, "DJ [b]Som");
    EXPECT_EQ(In<Label>(his, "Name").Text(), "Lv. 13  준호\n［Night Owls］");
    EXPECT_EQ(In<Label>(mine, "Name").Text(), "Lv. 12  Mina");
    EXPECT_EQ(In<Label>(games, "Name").Text(), "DJ [b]Som");

    // The badge's picture arrives some frames later than its widget. Without this wait the saved
    // image could lack it.
    stage.bench.StepUntil([&] { return In<TextureWidget>(his, "RankIcon").MainTexture() != nullptr; });
    EventHub::LuckyCoin(6);
    stage.bench.Step(2);
    stage.Film({0, 1.5f, 0}, 3.4f);
    stage.bench.Look("avatar/name_tags");
}

// Three dancers stand half a unit apart. The player's own name keeps its resting height of 22, and
// the other two have to climb over it and also clear each other.
TEST_F(OverTheHead, NamesThatWouldMeetStandAboveEachOtherAndTheOwnStays) {
    CharInfo &left = Enter(User(5, "Somebody with a name", FIGURE::F2), -0.5f),
             &mine = Enter(User(AvatarBench::PLAYER_UID, "Mina", FIGURE::F2)),
             &right = Enter(User(6, "Another long name", FIGURE::F2), 0.5f);
    stage.Film({0, 1.5f, 0}, 5);
    EventHub::ChangeCamera(&Camera::Main()->Object());
    stage.bench.StepSeconds(2);
    auto height = [](CharInfo& avatar) { return In<Label>(avatar, "Name").Object().Position().y; };
    EXPECT_EQ(mine.Object().FindDeep("Lines")->LocalPosition().y, 22);
    // 58 units in the tag's own space at a scale of 0.0025 make 0.145 in the world, the least
    // distance at which two plates no longer overlap.
    float plate = 0.0025f * 58;
    EXPECT_GT(std::abs(height(left) - height(right)), plate);
    for (CharInfo* other : {&left, &right}) EXPECT_GT(height(*other), height(mine) + plate);
    stage.bench.Look("avatar/names_apart");
}

// Follows one name through a board's whole life: it sinks below the board, stays there while the
// dancer bobs, rises when the camera pans away, is back below at once after a cut, and goes home
// when the board fades.
TEST_F(OverTheHead, ANameLeavesABoardFreeForAsLongAsItShows) {
    CharInfo& avatar = Enter(User(5, "Joon", FIGURE::F2));
    stage.Film({0, 1.5f, 0}, 5);
    EventHub::ChangeCamera(&Camera::Main()->Object());
    stage.bench.Step();
    // Corners 0 and 2 lie opposite each other, the lower left and the upper right, so the pair
    // spans the widget on the screen.
    auto onScreen = [](const Widget& widget, const Camera& camera) {
        auto corners = widget.WorldCorners();
        return std::pair(glm::vec2(camera.WorldToScreen(corners[0])), glm::vec2(camera.WorldToScreen(corners[2])));
    };
    const Sprite& plate = In<Sprite>(avatar, "NamePlate");
    // Taken before there is a board. The middle of the plate decides where the board goes, and its
    // upper edge is the home that the last check compares with.
    auto [low, high] = onScreen(plate, *Camera::Main());

    SceneObject& root = Root::Create("Boards", "UI", 1).Object();
    stage.bench.Step();
    SceneObject& board = Scene::Create("Board", &root);
    board.Add<NamesKeepOff>();
    Sprite& row = Scene::Create("Row", &board).Add<Sprite>();
    Sprite& clear = Scene::Create("Clear", &board).Add<Sprite>();  // covers all, but can't be seen
    row.SetSize(400, 40);
    clear.SetSize(1280, 720);
    // With alpha 0 this sprite must not count as part of the board. If it did, no place on the
    // screen would be free for the name.
    clear.SetAlpha(0);
    // Centres the board on the plate, so the 40 high row covers the name and forces it to move.
    board.SetLocalPosition({UiTools::FromScreen((low + high) / 2.f, root), 0});

    // The badge is higher than the plate.
    auto top = [&] { return onScreen(In<TextureWidget>(avatar, "RankIcon"), *Camera::Main()).second.y; };
    stage.bench.StepSeconds(2);
    // The row is measured with its own layer's camera and the name with the main one. Both give
    // screen points, so the two heights can be compared.
    float bottom = onScreen(row, *Camera::ForLayer(root.Layer())).first.y;
    // Makes sure that the plate at home reached above the row's lower edge. Otherwise the next
    // check could pass without the name having moved.
    EXPECT_GT(high.y, bottom);
    EXPECT_NEAR(top(), bottom, 5);

    // The dancer moves 0.1 up and down, with about 31 frames to a cycle, so 60 frames cover nearly
    // two. ASSERT stops at the first frame in which the badge is more than one pixel over the
    // edge.
    for (int frame = 0; frame < 60; ++frame) {
        avatar.Object().SetLocalPosition({0, 0.1f * std::sin(float(frame) * 0.2f), 0});
        stage.bench.Step();
        ASSERT_LE(top(), bottom + 1) << "as the dancer bobs, frame " << frame;
    }
    avatar.Object().SetLocalPosition({0, 0, 0});
    // Panning by 2.5 takes the dancer out from under the board, so the name may rise again
    // although the board still shows.
    stage.Film({2.5f, 1.5f, 0}, 5);
    stage.bench.StepSeconds(1);
    EXPECT_GT(top(), bottom + 5) << "beside the board";
    stage.Film({0, 1.5f, 0}, 5);
    // Two frames are too few for a slow glide. After a cut the name has to be in its free place
    // almost at once, not travel there across the board.
    stage.bench.Step(2);
    EXPECT_NEAR(top(), bottom, 5) << "right after the cut";
    // The board object and its NamesKeepOff stay, and just the row's alpha drops to 0. That alone
    // must send the plate home, to within 2 pixels of where it began.
    row.SetAlpha(0);
    stage.bench.StepSeconds(2);
    EXPECT_NEAR(onScreen(plate, *Camera::Main()).second.y, high.y, 2);
}

// Here the way up is blocked, so two colliding names have to part below the board. Once the
// neighbour is gone, both must return to 22 even though the board is still there.
TEST_F(OverTheHead, NamesMakeRoomBelowABoardAndGoHomeWhenTheNeighbourHasLeft) {
    CharInfo &mine = Enter(User(AvatarBench::PLAYER_UID, "Mina", FIGURE::F2)),
             &other = Enter(User(5, "Somebody", FIGURE::F2), -0.3f);
    stage.Film({0, 1.5f, 0}, 5);
    EventHub::ChangeCamera(&Camera::Main()->Object());
    stage.bench.Step();
    auto top = [&] { return Camera::Main()->WorldToScreen(In<Sprite>(mine, "NamePlate").WorldCorners()[2]).y; };
    SceneObject& root = Root::Create("Boards", "UI", 1).Object();
    stage.bench.Step();
    SceneObject& board = Scene::Create("Board", &root);
    board.Add<NamesKeepOff>();
    Scene::Create("Row", &board).Add<Sprite>().SetSize(1200, 300);
    // The row is 300 high and its centre lies 170 over the plate's top. Where a unit is a pixel,
    // its lower edge is 20 above the plate, which is too little for a second name of 58.
    board.SetLocalPosition({UiTools::FromScreen({640, top() + 170}, root), 0});

    auto height = [](CharInfo& avatar) { return In<Label>(avatar, "Name").Object().Position().y; };
    stage.bench.StepSeconds(3);
    EXPECT_GT(std::abs(height(mine) - height(other)), 0.0025f * 58);
    mine.Object().SetLocalPosition({3, 0, 0});
    stage.bench.StepSeconds(3);
    for (CharInfo* avatar : {&mine, &other}) EXPECT_NEAR(avatar->Object().FindDeep("Lines")->LocalPosition().y, 22, 1);
}

// The other name first has to stand at least one plate over the player's own, above 22 + 58 = 80.
// Pinned by uid, it drops back to 22 although the two dancers stand as close as before.
TEST_F(OverTheHead, APinnedNameHangsWhereItIsPinned) {
    Enter(User(AvatarBench::PLAYER_UID, "Mina", FIGURE::F2));
    CharInfo& other = Enter(User(5, "Somebody", FIGURE::F2), -0.3f);
    stage.Film({0, 1.5f, 0}, 5);
    EventHub::ChangeCamera(&Camera::Main()->Object());
    stage.bench.StepSeconds(2);
    auto height = [&] { return other.Object().FindDeep("Lines")->LocalPosition().y; };
    EXPECT_GT(height(), 22 + 58) << "over the player's own";
    EventHub::FixedNameTag(5, {0, 1, 0}, FromEuler({0, 180, 0}));
    stage.bench.StepSeconds(2);
    EXPECT_NEAR(height(), 22, 1);
}

// A balloon must look equally large at shot heights 4 and 1.5, where an unscaled one would grow
// about 2.7 times. It must also open below a board that covers its usual place.
TEST_F(OverTheHead, ABalloonOnAStageKeepsOffBoardsAndIsNoLargerInACloseShot) {
    CharInfo& avatar = Enter(User(5, "Joon", FIGURE::F2));
    EventHub::ChangeCamera(&Camera::Main()->Object());
    // The current scene is shared by the whole program, so it is kept here and put back at the
    // end. The checks in between are EXPECTs, which let the test run on to that line.
    SCENE before = SceneManager::NowScene();
    SceneManager::SetNowScene(SCENE::INGAME_CLASSIC);
    // The shot is set before the chat, and a single frame follows. What is measured is therefore
    // the balloon as it first opens in that shot.
    auto seen = [&](float height) {
        stage.Film({0, 1.5f, 0}, height);
        Balloon(avatar).SetChat("Hi", "Joon", ChatType::General);
        stage.bench.Step();
        auto corners = In<TextureWidget>(avatar, "Picture").WorldCorners();
        return std::pair(glm::vec2(Camera::Main()->WorldToScreen(corners[0])),
                         glm::vec2(Camera::Main()->WorldToScreen(corners[2])));
    };
    auto [low, high] = seen(4);
    auto [closeLow, closeHigh] = seen(1.5f);
    EXPECT_NEAR(closeHigh.y - closeLow.y, high.y - low.y, 2);

    SceneObject& root = Root::Create("Boards", "UI", 1).Object();
    stage.bench.Step();
    SceneObject& board = Scene::Create("Board", &root);
    board.Add<NamesKeepOff>();
    Scene::Create("Row", &board).Add<Sprite>().SetSize(200, 20);
    board.SetLocalPosition({UiTools::FromScreen((low + high) / 2.f, root), 0});
    // Hiding the balloon first makes the next line open it afresh, with the board already in
    // place.
    Balloon(avatar).Hide();
    stage.bench.Step(2);
    // The row is 20 high and centred on the old balloon, so its lower edge lies 10 below that
    // middle. The 9 leaves one pixel of tolerance.
    EXPECT_LE(seen(4).second.y, (low.y + high.y) / 2 - 9) << "at once";
    SceneManager::SetNowScene(before);
}

// The grade is measured one frame after the judgement, and a board is then laid just above it. For
// the next 60 frames its upper edge may not pass the board's lower one by more than a pixel.
TEST_F(OverTheHead, AGradeLeavesTheBoardsFree) {
    CharInfo& avatar = Enter(User(5, "Joon", FIGURE::F2));
    stage.Film({0, 1.5f, 0}, 5);
    EventHub::ChangeCamera(&Camera::Main()->Object());
    HeadJudge& marks = *Templates::Create("BIP/HeadJudge", &avatar.Object())->Get<HeadJudge>();
    auto onScreen = [](const Widget& widget, const Camera& camera) {
        auto corners = widget.WorldCorners();
        glm::vec2 low(camera.WorldToScreen(corners[0])), high(camera.WorldToScreen(corners[2]));
        return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
    };
    auto grade = [&] { return onScreen(In<Sprite>(avatar, "Grade"), *Camera::Main()); };
    stage.bench.StepSeconds(2);
    SceneObject& root = Root::Create("Boards", "UI", 1).Object();
    stage.bench.Step();
    marks.Judge(MISSION_JUDGE::COOL);
    stage.bench.Step();
    SceneObject& board = Scene::Create("Board", &root);
    board.Add<NamesKeepOff>();
    Sprite& row = Scene::Create("Row", &board).Add<Sprite>();
    row.SetSize(1000, 20);
    float top = grade().y + grade().height;
    // The row's centre is 12 over the grade and half its height is 10, so about 2 pixels are left
    // between them at the start.
    board.SetLocalPosition({UiTools::FromScreen({640, top + 12}, root), 0});
    stage.bench.Step();
    for (int frame = 0; frame < 60; ++frame, stage.bench.Step())
        ASSERT_LE(grade().y + grade().height, onScreen(row, *Camera::ForLayer(root.Layer())).y + 1) << frame;
}

// Fever time hides the tag through its alpha. A refresh that rebuilds the tag meanwhile must not
// bring it back, and the end of the fever must. No frames pass, so both take effect within the
// call.
TEST_F(OverTheHead, AHiddenTagStaysHiddenThroughARefresh) {
    CharInfo& avatar = Enter(User(5, "Joon", FIGURE::M1));
    Widget& tag = In<Widget>(avatar, "NameTag");
    EventHub::FeverTime(true);
    avatar.RefreshNametag();
    EXPECT_EQ(tag.Alpha(), 0);
    EventHub::FeverTime(false);
    EXPECT_EQ(tag.Alpha(), 1);
}

TEST_F(OverTheHead, TheCoinRisesAndFallsInTwentyFrames) {
    CharInfo& avatar = Enter(User(5, "Joon", FIGURE::M1));
    Sprite& coin = In<Sprite>(avatar, "LuckyCoin");
    // The event carries a uid. This dancer is 5, so a coin for 6 must leave his hidden.
    EventHub::LuckyCoin(6);
    EXPECT_EQ(coin.Alpha(), 0);
    EventHub::LuckyCoin(5);
    // The coin is at its peak of 220 after 9 steps, 80 above its rest. After 18 it can still be
    // seen, and after 19 it is gone and back at 140, ready for the next one.
    stage.bench.Step(9);
    EXPECT_EQ(coin.Object().LocalPosition().y, 220);
    stage.bench.Step(9);
    EXPECT_EQ(coin.Alpha(), 1);
    stage.bench.Step();
    EXPECT_EQ(coin.Alpha(), 0);
    EXPECT_EQ(coin.Object().LocalPosition().y, 140);
}

TEST(SpeechBalloon, TheTextsSizeChoosesTheBalloon) {
    using enum SpeechBalloon::eSIZE;
    // A width of 170 still takes the smallest balloon, even with a height of 60. From 171 to 352
    // the wide one serves as long as the text is no higher than 30. A width of 353, or a height of
    // 31 at width 171, asks for the largest.
    EXPECT_EQ(SpeechBalloon::SizeFor(170, 60), W100_H38);
    EXPECT_EQ(SpeechBalloon::SizeFor(171, 30), W180_H38);
    EXPECT_EQ(SpeechBalloon::SizeFor(352, 30), W180_H38);
    EXPECT_EQ(SpeechBalloon::SizeFor(353, 30), W184_H90);
    EXPECT_EQ(SpeechBalloon::SizeFor(171, 31), W184_H90);
}

TEST_F(OverTheHead, BalloonsOfThreeSizesHoldThreeScripts) {
    // Accessories 6002 and 6003 give the second and third dancer balloon styles of their own, so
    // the sizes and the text fit are tried on more than the plain style.
    std::array avatars = {&Enter(User(5, "A", FIGURE::F3), -1.5f), &Enter(User(6, "B", FIGURE::M1, {6002})),
                          &Enter(User(7, "C", FIGURE::F4, {6003}), 1.5f)};
    const std::map<std::string, std::array<const char*, 3>> lines = {
        {"latin",
         {"Hello there!", "Shall we dance one more song?",
          "That last chain was far too fast for my thumbs, but I loved it"}},
        {"korean",
         {"안녕하세요!", "우리 한 곡 더 같이 출까요?", "마지막 구간은 너무 빨랐지만 정말 재미있었어요 다시 해요"}},
        {"thai", {"สวัสดีค่ะ", "มาเต้นด้วยกันอีกสักเพลงดีไหมครับ", "ท่อนสุดท้ายเร็วเกินไปสำหรับนิ้วของฉัน แต่ฉันชอบมากเลยค่ะ"}}};
    stage.Film({0, 1.5f, 0}, 3.4f);
    for (const auto& [script, texts] : lines) {
        for (size_t i = 0; i < avatars.size(); ++i) {
            EventHub::Chat(avatars[i]->m_NickName, texts[i], ChatType::General);
            // The three texts grow in length, and the enum counts its sizes upwards from 1, so
            // text i belongs in size i + 1. The size is known as soon as the event returns, before
            // a frame has passed.
            EXPECT_EQ(Balloon(*avatars[i]).Size(), Size(i + 1)) << texts[i];
            EXPECT_TRUE(In<Label>(*avatars[i], "Text").FitsAll()) << texts[i];
        }
        stage.bench.Step();
        stage.bench.Look("avatar/balloons_" + script);
    }
}

// A balloon listens to chat by nickname. Someone else's line, a whisper and a line sent while
// balloons are skipped must each leave it closed.
TEST_F(OverTheHead, OnlyTheOwnPublicLinesShowForThreeSeconds) {
    SpeechBalloon& balloon = Balloon(Enter(User(5, "Joon", FIGURE::M1)));
    EventHub::Chat("Mina", "hi", ChatType::General);
    EventHub::Chat("Joon", "psst", ChatType::Whisper);
    EventHub::SpeechBalloonSkip(true);
    EventHub::Chat("Joon", "hi", ChatType::General);
    EXPECT_FALSE(balloon.IsShown());

    EventHub::SpeechBalloonSkip(false);
    EventHub::Chat("Joon", "hi", ChatType::General);
    stage.bench.StepSeconds(2);
    // The second line comes after 2 s and starts the three seconds anew. The balloon is therefore
    // still open at 4.9 s and closed at 5.1 s, counted from the first line.
    EventHub::Chat("Joon", "again", ChatType::General);
    stage.bench.StepSeconds(2.9);
    EXPECT_TRUE(balloon.IsShown());
    stage.bench.StepSeconds(0.2);
    EXPECT_FALSE(balloon.IsShown());
}

TEST_F(OverTheHead, TheWaitingStyleShowsTheEmoteAndGivesWayAgain) {
    CharInfo& avatar = Enter(User(5, "Joon", FIGURE::M1, {6002}));
    SpeechBalloon& balloon = Balloon(avatar);
    // The waiting style 349 goes before the style 2 that accessory 6002 gives. An ordinary line
    // must then remove the emote object and bring style 2 back.
    balloon.Play("", ChatType::Wait, "HighFive");
    stage.bench.StepUntil([&] { return balloon.IsShown() && In<TextureWidget>(avatar, "Emote").MainTexture(); });
    EXPECT_EQ(balloon.StyleID(), 349);
    stage.bench.Look("avatar/balloon_waiting");

    EventHub::Chat("Joon", "done", ChatType::General);
    stage.bench.StepUntil([&] { return balloon.IsShown() && !avatar.Object().FindDeep("Emote"); });
    EXPECT_EQ(balloon.StyleID(), 2);
    TextureWidget& picture = In<TextureWidget>(avatar, "Picture");
    auto firstFrame = picture.MainTexture();
    stage.bench.StepSeconds(0.6);  // each of its two frames stays for 15/30 s
    EXPECT_NE(picture.MainTexture(), firstFrame);
    // Altogether 1.1 s have passed, more than the full round of two frames at 0.5 s each, so the
    // first picture must be showing again.
    stage.bench.StepSeconds(0.5);
    EXPECT_EQ(picture.MainTexture(), firstFrame);
}

// An unknown style id must not leave an empty balloon. The picture has to be there right after the
// chat event, with no frame in between.
TEST_F(OverTheHead, AStyleThatTheTableLacksShowsThePlainBalloon) {
    CharInfo& avatar = Enter(User(5, "Joon", FIGURE::M1));
    avatar.EventBalloon(987);
    EventHub::Chat("Joon", "hi", ChatType::General);
    EXPECT_TRUE(Balloon(avatar).IsShown() && In<TextureWidget>(avatar, "Picture").MainTexture());
}
