/*
 * Plays whole Classic songs through the real client loop against servers running in the same
 * program, and checks score, grades, rewards and leftovers. ClassicRoom describes the room,
 * SongWorld takes the player there and launches, and a Dancer presses keys until the loop's own
 * clock or an event says stop. DanceThrough then reads what the server recorded, while the loop's
 * Tally gives the client's own count. Settings that must apply to the launch are made between a
 * Start::Later world and its Launch. The loop has to be there before RunningLoop is called, since
 * it is dereferenced unchecked.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/ui/key_finger.h"
#include "play/classic/char_manager_classic.h"
#include "play/classic/ingame_manager_classic.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/heard.h"
#include "support/song_world.h"

namespace {

// Seven missions at 128 BPM, three of them doubled; the first begins at 5.6 s, the others 7.5 s apart.
constexpr uint32_t WALKED_SONG = 4;
// 9 spaces of 4000, 18 single keys of 1000, 13 pairs of 2200, and 32782 for a combo of 53. Its fever comes too late.
constexpr uint32_t PERFECT_SCORE = 115382;
// Multiplies what a weaker judgement takes from one space, so a loss of 2000 per space leaves
// 115382 - 18000 = 97382.
constexpr uint32_t SPACES = 9;

// The song is captured by value because the options keep the lambda after this function has
// returned.
SongWorld::Options ClassicRoom(int computers, uint32_t song = WALKED_SONG) {
    return {.computers = computers, .mode = GAMEMODE::INDIVIDUAL_CLASSIC, .choose = [song](Local::RoomOptions& room) {
                room.song = song;
            }};
}

InGameManager_Classic& RunningLoop() {
    return *Scene::FindFirst<InGameManager_Classic>();
}

// playLength is a position on the loop's clock, not a duration, so successive calls need rising
// times. Each call makes a new Dancer, and the manner holds just for that stretch.
void DanceTo(SongWorld& world, double playLength, Dancer::Manner manner = {}) {
    Dancer(world.bench, manner).DanceUntil([&] { return RunningLoop().PlayLength() >= playLength; });
}

// What the server has heard of the player, at the song's end.
Local::Performance DanceThrough(SongWorld& world, Dancer::Manner manner = {}) {
    // Stops half a second short of the end, with the loop still in place. The performance is
    // returned as a copy, and at() throws if the server has no entry for the player, as with a
    // spectator.
    DanceTo(world, RunningLoop().PatternManager().m_Keynote->Second - 0.5, manner);
    return world.Game().performances.at(world.Account().uid);
}

std::vector<int> GradesOf(const Local::Performance& performance) {
    std::vector<int> grades;
    for (const auto& [mission, report] : performance.missions) grades.push_back(int(report.grade));
    return grades;
}

// The clock jumps while the engine is paused and no frame runs in between, so the one step after
// resuming is the first to meet the whole gap at once.
void PauseClient(SongWorld& world, double seconds) {
    Engine::SetPaused(true);
    Time::Advance(seconds);
    Engine::SetPaused(false);
    world.bench.Step();
}

void FinishInTheRoom(SongWorld& world) {
    world.WaitForResult();
    world.CloseResult();
}

constexpr int WOW_GRADE = int(MISSION_JUDGE::WOW), COOL_GRADE = int(MISSION_JUDGE::COOL);

// The mode's prize is set to 2 before the launch and compared with the coins owned beforehand, so
// the check doesn't depend on what the account starts with.
TEST(ClassicWalk, APerfectDanceWinsItsLuckyCoins) {
    SongWorld world(ClassicRoom(5), SongWorld::Start::Later);
    world.servers.Get<Local::Rooms>().Modes.at(uint32_t(GAMEMODE::INDIVIDUAL_CLASSIC)).luckyCoins = 2;
    uint32_t coins = world.Own<Local::Belongings>().luckyCoins;
    world.Launch();
    world.WaitForSong();
    EXPECT_FALSE(world.bench.Shows("HideKeynote"));
    world.bench.Touch("Vibration");
    DanceTo(world, 29.3);
    world.bench.SavePicture("screens/play/classic/song");
    DanceTo(world, 32.2);
    world.bench.Look("play/classic/song_grade");

    Local::Performance dance = DanceThrough(world);
    EXPECT_EQ(dance.score, PERFECT_SCORE);
    EXPECT_EQ(GradesOf(dance), std::vector(7, WOW_GRADE));
    EXPECT_EQ(dance.missions.begin()->first, 0u);
    FinishInTheRoom(world);
    EXPECT_EQ(world.Own<Local::Belongings>().luckyCoins, coins + 2);
    EXPECT_EQ(Settings::GetInt("Vibrate"), 1);
}

TEST(ClassicWalk, ASloppyDanceLosesHalfOfEachSpace) {
    SongWorld world(ClassicRoom(1));
    Local::Performance dance = DanceThrough(world, {.error = 0.075});
    // An error of 0.075 s costs 2000 of the 4000 points of each space and nothing else: the single
    // keys, the pairs and the combo still count in full.
    EXPECT_EQ(dance.score, PERFECT_SCORE - SPACES * 2000);
    EXPECT_EQ(GradesOf(dance), std::vector(7, COOL_GRADE));
    FinishInTheRoom(world);
}

TEST(ClassicWalk, WhoDoesNothingMissesAll) {
    SongWorld world(ClassicRoom(1));
    // Returning nullopt for a key makes the dancer leave it out. The seven missions must still
    // reach the server, each as a MISS.
    Local::Performance dance = DanceThrough(world, {.errorOf = [](int) { return std::nullopt; }});
    EXPECT_EQ(dance.score, 0u);
    EXPECT_EQ(GradesOf(dance), std::vector(7, int(MISSION_JUDGE::MISS)));
    FinishInTheRoom(world);
}

TEST(ClassicWalk, AFeverBringsTheSpotlightAndEndsWithTheSong) {
    SongWorld world(ClassicRoom(5, 6));
    // Listening starts before the dance so that the beginning of the fever can't slip by unheard.
    Heard fever(EventHub::OnFeverTime);
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return fever.Count() > 0; });
    dancer.DanceFor(0.5);
    world.bench.SavePicture("screens/play/classic/song_fever_begins");
    dancer.DanceFor(4.3);
    EXPECT_TRUE(SpotlightManager::Inst()->IsTurnOn());
    world.bench.SavePicture("screens/play/classic/song_fever");
    // Ends the game in the middle of the fever. No step follows before the checks, so the
    // spotlight and the closing fever event must be dealt with inside this call.
    RunningLoop().ForcedTermination();
    EXPECT_FALSE(SpotlightManager::Inst()->IsTurnOn());
    EXPECT_EQ(fever.Last(), std::tuple(false));
    FinishInTheRoom(world);
}

TEST(ClassicWalk, ASpectatorPlaysAlongOrHidesTheNotes) {
    SongWorld::Options room = ClassicRoom(3);
    room.isMaster = false;
    room.role = Local::Role::Spectator;
    SongWorld world(room);
    // The first mission begins at 5.6 s and the second at 13.1 s, so at 8.9 s exactly one has been
    // graded.
    DanceTo(world, 8.9);
    EXPECT_EQ(RunningLoop().Tally().grades[0], 1u);
    world.bench.Look("play/classic/spectator");
    world.bench.Touch("HideKeynote");
    DanceTo(world, 13.4);
    EXPECT_FALSE(KeyFinger::PlaceOf(Key::Left));
    world.bench.Look("play/classic/spectator_hidden");
    DanceTo(world, 15.9);
    world.bench.Touch("HideKeynote");
    DanceTo(world, 23.9);
    // The notes were hidden from 8.9 s to 15.9 s, across the second mission (13.1 s). The first
    // and third were danced, hence two in the first place and one in the last, which counts the
    // misses.
    EXPECT_EQ(RunningLoop().Tally().grades, (std::array<uint32_t, 5>{2, 0, 0, 0, 1}));
    // A spectator's grades stay on the client: the server must have no performance under this uid.
    EXPECT_FALSE(world.Game().performances.contains(world.Account().uid));
    FinishInTheRoom(world);
}

TEST(ClassicWalk, APlainSlowSquareDeviceDancesAsWell) {
    SongWorld::Options room = ClassicRoom(2);
    room.player.screen = {1024, 768};
    SongWorld world(room, SongWorld::Start::Later);
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    player->m_OnBackground = player->m_OnCamera = player->m_OnEffect = false;
    SyncManager::SetTime(28);
    world.Launch();
    world.WaitForSong();
    // At 20 frames per second a key can be up to 50 ms off, simply because it has to wait for the
    // next frame.
    DanceTo(world, 8.9, {.framesPerSecond = 20});
    world.bench.Look("play/classic/plain_device");
    Local::Performance dance = DanceThrough(world, {.framesPerSecond = 20});
    // A frame is longer than the best window, but not than the next.
    EXPECT_GE(dance.score, PERFECT_SCORE - SPACES * 1000);
    // The full combo of 53 shows that the coarse frames cost accuracy at most, and no key was
    // lost.
    EXPECT_EQ(RunningLoop().Tally().maxCombo, 53u);
    FinishInTheRoom(world);
}

// The name becomes part of the test's name, hasCome is polled until the phase is reached, and
// length is the pause in seconds.
struct PhaseCase {
    const char* name;
    std::function<bool()> hasCome;
    double length;
};
class ClassicWalkPause : public testing::TestWithParam<PhaseCase> {};

std::vector<PhaseCase> PausesInEveryPhase() {
    // Looked up anew at each call, because the cases are built before any game exists; the checks
    // for null below cover the time until the launch has made the loop.
    static constexpr auto loop = [] { return Scene::FindFirst<InGameManager_Classic>(); };
    auto at = [](double time) { return [time] { return loop() && loop()->PlayLength() > time; }; };
    // The times follow the song: 28.8 s, for example, lies just inside the fourth mission, which
    // begins at 5.6 + 3 * 7.5 = 28.1 s.
    const std::pair<const char*, std::function<bool()>> phases[] = {
        {"Loading", [] { return bool(loop()); }},
        {"Intro", at(0.7)},
        {"CountDown", at(4.4)},
        {"Mission", at(28.8)},
        {"LastBeats", at(56)},
        {"End", [] { return loop() && loop()->HasEnded(); }},
        {"Result", SongWorld::ShowsResult},
    };
    // Seven phases with two lengths each give 14 cases.
    std::vector<PhaseCase> cases;
    for (const auto& [name, hasCome] : phases)
        for (double length : {0.3, 8.0}) cases.push_back({name, hasCome, length});
    return cases;
}

TEST_P(ClassicWalkPause, LeavesEveryMissionGradedOnce) {
    SongWorld world(ClassicRoom(2), SongWorld::Start::Later);
    Heard grades(EventHub::OnMissionJudge);
    world.Launch();
    Dancer(world.bench).DanceUntil(GetParam().hasCome);
    PauseClient(world, GetParam().length);
    world.DanceToResult();
    // Exactly seven judgements: a pause that leaps over a mission may neither swallow its grade
    // nor cause a second one. Up to two missions may be spoilt by the gap, so five WOWs are
    // enough.
    EXPECT_EQ(grades.Count(), 7);
    EXPECT_GE(std::ranges::count(grades.All(), std::tuple(MISSION_JUDGE::WOW)), 5);
    world.CloseResult();
}
// A pause of 0.3 s in the intro is named ShortInIntro, one of 8 s LongInIntro.
INSTANTIATE_TEST_SUITE_P(, ClassicWalkPause, testing::ValuesIn(PausesInEveryPhase()), [](const auto& info) {
    return std::string(info.param.length < 1 ? "ShortIn" : "LongIn") + info.param.name;
});

TEST(ClassicWalk, PlayersLeaveWhileLoadingAsLeaderAndAtTheEnd) {
    SongWorld world(ClassicRoom(3), SongWorld::Start::Later);
    auto leave = [&](Local::Member& member) { world.servers.Get<Local::Rooms>().Leave(member.account); };
    auto dancers = [] { return CharManager_Ingame::Find()->GetCharCtrl().size(); };
    const Dancer::Manner idle{.errorOf = [](int) { return std::nullopt; }};
    world.Launch();
    leave(world.Computer(0));
    world.WaitForSong();
    // Four came to the room, and the one who left during loading must not be waited for or get a
    // dancer.
    EXPECT_EQ(dancers(), 3u);

    DanceTo(world, 16, idle);
    auto scoreOf = [&](int computer) {
        return Scene::FindFirst<ScoreManager_Classic>()->GetScore(world.Computer(computer).slot);
    };
    // The player idles up to here, so a computer has the lead. The one with the higher score
    // leaves, and a tie takes computer 0.
    leave(world.Computer(scoreOf(0) >= scoreOf(1) ? 0 : 1));
    DanceTo(world, 18, idle);
    EXPECT_EQ(dancers(), 2u);
    world.bench.Look("play/classic/leader_left");

    DanceTo(world, 57.9);
    leave(world.Computer(0));
    FinishInTheRoom(world);
}

TEST(ClassicWalk, AloneThePlayerLeavesByTheExitButton) {
    SongWorld world(ClassicRoom(1));
    DanceTo(world, 8.9);
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    DanceTo(world, 13.4);
    world.Touch("INGAME_SHORTCUT/Exit");
    world.Touch("Yes");
    // Only the first mission was finished. The second had begun at 13.1 s, and leaving counts it
    // and the five after it as misses, so the grades still add up to seven.
    EXPECT_EQ(RunningLoop().Tally().grades, (std::array<uint32_t, 5>{1, 0, 0, 0, 6}));
    FinishInTheRoom(world);
}

}  // namespace
