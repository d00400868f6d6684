#pragma once
#include "server/rooms/computer_players.h"

namespace Local {

// Makes the servers look lived in: computer players keep a dozen rooms going, and join the rooms of people.
class Crowd : public Family {
public:
    using Family::Family;
    void OnStart() override;

    // Neither happens unless it is asked for.
    void KeepRoomsAlive();
    void FillPeoplesRooms();

private:
    struct Haunt {
        uint32_t number = 0;  // 0 while it is closed
        uint32_t mode = 0;    // until people change it
        int playsFor = 0;     // rounds
    };
    void Live(size_t plan);
    void OpenHaunt(size_t plan);
    uint32_t DrawSong();
    void ChooseSong(Room& room);
    void ChangeCompany(Room& room);
    bool WantsVisitor(Room& room) const;

    std::vector<Haunt> m_haunts;
};

}  // namespace Local
