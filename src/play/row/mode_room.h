#pragma once

class Waitingroom_State;
enum class DiceGoodsType : int;
enum class GAMEMODE : int;
enum class StageType : int;
enum class TextEnum : int;
struct MusicInfo;

// What the rooms in which players gather for a mode, and the lobby's lists of them, ask about it. The values here are
// those of the plain dance.
struct ModeRoom {
    using LineUp = bool (*)(const Waitingroom_State& room);  // room/start/line_ups.h has them

    enum class Guests { Anybody, FamMembers, MenAndWomen };
    enum class Choice {
        SongAndStage,
        Song,  // none is left to chance, and the mode brings its stage
        Nothing,
    };
    enum class Draw { AsChosen, AnySong, ForBestPlayer };
    struct Condition {
        LineUp holds;
        TextEnum otherwise;
    };
    struct Stake {
        // None when the money's table lacks the game.
        std::optional<int> (*least)(int players, DiceGoodsType goods) = nullptr;
        DiceGoodsType goods{};
        TextEnum tooPoor{};
        const char* nameInLog = nullptr;  // of its table; none where nobody minds
    };
    struct SongLevels {
        int easiest = 1, hardest = 10;
    };
    struct LevelChance {
        int upTo;  // of a draw from 1 to 100
        int level;
    };
    // How often the player has taken part today.
    struct PlayCount {
        size_t marks = 0;  // 0 for a mode that isn't counted
        const char* symbol = nullptr;
        TextEnum help{};
    };

    // Who gets in
    Guests guests = Guests::Anybody;
    std::optional<TextEnum> whyClosed;  // to those who follow somebody into it
    int ticket = 0;                     // the general item without which nobody opens a room for it; 0 for none
    int trialTicket = 0;                // the same as long as the mode is a trial

    // When it may start
    LineUp looksReady = nullptr;    // lights the master's button; none for any line-up
    std::vector<Condition> teams;   // in place of what its kind of teams asks for
    std::vector<Condition> others;  // besides the teams
    Stake stake;
    bool takesDailyTicket = false;
    bool keepsTeams = false;  // they can't be changed any more while the start is asked for

    // Its song and stage
    Choice choice = Choice::SongAndStage;
    StageType stage{};  // the mode's own
    Draw draw = Draw::AsChosen;
    std::shared_ptr<MusicInfo> (*ownSong)(GAMEMODE mode) = nullptr;  // where the master has chosen none
    SongLevels (*songLevels)(int playersLevel) = nullptr;
    std::vector<LevelChance> levelChances;

    // What its room shows
    bool hasNpcs = false;     // the computer brings one dancer for each player
    bool hasClasses = false;  // its teams have different jobs
    bool hasStars = false;    // how hard it is for those who are there
    PlayCount playCount;

    // In a room that runs itself
    const char* title = nullptr;  // its picture
    std::string_view teamOfSlot;  // "AAABBB"; players choose nothing there

    int Ticket(bool isTrial) const { return isTrial ? trialTicket : ticket; }
    static const ModeRoom& Of(GAMEMODE mode);  // the usual one for a mode without a row
};
