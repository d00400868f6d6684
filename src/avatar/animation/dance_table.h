#pragma once
#include "avatar/animation/animation_records.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

enum class GAMEMODE : int;

// The dances that go with one song and mode. What the tables lack comes as none, or as 0.
class DanceTable : public Component {
    COMPONENT(DanceTable)
public:
    using Dance = std::shared_ptr<DanceInfo>;

    void LoadTable(float bpm, GAMEMODE currentMode);
    void LoadTable(GAMEMODE mode);  // for the party games that have dances but no song
    void LoadShopNpcTable();

    Dance GetDance(DANCETYPE type, int num) const;  // the first one for a number past the end
    int DanceCount(DANCETYPE type) const;
    Dance GetReadyDance(DANCETYPE type, int num, GENDER gender) const;
    Dance GetFailDance(DANCETYPE type, FIGURE figure) const;
    Dance GetAddDance(DANCETYPE type, FIGURE figure) const;  // of the mode, or of the shop's characters
    float GetDanceLength(const std::string& danceName) const;

private:
    const std::vector<Dance>* DancesOf(DANCETYPE type) const;

    std::optional<size_t> m_band;  // of tempos
    const OrderedMap<DANCETYPE, OrderedMap<FIGURE, Dance>>* m_AddDance = nullptr;
};
