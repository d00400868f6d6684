/*
 * Works out and hands out what a dancer gets for a song. PayForSong() turns the score into a share
 * of the song's maximum, adds the bonuses, pays career, belongings, couple and fam, and then
 * counts the song and keeps a new record. It returns what it gave as a Reward, with flags for
 * special events. CountSong() and PlayText() also serve the ranking duel and the daily challenge,
 * which settle or record in their own way.
 */
#include "server/play/rewards.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/quests/quest_books.h"
#include "server/quests/quests.h"
#include "server/rooms/room_messages.h"
#include "server/social/couples.h"
#include "server/social/fam_office.h"
#include "server/social/kennel.h"
#include "server/wardrobe/wardrobe.h"

namespace Local {

namespace {

// Something for taking part, more for the score, and a little for each player left behind.
struct Pay {
    uint32_t base, forPerfect, forEachBeaten;

    // The share goes from 0 to 1, and beaten must not be negative, as it becomes unsigned. With
    // EXP_PAY, half the score and two players beaten give 60 + 60 + 20 = 140.
    uint32_t For(double share, int beaten) const {
        return base + uint32_t(forPerfect * share) + forEachBeaten * uint32_t(beaten);
    }
};
constexpr Pay EXP_PAY{60, 120, 10}, BEAT_PAY{50, 150, 20}, MAGIC_PAY{100, 150, 0}, LADDER_PAY{2, 8, 5};
constexpr uint32_t GAMES_FOR_A_PRIZE = 5;
constexpr uint8_t PERFECT_CLASSIC = 4, PERFECT_BUBBLE = 6;  // a mission of at least this grade

// What is promised to whoever dances: by the pet, a fused brooch, the room, the couple's page and full collections. In
// percent, and in points of the couple and the fam.
struct Bonuses : Kennel::Gains {
    uint32_t luckyCoins = 0;
};
Bonuses BonusesOf(const Room& room, GameAccount& account) {
    GameWorld& world = room.world;
    // Bonuses are summed before they are applied: 10 and 20 percent make 30, not 32.
    Bonuses sum{world.Get<Kennel>().GainsOf(account)};
    using Cells = std::array<const char*, 4>;
    auto add = [&](const Row* row, const Cells& cells) {
        if (!row) return;
        sum.exp += uint32_t(row->Number(cells[0])), sum.beat += uint32_t(row->Number(cells[1]));
        sum.couple += uint32_t(row->Number(cells[2])), sum.fam += uint32_t(row->Number(cells[3]));
    };
    add(world.Tables.Find("qva_generalitemtable", "iItemSN", room.options.premium),
        {"bonus_exp", "bonus_beat", "bonus_love", "bonus_fam"});
    if (const Couple* couple = world.Shared<Couples>().Of(account.uid))
        for (uint32_t item : {couple->pose, couple->background, couple->skin, couple->flower})
            add(world.Tables.Find("qva_itemtable_couple", "iItemSN", item),
                {"perEXP", "perBeat", "addCouplePoint", "addFamPoint"});
    // Needs at least five values in this order; the last is the chance of an extra lucky coin in
    // percent.
    auto addAll = [&](const std::vector<uint32_t>& bonuses) {
        sum.exp += bonuses[0], sum.beat += bonuses[1], sum.couple += bonuses[2], sum.fam += bonuses[3];
        sum.luckyCoins += bonuses[4];
    };
    addAll(world.Of<CollectionBook>(account).Bonuses(world));
    for (const OwnedThing& brooch : world.Of<Belongings>(account).things)
        if (brooch.isUsed && !brooch.bonuses.empty()) addAll(brooch.bonuses);
    return sum;
}

}  // namespace

Prize GiveMaterial(GameWorld& world, GameAccount& account) {
    const std::vector<Row>& materials = world.Tables.Rows("tbl_item_material");
    // Each row has the same chance, so the table must not be empty.
    auto id = uint32_t(materials[world.Dice() % materials.size()].Number("iItemSN"));
    world.Of<Belongings>(account).Stow(ThingKind::MATERIAL, id);
    return {ThingKind::MATERIAL, id};
}

// One entry for every report, since a recorded opponent moves on by one whenever the player reports.
std::string PlayText(GameWorld& world, GameAccount& account, Style style, const Performance& performance) {
    constexpr size_t LONGEST_TEXT = 2047;  // what the message has room for
    std::string text = LookText(world, account);
    for (const ScoreReport& report : performance.reports) {
        std::string fever = style == Style::Classic ? fmt::format("{},", report.fever) : "";
        // What is /1200,3,0,15 in Classic is /1200,3,15 in Bubble, which has no fever.
        std::string entry = fmt::format("/{},{},{}{}", report.score, report.grade, fever, report.combo);
        // Stops at the first entry that doesn't fit instead of skipping it, so those that are
        // there still match the reports one by one.
        if (text.size() + entry.size() > LONGEST_TEXT) break;
        text += entry;
    }
    return text;
}

uint32_t KeepRecord(GameWorld& world, GameAccount& account, const SongSheet& song, const Performance& performance) {
    if (performance.score <= Career::BestScore(world, account, song.style, song.id)) return 0;
    // Has to be asked before the new record is stored, or the player could turn up as the top
    // dancer and fail to beat their own new score. Drawing level with the top isn't enough.
    GameAccount* top = Career::TopDancer(world, song.style, song.id);
    bool isTop = !top || performance.score > Career::BestScore(world, *top, song.style, song.id);
    world.Of<Career>(account).Records(song.style)[song.id] = {
        performance.score, DateTime::FromTicks(world.Now()).ToString("yyyy-MM-dd HH:mm:ss"),
        PlayText(world, account, song.style, performance)};
    return Reward::PERSONAL_BEST | (isTop ? Reward::TOP_RECORD : 0);
}

void CountSong(GameWorld& world, GameAccount& account, const SongSheet& song, const Performance& performance,
               bool hasWon) {
    CountForQuests(world, account, "song");
    CountForBook(world, account, song.style == Style::Classic ? "classic" : "bubble");
    if (hasWon) CountForBook(world, account, "win");
    uint8_t best = song.style == Style::Classic ? PERFECT_CLASSIC : PERFECT_BUBBLE;
    auto isPerfect = [best](const auto& mission) { return mission.second.grade >= best; };
    CountForBook(world, account, "perfect", uint32_t(std::ranges::count_if(performance.missions, isPerfect)));
}

Reward PayForSong(Room& room, const SongSheet& song, const Performance& performance, int beaten, bool isForLadder) {
    GameWorld& world = room.world;
    Member& member = *room.Find(performance.uid);
    Career& career = world.Of<Career>(member.account);
    Belongings& own = world.Of<Belongings>(member.account);
    Reward reward{.magic = career.magic};
    // Without a score nothing is paid or counted, and the reward just shows the magic as it
    // stands.
    if (performance.score == 0) return reward;

    // Taking the maximum as at least 1 avoids a division by zero, and a score above it still gives
    // a share of 1.
    double share = std::min(1.0, double(performance.score) / std::max(song.maxScore, 1u));
    if (room.options.premium != 0) reward.flags |= Reward::PREMIUM_BONUS;
    const Bonuses bonus = BonusesOf(room, member.account);
    // Rounded down: half the score and one player beaten make 130, and a bonus of 15 percent gives
    // 130 * 115 / 100 = 149.
    reward.exp = EXP_PAY.For(share, beaten) * (100 + bonus.exp) / 100;
    if (Career::AddExp(world, member.account, reward.exp)) reward.flags |= Reward::LEVEL_UP;
    own.beat += reward.beat = BEAT_PAY.For(share, beaten) * (100 + bonus.beat) / 100;
    if (isForLadder) {
        reward.ladderGain = LADDER_PAY.For(share, beaten);
        Career::AddLadderPoints(world, member.account, int(reward.ladderGain));
    }
    own.luckyCoins += performance.luckyCoins;
    // Adds one coin at most, and rolls the dice just for those who have picked up a coin
    // themselves.
    if (performance.luckyCoins > 0 && bonus.luckyCoins > 0) own.luckyCoins += world.Dice() % 100 < bonus.luckyCoins;
    if (performance.luckyCoins > 0) reward.flags |= Reward::LUCKY_COIN;

    // Couple and fam get the exp with its bonus already in it, and their own bonus points on top.
    if (Couple* couple = world.Shared<Couples>().Of(member.Uid()))
        couple->PointsOf(member.Uid()) += reward.exp + bonus.couple;
    world.Get<FamOffice>().Earn(member.account, reward.exp + bonus.fam);

    // What goes beyond a full meter is kept. If full were 1000, then 950 and a gain of 175 would
    // set the flag and leave 125.
    career.magic += MAGIC_PAY.For(share, beaten);
    if (career.magic >= Career::FULL_MAGIC) reward.flags |= Reward::MAGIC;
    reward.magic = career.magic %= Career::FULL_MAGIC;
    // A full meter brings a material for certain, any other song one time in five.
    if ((reward.flags & Reward::MAGIC) || world.Dice() % GAMES_FOR_A_PRIZE == 0)
        reward.prize = GiveMaterial(world, member.account);

    CountSong(world, member.account, song, performance, beaten > 0);
    if (performance.countsForRecords) reward.flags |= KeepRecord(world, member.account, song, performance);
    return reward;
}

}  // namespace Local
