#pragma once
#include "server/play/song_game.h"

namespace Local {

// A song in three rounds, two of which end in a break that nobody plays. The reports skip those missions, and say what
// each of the others has brought; the later it is, the more it counts.
class FigureGame : public SongGame {
public:
    FigureGame(Room& room, Style style);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;

protected:
    ScoreReport ReadScore(BodyReader& body) const override;
    void TellScore(const Performance& dancer, const ScoreReport& report) override;
    void LetComputersDance(size_t missions) override;
    void TellResult() override;  // the podium's medals are their fams' too

private:
    static constexpr int BREAK_MISSIONS = 3;
    uint32_t WeightOf(uint32_t mission) const;
    void Add(Performance& dancer, ScoreReport report);  // whose score is the mission's own

    uint32_t m_third;                            // so many missions count once, as many twice
    std::map<uint32_t, uint32_t> m_plainTotals;  // of the computer players
};

}  // namespace Local
