#pragma once
#include "core/widgets/custom_wrap.h"

class Label;
class Sprite;
struct LadderUserInfo;

// One player of the ladder group.
class RankingMatch_RankingSlot : public Component {
    COMPONENT(RankingMatch_RankingSlot)
public:
    void SetInfo(const LadderUserInfo& info, int gain);  // how many places the rank has risen; below 0, fallen
    void SetOff();

private:
    Ref<Sprite> m_Base, m_RankSprite, m_FluctuationSprite;
    Ref<Label> m_RankLabel, m_Name, m_Point, m_PT, m_FluctuationLabel;
};

class RankingMatchWrap : public CustomWrap {
    COMPONENT(RankingMatchWrap)
public:
    using Rows = std::vector<std::shared_ptr<LadderUserInfo>>;

    // `start` is the first in view, and the gain the player's own.
    void SetItemInfo(Rows rows, int start, int gain);
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    Rows m_ItemInfo;
    int m_gain = 0;
};

// The player's ladder group, and how many of the day's matches are played. The player's row tells how the rank has
// changed since it was last shown. The popup that looks for an opponent and the
// loading screen of a ranking room both have it.
class RankingMatchRoomLoading : public Component {
    COMPONENT(RankingMatchRoomLoading)
public:
    void OnStart() override;

private:
    Ref<RankingMatchWrap> RankingWrap;
    Ref<Sprite> GroupSprite;
    Ref<Label> GroupLabel, Today, Season;
    uint32_t m_dayMaxPlayCount = 5;
};
