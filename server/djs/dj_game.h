#pragma once
#include "server/team/survival.h"

namespace Local {

// The room's players against three of the computer's DJs, who have the blue team to themselves and are no members of the
// room. As a show, a game costs a ticket, and who wins gets what the DJs are worth.
class DjGame : public Survival {
public:
    DjGame(Room& room, Style style, bool isShow);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    struct Dj {
        uint32_t id;
        uint32_t coins;
        double skill;
        ComputerDancer dancer{skill};
        Performance performance{.uid = ~id};
    };
    std::vector<Dj> djs;

protected:
    uint8_t ScoreMessage() const override { return 2; }
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;
    BodyWriter Describe(uint32_t mission, const Entries& entries, const std::set<uint32_t>& out) const override;
    void TellResult() override;

private:
    static constexpr uint8_t LIST = 1, NOTE = 3;  // sub-types
    static constexpr uint8_t BLUE = 2;

    void TellDjs(const Member& asker) const;
    void DanceAlong();

    bool m_isShow;
    std::set<uint32_t> m_havePaid;  // for a show; the others win no coins
    size_t m_danced = 0;            // missions, by the DJs
};

}  // namespace Local
