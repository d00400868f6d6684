/*
 * Puts a game through a series of troubles and checks that it still comes to its result or leads
 * back to the lobby. JoinHardships registers one test for each case that CasesOf picks, and each
 * test gets a Hardship with its own copy of the game's description. A Hardship enters a room,
 * launches, plays through the game's own functions and ends in ComeToResult or ExpectWayToLobby,
 * which also check that nothing is left over. The world is made only at the first entry, so a test
 * must change m_room before that.
 */
#include "support/hardships.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/stage/stage_loader.h"
#include "platform/scene/scene.h"
#include "play/loop/game_loop.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/rooms/rooms.h"

namespace {
namespace hardships {

// The names of rotation rooms have no level.
const std::vector<std::string> OVER_THE_STAGE{"NameTag", "Lv. ", "Gentleman\" at", "Lady\" at"};
constexpr const char* OK_BUTTON = "Popup_Ok/Close";
constexpr double LONGEST_SILENCE = 150;  // seconds until the player hears that something has failed

void ComputersLeave(SongWorld& world, const std::function<bool(const Local::Member&)>& isLeaving) {
    // The leavers are collected first, because Leave may change the list of members that the loop
    // walks. The player and spectators stay.
    std::vector<GameAccount*> leavers;
    for (Local::Member& member : world.Room().members)
        if (member.IsComputer() && member.role == Local::Role::Player && isLeaving(member))
            leavers.push_back(&member.account);
    for (GameAccount* account : leavers) world.servers.Get<Local::Rooms>().Leave(*account);
}

void AllLeave(SongWorld& world) {
    ComputersLeave(world, [](const Local::Member&) { return true; });
}

// One game that meets one hardship.
class Hardship : public testing::Test {
public:
    using Endure = void (Hardship::*)();

    Hardship(const GameAtRisk& game, const WorldAtRisk& makeWorld, Endure endure)
        : m_game(game), m_makeWorld(makeWorld), m_endure(endure) {}
    // Runs the one member function this object was registered with.
    void TestBody() override { (this->*m_endure)(); }
    void TearDown() override { m_world.reset(); }

    // At each stage of a game. The room fills again for the next one.
    void Leavers() {
        // Seconds granted on top of endsWithin, since here the others go before the song has
        // begun.
        constexpr double LOADING = 45;
        {
            SCOPED_TRACE("while it loads");
            Launch();
            GoOnWithoutOthers("LeftWhileLoading", LOADING);
        }
        {
            SCOPED_TRACE("in the lead-in");
            BeginAgain();
            GoOnWithoutOthers("LeftInTheLeadIn");
        }
        {
            SCOPED_TRACE("in mid-game");
            BeginAgain();
            PlayTo(m_game.middle);
            GoOnWithoutOthers("LeftInMidGame");
        }
        if (!m_game.isDanceTime) return;
        SCOPED_TRACE("in a dance time (a game that has none says `.isDanceTime = nullptr`)");
        // Comes before BeginAgain, so that the next launch already has the song with the dance
        // time.
        ChooseSong(m_game.songWithDanceTime);
        BeginAgain();
        PlayTo(m_game.isDanceTime);
        AllLeave(World());
        World().bench.StepSeconds(0.5);
        // A game that goes on alone may still show the dance time; one that has ended must have
        // taken it away.
        if (HasEnded()) EXPECT_FALSE(World().bench.Shows("FEVER_EFFECT/DanceTime"));
        ComeToResult(m_game.endsWithin);
    }
    void LeaversAtTheEnd() {
        Begin();
        PlayToTheEnd();
        AllLeave(World());
        ComeToResult(30);
    }

    // ---- The device

