/*
 * Runs a stake game in which players report their animals step by step, and settles it once
 * somebody makes the last animal or nobody who counts is still afloat. Reports from people and the
 * timers of computer players go through the same Rise and Sink, and either can lead to Decide.
 * That sets m_isDecided, after which further steps and sinkings change nothing, and leaves a pause
 * before Finish. Members who leave are taken out of players, so timers look for the member in the
 * room before they use players.at().
 */
#include "server/suika/merge_game.h"

#include "server/items/belongings.h"
#include "server/items/player_data.h"
#include "server/play/career.h"
#include "server/rooms/computer_players.h"
#include "server/suika/whale_coins.h"

namespace Local {

MergeGame::MergeGame(Room& room) : StakeGame(room, 500) {
    for (const Member* member : room.Players()) players[member->Uid()] = {};
}

// ---- The start

void MergeGame::OnStartNamed() {
    constexpr int EARLIEST = 6, KINDS_OF_PATIENCE = 4, ONE_IN = 12;
    StakeGame::OnStartNamed();
    NoticeWhoSleeps();
    for (const Member* member : room.Players()) {
        if (!member->IsComputer()) continue;
        // The dice are thrown only while people are playing, so computers among themselves never
        // have a master. One in twelve is a master, who goes for animal 11 at a quarter of the
        // speed; the others give up at 6 to 9.
        bool isMaster = HasPeoplePlaying() && room.world.Dice() % ONE_IN == 0;
        int givesUpAt = isMaster ? LAST_ANIMAL : EARLIEST + int(room.world.Dice() % KINDS_OF_PATIENCE);
        LetPlay(member->Uid(), givesUpAt, isMaster ? 4 : 1);
    }
}

// ---- What players report

void MergeGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == UPDATE && body.Left() > 0) Rise(member, body.U8());
    if (subType == SUNK) Sink(member);
}

// One step after the other. A progress that falls is told again from its beginning.
void MergeGame::Rise(const Member& member, int step) {
    constexpr int FIRST_STEP = 2;
    Player& player = players.at(member.Uid());
    if (!IsRunning() || m_isDecided || player.hasSunk) return;
    // From progress 5, steps 6 and 2 are taken, while 5 and 7 are dropped. Step 2 is let through
    // at any time because it is where a retold progress begins.
    if (step != player.progress + 1 && step != FIRST_STEP) return;
    player.progress = step;
    room.TellAll(346, BodyWriter().U16(Mode()).U8(UPDATE).U8(uint8_t(member.slot)).U8(uint8_t(step)), &member);
    if (step != LAST_ANIMAL) return;
    Decide();
    Tell(END, BodyWriter().U8(uint8_t(member.slot)));
}

void MergeGame::Sink(const Member& member) {
    Player& player = players.at(member.Uid());
    // The exchange stands last, so a sinking is noted only while the game is open, and a second
    // report of it ends here.
    if (!IsRunning() || m_isDecided || std::exchange(player.hasSunk, true)) return;
    Tell(SUNK, BodyWriter().U8(uint8_t(member.slot)));
    EndIfAllHaveSunk();
    // With no person left to play against, the remaining computers go down within seconds.
    // SinkSoon passes over people. Each computer that sinks comes through here again and sets more
    // timers, which do nothing for those already sunk.
    if (!m_isDecided && HasPeoplePlaying() && !HasPersonAfloat())
        for (const auto& [uid, other] : players) SinkSoon(uid);
}

// Nor does anybody who is awake wait for a phone that has been put away.
void MergeGame::EndIfAllHaveSunk() {
    // Sleepers are left out only if some person in the room is awake. When all people sleep, those
    // still afloat are waited for after all.
    bool isAwaited = std::ranges::any_of(
        room.members, [this](const Member& member) { return !member.IsComputer() && !Sleeps(member); });
    auto isAfloat = [&](const Member& member) {
        auto player = players.find(member.Uid());
        return player != players.end() && !player->second.hasSunk && !(isAwaited && Sleeps(member));
    };
    // Without the test for an empty map, a room whose players have all gone would be decided with
    // no leaders.
    if (std::ranges::any_of(room.members, isAfloat) || players.empty() || m_isDecided) return;
    Decide();
    Tell(ALL_SUNK);
}

// Who says nothing may think. But a client that is awake has its key renewed every ten seconds.
void MergeGame::NoticeWhoSleeps() {
    constexpr double LONGEST_SLEEP = 180;
    std::map<uint32_t, uint64_t> keys;
    for (const Member& member : room.members)
        if (!member.IsComputer()) keys[member.Uid()] = member.account.key;
    // The keys noted now are compared with the current ones from three minutes on, and then the
    // next round of notes begins. Until the first round is over m_oldKeys is empty and nobody
    // counts as asleep.
    After(LONGEST_SLEEP, [this, keys] {
        m_oldKeys = keys;
        EndIfAllHaveSunk();
        NoticeWhoSleeps();
    });
}

bool MergeGame::Sleeps(const Member& member) const {
    auto old = m_oldKeys.find(member.Uid());
    // A key that has changed since means awake, at once and not only at the next check. Whoever
    // has no noted key, such as a computer player, counts as awake too.
    return old != m_oldKeys.end() && old->second == member.account.key;
}

// Clients show the end and then say that they stop. Nobody waits for one that doesn't.
void MergeGame::Decide() {
    constexpr double LONGEST_SHOW = 10;
    m_isDecided = true;
    // The leaders are picked at this moment from those still in players, so who leaves during the
    // show no longer changes the choice.
    Award(Leaders());
    After(LONGEST_SHOW, [this] { Finish(); });
}

