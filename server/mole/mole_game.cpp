#include "server/mole/mole_game.h"

#include "server/rooms/rooms.h"

namespace Local {

static constexpr uint8_t MASKED = 1, GOOD = 70, BEST = 90;
static constexpr uint32_t POINTS_OF_BEST = 3, POINTS_OF_GOOD = 1, COST_OF_MASK = 5;

MoleGame::MoleGame(Room& room) : SongGame(room, Style::Classic) {
    song.maxScore = 0;
    for (const std::vector<int>& beats : song.slots) song.maxScore += POINTS_OF_BEST * uint32_t(beats.size());
    for (auto& [uid, player] : performances) player.countsForRecords = false;
}

void MoleGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType != ScoreMessage() || !IsRunning()) return;
    uint32_t mission = body.U32();
    auto taps = body.Raw(body.U8());
    Count(performances.at(member.Uid()), mission, {taps.begin(), taps.end()});
    LetComputersDance(size_t(mission) + 1);
}

void MoleGame::Count(Performance& player, uint32_t mission, const std::vector<uint8_t>& taps) {
    for (uint8_t tap : taps) {
        if (tap == BEST) player.score += POINTS_OF_BEST;
        if (tap == GOOD) player.score += POINTS_OF_GOOD;
        if (tap == MASKED) player.score -= std::min(player.score, COST_OF_MASK);
    }
    Tell(ScoreMessage(), BodyWriter().U8(uint8_t(player.slot)).U32(mission).U32(player.score));
}

// They hit as well as they dance, and take a mask for a mole now and then.
void MoleGame::LetComputersDance(size_t missions) {
    for (; m_computerMissions < std::min(missions, song.judgeTimes.size()); ++m_computerMissions)
        for (const auto& [uid, computer] : m_computers) {
            auto skill = uint32_t(100 * ComputerDancer::SkillOf(uid));
            std::vector<uint8_t> taps;
            for (size_t beat = 0; beat < song.slots[m_computerMissions].size(); ++beat) {
                uint32_t luck = room.world.Dice() % 100;
                taps.push_back(luck < skill ? BEST : luck < 94 ? GOOD : luck < 97 ? MASKED : uint8_t(0));
            }
            Count(performances.at(uid), uint32_t(m_computerMissions), taps);
        }
}

static const GameOf<MoleGame> s_moles({56});

}  // namespace Local
