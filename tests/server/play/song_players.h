/*
 * A fixture for song games in which the test plays all the people itself. Begin opens the room,
 * makes the game by the rules of its mode and waits until it runs; after that Report feeds a
 * dancer's mission straight into the game, without a connection. Player depends on the room that
 * Begin has noted, so Begin has to come first.
 */
#pragma once
#include "server/play/song_game.h"
#include "server/rooms/rooms_fixture.h"

// A song of a mode in a room of people without clients: the test sends their reports.
class SongPlayers : public ServerRooms {
protected:
    Local::SongGame& Begin(uint32_t mode, int players) {
        Local::Room& room = Computers().OpenRoom(1, {.mode = mode}, players, {.getsReady = false, .starts = false});
        // Without an ear the computers hear nothing and so don't dance by themselves.
        for (Local::Member& member : room.members) member.ear = nullptr;
        room.game = Rooms().RulesOf(mode).makeGame(room);
        auto& game = dynamic_cast<Local::SongGame&>(*room.game);
        // The game is told that each member has loaded, as no client is there to report it.
        for (Local::Member& member : room.members) game.OnLoaded(member);
        EXPECT_TRUE(PumpUntil([&] { return game.IsRunning(); }, 12));
        m_room = &room;
        return game;
    }
    Local::Member& Player(int slot) { return *m_room->InSlot(Local::Role::Player, slot); }
    // Classic reports have a fever too.
    void Report(Local::SongGame& game, int slot, uint8_t subType, uint32_t mission, uint8_t grade) {
        // The score grows with the number of the mission, 100 for the first and 300 for the third.
        BodyWriter report = BodyWriter().U32(mission).U32(100 * mission).U8(grade);
        if (game.song.style == Local::Style::Classic) report.U8(0);
        std::vector<uint8_t> bytes = report.U32(1).Bytes();
        BodyReader body(bytes);
        game.OnMessage(Player(slot), subType, body);
    }

private:
    Local::Room* m_room = nullptr;
};
