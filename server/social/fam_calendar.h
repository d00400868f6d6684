#pragma once
#include "server/social/fams.h"
#include "server/world/family.h"

namespace Local {

// Four weeks in which a fam's members get a present every day that they come.
struct FamPeriod {
    uint32_t fam = 0, item = 0;  // the bought item's presents are given
    int64_t firstDay = 0;
    bool isOver = false;  // and the members have been told
    KEPT(fam, item, firstDay, isOver)
};

struct FamPeriods {
    static constexpr const char* NAME = "famPeriods";
    std::vector<FamPeriod> all;
    KEPT(all)
};

class FamCalendar : public Family {
public:
    static constexpr uint32_t ROLL_CALL = 3;  // the item that fams buy for it
    static constexpr int DAYS = 28;

    explicit FamCalendar(GameWorld& world);
    void OnStart() override { FollowDays(); }

    void Begin(const Fam& fam, int daysAgo = 0);
    const FamPeriod* Running(const Fam& fam);
    void KeepRunning();  // no computer players' fam is ever without one; only when it is asked for

private:
    void FollowDays();
    void AnnounceEnds();
    int DayOf(const FamPeriod& period) const;  // from 1
    void TellBoard(Request& request);
    void Sell(Request& request);
    void GivePresent(GameAccount& member, const FamPeriod& period);
    std::vector<const Row*> Presents(uint32_t item) const;
};

}  // namespace Local
