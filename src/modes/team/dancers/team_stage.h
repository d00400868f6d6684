#pragma once
#include "modes/team/dancers/team_stands.h"

class CharCtrl_TS;
class CharManager_Ingame;
struct JudgedPlayer;

// The two teams on their stands, and who is out of the round. The managers of both styles have one, and pass on what
// they hear.
class TeamStage {
public:
    explicit TeamStage(CharManager_Ingame& dancers) : m_dancers(dancers) {}

    void Build();  // the stands
    const TeamStands& Stands() const { return m_stands; }
    void LineUp(int place, int slot);

    // What a mission's judgement says of one player: shows the grade, and tells the hub when it puts them out.
    void Take(const JudgedPlayer& player, bool isRoundOver);
    bool IsOut(int slot) const;
    const std::vector<int>& Out() const { return m_out; }
    void SendAside(int slot);  // under the bucket
    void BeginRound();         // all are in again
    Ref<CharCtrl_TS> Dancer(int slot) const;
    std::vector<Ref<CharCtrl_TS>> All() const;

private:
    CharManager_Ingame& m_dancers;
    TeamStands m_stands;
    std::vector<int> m_out;
    int m_redAside = 0, m_blueAside = 0;
};

// A room only tells changes, so what the player's record has may be the team of the room before.
void NotePlayersTeam(const UserInfo& user);
