#include "server/boss_fight/boss_fight.h"

#include "server/rooms/rooms.h"

namespace Local {

static constexpr uint8_t INIT = 1, HIT_TIME = 2, BOSS_JUDGE = 4;

// Those who mostly do well beat it before the song ends.
BossFight::BossFight(Room& room, Style style) : TeamGame(room, style) {
    constexpr uint32_t FOR_EACH_MISSION = 11'000;
    pace.startAhead = 6;
    if (style == Style::Classic) pace.leadIn = 0;
    auto missions = uint32_t(std::max<size_t>(song.judgeTimes.size(), 1));
    bossLife = fullLife = FOR_EACH_MISSION * missions * uint32_t(std::max<size_t>(performances.size(), 1));
    for (const auto& [uid, dancer] : performances) lives[uid] = LIVES;
}

void BossFight::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == INIT) return TellLives(member);
    TeamGame::OnMessage(member, subType, body);
}

void BossFight::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == INIT) TellLives(member);
}

void BossFight::TellLives(const Member& asker) const {
    TellOnly(asker, INIT, BodyWriter().U32(fullLife).U32(LIVES));
}

// ---- Missions

// It is no great dancer, unless it rages: only a Miss always costs a life.
uint8_t BossFight::DanceAsBoss() {
    constexpr uint8_t BAD = 1, NORMAL = 2, COOL = 3, WOW = 4, ALL_WOW = 6;
    bool isClassic = song.style == Style::Classic;
    if (m_isRaging) return isClassic ? WOW : ALL_WOW;
    return room.world.Dice() % 2 ? BAD : isClassic ? NORMAL : COOL;
}

uint32_t BossFight::DamageOf(uint8_t grade) const {
    static constexpr std::array<uint32_t, 8> CLASSIC{0, 6000, 10000, 16000, 20000},
        BUBBLE{0, 4000, 0, 8000, 0, 12000, 16000, 20000};
    return (song.style == Style::Classic ? CLASSIC : BUBBLE)[std::min<size_t>(grade, 7)];
}

// The last hits count in full, also those that come after the one that has beaten it: so the players' boards have it.
// One hit brings one rage at most, and it holds for the next mission: so the clients announce it.
void BossFight::Hit(uint32_t uid, uint32_t points) {
    damage[uid] += points;
    if (points == 0 || bossLife == 0) return;
    bossLife -= std::min(points, bossLife);
    int due = bossLife <= fullLife / 4 ? 2 : bossLife <= fullLife / 2 ? 1 : 0;
    if (m_rages >= due) return;
    ++m_rages;
    m_isRaging = true;
}

void BossFight::Judge(uint32_t mission, const Entries& entries) {
    constexpr uint8_t CALM = 1, RAGE_IS_OVER = 2;
    if (IsDecided()) return;
    m_tapped.clear();
    uint8_t target = DanceAsBoss();
    Tell(BOSS_JUDGE, BodyWriter().U32(mission).U8(target).U8(m_isRaging ? RAGE_IS_OVER : CALM));
    m_isRaging = false;
    for (const Entry& entry : entries) {
        uint32_t& left = lives[entry.dancer->uid];
        if (!entry.isJudged || left == 0) continue;
        Hit(entry.dancer->uid, DamageOf(entry.grade));
        left -= entry.grade < target;
        BodyWriter body = BodyWriter().U32(bossLife).U8(uint8_t(entry.dancer->slot)).U32(mission);
        body.U32(entry.dancer->score).U8(entry.grade);
        if (song.style == Style::Classic) body.U8(0);
        Tell(ScoreMessage(), body.U32(entry.combo).U32(left));
    }
    if (!HasPeoplePlaying() && ++m_missions == song.judgeTimes.size() / 2)
        for (const Member* player : room.Players()) HitTime(*player, uint8_t(30 + room.world.Dice() % 60));
    if (IsDecided()) FinishWithoutPeople(6);
}

// ---- Hit times

void BossFight::OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType != HIT_TIME) return;
    bool isFirst = m_tapped.empty();
    HitTime(member, body.U8());
    if (!isFirst) return;
    LetComputersAct(0.1, 0.8, [this](Member& computer) { HitTime(computer, uint8_t(20 + room.world.Dice() % 70)); });
}

void BossFight::HitTime(const Member& member, uint8_t rate) {
    if (lives[member.Uid()] == 0 || IsDecided() || !m_tapped.insert(member.Uid()).second) return;
    Hit(member.Uid(), rate >= 100 ? 20000 : rate >= 75 ? 16000 : rate >= 50 ? 12000 : rate >= 25 ? 8000 : 0);
    Tell(HIT_TIME, BodyWriter().U32(bossLife).U8(uint8_t(member.slot)).U8(std::min<uint8_t>(rate, 100)));
}

// ---- The end

bool BossFight::IsDecided() const {
    auto isAlive = [this](const Member* player) {
        auto left = lives.find(player->Uid());
        return left != lives.end() && left->second > 0;
    };
    return bossLife == 0 || std::ranges::none_of(room.Players(), isAlive);
}

// By what they have done to the boss.
void BossFight::TellResult() {
    for (auto& [uid, dancer] : performances) dancer.score = damage[uid];
    TeamGame::TellResult();
}

static const GameOf<BossFight> s_bossFights({.classic = 41, .bubble = 40}, {.fewestPlayers = 2});

}  // namespace Local