void MergeGame::OnLuckyCoin(const Member& member) {
    uint32_t& coins = players.at(member.Uid()).luckyCoins;
    coins = std::min(coins + 1, LUCKY_COINS);
}

void MergeGame::OnLeave(Member& member) {
    // TellResult only goes through those still in players, so who leaves after the decision gets
    // their coins here. Who leaves before it loses the lucky coins of this game.
    auto player = players.extract(member.Uid());
    if (m_isDecided && player) GiveCoins(member.account, player.mapped());
    StakeGame::OnLeave(member);
    // The one who left may have been the last one afloat, or the last one awake for whom sleepers
    // were passed over.
    After(0, [this] { EndIfAllHaveSunk(); });
}

// ---- Computer players

bool MergeGame::HasPersonAfloat() const {
    return std::ranges::any_of(room.members, [this](const Member& member) {
        auto player = players.find(member.Uid());
        return !member.IsComputer() && player != players.end() && !player->second.hasSunk;
    });
}

// The larger their animals are, the longer the next one takes them. Few get to the last one, and those take their time.
void MergeGame::LetPlay(uint32_t uid, int givesUpAt, double pace) {
    constexpr uint32_t SMILE = 226, QUESTION = 228;
    constexpr int FIRST_LARGE = 6;
    int progress = players.at(uid).progress;
    // At progress 5 an ordinary computer takes 3 + 7.5 + 0 to 3, so 10.5 to 13.5 seconds; a master
    // takes 42 to 54. Once at its limit it holds on for 20 seconds more before it sinks.
    double pause = pace * (3 + 1.5 * progress + double(room.world.Dice() % 4));
    if (progress >= givesUpAt) pause += 20;
    After(pause, [=, this] {
        const Member* self = room.Find(uid);
        // The player may have left, sunk or lost during the pause. Returning here also ends the
        // chain, as each step sets the timer of the next.
        if (!self || players.at(uid).hasSunk || m_isDecided) return;
        if (progress >= givesUpAt) return SinkSoon(uid);
        Rise(*self, players.at(uid).progress + 1);
        if (progress + 1 == FIRST_LARGE) room.Emote(*self, Happens(room.world, 50) ? SMILE : QUESTION);
        if (progress + 1 == givesUpAt) room.Say(*self, "Look how big it is!");
        LetPlay(uid, givesUpAt, pace);
    });
}

void MergeGame::SinkSoon(uint32_t uid) {
    constexpr uint32_t SWEAT = 225;
    const Member* self = room.Find(uid);
    if (!self || !self->IsComputer()) return;
    After(2 + double(room.world.Dice() % 6), [=, this] {
        const Member* sinking = room.Find(uid);
        if (!sinking || players.at(uid).hasSunk || m_isDecided) return;
        room.Emote(*sinking, SWEAT);
        room.Say(*sinking, "Oh no, my whale!");
        Sink(*sinking);
    });
}

// ---- The result

std::vector<uint32_t> MergeGame::Leaders() const {
    std::vector<uint32_t> leaders;
    int most = 0;
    for (const auto& [uid, player] : players) most = std::max(most, player.progress);
    // Equal progress makes several leaders. Progress starts at 1, so the list is empty only when
    // players is.
    for (const auto& [uid, player] : players)
        if (player.progress == most) leaders.push_back(uid);
    return leaders;
}

uint32_t MergeGame::GiveCoins(GameAccount& account, const Player& player) {
    constexpr uint32_t COINS_FOR_THE_LAST_ANIMAL = 5;
    // This adds to the account on each call, so it must run once per player: here in TellResult or
    // in OnLeave, which removes the entry first.
    room.world.Of<Belongings>(account).luckyCoins += player.luckyCoins;
    return player.progress == LAST_ANIMAL ? WhaleCoins::Grant(room.world, account, COINS_FOR_THE_LAST_ANIMAL) : 0;
}

void MergeGame::TellResult() {
    constexpr uint32_t LUCKY_COIN_FLAG = 1 << 13;
    constexpr uint8_t NO_PRIZE = 255;
    std::vector<Member*> order = room.Players();
    // Members without an entry have to go before the sorting, since progressOf would throw for
    // them.
    std::erase_if(order, [this](const Member* member) { return !players.contains(member->Uid()); });
    auto progressOf = [this](const Member* member) { return players.at(member->Uid()).progress; };
    std::ranges::stable_sort(order, std::ranges::greater(), progressOf);
    if (!IsAwarded()) Award(Leaders());  // the others have left
    std::vector<BodyWriter> rows;
    for (const Member* member : order) {
        const Player& player = players.at(member->Uid());
        uint32_t coins = GiveCoins(member->account, player);
        // Only those strictly ahead are counted, so equals share a place: progress 9, 7, 7, 4
        // gives 1, 2, 2, 4.
        auto ahead =
            std::ranges::count_if(order, [&](const Member* other) { return progressOf(other) > player.progress; });
        int32_t gain = Settle(*member);
        AnnounceMoney(room.world, member->account);
        rows.push_back(BodyWriter()
                           .U8(uint8_t(member->slot))
                           .U8(PlaceOf(*member, size_t(1 + ahead)))
                           .I32(gain)
                           .U32(room.world.Of<Career>(member->account).magic)
                           .U8(NO_PRIZE)
                           .U32(0)
                           .U8(0)
                           .U32(player.luckyCoins > 0 ? LUCKY_COIN_FLAG : 0)
                           .U8(uint8_t(coins)));
    }
    SendResult(rows);
}

static const GameOf<MergeGame> s_mergeGame({73});

}  // namespace Local
