#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"

class Label;
class Sprite;

// A fam's place in the medal table.
struct FamMedalInfo {
    int order = 0;
    uint32_t famUID = 0;
    std::string famName;
    int goldCount = 0, silverCount = 0, bronzeCount = 0;
};

class NetComponent_FamMedalInfo : public EventComponent {
public:
    using Table = std::vector<FamMedalInfo>;  // the best first

    Reply ReqInfo(Callback<void(const Table&)> OnMedalInfo);
};

class Loading_Slot : public Component {
    COMPONENT(Loading_Slot)
public:
    void Init(const FamMedalInfo& slotData, bool isMyFam, int num);

    static constexpr int OWN_PLACE = 6;  // a `num` that shows no rank

private:
    Ref<Sprite> m_focus, m_rankIcon;
    Ref<Label> m_labelFamName, m_labelGold, m_labelSilver, m_labelBronze, m_labelRank;
    std::string m_goldIcon = "loading_ingame_tag_palce1", m_silverIcon = "loading_ingame_tag_palce2",
                m_bronzeIcon = "loading_ingame_tag_palce3";
};

// What a loading screen shows of the fams' medals: the best five, and the player's own fam below them.
class RankingFamMedalLoading : public Component {
    COMPONENT(RankingFamMedalLoading)
public:
    void OnCreate() override;

private:
    void RecvMedalInfo(const NetComponent_FamMedalInfo::Table& table);
    Loading_Slot& Create(float y, const FamMedalInfo& info);

    Ref<Loading_Slot> m_SlotRes;  // is copied for each row
    Request<NetComponent_FamMedalInfo> m_Notice;
};
