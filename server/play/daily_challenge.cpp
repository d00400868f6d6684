/*
 * Plans a day's stages and leads the players through them. The first call of Today() on a new date
 * picks style and difficulty, lets a computer dancer set a record for each stage and puts
 * everybody back to the first. When a song ends, ChallengeGame hands the score to Judge(), which
 * compares it with the record, sends the prize by letter and moves the player on through GoOn(). A
 * lost stage stays lost until Continue() is paid for or the day changes. Plan and progress both
 * carry their day, by which old ones are noticed.
 */
#include "server/play/daily_challenge.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/play/song_game.h"
#include "server/rooms/rooms.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"

namespace Local {

FAMILY(DailyChallenge)

namespace ChallengeMessage {
constexpr uint16_t ASKED = 404, TOLD = 405;
constexpr uint8_t STAGE = 1, TIME_IS_OVER = 2, CONTINUE = 5, PASS = 7;
}  // namespace ChallengeMessage

static constexpr int64_t TICKS_OF_A_DAY = 864'000'000'000;

static int64_t DayOf(int64_t ticks) {
    return DateTime::FromTicks(ticks).Date().Ticks();
}

// What each stage brings.
static constexpr std::array<uint32_t, ChallengeDay::STAGES> STAGE_PRIZES = {2, 5, 6, 7, 8};

namespace {

// One dances against a record, which the client brings along.
class ChallengeGame : public SongGame {
public:
    static constexpr uint32_t LUCKY_COINS = 0;
    static constexpr double VERSUS_INTRO = 6;

