#pragma once
#include "server/world/family.h"

namespace Local {

// A DJ with a song, and the record that the player dances against.
struct ChallengeStage {
    uint32_t dj = 0;
    uint32_t song = 0;    // 0: there is nothing to dance
    uint32_t holder = 0;  // whose record it is
    uint32_t score = 0;
    std::string play;
    KEPT(dj, song, holder, score, play)
};

// The day's five stages, the same for everybody.
struct ChallengeDay {
    static constexpr const char* NAME = "challengeDay";
    static constexpr uint32_t EASY_CLASSIC = 4, EASY_BUBBLE = 7;
    static constexpr int STAGES = 5;

    int64_t day = 0;
    uint32_t type = 0;  // style and difficulty
    std::vector<ChallengeStage> stages;
    KEPT(day, type, stages)

    bool IsClassic() const { return type < EASY_BUBBLE; }
};

// How far a player has come on a day.
struct ChallengeProgress {
    static constexpr const char* NAME = "challengeProgress";
    enum State : uint32_t { PLAYING = 1, COMPLETE = 2, LOST = 3 };

    int64_t day = 0;
    uint8_t stage = 1;
    uint32_t state = PLAYING;
    KEPT(day, stage, state)
};

class DailyChallenge : public Family {
public:
    static constexpr uint8_t WON = 1, DRAWN = 2, LOST = 3;

    explicit DailyChallenge(GameWorld& world);
    void OnStart() override;

    ChallengeDay& Today();
    void Plan(uint32_t type);  // other stages than today's, with everybody at the first
    ChallengeProgress& ProgressOf(GameAccount& account);
    uint8_t Judge(GameAccount& account, uint32_t score);  // moves the player on, and sends what they have won
    void EndDay();                                        // tells everybody

private:
    void TellStage(Request& request);
    void TellProgress(Request& request);
    void Continue(Request& request);
    void Pass(Request& request);
    void GoOn(GameAccount& account);
    void ExpectMidnight();
    ChallengeStage Rehearse(int stage);
    void Send(GameAccount& account, const std::string& sender, const std::string& text, uint8_t kind, uint32_t id);
};

}  // namespace Local
