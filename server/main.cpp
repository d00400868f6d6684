/*
 * Starts the local servers from the command line and runs them until a signal comes. After main
 * has checked the arguments and set the signal handlers, Serve builds the world, fills in its
 * rules and sets its families going. It then turns the server loop with TryToSave as the commit
 * step, so changes are written before answers leave. A last save follows the loop.
 */
#include <csignal>

#include "platform/device/files.h"
#include "platform/scene/time.h"
#include "server/content/file_server.h"
#include "server/link/server_loop.h"
#include "server/play/ladder_queue.h"
#include "server/quiz_survival/quiz_event.h"
#include "server/ranking/regulars.h"
#include "server/rooms/crowd.h"
#include "server/social/fam_calendar.h"
#include "server/social/friends.h"
#include "server/social/gossip.h"
#include "server/social/matchmaking.h"
#include "server/world/game_world.h"

static constexpr const char* USAGE = R"(usage: local_server TABLES CONTENT ACCOUNTS [DEV|RC|LIVE [NETWORK]]
Runs the master, log-in, game and content servers on this computer until it is told to end.
  TABLES    the folder of the sheets, content/tables
  CONTENT   a folder that the packer has written
  ACCOUNTS  the file that keeps the accounts and all that they own from run to run
  DEV|RC|LIVE  what the client takes the servers for; development servers show more and ask more
  NETWORK   the first three numbers of their addresses, 127.0.0
)";

// The handler does nothing but set this flag, as little else is allowed inside a signal handler.
static volatile std::sig_atomic_t s_isToldToEnd = 0;

// A full disk ends nobody's game. Each try tells of it, so the next one waits a little.
static void TryToSave(GameWorld& world) {
    constexpr double PAUSE = 5;  // seconds
    static double nextTry = 0;
    // After a failure at second 100 no save is tried before second 105; turns in between still
    // send their answers.
    if (Time::RealSinceStart() < nextTry) return;
    try {
        world.Save();
    } catch (const std::runtime_error&) {
        nextTry = Time::RealSinceStart() + PAUSE;
    }
}

static void Serve(const std::vector<std::string>& words) {
    constexpr double LONGEST_SLEEP = 0.01;  // by which a timer may be late
    std::string type = words.size() > 3 ? words[3] : "LIVE", network = words.size() > 4 ? words[4] : "127.0.0";
    GameWorld world({.network = network, .tables = words[0], .file = words[2], .seed = std::random_device()()});
    FileServer content(words[1]);
    world.Rules.isGenerous = true;
    world.Rules.contentServers = content.Url();
    // Replaces the list that the master server would otherwise make up, which names the type
    // "dev".
    world.Rules.masterList = fmt::format("1/{}/{};", world.LoginAddress(), type);
    world.Get<Local::Regulars>().MoveIn();
    world.Get<Local::FamCalendar>().KeepRunning();
    world.Get<Local::LadderQueue>().styles = Local::LadderQueue::BY_WEEKDAY;
    world.Get<Local::Crowd>().KeepRoomsAlive();
    world.Get<Local::Crowd>().FillPeoplesRooms();
    world.Get<Local::Gossip>().KeepTalking();
    world.Get<Local::Friends>().KeepMeeting();
    world.Get<Local::Matchmaking>().KeepCourting();
    world.Get<Local::QuizEvent>().KeepComing();
    fmt::print("The servers are ready.\n");
    // Output to a pipe is buffered, so without the flush a program waiting for this line might not
    // see it.
    std::fflush(stdout);
    while (!s_isToldToEnd) ServerLoop::Turn(LONGEST_SLEEP, [&] { TryToSave(world); });
    // Called directly, so it ignores the pause after a failed try, and a failure here reaches main
    // and ends the program with 1.
    world.Save();
}

int main(int count, char** values) {
    std::vector<std::string> words(values + 1, values + count);
    // The count is tested first, so that words[0] and words[1] exist when they are read.
    if (words.size() < 3 || words.size() > 5 || !Files::IsFolder(words[0]) || !Files::IsFolder(words[1])) {
        fmt::print(stderr, "{}", USAGE);
        return 2;
    }
    // Set before Serve, so a signal during the start also leads to the final save and an orderly
    // end.
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { s_isToldToEnd = 1; });
    try {
        Serve(words);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