    ChallengeGame(Room& room, Style style) : SongGame(room, style) { pace.leadIn += VERSUS_INTRO; }

protected:
    // Judge comes first because its verdict decides whether an opponent counts as beaten. A draw
    // moves the player on too, but is paid like a loss, with nobody beaten.
    void TellResult() override {
        for (const auto& [uid, dancer] : performances) {
            GameAccount& account = room.Find(uid)->account;
            uint8_t result = room.world.Get<DailyChallenge>().Judge(account, dancer.score);
            PayForSong(room, song, dancer, result == DailyChallenge::WON, false);
            room.TellAll(347, BodyWriter().U16(Mode()).U8(result));
        }
    }
};

const GameOf<ChallengeGame> s_challenges({.classic = 6, .bubble = 7}, {.mostPlayers = 1, .visitors = Visitors::Never});

}  // namespace

DailyChallenge::DailyChallenge(GameWorld& world) : Family(world) {
    using namespace ChallengeMessage;
    On(ASKED, STAGE, Call(&DailyChallenge::TellStage));
    On(ASKED, CONTINUE, Call(&DailyChallenge::Continue));
    On(ASKED, PASS, Call(&DailyChallenge::Pass));
    On(305, 13, Call(&DailyChallenge::TellProgress));
    MayRefuse(ASKED, [](Request& request) { request.SkipRest(), request.Refuse(); });
}

void DailyChallenge::OnStart() {
    ExpectMidnight();
}

// Counts the seconds to the next midnight, 3600 at 23:00 for instance, and starts over once it has
// come. Measuring from the clock each time keeps delays from adding up. The new stages are left to
// Today().
void DailyChallenge::ExpectMidnight() {
    After(double(DayOf(world.Now()) + TICKS_OF_A_DAY - world.Now()) / 10'000'000, [this] {
        EndDay();
        ExpectMidnight();
    });
}

// ---- The day

ChallengeDay& DailyChallenge::Today() {
    constexpr int TYPES = 6;
    ChallengeDay& today = world.Shared<ChallengeDay>();
    int64_t day = DayOf(world.Now());
    // The types take turns from 4 to 9, one a day. Day number 20000 leaves 2 when divided by 6, so
    // its type is 6, the hardest Classic one.
    if (today.day != day) Plan(ChallengeDay::EASY_CLASSIC + uint32_t(day / TICKS_OF_A_DAY % TYPES));
    return today;
}

void DailyChallenge::Plan(uint32_t type) {
    ChallengeDay& today = world.Shared<ChallengeDay>();
    // Day and type have to be in the shared plan before the first Rehearse(), which reads them
    // from there. This also empties the old stages.
    today = {.day = DayOf(world.Now()), .type = type};
    for (int stage = 0; stage < ChallengeDay::STAGES; ++stage) today.stages.push_back(Rehearse(stage));
    for (const auto& account : world.Accounts) world.Of<ChallengeProgress>(*account) = {.day = today.day};
}

// Those of the day's difficulty. One that has charts of several levels comes once, with another of them each day.
static std::vector<uint32_t> SongsOf(GameWorld& world, const ChallengeDay& day) {
    constexpr int EASIEST[] = {1, 5, 8, 11};  // level of each difficulty, and after the last
    // Types 4 to 6 and 7 to 9 both give 0 to 2. Type 8 is Bubble with difficulty 1, which takes
    // levels 5 to 7.
    int difficulty = int(day.type - ChallengeDay::EASY_CLASSIC) % 3;
    std::vector<const Row*> charts;
    for (const Row& row : world.Tables.Rows(SongTable(day.IsClassic() ? Style::Classic : Style::Bubble))) {
        int64_t level = row.Number(day.IsClassic() ? "Difficulty" : "Level");
        if (level >= EASIEST[difficulty] && level < EASIEST[difficulty + 1]) charts.push_back(&row);
    }
    if (charts.empty()) return {};
    // With 5 charts and day number 12, the third comes first. Since the loop below keeps the first
    // chart of each sound, the turn also decides which level of a song is danced.
    std::ranges::rotate(charts, charts.begin() + day.day / TICKS_OF_A_DAY % std::ssize(charts));
    std::vector<uint32_t> songs;
    std::set<std::string> sounds;
    for (const Row* chart : charts)
        if (sounds.insert(chart->Text(day.IsClassic() ? "Filename" : "AssetName")).second)
            songs.push_back(uint32_t(chart->Number("ID")));
    return songs;
}

// The later the stage, and the harder the day, the better the DJ dances.
ChallengeStage DailyChallenge::Rehearse(int stage) {
    const ChallengeDay& today = world.Shared<ChallengeDay>();
    Style style = today.IsClassic() ? Style::Classic : Style::Bubble;
    int difficulty = int(today.type - ChallengeDay::EASY_CLASSIC) % 3;
    std::vector<uint32_t> djs;
    for (const Row& row : world.Tables.Rows("tbl_challenge_dj"))
        if (!row.Text("Name").empty()) djs.push_back(uint32_t(row.Number("ID")));  // the others only add lines
    size_t days = size_t(today.day / TICKS_OF_A_DAY);
    // Goes on through the DJs from day to day. With 7 of them, day number 10 takes the indexes 1
    // to 5, and day 11 starts with 6.
    ChallengeStage planned{.dj = djs[(days * ChallengeDay::STAGES + size_t(stage)) % djs.size()]};
    std::vector<uint32_t> songs = SongsOf(world, today);
    // The stage keeps song 0, by which Pass() knows that it may be skipped.
    if (songs.empty()) return planned;

    planned.song = songs[size_t(stage) % songs.size()];
    // Day and stage make the seed, so planning the same type again on the same day gives the same
    // scores from the same tables.
    std::mt19937 dice(uint32_t(today.day / 10'000'000) + uint32_t(stage));
    GameAccount& holder = PenPal(world, 0);
    SongSheet song(world.Tables, style, planned.song);
    // From 0.3 for the first stage of an easy day to 0.3 + 0.32 + 0.16 = 0.78 for the last of a
    // hard one.
    ComputerDancer dancer(0.3 + 0.08 * stage + 0.08 * difficulty);
    Performance performance{.uid = holder.uid};
    while (performance.reports.size() < song.judgeTimes.size())
        performance.reports.push_back(dancer.DanceNext(song, dice));
    planned.holder = holder.uid;
    // Reports carry the score so far, so the last one has the total.
    planned.score = performance.reports.empty() ? 0 : performance.reports.back().score;
    planned.play = PlayText(world, holder, style, performance);
    return planned;
}

void DailyChallenge::EndDay() {
    using namespace ChallengeMessage;
    for (const auto& account : world.Accounts) world.Tell(*account, TOLD, BodyWriter().U8(TIME_IS_OVER));
}

void DailyChallenge::TellStage(Request& request) {
    uint8_t number = request.U8();
    const ChallengeDay& today = Today();
    if (number < 1 || number > today.stages.size()) return request.Refuse();
    const ChallengeStage& stage = today.stages[number - 1u];
    BodyWriter answer;
    answer.U32(today.type).U32(today.IsClassic() ? 1 : 2).U8(uint8_t(today.type)).U8(number).U32(stage.dj);
    answer.U32(stage.song).U32(stage.holder).U32(stage.score).Text(stage.play, 4096);
    for (int gender = 0; gender < 2; ++gender) answer.U8(ThingKind::MATERIAL).U32(STAGE_PRIZES.at(number - 1u)).U8(0);
    request.Done(answer);
}

// ---- The player's way through it

ChallengeProgress& DailyChallenge::ProgressOf(GameAccount& account) {
    ChallengeProgress& progress = world.Of<ChallengeProgress>(account);
    int64_t day = DayOf(world.Now());  // the stages are planned when somebody looks at them
    // Progress of another day is dropped on reading, so the player is back at stage 1 even before
    // the new stages are planned.
    if (progress.day != day) progress = {.day = day};
    return progress;
}

void DailyChallenge::TellProgress(Request& request) {
    const ChallengeProgress& progress = ProgressOf(request.account);
    request.Done(BodyWriter().U32(progress.state).U8(progress.stage));
}

void DailyChallenge::Send(GameAccount& account, const std::string& sender, const std::string& text, uint8_t kind,
                          uint32_t id) {
    Letter letter{Letter::PRESENT_OF_THE_GAME, sender, text, kind, id, Period::FOR_GOOD};
    world.Get<PostOffice>().Deliver(account, letter);
}

// Call it only while the state is PLAYING, as at stage 5 it sends the final prize each time. The
// stage then stays at 5, so it remains a valid index for Judge() and Pass().
void DailyChallenge::GoOn(GameAccount& account) {
    ChallengeProgress& progress = ProgressOf(account);
    progress.state = progress.stage == ChallengeDay::STAGES ? ChallengeProgress::COMPLETE : ChallengeProgress::PLAYING;
    if (progress.state == ChallengeProgress::PLAYING) return void(++progress.stage);
    const Row* prize = world.Tables.Find("tbl_challenge", "uid", Today().type);
    std::string whose = account.gender == GameAccount::MALE ? "man_" : "woman_";
    Send(account, "The DJs", "You have beaten all five of us!", uint8_t(prize->Number(whose + "itemtype")),
         uint32_t(prize->Number(whose + "itemseq")));
}

uint8_t DailyChallenge::Judge(GameAccount& account, uint32_t score) {
    ChallengeProgress& progress = ProgressOf(account);
    const ChallengeStage& stage = Today().stages.at(progress.stage - 1u);
    uint8_t result = score > stage.score ? WON : score == stage.score ? DRAWN : LOST;
    // A score of 0 would otherwise draw with a stage whose record is 0. The state stays as it is,
    // so a dance after a loss or after the last stage brings no prize, and one without a score
    // costs no continue.
    if (score == 0 || progress.state != ChallengeProgress::PLAYING) return LOST;  // it doesn't count
    if (result == LOST) return progress.state = ChallengeProgress::LOST, LOST;
    std::string dj = world.Tables.Find("tbl_challenge_dj", "ID", stage.dj)->Text("Name");
    // Has to come before GoOn(), which raises the stage: beating stage 2 sends material 5, and
    // afterwards it would be that of stage 3.
    Send(account, dj, "For a great dance.", ThingKind::MATERIAL, STAGE_PRIZES.at(progress.stage - 1u));
    GoOn(account);
    return result;
}

// Skips a stage without a song. Its own prize isn't sent, but the fifth still completes the day
// through GoOn().
void DailyChallenge::Pass(Request& request) {
    ChallengeProgress& progress = ProgressOf(request.account);
    bool isEmpty = Today().stages.at(progress.stage - 1u).song == 0;
    bool mayPass = isEmpty && progress.state == ChallengeProgress::PLAYING;
    if (mayPass) GoOn(request.account);
    request.DoneIf(mayPass);
}

// The answer has its result in the second byte.
void DailyChallenge::Continue(Request& request) {
    constexpr uint8_t WITH_ITEM = 2;
    constexpr uint32_t CONTINUE_ITEM = 18;
    bool isWithItem = request.U8() == WITH_ITEM;
    Belongings& own = request.Own<Belongings>();
    ChallengeProgress& progress = ProgressOf(request.account);
    OwnedThing* item = own.Find(ThingKind::GENERAL, CONTINUE_ITEM);
    const Row& row = *world.Tables.Find("qva_generalitemtable", "iItemSN", CONTINUE_ITEM);
    // The state is checked first, so that nobody is charged who hasn't lost. The stage doesn't
    // change: the player meets the same record again.
    bool isPaid = progress.state == ChallengeProgress::LOST &&
                  (isWithItem ? item != nullptr : own.Pay(PriceType::Of(row), uint32_t(row.Numbers("iPrices").back())));
    if (isPaid && isWithItem) own.UseUp(*item);
    if (isPaid) progress.state = ChallengeProgress::PLAYING;
    request.Answer(BodyWriter().U8(0).U8(isPaid ? DONE : REFUSED));
}

}  // namespace Local
