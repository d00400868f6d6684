#pragma once
#include "server/play/song_game.h"

namespace Local {

// A villain dances along, and mostly badly. Whoever does worse than it in a mission has fallen for good.
class FallenGame : public SongGame {
public:
    enum class Rank { ByScore, FallenLast };
    FallenGame(Room& room, Style style, double leadIn, Rank rank);

    std::set<uint32_t> fallen;            // by uid
    std::map<uint32_t, uint8_t> villain;  // its grade in each mission

protected:
    void TellScore(const Performance& dancer, const ScoreReport& report) override;
    uint64_t MeritOf(const Performance& dancer) const override;

private:
    uint8_t DanceAsVillain(uint32_t mission);

    Rank m_rank;
};

}  // namespace Local
