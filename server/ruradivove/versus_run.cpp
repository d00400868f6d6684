/*
 * Judges a duel note by note on the server. OnMessage hands graded notes to Report, which gathers
 * one judgement for each side. A note closes once nobody in the room is still awaited, or when its
 * patience runs out; Close then lets Judge move hit points, gauges and fevers, and tells the room.
 * The sides are set up once in the constructor and stay even for a player who leaves. The duel
 * ends when a side has no hit points left, or with the timer that OnStartNamed sets.
 */
#include "server/ruradivove/versus_run.h"

#include "platform/device/date_time.h"
#include "server/play/song_sheet.h"
#include "server/ruradivove/runner_records.h"

namespace Local {

static const GameOf<VersusRun> s_duels({54}, {.fewestPlayers = 2,
                                              .mostPlayers = 2,
                                              .visitors = Visitors::Always,
                                              .coin = ARCADE_COIN,
                                              .isUnseen = true,
                                              .entryPassword = "_QX_MANTLE",
                                              .startAhead = 6});  // both build their scene until then

static constexpr uint8_t JUDGED_NOTE = 1, MOTION = 2;  // sub-types
static constexpr uint8_t ATTACK = 1;                   // a motion

VersusRun::VersusRun(Room& room) : ChannelGame(room) {
    for (const Member* player : room.Players()) sides.push_back({.uid = player->Uid()});
    // The start notice has named the time already, so nobody reports.
    pace.startAhead = room.Rules().startAhead;
    // Put off until the constructor is done, so that what OnLoaded sets going meets a finished
    // object. The lambda needs this->room, as the parameter of the same name isn't captured.
    After(0, [this] {
        for (const Member* player : this->room.Players()) OnLoaded(*player);
    });
}

void VersusRun::OnStartNamed() {
    // Report reckons with m_beatSeconds, so it must be set before notes come in. The timer is the
    // end for a duel in which both stay on their feet.
    SongSheet song(room.world.Tables, Style::Bubble, room.options.song);
    m_beatSeconds = song.beatSeconds;
    After(pace.startAhead + song.seconds + PatienceAtEnd(), [this] { Finish(); });
}

// ---- Notes

void VersusRun::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == MOTION) return TellMotion(member, body.U8());
    if (subType != JUDGED_NOTE) return;
    constexpr int BEST = 5, GAP = 2;  // no grade has the codes 4 and 5
    // Grades are closed up around the gap: 3 stays 3, 6 becomes 4 and 7 becomes 5, and what is
    // higher is held at 5. A note lasts at least one beat, or it could do no damage.
    uint16_t number = body.U16();
    int code = body.U8();
    Report(member, number, std::min(code > 3 ? code - GAP : code, BEST), std::max<int>(body.U16(), 1));
}

void VersusRun::TellMotion(const Member& member, uint8_t motion) const {
    room.TellAll(346, BodyWriter().U16(Mode()).U8(MOTION).U8(uint8_t(member.slot)).U8(motion), &member);
}

// Who is silent for so long has missed. Each player's song begins when their phone is ready. Who holds a long note
// reports it at its end, and who has missed it at its start.
void VersusRun::Report(const Member& member, uint16_t number, int judgement, int beats) {
    constexpr double PATIENCE = 10;
    bool isFirst = !m_notes.contains(number);
    Note& note = m_notes[number];
    if (note.isOver) return;
    // emplace keeps what is there, so a player's first report of a note counts, and a computer
    // player's first draw too.
    note.judgements.emplace(member.Uid(), judgement);
    note.beats = std::max(note.beats, beats);
    for (const Member* player : room.Players())
        if (player->IsComputer())
            note.judgements.emplace(player->Uid(), DrawJudgement(player->account.level, room.world.Dice));
    if (!IsAwaited(note)) return Close(number);
    // One timer for each note, set by its first report. With beats of 0.5 seconds, a note of 4
    // beats gets 10 + 0.5 * 3 = 11.5 seconds. If the note closes sooner, the timer finds isOver
    // set and does nothing.
    if (isFirst) After(PATIENCE + m_beatSeconds * (note.beats - 1), [this, number] { Close(number); });
}

// Nobody waits for their notes any more.
void VersusRun::OnLeave(Member& member) {
    ChannelGame::OnLeave(member);
    // IsAwaited goes by who is in the room when it runs, so the check is put off instead of being
    // made within this call. Without it, open notes would wait for their timers.
    for (const auto& [number, note] : m_notes)
        if (!note.isOver)
            After(0, [this, number = number] {
                if (!IsAwaited(m_notes.at(number))) Close(number);
            });
}

