#pragma once
#include "modes/team/judged_player.h"
#include "play/net/mode_channel.h"

// Beats lie on a board. The best team of a mission takes them, and new ones are put there.
class ShowChannel : public ModeChannel {
public:
    void ReqSMTB_FirstBeat() const;
    void SendScore(const MissionReport& report) override;

protected:
    static constexpr uint8_t BEATS = 1, OUTCOME = 2, CRAZY = 3;

    struct Outcome {
        int totalBeat = 0;  // on the board from now on
        int beat = 0;       // that a draw leaves there
        uint8_t winTeam = 0;
        std::array<int, 6> teams{};  // scores, then beats
        std::array<int, 3> crazy{};  // hits, only in the Bubble style
        std::vector<JudgedPlayer> players;
    };
    static std::optional<Outcome> ReadOutcome(Packet& packet, bool hasCrazy);
    void PutBeats(Packet& packet, bool showsSecond);

    void TellWinner(const Outcome& outcome) const;
    static void TellTeams(const Outcome& outcome);

    int m_PreBeat = 0;  // what lay on the board: a winner has taken it
};

class ShowClassicChannel : public ShowChannel {
public:
    void RecvScore(uint8_t subType, Packet& packet) override;
};

class ShowBubbleChannel : public ShowChannel {
public:
    void RecvScore(uint8_t subType, Packet& packet) override;
};
