#pragma once

// Where the protocol leaves a server free, ours does what is easiest for a client. Each of these makes them do
// something else that is just as right, as others may. All are off in ./play, and `./test --letter` runs the tests with
// all of them. A case can have one alone, or say that it needs the usual way:
//
//     world.servers.Habits.tellsSeedOnce = true;
struct ServerHabits {
    static inline const bool ALL = std::getenv("SERVERS_TO_THE_LETTER") != nullptr;
    // So many seconds longer a test waits for anything then: the client may have to log in before it comes.
    static inline const double PATIENCE = ALL ? 45 : 0;

    bool answersAsKindOne = ALL;     // about blueprints and songs' records, whatever kind was asked for
    bool refusesInSilence = ALL;     // a room's options, its prize and READY
    bool waitsAtTheEnd = ALL;        // of a song, for as long as the last one is away
    bool tellsSeedOnce = ALL;        // to all, as soon as the first one proposes it
    bool listsRoomsOnce = ALL;       // to who subscribes again
    bool isCrowded = ALL;            // log-ins are answered after 20 seconds
    bool stowsForCouplesLate = ALL;  // what a couple has bought is in its list a second later

    // Of the content servers, which only tests/support/served_content.h has: they must be set before the client starts.
    bool digestsAreOld = ALL;  // older than the lists that they belong to
    bool lacksOurTexts = ALL;  // those with numbers that only our own text table has
};
