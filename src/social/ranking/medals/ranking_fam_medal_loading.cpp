/*
 * Fetches the fams' medal table and builds its rows on a loading screen. OnCreate sends the
 * request, ReadMedals turns the answer into a sorted table, and RecvMedalInfo copies the template
 * slot for each row and fills it through Init. Nothing is drawn until the answer arrives.
 */
#include "social/ranking/medals/ranking_fam_medal_loading.h"

#include "avatar/model/player_info.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

// ---- The request

static constexpr Exchange FAM_MEDALS{PacketType::CS_REQ_NOTIFY, PacketType::SC_ANS_NOTIFY, 11, Exchange::Results::None};

static NetComponent_FamMedalInfo::Table ReadMedals(Packet& packet) {
    // One byte gives the number of rows, so there are at most 255.
    NetComponent_FamMedalInfo::Table table(packet.ReadAsByte());
    for (FamMedalInfo& fam : table) {
        fam.order = packet.ReadAsInt32();
        fam.famUID = packet.ReadAsUInt32();
        fam.famName = packet.ReadAsString(60);
        // The pointers stand in the packet's order: gold, silver, bronze.
        for (int* count : {&fam.goldCount, &fam.silverCount, &fam.bronzeCount}) *count = packet.ReadAsInt32();
    }
    std::ranges::sort(table, {}, &FamMedalInfo::order);
    return table;
}

Reply NetComponent_FamMedalInfo::ReqInfo(Callback<void(const Table&)> OnMedalInfo) {
    // The table is a temporary that lives only during the call, so a receiver must copy what it
    // wants to keep.
    return Ask(FAM_MEDALS).Quiet().OnSuccess(this, [OnMedalInfo](Packet& rest) { OnMedalInfo(ReadMedals(rest)); });
}

// ---- A row

REFLECT(Loading_Slot, Component,
        FIELDS(m_focus, m_rankIcon, m_labelFamName, m_labelGold, m_labelSilver, m_labelBronze, m_labelRank, m_goldIcon,
               m_silverIcon, m_bronzeIcon))

void Loading_Slot::Init(const FamMedalInfo& slotData, bool isMyFam, int num) {
    const std::string icons[] = {m_goldIcon, m_silverIcon, m_bronzeIcon};
    // Places 1 to 3 show an icon instead of a number: 2 takes icons[1], the silver one. Place 4
    // shows "4".
    bool hasMedal = num >= 1 && num <= 3;
    m_rankIcon->SetSpriteName(hasMedal ? icons[num - 1] : "");
    m_labelRank->SetText(hasMedal ? "" : num == OWN_PLACE ? "-" : std::to_string(slotData.order));
    m_focus->SetAlpha(isMyFam ? 1 : 0);
    m_labelFamName->SetText(slotData.famName);
    m_labelGold->SetText(std::to_string(slotData.goldCount));
    m_labelSilver->SetText(std::to_string(slotData.silverCount));
    m_labelBronze->SetText(std::to_string(slotData.bronzeCount));
}

// ---- The table

REFLECT(RankingFamMedalLoading, Component, FIELDS(m_SlotRes))

void RankingFamMedalLoading::OnCreate() {
    m_Notice = MakeRequest<NetComponent_FamMedalInfo>();
    m_Notice->ReqInfo({this, &RankingFamMedalLoading::RecvMedalInfo});
}

void RankingFamMedalLoading::RecvMedalInfo(const NetComponent_FamMedalInfo::Table& table) {
    constexpr size_t ROWS = 5;
    constexpr float TOP = 28, ROW_HEIGHT = 74, OWN_ROW = -343;
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Stands in when the answer lacks the player's fam: its name with no medals. The 99 only names
    // the row's object, as Init shows "-" for OWN_PLACE.
    FamMedalInfo own{.order = 99, .famUID = player.m_FamUID, .famName = player.m_FamName};
    // Runs through the whole table, not just five rows, to find the player's fam further down.
    for (size_t i = 0; i < table.size(); ++i) {
        bool isOwn = player.m_IsFam && table[i].famUID == player.m_FamUID;
        if (isOwn) own = table[i];
        // Row 0 lies at 28, row 2 at 28 - 148 = -120 and row 4 at -268, above the own row at -343.
        if (i < ROWS) Create(TOP - ROW_HEIGHT * float(i), table[i]).Init(table[i], isOwn, table[i].order);
    }
    if (player.m_IsFam) Create(OWN_ROW, own).Init(own, true, Loading_Slot::OWN_PLACE);
}

Loading_Slot& RankingFamMedalLoading::Create(float y, const FamMedalInfo& info) {
    SceneObject& row = Scene::Copy(m_SlotRes->Object(), m_SlotRes->Object().Parent());
    row.SetName(std::to_string(info.order));
    row.SetLocalPosition({0, y, 0});
    row.SetActive(true);
    return *row.Get<Loading_Slot>();
}