    void Pauses() {
        Launch();
        SongWorld::Pause(60);  // the others wait
        World().WaitForSong();
        // As long as the whole lead-in, so the client wakes when the song should already be under
        // way.
        SongWorld::Pause(m_game.leadIn);
        World().bench.StepSeconds(1);
        ExpectPlaying();
        for (size_t i = 0; i < m_game.pauses.size(); ++i) {
            PlayTo(m_game.pauses[i]);
            // Every third pause is short: the first two last 4 seconds, the third 0.4.
            SongWorld::Pause(i % 3 == 2 ? 0.4 : 4);
        }
        PlayToTheEnd();
        SongWorld::Pause(2);
        World().bench.StepSeconds(0.5);
        SongWorld::Pause(9);
        ComeToResult();
    }
    void APlainDevice() {
        // Set before Begin, since the options are handed over when the world is made.
        m_room.beforeScene = SwitchOffTheShow;
        Begin();
        PlayTo(m_game.middle);
        EXPECT_EQ(HasStage(), m_game.needsStage);
        ExpectPlaying();
        Look("PlainDevice");
        ComeToResult();
    }

    // ---- The player

    void OnlyWatching() {
        m_room.isMaster = false;
        m_room.role = Local::Role::Spectator;
        // One more computer takes the place that the player leaves free by watching.
        ++m_game.computers;
        Begin();
        PlayTo(m_game.middle);
        ExpectPlaying();
        Look("Spectator");
        PlayToTheEnd();
        // ComeToResult can't be used here, as it expects a report 323 and a spectator must send
        // none.
        World().WaitForResult();
        World().CloseResult();
        World().ExpectNothingLeft(m_game.ownObjects);
        for (uint16_t report : {355, 323}) EXPECT_EQ(Received(report), 0u) << report;
        EXPECT_EQ(Received(345), m_game.questions);
    }

    // ---- What the servers say

    void StrangeMessages() {
        Begin();
        // Switched on after the start, so the repeated messages meet a game that is already
        // running.
        World().servers.Misbehave(Trouble::Repeat);
        PlayTo(m_game.middle);
        auto tell = [&](std::span<const uint8_t> body) {
            World().Room().TellAll(346, BodyWriter().U16(uint16_t(m_game.mode)).Raw(body));
        };
        // Goes from a message with nothing behind the mode, over known and unknown subtypes with a
        // single byte, to the game's own odd ones. None of them may end the game.
        tell({});
        for (uint8_t subType : {0, 1, 2, 3, 4, 5, 255}) tell(BodyWriter().U8(subType).U8(9));
        for (const BodyWriter& message : m_game.strangeMessages) tell(message);
        World().bench.StepSeconds(1);
        EXPECT_FALSE(HasEnded());
        ComeToResult();
    }
    void MissingFiles() {
        EnterRoom();
        World().bench.AllowErrors("");
        // The folders fail only once the room is entered, so the trouble begins with the loading
        // of the game.
        for (const char* folder : {"/stage/", "/dance/", "/animation/", "/sound/"})
            World().content->Misbehave(folder, {.status = 404});
        Launch();
        // A game that can't do without its stage must give up with a message; others go on without
        // one.
        if (m_game.needsStage) return ExpectWayToLobby("MissingFiles");
        World().WaitForSong();
        EXPECT_FALSE(HasStage());
        World().bench.StepUntil([&] { return m_game.progress(World()) >= m_game.middle; }, 150);
        ComeToResult();
    }
    void SilenceAtItsStart() {
        EnterRoom();
        // Takes the place of the usual handler and swallows the request, so the client waits for
        // an answer that never comes.
        World().servers.Game.On(345, [](ServerSession&, BodyReader) {});
        Launch();
        ExpectWayToLobby("SilenceAtItsStart");
    }
    void MissingMessages() {
        {
            SCOPED_TRACE("no result");
            Begin();
            PlayTo(m_game.middle);
            // The room's game is ended right after this message, so the client is left waiting for
            // a result.
            World().Room().TellAll(325);
            World().Room().EndGame();
            ASSERT_TRUE(World().Shows(OK_BUTTON, LONGEST_SILENCE));
            World().Touch(OK_BUTTON);
            World().WaitForWayOut();
            World().ExpectNothingLeft(m_game.ownObjects);
        }
        SCOPED_TRACE("no start time");
        Launch();
        // The client has launched by now, but the room no longer has a game that could give it a
        // start time.
        World().Room().game = nullptr;
        ExpectWayToLobby("NoStartTime", "Popup_YesOrNo/Yes");  // the others may only be slow
    }

private:
    // ---- The way into the game
    void EnterRoom() {
        m_room.computers = m_game.computers;
        m_room.mode = m_game.mode;
        // Reads m_game.song when a room is made and not now, so a song chosen later holds for the
        // next room too.
        m_room.choose = [this](Local::RoomOptions& options) { options.song = m_game.song; };
        m_world = m_makeWorld(m_room);
    }
    // A rotation room's game ends in the lobby.
    bool IsOutOfRoom() const { return SceneManager::NowScene() == SCENE::LOBBY; }
    void Launch() {
        // Covers the three states between games: no world yet, back in the lobby, or still in the
        // room, where nothing needs doing.
        ReturnToRoom();
        World().Launch();
    }
    void ReturnToRoom() {
        if (!m_world)
            EnterRoom();
        else if (IsOutOfRoom())
            World().EnterRoom(m_room);
    }
    void Begin() {
        Launch();
        World().WaitForSong();
    }
    void BeginAgain() {
        // Fills the room until there is one player more than the computers asked for: with three
        // computers, four players including our own.
        ReturnToRoom();
        while (World().Room().Count(Local::Role::Player) <= m_game.computers) World().AddComputer();
        World().bench.StepSeconds(1);
        Begin();
    }
    void ChooseSong(uint32_t song) {
        // Kept even when there is no room to change, because the next one takes its song from
        // here.
        m_game.song = song;
        if (IsOutOfRoom()) return;
        Local::RoomOptions options = World().Room().options;
        options.song = song;
        World().Room().SetOptions(options);
    }

