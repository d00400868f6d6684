#pragma once

struct GameAccount;

namespace Local {

class Room;
struct Member;

// The modes that the rooms know by name.
namespace Mode {
constexpr uint32_t CLASSIC = 1, BUBBLE = 2, TALK = 10, PUNCHING = 22;
constexpr uint32_t TEAM_BUBBLE = 9, TITLE_CLASSIC = 11, BOMB_CLASSIC = 17, QUIZ = 23, YUT = 48, LIAR = 63, WHALE = 73;
}  // namespace Mode

// How a song is danced.
enum class Style : uint32_t { Classic = 1, Bubble };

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

// What the rooms of a mode must know. The usual values stand for a song that everybody dances for themselves.
struct ModeRules {
    static constexpr int NEVER = 7;  // more than fit into a room
    using GameMaker = std::function<std::shared_ptr<RoomGame>(Room&)>;

    Teams teams = Teams::None;
    int fewestPlayers = 1, mostPlayers = 6;
    Visitors visitors = Visitors::WithoutPassword;
    std::function<void(Room&)> bringCompany = {};  // computer players of its own choice, asked every few seconds
    uint32_t pass = 0;                             // the item without which no master can start it
    uint32_t stage = 0;                            // its own, which its clients ask the room for; 0 for any
    uint32_t coin = 0;                             // the shops' coin of which each person pays one for a start
    // Its players meet behind another screen: they build no room and ask for nobody in it.
    bool isUnseen = false;
    const char* entryPassword = nullptr;  // which opens its rooms as well as their own; ten letters at most
    double startAhead = 0;                // seconds from the start notice to the time that it names

    // GameOf adds these two from the game's class. The game begins right after the start notice, unless only computer
    // players are in the room.
    uint32_t luckyCoins = 0;  // hidden in each game
    GameMaker makeGame;       // none where people only meet

    bool Allows(const Room& room) const;                        // its players and teams make a game
    bool HasTeam(int team) const;                               // that a player may choose
    bool Takes(const Room& room, GameAccount& newcomer) const;  // as a player, if there is a slot
    // Where it is missed most; its own when that is as good as any.
    uint8_t TeamFor(const Room& room, const Member& member) const;

    static const std::map<uint32_t, ModeRules>& OfAllModes();
    static void Add(uint32_t mode, ModeRules rules);  // before any server starts
};

// A mode that is danced in both styles has a number for each.
struct BothStyles {
    uint32_t classic, bubble;
};

// All that this server needs of a mode: a line beside its game's class, with what differs from the usual rules. The
// facts behind them are for the class's constructor, after the style where both are named.
//
//     static const GameOf<BombGame> s_bombs[] = {
//         {{.classic = 17, .bubble = 16}, {.teams = Teams::Two, .fewestPlayers = 4}, false}, ...};
//     static const GameOf<ZooGame> s_zoo({70}, {.fewestPlayers = 2});
template <class Game>
class GameOf {
public:
    template <class... Facts>
    GameOf(std::initializer_list<uint32_t> modes, ModeRules rules = {}, Facts... facts) {
        rules.luckyCoins = Game::LUCKY_COINS;
        rules.makeGame = [=](Room& room) { return std::make_shared<Game>(room, facts...); };
        for (uint32_t mode : modes) ModeRules::Add(mode, rules);
    }

    template <class... Facts>
    GameOf(BothStyles modes, const ModeRules& rules = {}, Facts... facts) {
        GameOf({modes.classic}, rules, Style::Classic, facts...);
        GameOf({modes.bubble}, rules, Style::Bubble, facts...);
    }
};

}  // namespace Local
