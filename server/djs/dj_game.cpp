/*
 * Adds computer DJs as the blue side of a survival game. The constructor draws them and, for a
 * show, takes a ticket from each player who has one left. Judge appends the DJs' entries behind
 * those of the players before Survival judges them all, and Describe relies on that order to part
 * them again. When red leads at the end, whoever gave a ticket gets the DJs' coins before Survival
 * tells the result.
 */
#include "server/djs/dj_game.h"

#include "server/djs/dj_tickets.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"

namespace Local {

DjGame::DjGame(Room& room, Style style, bool isShow) : Survival(room, style), m_isShow(isShow) {
    constexpr double BEST = 0.85, EACH_CLASS = 0.1;
    std::vector<Row> all = room.world.Tables.Rows("tbl_npc_dj");
    std::ranges::shuffle(all, room.world.Dice);
    // emplace keeps the first row of each concentration, so after the shuffle chance decides which
    // DJ stands for it, and the map sorts them in ascending order.
    std::map<int64_t, const Row*> byHeat;
    for (const Row& row : all) byHeat.emplace(row.Number("concentration"), &row);
    // A class_type of 1 gives a skill of 0.85 - 0.1 = 0.75.
    for (const auto& [heat, row] : byHeat)
        djs.push_back({.id = uint32_t(row->Number("DJ_uid")),
                       .coins = uint32_t(row->Number("npc_coin")),
                       .skill = BEST - EACH_CLASS * double(row->Number("class_type"))});
    if (!m_isShow) return;
    pace.leadIn += song.style == Style::Classic ? 3.5 : 3;  // the opening
    for (const Member* player : room.Players()) {
        uint32_t& left = DjTickets::LeftToday(room.world, player->account);
        // The count is unsigned and would wrap below 0.
        if (left == 0) continue;
        --left;
        m_havePaid.insert(player->Uid());
    }
}

// ---- The start

// Clients ask before they load the game.
void DjGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == LIST) return TellDjs(member);
    Survival::OnMessage(member, subType, body);
}

void DjGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == LIST) TellDjs(member);
}

void DjGame::TellDjs(const Member& asker) const {
    BodyWriter list = BodyWriter().U8(uint8_t(djs.size()));
    for (const Dj& dj : djs) list.U32(dj.id);
    TellOnly(asker, LIST, list);
}

// ---- Missions

// In the Bubble style players report every note.
void DjGame::OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) {
    constexpr uint8_t CRAZY = 4, BY_PLAYER = 1;
    if (subType != NOTE || song.style != Style::Bubble) return;
    body.U32();  // its number in the mission
    if (body.U8() == CRAZY) {
        CountCrazy(member.team);
        Tell(NOTE, BodyWriter().U8(BY_PLAYER).U32(member.Uid()));
    }
    // Only the report of the first player who is no computer moves the DJs; otherwise they would
    // dance again for every person's report.
    std::vector<Member*> players = room.Players();
    if (std::ranges::find(players, false, &Member::IsComputer) == std::ranges::find(players, &member)) DanceAlong();
}

void DjGame::DanceAlong() {
    constexpr uint8_t BY_DJ = 2;
    for (const Dj& dj : djs) {
        // With a skill of 0.75, draws from 0 to 749 hit and those from 750 miss.
        if (IsOut(dj.performance.uid) || double(room.world.Dice() % 1000) >= 1000 * dj.skill) continue;
        CountCrazy(BLUE);
        Tell(NOTE, BodyWriter().U8(BY_DJ).U32(dj.id));
    }
}

void DjGame::Judge(uint32_t mission, const Entries& entries) {
    Entries all = entries;
    // Past the song's last judge time the DJs stop dancing, but their entries are still added,
    // since Describe counts back from the end by djs.size().
    bool isDanced = m_danced++ < song.judgeTimes.size();
    for (Dj& dj : djs) {
        Entry& entry = all.emplace_back(Entry{&dj.performance, BLUE});
        if (!isDanced) continue;
        ScoreReport report = dj.dancer.DanceNext(song, room.world.Dice);
        // The report holds a running total: going from 5000 to 7000 is a gain of 2000, and the new
        // total is kept for the next mission.
        entry.gain = report.score - std::exchange(dj.performance.score, report.score);
        entry.grade = report.grade;
        entry.combo = report.combo;
        entry.isJudged = true;
    }
    Survival::Judge(mission, all);
}

// The DJs stand behind the players, and by their own numbers.
BodyWriter DjGame::Describe(uint32_t mission, const Entries& entries, const std::set<uint32_t>& out) const {
    const uint8_t hot = song.style == Style::Classic ? 4 : 6;
    auto firstDj = entries.end() - ptrdiff_t(djs.size());
    BodyWriter rows = Rows(mission, Entries(entries.begin(), firstDj), &out).U8(uint8_t(djs.size()));
    for (const Entry& entry : std::span(firstDj, entries.end())) {
        // The performance's uid is ~id, so inverting it again yields the id that TellDjs has
        // listed.
        rows.U32(~entry.dancer->uid).Raw(DescribeEntry(mission, entry, &out));
        if (m_isShow) rows.Bool(entry.grade >= hot && !out.contains(entry.dancer->uid));
    }
    return rows;
}

// ---- The result

void DjGame::TellResult() {
    for (const Member* player : room.Players()) {
        if (!DoesRedLead() || !m_havePaid.contains(player->Uid())) continue;
        uint32_t& coins = room.world.Of<Belongings>(player->account).coins[PriceType::DJ_COIN];
        for (const Dj& dj : djs) coins += dj.coins;
    }
    Survival::TellResult();
}

static const GameOf<DjGame> s_djs[] = {{{.classic = 66, .bubble = 67}, {.teams = Teams::One, .mostPlayers = 3}, false},
                                       {{.classic = 68, .bubble = 69}, {.teams = Teams::One, .mostPlayers = 3}, true}};

}  // namespace Local
