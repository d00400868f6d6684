/*
 * Answers which dance belongs to a type, number, gender or figure, out of tables that are loaded
 * elsewhere. Loading a song turns its tempo into a band, and GetDance and DanceCount look only in
 * that band. The additional dances come from a separate table that the mode or the shop selects.
 */
#include "avatar/animation/dance_table.h"

#include "data/tables/binary_data_reader.h"
#include "data/tables/nested_lookup.h"
#include "platform/device/culture.h"
#include "play/row/mode_row.h"

REFLECT(DanceTable, Component)

// The highest tempo of each band but the last.
static constexpr float DanceBandLimits[] = {80, 96, 116, 141, 168};

void DanceTable::LoadTable(float bpm, GAMEMODE currentMode) {
    // The band is the number of limits that the tempo exceeds: 100 exceeds 80 and 96 and gives
    // band 2, exactly 80 gives 0, and 200 gives 5.
    m_band = size_t(std::ranges::count_if(DanceBandLimits, [bpm](float limit) { return bpm > limit; }));
    LoadTable(currentMode);
}

void DanceTable::LoadTable(GAMEMODE mode) {
    // A mode without dances of its own leaves the table chosen earlier in place.
    if (const ModeDancers::Dances* dances = ModeRow::Of(mode).dancers.dances) m_AddDance = dances;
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
    // A negative number turns into a huge size_t, so it too falls back to the first dance.
    return (*dances)[size_t(num) < dances->size() ? size_t(num) : 0];
}

int DanceTable::DanceCount(DANCETYPE type) const {
    const std::vector<Dance>* dances = DancesOf(type);
    return dances ? int(dances->size()) : 0;
}

DanceTable::Dance DanceTable::GetReadyDance(DANCETYPE type, int num, GENDER gender) const {
    std::vector<Dance> dances =
        (gender == GENDER::MALE ? BinaryDataReader::dicMaleDance : BinaryDataReader::dicFemaleDance).get(type);
    // Unlike GetDance, a number out of range gives none here.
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
