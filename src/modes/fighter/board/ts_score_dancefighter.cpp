/*
 * Orders a team's rows by the line of dancers it is given and tells each row its place.
 */
#include "modes/fighter/board/ts_score_dancefighter.h"

#include "modes/fighter/board/dance_fighter_score_slot.h"
#include "modes/team/board/score_observer.h"

REFLECT(TS_Score_Dancefighter, TS_Score_Team, FIELDS(m_isBlue))

void TS_Score_Dancefighter::SetOrder(std::vector<int> slots, size_t players) {
    constexpr size_t FEWEST_FOR_BALLS = 3;
    // Stored before the loop below, because each row's SetOrder asks PlaceOf, and without the
    // slots appended next, which therefore have place 0.
    m_order = slots;
    for (const auto& [slot, row] : m_SlotScore)
        if (!std::ranges::count(m_order, slot)) slots.push_back(slot);
    size_t place = 0;
    for (int slot : slots)
        if (Ref<TS_Score_Slot> row = m_SlotScore.get(slot)) {
            row->SetPosition(HeightInTeam(place++));
            // Two players give no balls, 3 give 2, 5 and 6 give 3.
            row.As<DanceFighter_Score_Slot>()->SetOrder(players < FEWEST_FOR_BALLS ? 0 : (players + 1) / 2);
        }
    if (m_ObserverSlot) m_ObserverSlot->SetPos(HeightInTeam(place));
}

int TS_Score_Dancefighter::PlaceOf(int slot) const {
    int place = 0;
    for (int other : m_order) {
        // Slots without a row are not counted: in the order 4, 7, 2 with no row for 7, slot 2
        // comes second.
        place += m_SlotScore.contains(other);
        if (other == slot) return place;
    }
    return 0;
}

// The rows stay where they are. Who leads only stands in front when the team has the light.
void TS_Score_Dancefighter::CheckRank(bool) {
    SortRows();
}
