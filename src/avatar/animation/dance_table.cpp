#include "avatar/animation/dance_table.h"

#include "core/rules/game_mode.h"
#include "data/tables/binary_data_reader.h"
#include "data/tables/nested_lookup.h"
#include "platform/device/culture.h"

REFLECT(DanceTable, Component)

// The highest tempo of each band but the last.
static constexpr float DanceBandLimits[] = {80, 96, 116, 141, 168};

static const BinaryDataReader::Dances* DancesOfMode(GAMEMODE mode) {
    using enum GAMEMODE;
    using Reader = BinaryDataReader;
    static const std::pair<const Reader::Dances*, std::vector<GAMEMODE>> tables[] = {
        {&Reader::dicRankdance,
         {RANK_BUBBLE, RANK_CLASSIC, CHALLENGE_CLASSIC, CHALLENGE_BUBBLE, TITLE_CLASSIC, TITLE_BUBBLE}},
        {&Reader::dicSMTBdance, {SMTB_CLASSIC, SMTB_BUBBLE, ROTATION_SMTB_CLASSIC, ROTATION_SMTB_BUBBLE}},
        {&Reader::dicBombDance,
         {BOMB_BUBBLE, BOMB_CLASSIC, FAMBOMB_BUBBLE, FAMBOMB_CLASSIC, ROTATION_BOMB_CLASSIC, ROTATION_BOMB_BUBBLE}},
        {&Reader::dicMeetingDance, {MEETING_CLASSIC, MEETING_BUBBLE}},
        {&Reader::dicZombieDance, {ZOMBIE_CLASSIC, ZOMBIE_BUBBLE}},
        {&Reader::dicPrisonDance, {EXPLORER_ZODARAZO_CLASSIC, EXPLORER_ZODARAZO_BUBBLE}},
        {&Reader::dicFrozenDance, {FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE}},
        {&Reader::dicFigureDance, {FIGURE_CLASSIC}},
        {&Reader::dicDanceFighterDance, {DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE}},
        {&Reader::dicPoolPartyDance,
         {DANGEROUS_POOL_CLASSIC, DANGEROUS_POOL_BUBBLE, WINTER_SURVIVAL_CLASSIC, WINTER_SURVIVAL_BUBBLE}},
        {&Reader::dicteamNPCDance, {TEAM_NPC_CLASSIC, TEAM_NPC_BUBBLE, TEAM_NPC_CLASSIC2, TEAM_NPC_BUBBLE2}}};
    for (const auto& [table, modes] : tables)
        if (std::ranges::count(modes, mode)) return table;
    return nullptr;
}

void DanceTable::LoadTable(float bpm, GAMEMODE currentMode) {
    m_band = size_t(std::ranges::count_if(DanceBandLimits, [bpm](float limit) { return bpm > limit; }));
    if (const auto* table = DancesOfMode(currentMode)) m_AddDance = table;
}

void DanceTable::LoadTable(GAMEMODE mode) {
    using enum GAMEMODE;
    if (mode == QUIZ_LIAR_GOLD || mode == QUIZ_ZOO_GOLD || mode == QUIZ_SUIKA_GOLD)
        m_AddDance = &BinaryDataReader::dicLiarGameDance;
}

void DanceTable::LoadShopNpcTable() {
    m_AddDance = &BinaryDataReader::dicShopNpcDance;
}

const std::vector<DanceTable::Dance>* DanceTable::DancesOf(DANCETYPE type) const {
    if (!m_band || *m_band >= BinaryDataReader::dicDanceTables.size()) return nullptr;
    const BinaryDataReader::DanceList& band = BinaryDataReader::dicDanceTables[*m_band];
    auto found = band.find(type);
    return found == band.end() ? nullptr : &found->second;
}

DanceTable::Dance DanceTable::GetDance(DANCETYPE type, int num) const {
    const std::vector<Dance>* dances = DancesOf(type);
    if (!dances || dances->empty()) return nullptr;
    return (*dances)[size_t(num) < dances->size() ? size_t(num) : 0];
}

int DanceTable::DanceCount(DANCETYPE type) const {
    const std::vector<Dance>* dances = DancesOf(type);
    return dances ? int(dances->size()) : 0;
}

DanceTable::Dance DanceTable::GetReadyDance(DANCETYPE type, int num, GENDER gender) const {
    std::vector<Dance> dances =
        (gender == GENDER::MALE ? BinaryDataReader::dicMaleDance : BinaryDataReader::dicFemaleDance).get(type);
    return size_t(num) < dances.size() ? dances[size_t(num)] : nullptr;
}

DanceTable::Dance DanceTable::GetFailDance(DANCETYPE type, FIGURE figure) const {
    return GetNested(BinaryDataReader::dicFaildance, type, figure);
}

DanceTable::Dance DanceTable::GetAddDance(DANCETYPE type, FIGURE figure) const {
    return m_AddDance ? GetNested(*m_AddDance, type, figure) : nullptr;
}

float DanceTable::GetDanceLength(const std::string& danceName) const {
    return BinaryDataReader::dicDanceLengthList.get(Culture::ToLower(danceName));
}
