/*
 * Puts a made-up number game on the shared play frame, to show that the frame needs neither song
 * nor chart. GuessingRow names the loop and the cast by their reflected class names, and the
 * launch builds them from it. GuessingLoop then gets a seed, agrees on the start and sends its
 * guess; GuessingGame keeps the guesses by slot on the server and sends back rows, which
 * GuessingChannel reads for the result screen. GuessingWorld installs both halves before it
 * launches, as neither would be picked up by a game that already runs.
 */
#include <gmock/gmock.h>

#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "play/cast/game_cast.h"
#include "play/loop/game_loop.h"
#include "play/net/mode_channel.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"
#include "play/row/mode_row.h"
#include "server/play/channel_game.h"
#include "server/rooms/mode_rules.h"
#include "server/rooms/rooms.h"
#include "support/song_world.h"

// The smallest game: everybody guesses a number once, with a generator that all share.
class GuessingCast : public GameCast {
    COMPONENT(GuessingCast)
public:
    // Loading is cleared only when every user has an avatar, so whoever waits for it finds the
    // cast complete.
    void Build() {
        for (const User& user : m_User) MakeAvatar(*user);
        Loading = false;
    }
    // The second test relies on this: with it the cast names a new master as soon as the old one
    // leaves.
    bool AlwaysHasMaster() const override { return true; }
};

class GuessingLoop : public GameLoop {
    COMPONENT(GuessingLoop)
public:
    // The cast must exist already, since it is looked up and used unchecked. Play runs on by
    // itself as a routine after this returns.
    void OnCreate() override {
        GameLoop::OnCreate();
        GameCast::Find().As<GuessingCast>()->Build();
        Play();
    }
    // Stays at -1 until a seed has arrived, so a value of 0 or more proves that one was drawn.
    int seed = -1;

protected:
    Routine Play() {
        co_await Until([this] { return bool(m_Net); });
        // The listener is set before the seed is asked for; the other way round an early answer
        // could be missed.
        m_Net->TakeSeeds({this, [this](int drawn) { seed = drawn; }});
        m_Net->ShareSeed();
        co_await Until([this] { return m_Net->RecvSeed(); });
        co_await AgreeOnStart();
        GameCast::Find()->ImplementRemoveUser();
        m_NowLoading = false;
        // Carries the guess as a single byte, which GuessingGame::OnMessage reads back without
        // looking at the message type.
        m_Net->Channel().Send(1, uint8_t(42));
        co_await Seconds(3);
        // EndRequest::Later ends the play without telling the server; the end packet follows from
        // the next call, two seconds later.
        EndPlay(EndRequest::Later);
        SendEndPacketIn(2);
    }
    void FillResult(GameResult& screen) override {
        screen.Setting(ResultKeeper::Find()->m_Result, QuizResultData{.nowGameMode = m_Mode}, false);
    }
};

REFLECT(GuessingCast, GameCast)
REFLECT(GuessingLoop, GameLoop)

namespace {

// Its rows are shorter than a dance's.
class GuessingChannel : public ModeChannel {
    // One byte for the slot, one for the rank and four for the score. It must match what
    // GuessingGame::TellResult writes, field by field and in the same order.
    int ResultRowBytes() const override { return 6; }
    void ReadResultRow(Packet& packet, ResultSlot& row) override {
        row.Slot = packet.ReadAsByte();
        row.Rank = packet.ReadAsByte();
        row.Score = packet.ReadAsUInt32();
    }
};

ModeRow GuessingRow() {
    ModeRow row;
    row.launch = {.scene = SCENE::INGAME_CLASSIC,
                  .object = "Guessing",
                  .avatars = "GuessingCast",
                  .records = ModeLaunch::Records::None};
    // The loop's name has to be one that REFLECT has registered, as has the name of the avatars
    // above.
    row.buildUp = {.screens = {UITYPE::INGAME_SHORTCUT, UITYPE::PLAYLIST_CONTROLLER}, .loop = "GuessingLoop"};
    row.buildUp.stageNeed = StageNeed::None;
    row.rules.pingsAtOnce = true;
    row.channel = MakeChannel<GuessingChannel>;
    return row;
}

class GuessingGame : public Local::ChannelGame {
public:
    explicit GuessingGame(Local::Room& room) : ChannelGame(room) { DrawSeed(); }
    void OnMessage(const Local::Member& member, uint8_t, BodyReader& body) override { guesses[member.slot] = body.U8(); }
    void TellResult() override {
        std::vector<BodyWriter> rows;
        // The rank is worked out before the row is added, so the first player gets 0 + 1 = 1.
        // Ranks follow the order of the players, not their guesses, and whoever sent no guess gets
        // 0 from the map's operator[].
        for (const Local::Member* player : room.Players())
            rows.push_back(BodyWriter().U8(uint8_t(player->slot)).U8(uint8_t(rows.size() + 1)).U32(guesses[player->slot]));
        SendResult(rows);
    }
    std::map<int, int> guesses;
};

struct GuessingWorld : SongWorld {
    GuessingWorld() : SongWorld({.computers = 3, .mode = GAMEMODE::QUIZ_KING}, Start::Later) {
        // Borrows the quiz's place in the mode table. The table outlives this world, so the
        // destructor clears the entry again; otherwise later tests would get the guessing game.
        ModeRow::Use(GAMEMODE::QUIZ_KING, GuessingRow);
        servers.Get<Local::Rooms>().Modes.at(uint32_t(GAMEMODE::QUIZ_KING)).makeGame = [](Local::Room& room) {
            return std::make_shared<GuessingGame>(room);
        };
        Launch();
    }
    ~GuessingWorld() { ModeRow::Use(GAMEMODE::QUIZ_KING, nullptr); }
};

TEST(GameWithoutASong, FromTheRoomToItsResultAndBack) {
    GuessingWorld world;
    world.WaitForSong();
    Ref<GuessingLoop> loop = Scene::FindFirst<GuessingLoop>();
    EXPECT_GE(loop->seed, 0);
    // The play ends after 3 s and its packet is due at 5 s, so at 4 s the loop has ended but the
    // server hasn't heard of it.
    world.bench.StepSeconds(4);
    EXPECT_TRUE(loop->HasEnded());
    EXPECT_TRUE(world.servers.Game.Received(323).empty());  // the players see what has become of them
    world.WaitForResult();
    world.bench.StepSeconds(2);
    world.bench.Look("play/frame/without_song");
    EXPECT_THAT(world.bench.Get<Label>("GAMERESULT/Content/Row0/Nickname").Text(), testing::HasSubstr("Luna"));
    // Rows count from 0, so Row3 is the fourth: the player and three computers.
    EXPECT_TRUE(world.bench.Shows("GAMERESULT/Content/Row3"));
    world.CloseResult();
    EXPECT_FALSE(Scene::FindFirst<GameLoop>() || GameCast::Find() || Scene::FindFirst<NetScenario_Ingame>());
}

TEST(GameWithoutASong, ItAlwaysHasAMaster) {
    GuessingWorld world;
    world.WaitForSong();
    world.bench.StepSeconds(1);
    Ref<GameCast> cast = GameCast::Find();
    // Hands the mastership to the next one by hand, so that the computer's leaving takes the
    // master away and the cast has to choose again.
    cast->Info()[0]->m_isMaster = false;
    cast->Info()[1]->m_isMaster = true;
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    world.bench.Step(3);
    EXPECT_TRUE(cast->Info()[0]->m_isMaster);
    EXPECT_EQ(cast->PlayersLeft(), 3);
}

}  // namespace
