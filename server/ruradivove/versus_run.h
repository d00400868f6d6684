#pragma once
#include "server/play/channel_game.h"

namespace Local {

// Two players run the same song, and who judges a note better hurts the other. Their figures get the same hit points.
class VersusRun : public ChannelGame {
public:
    static constexpr int HIT_POINTS = 200, FULL_GAUGE = 100;

    explicit VersusRun(Room& room);
    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnLeave(Member& member) override;

    struct Side {
        uint32_t uid = 0;
        int hp = HIT_POINTS;
        int gauge = 0;
        int64_t feverEnd = 0;  // as server time; 0 without a fever

        // Of the last note.
        int judge = 0;
        int damage = 0;
    };
    std::vector<Side> sides;

    // The better judgement hurts by their difference, for each beat of the note, and doubly in a fever. Damage and
    // notes fill the gauges, and a full one begins a fever.
    void Judge(int beats);
    // From 0 to 5, as well as a computer player of this level does it.
    static int DrawJudgement(uint32_t level, std::mt19937& dice);

protected:
    void OnStartNamed() override;
    void TellResult() override;

private:
    struct Note {
        std::map<uint32_t, int> judgements;  // by uid
        int beats = 1;
        bool isOver = false;
    };
    void Report(const Member& member, uint16_t number, int judgement, int beats);
    void Close(uint16_t number);
    void TellMotion(const Member& member, uint8_t motion) const;
    bool IsAwaited(const Note& note);

    std::map<uint16_t, Note> m_notes;
    double m_beatSeconds = 0;
};

}  // namespace Local