bool VersusRun::IsAwaited(const Note& note) {
    return std::ranges::any_of(
        sides, [&](const Side& side) { return room.Find(side.uid) && !note.judgements.contains(side.uid); });
}

void VersusRun::Close(uint16_t number) {
    Note& note = m_notes.at(number);
    if (std::exchange(note.isOver, true)) return;
    // Who has reported nothing gets 0 here, as the map makes the missing entry. That is how
    // silence becomes a miss.
    for (Side& side : sides) side.judge = note.judgements[side.uid];
    Judge(note.beats);

    BodyWriter news = BodyWriter().U16(number).U8(uint8_t(sides.size()));
    for (const Side& side : sides) {
        std::string end =
            side.feverEnd == 0 ? "" : DateTime::FromTicks(side.feverEnd).ToString("yyyy/MM/dd-HH:mm:ss:fff");
        news.U32(side.uid).U8(uint8_t(side.judge)).I32(side.damage).U16(uint16_t(side.hp));
        news.U8(uint8_t(side.gauge)).Text(end, 60);
    }
    Tell(JUDGED_NOTE, news);
    // A computer player has no client to report its motion, so the server sends the attack for it.
    for (const Member* player : room.Players())
        if (player->IsComputer() && note.judgements[player->Uid()] > 0) TellMotion(*player, ATTACK);
    if (std::ranges::any_of(sides, [](const Side& side) { return side.hp == 0; })) Finish();
}

// ---- The rules

void VersusRun::Judge(int beats) {
    constexpr int CRAZY = 5, A_NOTE = 3;
    constexpr double FEVER_SECONDS = 10;
    // The best judgement weighs 6 instead of 5, so 5 against 4 is a lead of 2. For a note of 2
    // beats, 5 against 3 in a fever gives -2 * 3 * 2 = -12.
    auto weight = [](const Side& side) { return side.judge == CRAZY ? CRAZY + 1 : side.judge; };
    for (Side& side : sides) side.damage = 0;
    for (Side& loser : sides)
        for (const Side& winner : sides)
            if (int lead = weight(winner) - weight(loser); lead > 0)
                loser.damage = -beats * lead * (winner.feverEnd != 0 ? 2 : 1);

    int64_t now = room.world.Now();
    // All damage is settled before any fever changes, so the order of the sides doesn't matter.
    // Damage is negative, so subtracting it fills the gauge: a loss of 12 adds 15. The gauge
    // stands still in a fever, which ends with the first note judged after its time.
    for (Side& side : sides) {
        side.hp = std::max(0, side.hp + side.damage);
        if (side.feverEnd == 0) {
            side.gauge = std::min(FULL_GAUGE, side.gauge + A_NOTE - side.damage);
            if (side.gauge == FULL_GAUGE) side.feverEnd = now + TimeSpan::FromSeconds(FEVER_SECONDS).Ticks;
        } else if (side.feverEnd <= now) {
            side.gauge = 0;
            side.feverEnd = 0;
        }
    }
}

int VersusRun::DrawJudgement(uint32_t level, std::mt19937& dice) {
    constexpr int BEST_LEVEL = 10, END = 60;
    // Draws from a window of tenths that moves up with the level. Level 1 draws 10 to 19, which is
    // always 1; level 2 draws 15 to 24, so 1 or 2; level 10 is cut off at 60 and draws 55 to 59,
    // always 5.
    int grown = 5 * std::clamp<int>(int(level), 1, BEST_LEVEL);
    int lowest = grown + 5, end = std::min(END, grown + 15);
    return (lowest + int(dice() % uint32_t(end - lowest))) / 10;
}

// ---- The end

// Whoever has more hit points left is first.
void VersusRun::TellResult() {
    std::vector<BodyWriter> rows;
    for (const Side& side : sides) {
        const Member* member = room.Find(side.uid);
        if (!member) continue;
        // Equal hit points share a rank. A side whose player has left gets no row but still
        // counts: 150 against its 180 is second.
        auto rank = 1 + std::ranges::count_if(sides, [&](const Side& other) { return other.hp > side.hp; });
        rows.push_back(BodyWriter().U8(uint8_t(member->slot)).U8(uint8_t(rank)).U32(uint32_t(side.hp)));
        rows.back().U32(0).U32(0).U32(0).U8(0).U32(0).U8(0).U32(0);
    }
    SendResult(rows);
}

}  // namespace Local
