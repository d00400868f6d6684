#include "games/party/suika/whale/animal_board.h"

AnimalBoard::Top AnimalBoard::Add(int type) {
    if (type == 0) return Top::Same;  // a nail
    auto place = std::ranges::lower_bound(m_types, type, std::ranges::greater());
    bool isFirst = place == m_types.begin();
    m_types.insert(place, type);
    return isFirst ? Top::Higher : Top::Same;
}

AnimalBoard::Top AnimalBoard::Remove(int type) {
    auto place = std::ranges::find(m_types, type);
    if (place == m_types.end()) return Top::Same;
    m_types.erase(place);
    if (m_types.empty()) return type > 1 ? Top::Emptied : Top::Same;
    return m_types.front() < type ? Top::Lower : Top::Same;
}

bool AnimalBoard::Merge(Id one, Id other) {
    bool isFirst = !m_gone.contains(one) && !m_gone.contains(other);
    m_gone.insert({one, other});
    return isFirst;
}

void AnimalBoard::Strike(Id nail, Id animal) {
    m_struck.insert(nail);
    m_gone.insert(animal);
}
