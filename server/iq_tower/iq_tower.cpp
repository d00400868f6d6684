/*
 * Sells one question at a time and moves the player up or down a floor by the answer. Challenge
 * takes the gold, draws a question and remembers it by uid; Answer takes it out again, so each one
 * paid for can be answered once. The floor itself is in the player's Badges, and the highest one
 * in Climb, which PriceOf needs for the lower price.
 */
#include "server/iq_tower/iq_tower.h"

#include "server/items/belongings.h"
#include "server/quiz/quiz_sheet.h"
#include "server/rooms/badges.h"

namespace Local {

IqTower::IqTower(GameWorld& world) : Family(world) {
    On(434, CHALLENGE, Call(&IqTower::Challenge));
    On(434, ANSWER, Call(&IqTower::Answer));
}

uint32_t IqTower::QuestionOf(const GameAccount& account) const {
    auto asked = m_questions.find(account.uid);
    return asked == m_questions.end() ? 0 : asked->second;
}

// ---- The question

// Half of it for a floor that they have been on before.
uint32_t IqTower::PriceOf(GameAccount& account) {
    uint32_t floor = world.Of<Badges>(account).iq;
    // The row must exist, so Challenge compares the floor with Floors first. Half a price is
    // rounded up: 25 gold becomes 13.
    auto gold = uint32_t(world.Tables.Find("tbl_reward_iq", "uid", floor + 1)->Number("point_gold"));
    return floor < world.Of<Climb>(account).best ? (gold + 1) / 2 : gold;
}

void IqTower::Challenge(Request& request) {
    constexpr uint8_t NO_GOLD = 3;
    constexpr int OF_CHANCE = 4;  // questions that the other quizzes don't ask
    uint32_t floor = request.Own<Badges>().iq;
    if (floor >= Floors()) return request.Answer(BodyWriter().U8(REFUSED).U32(0));
    if (!request.Own<Belongings>().Pay(PriceType::GOLD, PriceOf(request.account)))
        return request.Answer(BodyWriter().U8(NO_GOLD).U32(0));
    // A new question replaces one that was never answered. Floors 9, 19, 29 and so on draw the
    // questions of chance.
    uint32_t question = m_questions[request.account.uid] =
        QuizSheet::Draw(world, floor % 10 == 9 ? OF_CHANCE : QuizSheet::OX, 1).at(0);
    request.Answer(BodyWriter().U8(DONE).U32(question));
}

// ---- The answer

uint32_t IqTower::Fall(uint32_t floor) {
    // A big fall is 2 to 4 floors deep, any other is 1, and none ends below floor 1: from floor 3,
    // a depth of 4 leads to 1.
    uint32_t depth = world.Dice() % 100 < fate.bigFallPercent ? 2 + world.Dice() % 3 : 1;
    return floor > depth ? floor - depth : 1;
}

void IqTower::Answer(Request& request) {
    constexpr uint8_t SUCCESS = 1, FAIL = 2, RESURRECTION = 3;
    std::string answer = request.Text(request.Left());
    auto asked = m_questions.extract(request.account.uid);
    // Without a question the answer fails, but the floor stays.
    if (asked.empty()) return request.Answer(BodyWriter().U8(FAIL));
    uint32_t& floor = request.Own<Badges>().iq;
    uint8_t result = FAIL;
    if (answer == QuizSheet::RightAnswer(*QuizSheet::Find(world, asked.mapped()))) {
        result = SUCCESS;
        uint32_t& best = request.Own<Climb>().best;
        // Who is helped keeps the floor but has to pay for the next question. Only the others can
        // fall, so a big fall takes 25% of the remaining 85%.
        best = std::max(best, ++floor);
    } else if (world.Dice() % 100 < fate.helpPercent) {
        result = RESURRECTION;
    } else {
        floor = Fall(floor);
    }
    request.Answer(BodyWriter().U8(result));
}

FAMILY(IqTower)

}  // namespace Local
