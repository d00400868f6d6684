#pragma once

namespace Local {

class Room;
struct Member;

// The modes that the rooms know by name.
namespace Mode {
constexpr uint32_t CLASSIC = 1, BUBBLE = 2, TALK = 10, PUNCHING = 22, RUNNERS = 54;
}

// What is played in a room between its start notice and Room::EndGame.
class RoomGame {
public:
    virtual ~RoomGame() = default;
    virtual void OnLeave(Member& member) {}  // it is still in the room
};

enum class Teams {
    None,
    Two,       // of one size
    Pairs,     // two or three teams of two
    Free,      // two or three teams of one size
    One,       // against the mode's own characters
    ByGender,  // of a meeting
    Fams,      // two, each of one fam
};

// Who comes into a room of the mode uninvited.
enum class Visitors {
    WithoutPassword,
    Always,  // its password is one that every client knows
    Never,
};

struct ModeRules {
    static constexpr int NEVER = 7;  // more than fit into a room
    using GameMaker = std::function<std::shared_ptr<RoomGame>(Room&)>;

    Teams teams = Teams::None;
    int fewestPlayers = 1, mostPlayers = 6;
    Visitors visitors = Visitors::WithoutPassword;
    uint32_t pass = 0;        // the item without which no master can start it
    uint32_t luckyCoins = 0;  // hidden in each of its games
    uint32_t stage = 0;       // its own, which its clients ask the room for; 0 for any
    uint32_t coin = 0;        // the shops' coin of which each person pays one for a start
    // Its players meet behind another screen: they build no room and ask for nobody in it.
    bool isUnseen = false;
    const char* entryPassword = nullptr;  // which opens its rooms as well as their own; ten letters at most
    double startAhead = 0;                // seconds from the start notice to the time that it names
    // GameOf names it; none for a mode that this server can't play. It is called right after the start notice, unless
    // only computer players are in the room.
    GameMaker makeGame;

    bool Allows(const Room& room) const;  // its players and teams make a game
    bool HasTeam(int team) const;         // that a player may choose
    // Where it is missed most; its own when that is as good as any.
    uint8_t TeamFor(const Room& room, const Member& member) const;

    static std::map<uint32_t, ModeRules> OfAllModes();
    static void SetGame(uint32_t mode, uint32_t luckyCoins, GameMaker makeGame);  // before any server starts
};

// What the rooms of some modes play, each in a line beside the game's class. The facts behind the modes are for its
// constructor.
//
//     static const GameOf<BombGame> s_bombs[] = {{{17, 32}, Style::Classic, false}, {{16, 33}, Style::Bubble, false}};
template <class Game>
class GameOf {
public:
    template <class... Facts>
    GameOf(std::initializer_list<uint32_t> modes, Facts... facts) {
        for (uint32_t mode : modes)
            ModeRules::SetGame(mode, Game::LUCKY_COINS,
                               [=](Room& room) { return std::make_shared<Game>(room, facts...); });
    }
};

}  // namespace Local
