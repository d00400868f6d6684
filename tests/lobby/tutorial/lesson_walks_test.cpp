/*
 * Walks through the lobby's lessons, whether offered to a new player or started from the event
 * window, up to the reward and the return to the lobby. The steps come from tables in
 * BinaryDataReader, which some tests replace before a lesson starts. FollowLesson() plays a lesson
 * in full, while Shorten() and PlayRow() lead quickly to what follows it. Rewards are claimed with
 * message 372, so its absence at the server shows that nothing was earned.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "lobby/tutorial/tutorial_records.h"
#include "platform/audio/audio_source.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/quests/quests.h"
#include "support/dancer.h"
#include "support/room_world.h"
#include "support/wanderer.h"

namespace {

using Steps = std::vector<TutorialCommmentInfo>;

bool IsInLesson() {
    return UIManager::Inst()->Loaded(UITYPE::TUTORIAL_UI);
}

// The settings carry the user id in their names, so what one account has finished does not count
// for another on the same device.
bool HasSetting(const char* name) {
    return Settings::Has(fmt::format("{}{}", name, PlayerInfo::Inst()->m_UID));
}

// Reads every step, and dances every practice.
void FollowLesson(LobbyWorld& world, const Steps& steps, const std::string& pictures) {
    // One dancer serves the whole lesson, because a practice can still be running while the next
    // step's text is awaited.
    Dancer dancer(world.bench);
    for (size_t i = 0; i < steps.size(); ++i) {
        // Keeps dancing until the text appears, for at most 35 seconds. A failed ASSERT leaves
        // only this helper, and the test that called it goes on.
        ASSERT_TRUE(dancer.DanceUntil([&] { return world.bench.Shows(steps[i].Comment); }, 35)) << i;
        world.bench.Look(fmt::format("lobby/tutorial/{}_{}", pictures, i));
        world.bench.Touch(glm::vec2(640, 360));
        // Steps whose routine starts with "Play" are practices. At the others the touch in the
        // middle of the screen is enough to go on.
        if (!steps[i].FunctionName.starts_with("Play")) continue;
        dancer.DanceFor(7.9);
        world.bench.SavePicture(fmt::format("screens/lobby/tutorial/{}_{}_practice", pictures, i));
    }
}

// Only its last step, for walks that are about what follows.
void Shorten(Steps& steps) {
    // This overwrites the shared table itself, so call it before the lesson starts. The lesson
    // then goes straight to its reward.
    steps = {{.FunctionName = "EndTutorial"}};
}

void PlayRow(LobbyWorld& world, int row) {
    // The event window may still be open from an earlier row, and then the way through the menu is
    // skipped. Row 0 is the sound delay, row 1 the bubble lesson and row 2 the classic one.
    if (UIManager::Inst()->State() != MenuState::EVENT_UI) {
        world.Touch("MoreMenuButton");
        world.Touch("EventButton");
    }
    world.Touch(fmt::format("Lessons/List/View/Rows/{}/Play", row));
}

TEST(Lessons, ANewPlayerTakesBothAndChecksInAndIsNotAskedAgain) {
    LobbyWorld world({.isNew = true});
    FollowLesson(world, BinaryDataReader::listTutorialBubble, "bubble");
    // The lobby's music has to be silent during the lessons and is expected back only after the
    // second, not between the two.
    EXPECT_FALSE(SoundManager::JukeBox()->IsTurnOn());
    ASSERT_TRUE(world.Shows("Take it"));
    world.bench.Look("lobby/tutorial/reward");
    world.Touch("Take it");
    ASSERT_TRUE(world.Shows("Popup_YesOrNo/Yes"));
    world.bench.StepSeconds(0.5);
    // The first lesson pays in game money. The second, below, pays with an accessory.
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 3500);
    EXPECT_TRUE(HasSetting("TutorialBubbleComplete"));

    world.Touch("Popup_YesOrNo/Yes");
    FollowLesson(world, BinaryDataReader::listTutorialClassic, "classic");
    ASSERT_TRUE(world.Shows("Take it"));
    world.bench.Look("lobby/tutorial/reward_item");
    world.Touch("Take it");
    ASSERT_TRUE(world.Shows("ATTENDANCE_REWORD/Window"));
    world.bench.StepSeconds(2);
    world.Touch("ATTENDANCE_REWORD/Window/Close");
    EXPECT_EQ(ItemManager::Inventory()->GetItemCount(TABLE_TYPE::ACCESSORY, 2001), 1);
    EXPECT_TRUE(SoundManager::JukeBox()->IsTurnOn());
    EXPECT_FALSE(SceneManager::InTutorial);
    // Neither the dark cover nor the practice's note bar may stay behind in the lobby.
    EXPECT_FALSE(world.bench.Shows("Black") || world.bench.Shows("CLASSIC_KEYNOTEBAR"));

    // A new start against the restarted servers shows whether the finished quests and the check-in
    // were kept. Nothing is offered again, and there is still just one stamp.
    world.RestartServers();
    world.bench.StepSeconds(2);
    EXPECT_FALSE(IsInLesson() || world.bench.Shows("ATTENDANCE_REWORD"));
    EXPECT_TRUE(world.Own<Local::Quests>().Of(6).isComplete && world.Own<Local::Quests>().Of(7).isComplete);
    EXPECT_EQ(world.Own<Local::Belongings>().stamps, 1u);
}

TEST(Lessons, WhoLeavesTheFirstOneEarnsNothingAndGetsIntoTheLobby) {
    // Each way out gets a world of its own, since the lesson is offered only to a player who is
    // new.
    for (bool byBackKey : {false, true}) {
        LobbyWorld world({.isNew = true});
        for (int step : {0, 1}) world.Touch(BinaryDataReader::listTutorialBubble[size_t(step)].Comment);
        world.bench.StepSeconds(7);
        byBackKey ? world.bench.PressKey(Key::Escape) : world.Touch("Top/Exit");
        ASSERT_TRUE(world.Shows("ATTENDANCE_REWORD/Window"));
        EXPECT_FALSE(world.bench.Shows("Black") || world.bench.Shows("TUTORIAL_BUBBLE_UI"));
        // The lesson brings its own sound object, which has to go with it, or two musics would
        // play at once.
        EXPECT_FALSE(Scene::Find("Tutorial Sound Manager"));
        EXPECT_TRUE(SoundManager::JukeBox()->IsTurnOn());
        EXPECT_FALSE(HasSetting("TutorialBubbleComplete"));
        EXPECT_TRUE(world.servers.Game.Received(372).empty());
    }
}

TEST(Lessons, AreNotOfferedToWhoKnowsThemFromAnotherDevice) {
    // Only the server knows of the finished quest, as it would after playing elsewhere. The lobby
    // goes straight to the check-in and notes on this device that no question is needed.
    LobbyWorld world({.isNew = true, .prepare = [](LobbyWorld& w) { w.Own<Local::Quests>().Of(6).isComplete = true; }});
    EXPECT_TRUE(world.Shows("ATTENDANCE_REWORD/Window", 2));
    EXPECT_TRUE(HasSetting("Tutorial"));
}

TEST(Lessons, OneWhosePracticeCannotBeHadEndsWithAMessage) {
    LobbyWorld world;
    BinaryDataReader::listTutorialClassic = {{.FunctionName = "PlayClassicMode"}, {.FunctionName = "EndTutorial"}};
    // Without this data the practice cannot start. The lesson has to end with a popup instead of
    // hanging, and must not go on to the step that would lead to the reward.
    BinaryDataReader::dicClassic_Tutorial.clear();
    PlayRow(world, 2);
    world.Touch("Popup_Ok/Close");
    EXPECT_FALSE(IsInLesson() || world.bench.Shows("CLASSIC_KEYNOTEBAR"));
    EXPECT_TRUE(SoundManager::JukeBox()->IsTurnOn());
    EXPECT_TRUE(world.servers.Game.Received(372).empty());
}

TEST(Lessons, FromTheEventWindowEachPaysOnlyOnce) {
    LobbyWorld world;
    Shorten(BinaryDataReader::listTutorialBubble);
    Shorten(BinaryDataReader::listTutorialClassic);
    PlayRow(world, 1);
    ASSERT_TRUE(world.Shows("Take it"));
    world.bench.PressKey(Key::Escape);  // who leaves the lesson leaves what it has earned
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.servers.Game.Received(372).empty());
    PlayRow(world, 1);
    ASSERT_TRUE(world.Shows("Take it"));
    EXPECT_FALSE(SoundManager::JukeBox()->IsTurnOn());
    // The question is answered before the server has confirmed the first quest.
    world.servers.Misbehave(Trouble::Delay, 3);
    // The claim is now on its way and its answer is held back by the delay.
    world.Touch("Take it");
    // Exit is pressed while the claim is pending. The lesson must survive that, because the
    // question about the next one is answered right after it.
    world.bench.Touch(world.bench.PlaceOf("Top/Exit"));
    world.Touch("Popup_YesOrNo/Yes");
    world.servers.Misbehave(Trouble::None);
    world.Touch("Take it");
    world.bench.StepUntil([&] { return world.Own<Local::Quests>().Of(7).isComplete; });
    world.bench.StepSeconds(1);
    EXPECT_TRUE(SoundManager::JukeBox()->IsTurnOn());
    world.bench.Look("lobby/events/lessons_done");

    // Drops the messages recorded so far, so the check for 372 below sees only the replay.
    world.servers.Game.Forget();
    PlayRow(world, 1);
    // Waits for the start before waiting for the end. With the second wait alone the condition
    // would hold at once, before the lesson had even loaded.
    world.bench.StepUntil(IsInLesson);
    world.bench.StepUntil([] { return !IsInLesson(); });
    world.bench.StepSeconds(1);
    EXPECT_FALSE(world.bench.Shows("Popup_YesOrNo"));
    EXPECT_TRUE(world.servers.Game.Received(372).empty());
    // The first lesson was played three times: left before its reward, then paid, then repeated
    // for nothing. So the money is there exactly once.
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 3500u);
}

TEST(Lessons, EndAlsoWhenTheServerRefusesTheReward) {
    LobbyWorld world;
    Shorten(BinaryDataReader::listTutorialClassic);
    world.servers.Game.On(372, [](ServerSession& session, BodyReader body) {
        // The reply needs only the byte after the first eight, so those are read and dropped. The
        // order of the reads is the order of the fields in the message.
        body.U64();
        session.Send(373, BodyWriter().U8(body.U8()).U8(2));
    });
    PlayRow(world, 2);
    world.Touch("Take it");
    // A refused reward must not leave the player stuck in the lesson or the screen closed to
    // touches.
    EXPECT_TRUE(world.bench.StepUntil([] { return !IsInLesson() && TouchCtrl::IsOpen(); }));
    EXPECT_FALSE(world.bench.Shows("Done"));
}

TEST(Lessons, TheSoundDelayIsSavedAndNeverCounted) {
    LobbyWorld world;
    const Steps& steps = BinaryDataReader::listTutorialSync;
    // The check below compares with this value, so it does not depend on what the setting was
    // before.
    int before = Settings::GetInt(SyncManager::KEY_STRING);
    SoundManager::Inst()->SetOptionBGMVolume(0.3f);
    PlayRow(world, 0);
    // Written out here because the player's name is filled in on the screen. The later steps can
    // be taken from the table as they are.
    world.Touch("Hello, Luna! Every device plays its sound a little late. Let's find out how late.");
    ASSERT_TRUE(world.Shows(steps[1].Comment));
    world.bench.Look("lobby/tutorial/sync_talk");
    world.Touch(steps[1].Comment);
    world.bench.StepSeconds(3);
    world.bench.Look("lobby/tutorial/sync");
    // The lesson plays through its own audio source, which has to take over the volume the player
    // chose.
    EXPECT_EQ(Scene::Find("Tutorial Sound Manager")->Get<AudioSource>()->Volume(), 0.3f);
    world.Touch("SYNC_UI/PlusButton");
    world.Touch("SYNC_UI/SaveButton");
    world.Touch(steps[2].Comment);
    world.bench.StepUntil([] { return !IsInLesson(); });
    // One press of the plus button moves the delay by exactly one.
    EXPECT_EQ(Settings::GetInt(SyncManager::KEY_STRING), before + 1);
    EXPECT_TRUE(HasSetting("TutorialSyncComplete"));
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::SYNC_UI) || UIManager::Inst()->Loaded(UITYPE::ICE_EFFECT1));
    // This lesson pays nothing, so finishing it must not send a claim.
    EXPECT_TRUE(world.servers.Game.Received(372).empty());
}

TEST(Lessons, AStepKeepsHidesOrChangesItsPictures) {
    LobbyWorld world;
    // Each step gives two pictures, a text, a routine and a flag. The name "null" hides a picture,
    // and an empty name brings back the one from before. An unknown routine must not stop the
    // lesson, and the flagged last step runs without showing its text.
    BinaryDataReader::listTutorialClassic = {{"tuto_ruzizoz02", "tuto_caption03", "One {0}"},
                                             {"null", "null", "Two"},
                                             {"", "", "Three", "NoSuchRoutine"},
                                             {"", "", "Never shown", "EndTutorial", true}};
    PlayRow(world, 2);
    auto pictures = [&](const char* comment) {
        EXPECT_TRUE(world.Shows(comment));
        std::string shown;
        for (const char* name : {"Ruzizoz", "Caption"}) {
            Sprite& sprite = *UIManager::Inst()->UIObj(UITYPE::TUTORIAL_UI)->FindDeep(name)->Get<Sprite>();
            // One character for each picture: the last one of its sprite's name, or a dash if it
            // is invisible. So "23" stands for tuto_ruzizoz02 with tuto_caption03.
            shown += sprite.Alpha() > 0 ? sprite.SpriteName().back() : '-';
        }
        // Touching moves on to the next step, so the pictures have to be read before it.
        world.Touch(comment);
        return shown;
    };
    EXPECT_EQ(pictures("One {0}"), "23");
    EXPECT_EQ(pictures("Two"), "--");
    EXPECT_EQ(pictures("Three"), "23");
    EXPECT_TRUE(world.Shows("Take it", 3));
}

TEST(Lessons, AreRefusedInARoomAndThoseOfTheStylesOnAQuizServer) {
    RoomWorld world;
    PlayRow(world, 0);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Tutorial_CantOpen_InWaitingRoom), 2));
    world.bench.StepSeconds(4);
    world.bench.Look("lobby/events/in_a_room");
    // The player is still in the room, yet now the refusal names the quiz server, so that check
    // comes before the one for rooms.
    Server::Inst()->m_NowServer->Type = ServerType::Quiz;
    PlayRow(world, 1);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Error_CannotUseInOrivel), 2));
    EXPECT_FALSE(IsInLesson());
}

// WANDER takes a type, so the option for a new player is packed into one that needs no arguments.
struct NewcomersWorld : LobbyWorld {
    NewcomersWorld() : LobbyWorld({.isNew = true}) {}
};

}  // namespace

WANDER(FirstLessons, NewcomersWorld)