    // ---- The way through it
    void Play(const GameAtRisk::Condition& condition, double limit = 150) {
        // Throwing ends the whole test, so that no later step waits on a game that stands still.
        if (!m_game.play(World(), condition, limit)) throw Error("the game doesn't go on");
    }
    void PlayTo(const GameAtRisk::Moment& moment) {
        Play([&] { return moment(World()); });
    }
    void PlayTo(double progress) {
        Play([&] { return m_game.progress(World()) >= progress; });
    }
    void PlayToTheEnd() {
        // A game with a ceremony counts as over when that begins, before its result shows.
        if (m_game.isCeremony)
            PlayTo(m_game.isCeremony);
        else
            PlayTo(m_game.end);
    }
    void GoOnWithoutOthers(const char* picture, double loading = 0) {
        // Uses the game's own rule for who leaves, which may spare team mates, unlike AllLeave.
        m_game.othersLeave(World());
        Play(SongWorld::ShowsResult, m_game.endsWithin + loading);
        World().bench.StepSeconds(2);
        Look(picture);
        ComeToResult();
    }
    void ComeToResult(double limit = 150) {
        Play(SongWorld::ShowsResult, limit);
        // Exactly one report per game. The record is cleared right after, so the next game of the
        // same test counts from zero.
        EXPECT_EQ(Received(323), 1u);
        World().servers.Game.Forget();
        World().CloseResult();
        World().ExpectNothingLeft(m_game.ownObjects);
    }

