/*
 * Computer players are known by how their identity begins, and PenPal builds the identities of its
 * two from the same beginning, so IsComputer holds for them as well.
 */
#include "server/social/pen_pals.h"

#include "server/rooms/computer_players.h"

namespace Local {

bool IsComputer(const GameAccount& account) {
    return account.identity.starts_with(COMPUTER_IDENTITY);
}

GameAccount& PenPal(GameWorld& world, size_t which) {
    static constexpr std::pair<const char*, uint8_t> PALS[] = {{"Marigold", GameAccount::FEMALE},
                                                               {"Jasper", GameAccount::MALE}};
    GameAccount& pal = world.AccountOfIdentity(std::string(COMPUTER_IDENTITY) + PALS[which].first);
    // Has to be read before the name is set below; it keeps Dress to the first call for each pal.
    bool isNew = pal.name.empty();
    std::tie(pal.name, pal.gender) = PALS[which];
    if (isNew) world.Get<ComputerPlayers>().Dress(pal);
    return pal;
}

const char* FriendlyWords(GameWorld& world) {
    static constexpr const char* WORDS[] = {"Nice to hear from you!", "Shall we dance later?",
                                            "I'm practising, see you in a room!", "You made my day."};
    return AnyOf(world, WORDS);
}

}  // namespace Local
