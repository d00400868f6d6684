#pragma once
#include "server/team/team_game.h"

namespace Local {

// All dance and tap against one boss. It dances too: whoever does worse than it loses a life, and when it rages, at a
// half and at a quarter of its own, only the best will do.
class BossFight : public TeamGame {
public:
    static constexpr uint32_t LIVES = 5;

    BossFight(Room& room, Style style);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    uint32_t bossLife, fullLife;
    std::map<uint32_t, uint32_t> lives;   // by uid
    std::map<uint32_t, uint32_t> damage;  // that each has done

protected:
    uint8_t ScoreMessage() const override { return 3; }
    bool ReportsTotals() const override { return true; }
    ScoreReport ReadScore(BodyReader& body) const override { return SongGame::ReadScore(body); }
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;
    void TellResult() override;

private:
    void TellLives(const Member& asker) const;
    uint8_t DanceAsBoss();
    uint32_t DamageOf(uint8_t grade) const;
    void Hit(uint32_t uid, uint32_t points);
    void HitTime(const Member& member, uint8_t rate);
    bool IsDecided() const;

    int m_rages = 0;  // that have begun
    bool m_isRaging = false;
    size_t m_missions = 0;
    std::set<uint32_t> m_tapped;  // who has reported the running hit time
};

}  // namespace Local
