#pragma once
#include "server/play/song_game.h"

namespace Local {

// Players tell how they have hit a mission's moles, and the server counts.
class MoleGame : public SongGame {
public:
    explicit MoleGame(Room& room);
    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;

protected:
    void LetComputersDance(size_t missions) override;

private:
    void Count(Performance& player, uint32_t mission, const std::vector<uint8_t>& taps);
};

}  // namespace Local
