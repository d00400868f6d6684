/*
 * Plays whole bubble songs in a room with computer dancers, from the launch to the result and
 * back. A Dancer presses the notes while the bench steps, and the tests read the outcome from the
 * running managers or from what the local server has recorded. Expected scores are worked out from
 * the chart that is loaded at that moment. Options that must act during loading are set on a world
 * that starts later, before Launch. Other tests pause, lose players or leave early, and check that
 * the song still reaches its result.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "events/event_hub.h"
#include "platform/scene/frame_loop.h"
#include "play/bubble/bubble_manager.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/display/combo_manager.h"
#include "play/stage/board/music_info_classic.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/song_world.h"

namespace {

// Nine missions in 58 s, with a dance time after the sixth; and five long ones in 72 s.
constexpr uint32_t SHORT_MISSIONS = 4, LONG_MISSIONS = 11;

SongWorld::Options BubbleRoom(int computers, uint32_t song = SHORT_MISSIONS) {
    // The song is captured by value, because the function is called after this one has returned.
    return {.computers = computers, .choose = [song](Local::RoomOptions& room) { room.song = song; }};
}

// No error at all, rather than an error of zero, means that a note isn't pressed.
const Dancer::Manner IDLE{.errorOf = [](int) { return std::nullopt; }};

void BubbleDanceTo(SongWorld& world, double time, Dancer::Manner manner = {}) {
    // The loop must exist already, as its clock is read without a check. A time that has passed
    // returns at once.
    Dancer(world.bench, manner).DanceUntil([&] { return BubbleManager::Inst()->PlayLength() >= time; });
}

// What the server has heard of the player, after the last note.
Local::Performance DanceAllNotes(SongWorld& world, Dancer& dancer) {
    // A long last note is judged until its end, so its duration counts too. The further 0.6 s
    // leave time for the last report to reach the server.
    const KeyNoteRecord last = KeyNoteInfo::Inst().GetKeyNoteBaseInfoList().back();
    dancer.DanceUntil(
        [&] { return BubbleManager::Inst()->PlayLength() > last->GetTime() + last->GetDuration() + 0.6; });
    return world.Game().performances.at(world.Account().uid);
}

// For a dance from the start. A test that has begun with its own dancer hands it to the other
// overload.
Local::Performance DanceAllNotes(SongWorld& world, Dancer::Manner manner = {}) {
    Dancer dancer(world.bench, manner);
    return DanceAllNotes(world, dancer);
}

// The score of the loaded chart without a break: `points` for a press, and at most `bonus` for a mission.
uint32_t UnbrokenScore(uint32_t points, float bonus) {
    // The combo grows with each judgement, not with each note, and adds a whole number below 1500.
    // At 1400 points the first press gives 1400, the second 1400 + 1500 / 52 = 1428, and the one
    // at combo 51 gives 1400 + 750 = 2150. Later judgements of a note with a path start from half
    // the points, here 700.
    uint32_t score = 0, combo = 0;
    for (const KeyNoteRecord& note : KeyNoteInfo::Inst().GetKeyNoteBaseInfoList())
        for (int i = 0; i < note->GetJudgementCount(); ++i, ++combo)
            score += (i > 0 && note->GetPathObject() ? points / 2 : points) + 1500 * combo / (combo + 51);
    // More hits bring a mission closer to the full bonus. With a bonus of 3000 and 8 hits, 18 / 6
    // = 3, so 3000 - (1000 + 1) = 1999 are added. The conversion cuts off the fraction for each
    // mission, not once for the sum.
    for (int hits : KeyNoteInfo::Inst().GetMissionComboList())
        score += uint32_t(bonus - (bonus / (float(hits + 10) / 6) + 1));
    return score;
}

size_t MissionsGraded(const Local::Performance& dance, MISSION_JUDGE judge) {
    // The entry with key 0 is left out. The grades are of different enum types, so they are
    // compared as numbers.
    return size_t(std::ranges::count_if(
        dance.missions, [&](const auto& entry) { return entry.first != 0 && int(entry.second.grade) == int(judge); }));
}

void BackToTheRoom(SongWorld& world) {
    world.WaitForResult();
    world.CloseResult();
}

TEST(BubbleWalk, APerfectDanceWinsItsLuckyCoinsAndTheSpotlight) {
    SongWorld world(BubbleRoom(5, LONG_MISSIONS), SongWorld::Start::Later);
    // Set before Launch, and the player's coins are read before it as well, so that the last check
    // sees just what this song has brought.
    world.servers.Get<Local::Rooms>().Modes.at(uint32_t(GAMEMODE::INDIVIDUAL_BUBBLE)).luckyCoins = 2;
    uint32_t coins = world.Own<Local::Belongings>().luckyCoins;
    world.Launch();
    world.WaitForSong();
    EXPECT_FALSE(world.bench.Shows("HideKeynote"));
    Dancer dancer(world.bench);
    dancer.DanceUntil([] { return ComboManager::Inst()->GetCombo() >= 24; });
    dancer.DanceFor(0.15);
    world.bench.SavePicture("screens/play/bubble/song");
    dancer.DanceUntil([] { return SpotlightManager::Inst()->IsTurnOn(); });
    dancer.DanceFor(2);
    world.bench.Look("play/bubble/song_dance_time");
    dancer.DanceUntil([] { return BubbleManager::Inst()->IsPlayingKeynote(); });
    EXPECT_FALSE(SpotlightManager::Inst()->IsTurnOn());

    Local::Performance dance = DanceAllNotes(world, dancer);
    // The expected score comes from the chart in KeyNoteInfo, so it has to be worked out before
    // another song is loaded.
    EXPECT_EQ(dance.score, UnbrokenScore(1400, 3000));
    EXPECT_EQ(MissionsGraded(dance, MISSION_JUDGE::ALL_CRAZY), 5u);
    BackToTheRoom(world);
    EXPECT_EQ(world.Own<Local::Belongings>().luckyCoins, coins + 2);
}

TEST(BubbleWalk, AScoreLateInADanceTimeLeavesNoSpotlightOnTheNextMission) {
    SongWorld world(BubbleRoom(1));
    auto isLit = [] { return SpotlightManager::Inst()->IsTurnOn(); };
    Dancer dancer(world.bench);
    dancer.DanceUntil(isLit);
    dancer.DanceUntil([&] { return !isLit(); });
    // Both scores arrive when the light has already gone out but the notes haven't come back. If
    // they lit it again, it could still be on when the next mission begins.
    for (int slot : {world.Me().slot, world.Computer(0).slot})
        EventHub::RecvScore(6, 1000, slot, MISSION_JUDGE::COOL, 0, 1);
    dancer.DanceUntil([] { return BubbleManager::Inst()->IsPlayingKeynote(); });
    EXPECT_FALSE(isLit());
}

TEST(BubbleWalk, ASloppyDanceAndThenNoneAtAll) {
    SongWorld world(BubbleRoom(1));
    Local::Performance dance = DanceAllNotes(world, {.error = -0.15});
    // Every press is early enough to earn just 400 points, but none breaks the combo, so the
    // unbroken formula still holds.
    EXPECT_EQ(dance.score, UnbrokenScore(400, 500));
    EXPECT_EQ(MissionsGraded(dance, MISSION_JUDGE::ALL_COMBO), 9u);
    BackToTheRoom(world);

    world.Launch();
    world.WaitForSong();
    dance = DanceAllNotes(world, IDLE);
    EXPECT_EQ(dance.score, 0u);
    EXPECT_EQ(MissionsGraded(dance, MISSION_JUDGE::MISS), 9u);
    BackToTheRoom(world);
}

TEST(BubbleWalk, ASpectatorPlaysAlongOrHidesTheNotes) {
    SongWorld::Options room = BubbleRoom(3);
    room.isMaster = false;
    room.role = Local::Role::Spectator;
    SongWorld world(room);
    BubbleDanceTo(world, 7.5);
    // The score is read from the ComboManager, as the server gets no performance from a spectator.
    uint32_t score = ComboManager::Inst()->GetScore();
    EXPECT_GT(score, 0u);
    world.bench.Look("play/bubble/spectator");
    world.bench.Touch("HideKeynote");
    // The dancer goes on for 9.5 s with the notes hidden, so an equal score shows that presses no
    // longer count.
    BubbleDanceTo(world, 17);
    EXPECT_EQ(ComboManager::Inst()->GetScore(), score);
    world.bench.Look("play/bubble/spectator_hidden");
    world.bench.Touch("HideKeynote");
    BubbleDanceTo(world, 26);
    EXPECT_GT(ComboManager::Inst()->GetScore(), score);
    EXPECT_FALSE(world.Game().performances.contains(world.Account().uid));
    BackToTheRoom(world);
}

TEST(BubbleWalk, APlainSlowDeviceOfAnotherShapeDancesAsWell) {
    for (Bench::Options screen : {Bench::Options{1024, 768}, {1600, 720}}) {
        SongWorld::Options room = BubbleRoom(2, 8);
        room.player.screen = screen;
        SongWorld world(room, SongWorld::Start::Later);
        Ref<PlayerInfo> player = PlayerInfo::Inst();
        player->m_OnBackground = player->m_OnCamera = player->m_OnEffect = false;
        SyncManager::SetTime(28);
        world.Launch();
        world.WaitForSong();
        // At 20 frames per second a frame takes 0.05 s, and the dance must still earn the full
        // score of a perfect one.
        Dancer dancer(world.bench, {.framesPerSecond = 20});
        dancer.DanceUntil([] { return ComboManager::Inst()->GetCombo() >= 15; });
        world.bench.SavePicture(fmt::format("screens/play/bubble/plain_{}", screen.width));
        EXPECT_EQ(DanceAllNotes(world, dancer).score, UnbrokenScore(1400, 3000));
        BackToTheRoom(world);
    }
}

struct BubblePhase {
    const char* name;
    // A plain function pointer, so the conditions can't capture anything. They are asked in every
    // step from the launch on and have to accept a null loop.
    bool (*hasCome)(Ref<BubbleManager> loop);
};
const BubblePhase BUBBLE_PHASES[] = {
    {"Loading", [](Ref<BubbleManager> loop) { return bool(loop); }},
    {"LeadIn", [](Ref<BubbleManager> loop) { return loop && loop->PlayLength() < 0; }},
    {"CountDown", [](Ref<BubbleManager> loop) { return loop && loop->PlayLength() > 2.5; }},
    {"Mission", [](Ref<BubbleManager> loop) { return loop && ComboManager::Inst()->GetCombo() > 7; }},
    {"DanceTime",
     [](Ref<BubbleManager> loop) { return loop && SpotlightManager::Inst() && SpotlightManager::Inst()->IsTurnOn(); }},
    {"LastBeats", [](Ref<BubbleManager> loop) { return loop && loop->PlayLength() > 57; }},
    {"End", [](Ref<BubbleManager> loop) { return loop && loop->HasEnded(); }},
    {"Result", [](Ref<BubbleManager>) { return SongWorld::ShowsResult(); }},
};
// Each of the eight phases is paired with a short and a long pause, which makes sixteen tests.
class BubbleWalkPause : public testing::TestWithParam<std::tuple<BubblePhase, double>> {};

TEST_P(BubbleWalkPause, LeavesTheSongPlayableAndTheStageLit) {
    auto [phase, length] = GetParam();
    SongWorld world(BubbleRoom(2), SongWorld::Start::Later);
    world.Launch();
    Dancer dancer(world.bench);
    dancer.DanceUntil([&, phase = phase] { return phase.hasCome(BubbleManager::Inst()); });
    Engine::SetPaused(true);
    // Time moves on while the engine is paused and no frame is stepped, so the whole length lies
    // between two frames.
    Time::Advance(length);
    Engine::SetPaused(false);

    // At the result the loop may be gone, and its counts with it; then an empty result is used.
    NoteResult result = BubbleManager::Inst() ? ComboManager::Inst()->GetNoteResult() : NoteResult();
    dancer.DanceUntil([&] {
        if (!BubbleManager::Inst()) return SongWorld::ShowsResult();
        // The exchange stores the new counts and returns those of the step before. A rise from 7
        // to 8 Crazy is thus a note hit in this step, which mustn't happen under the spotlight.
        // The last counts also outlive the loop for the check below.
        uint32_t hits = std::exchange(result, ComboManager::Inst()->GetNoteResult()).crazy;
        EXPECT_FALSE(result.crazy > hits && SpotlightManager::Inst()->IsTurnOn());
        return SongWorld::ShowsResult();
    });
    // The pause may cost notes, but of 30 at least 20 must be hit.
    EXPECT_GE(result.crazy, result.total * 2 / 3);
    world.CloseResult();
}
INSTANTIATE_TEST_SUITE_P(, BubbleWalkPause,
                         testing::Combine(testing::ValuesIn(BUBBLE_PHASES), testing::Values(0.3, 7.0)),
                         [](const auto& info) {
                             // Test names must be unique and without spaces, so 0.3 in the first
                             // phase gives ShortInLoading and 7.0 gives LongInLoading.
                             return std::string(std::get<1>(info.param) < 1 ? "ShortIn" : "LongIn") +
                                    std::get<0>(info.param).name;
                         });

TEST(BubbleWalk, AllDanceThoughTheFirstCountDownFellIntoAPause) {
    for (bool isBeforeMusic : {false, true}) {
        SongWorld world(BubbleRoom(1), SongWorld::Start::Later);
        world.Launch();
        auto time = [] { return BubbleManager::Inst()->PlayLength(); };
        // Catches the last second before the music, when the loop's clock is still below zero.
        ASSERT_TRUE(world.bench.StepUntil([&] { return BubbleManager::Inst() && time() < 0 && time() > -1; }, 60));
        double first = KeyNoteInfo::Inst().GetKeyNoteBaseInfoList().front()->GetTime();
        if (!isBeforeMusic) BubbleDanceTo(world, first - 1.5);
        EXPECT_FALSE(BubbleManager::Inst()->IsPlayingKeynote());
        // Lasts for the time left until 1.2 s before the first note. With that note at 8 s and the
        // clock at -0.5 s this is 7.3 s; from 6.5 s it is 0.3 s.
        SongWorld::Pause(first - 1.2 - time());
        BubbleDanceTo(world, first + 2);
        double left = SoundManager::Inst()->NowMusic()->Time() - time();
        // The board's time has to agree with what the loop's clock leaves of the music, or the
        // pause has moved one against the other.
        EXPECT_NEAR(Scene::FindFirst<MusicInfo_Classic>()->PlayLength(), left, 0.1) << isBeforeMusic;
        for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl())
            EXPECT_FALSE(dancer->AnimationIsReady()) << isBeforeMusic;
    }
}

TEST(BubbleWalk, WhoseDancesAreLongOnTheirWayGetsInAllTheSame) {
    SongWorld world(BubbleRoom(1), SongWorld::Start::Later);
    // Just the first request for a dance stays without an answer. This has to be arranged before
    // Launch sends it.
    world.content->Misbehave("/dance/", {.isSilent = true, .times = 1});
    world.Launch();
    world.Touch("Popup_YesOrNo/No");
    world.WaitForSong();
    EXPECT_FALSE(BubbleManager::Inst()->HasEnded());
}

TEST(BubbleWalk, PlayersLeaveWhileLoadingInTheSpotlightAndAtTheEnd) {
    SongWorld world(BubbleRoom(3), SongWorld::Start::Later);
    auto leave = [&](int computer) { world.servers.Get<Local::Rooms>().Leave(world.Computer(computer).account); };
    auto dancers = [] { return CharManager_Ingame::Find()->GetCharCtrl().size(); };
    world.Launch();
    leave(0);
    world.WaitForSong();
    // The player and three computers were four. The indices of the computers close up after each
    // leave, so 0 and 1 are now the remaining two.
    EXPECT_EQ(dancers(), 3u);

    // Stepping without a Dancer presses nothing, so the player scores nothing and one of the
    // computers leads.
    world.bench.StepUntil([] { return SpotlightManager::Inst()->IsTurnOn(); }, 60);
    auto scoreOf = [&](int computer) {
        return Scene::FindFirst<ScoreManager_Classic>()->GetScore(world.Computer(computer).slot);
    };
    // The better of the two computers goes while the light is on; a tie takes the first.
    leave(scoreOf(0) >= scoreOf(1) ? 0 : 1);
    world.bench.StepSeconds(2);
    EXPECT_EQ(dancers(), 2u);
    world.bench.Look("play/bubble/leader_left");

    // The last computer leaves just before the 58 s are over, when the song is about to end.
    BubbleDanceTo(world, 57.9);
    leave(0);
    BackToTheRoom(world);
}

TEST(BubbleWalk, AloneThePlayerLeavesByTheExitButton) {
    SongWorld world(BubbleRoom(1));
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    BubbleDanceTo(world, 7.5);
    world.Touch("INGAME_SHORTCUT/Exit");
    world.Touch("Yes");
    EXPECT_TRUE(BubbleManager::Inst()->HasEnded());
    NoteResult result = ComboManager::Inst()->GetNoteResult();
    // By 7.5 s just the first mission has been danced. Leaving counts the rest of the chart as
    // missed, hence more misses than hits.
    EXPECT_EQ(int(result.crazy), KeyNoteInfo::Inst().GetMissionComboList().front());
    EXPECT_GT(result.miss, result.crazy);
    BackToTheRoom(world);
}

}  // namespace
