#pragma once
#include "avatar/animation/animation_records.h"
#include "data/tables/ordered_map.h"

struct RareAniInfo;

// Looks up the tables of body motions. What a table lacks comes as none, or as an empty list.
class AnimationManager {
public:
    using Row = std::shared_ptr<CharacterAniInfo>;
    using Motions = OrderedMap<std::string, Row>;  // by slot

    static Row GetNormalAniInfo(FIGURE figure, const std::string& aniType);
    static Motions GetCharacterAniListForTable(const std::string& tablename, FIGURE figure);
    static std::vector<std::shared_ptr<RareAniInfo>> GetRareAniListForTable(const std::string& tablename,
                                                                            FIGURE figure);
    // A ride with six seats knows only seats: its master has the first, a passenger without a seat the second.
    static Motions GetDualAniListForTable(const std::string& tablename, FIGURE figure, DualRideAniType role);
    static Motions GetMultiAniListForTable(const std::string& tablename, FIGURE figure, DualRideAniType role);
    // An action item's plain motions, or those while it is switched on; both under the plain slots' names.
    static Motions GetActionItemAniList(bool isNormalAni, const std::string& tablename, FIGURE figure);

    static bool IsMultiRide(std::string_view rideName);
};
