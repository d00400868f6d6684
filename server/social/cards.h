#pragma once
#include "server/social/notes.h"
#include "server/world/family.h"

namespace Local {

// What a player's card says besides what others know of the player.
struct Card {
    static constexpr const char* NAME = "card";
    std::string introduction;
    uint32_t skin = 0, pose = 0, background = 0;  // 0 is what everybody has
    int64_t made = 0;
    KEPT(introduction, skin, pose, background, made)
    void Begin(GameWorld& world, GameAccount& owner);
};

struct GuestBooks : NoteBoards {
    static constexpr const char* NAME = "guestBooks";
};

class Cards : public Family {
public:
    explicit Cards(GameWorld& world);

private:
    void TellCard(Request& request);
    void ChangeDecorations(Request& request);
    void WriteNote(Request& request);
    void ReadNotes(Request& request);
    void Furnish(const GameAccount& owner);
};

}  // namespace Local