    // ---- What must be so
    static bool HasEnded() {
        Ref<GameLoop> loop = Scene::FindFirst<GameLoop>();
        // Without a loop the answer is false, so a false alone doesn't prove that a game is
        // running.
        return loop && loop->HasEnded();
    }
    static bool HasStage() { return StageLoader::Inst() && StageLoader::Inst()->m_Obj; }
    void ExpectPlaying() {
        EXPECT_FALSE(HasEnded());
        if (m_game.expectPlaying) m_game.expectPlaying(World());
    }
    void ExpectWayToLobby(const char* picture, const char* button = OK_BUTTON) {
        // A failed assertion leaves only this function; the caller goes on with its next line.
        ASSERT_TRUE(World().Shows(button, LONGEST_SILENCE));
        Look(picture);
        World().Touch(button);
        ASSERT_TRUE(World().IsInLobby());
        World().bench.StepSeconds(3);
        // Looked at after three quiet seconds, so that a late loading screen or a new connection
        // attempt is caught as well.
        EXPECT_FALSE(World().bench.Shows("LoadingScene") || World().bench.Shows("Reconnect"));
        EXPECT_FALSE(UIManager::IngamePlaying);
        World().ExpectNothingLeft(m_game.ownObjects);
    }
    void Look(const char* picture) {
        // The suite's name becomes the folder, so pictures of the same name from different games
        // don't overwrite each other.
        const char* suite = testing::UnitTest::GetInstance()->current_test_info()->test_suite_name();
        World().bench.Look(fmt::format("{}/{}", suite, picture), OVER_THE_STAGE);
    }

    // Valid only after EnterRoom has made the world.
    SongWorld& World() { return *m_world; }
    size_t Received(uint16_t type) { return World().servers.Game.Received(type).size(); }

    // A copy of its own, because OnlyWatching and ChooseSong change it and other tests must not
    // notice.
    GameAtRisk m_game;
    WorldAtRisk m_makeWorld;
    Endure m_endure;
    SongWorld::Options m_room;
    std::shared_ptr<SongWorld> m_world;
};

struct Case {
    const char* name;
    Hardship::Endure endure;
    // False drops the case for this game, as with SilenceAtItsStart when the game needs no answer.
    bool concerns = true;
};

std::vector<Case> CasesOf(const GameAtRisk& game) {
    std::vector<Case> cases{
        {"Leavers", &Hardship::Leavers},
        {"LeaversAtTheEnd", &Hardship::LeaversAtTheEnd},
        {"Pauses", &Hardship::Pauses},
        {"APlainDevice", &Hardship::APlainDevice},
        {"OnlyWatching", &Hardship::OnlyWatching},
        {"StrangeMessages", &Hardship::StrangeMessages},
        {"MissingFiles", &Hardship::MissingFiles},
        {"SilenceAtItsStart", &Hardship::SilenceAtItsStart, game.needsAnswer},
        {"MissingMessages", &Hardship::MissingMessages},
    };
    std::erase_if(cases, [&](const Case& one) {
        return !one.concerns || (!game.only.empty() && std::ranges::count(game.only, one.name) == 0);
    });
    // Two names in game.only with one misspelt leave one case, and 1 is not 2. A chosen hardship
    // that doesn't concern the game is reported the same way.
    if (!game.only.empty() && cases.size() != game.only.size()) throw Error("An unknown hardship is chosen");
    return cases;
}

}  // namespace hardships
}  // namespace

bool GameAtRisk::Dance(SongWorld& world, const Condition& condition, double limit) {
    return Dancer(world.bench).DanceUntil(condition, limit);
}

bool GameAtRisk::IsInTheLight(SongWorld&) {
    return SpotlightManager::Inst() && SpotlightManager::Inst()->IsTurnOn();
}

void GameAtRisk::OthersLeave(SongWorld& world) {
    // With opponents in the room only they leave; without any, as in a game where all share one
    // team, every computer player goes.
    auto isOpponent = [own = world.Me().team](const Local::Member& member) { return member.team != own; };
    bool hasOpponents = std::ranges::any_of(world.Room().members, isOpponent);
    hardships::ComputersLeave(world, [&](const Local::Member& member) { return !hasOpponents || isOpponent(member); });
}

bool JoinHardships(const std::string& name, const char* file, int line, GameAtRisk game, WorldAtRisk makeWorld) {
    for (const hardships::Case& it : hardships::CasesOf(game)) {
        // Must happen before the tests are run. The factory keeps copies of game and makeWorld and
        // makes a new object each time, which the test framework deletes.
        testing::RegisterTest(
            (name + "Survives").c_str(), it.name, nullptr, nullptr, file, line,
            [=, endure = it.endure]() -> testing::Test* { return new hardships::Hardship(game, makeWorld, endure); });
    }
    return true;
}
