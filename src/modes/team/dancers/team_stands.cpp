/*
 * Finds named children of layout templates and hands them out as standing places by team and rank.
 * TeamStands collects four lists, red and blue and the places aside of each. All puts red before
 * blue, so a blue rank becomes an index into All by adding the number of red places. WinnersStands
 * holds three layouts of its own and picks one by the number of winners.
 */
#include "modes/team/dancers/team_stands.h"

#include "avatar/model/user_info.h"
#include "platform/template/templates.h"

static std::vector<Ref<SceneObject>> PlacesNamed(SceneObject& layout, const char* name) {
    std::vector<Ref<SceneObject>> places;
    Ref<SceneObject> ace = layout.FindChild(fmt::format("M_S_{}_ace", name));  // of a duel, in front of the others
    if (ace) places.push_back(ace);
    // Numbers run from 1 up to the first missing name, so a place after a gap isn't found. With an
    // ace in front, place 01 has index 1 instead of 0.
    for (int i = 1; Ref<SceneObject> place = layout.FindChild(fmt::format("M_S_{}0{}", name, i)); ++i)
        places.push_back(place);
    for (const Ref<SceneObject>& place : places) place->SetPosition(place->Position() * glm::vec3(1, 0, 1));
    return places;
}

static Ref<SceneObject> At(const std::vector<Ref<SceneObject>>& places, int index) {
    return index >= 0 && size_t(index) < places.size() ? places[size_t(index)] : nullptr;
}

TeamStands::TeamStands(SceneObject& owner, const std::string& layout) {
    Ref<SceneObject> object = Templates::Create(layout, &owner);
    m_red = PlacesNamed(*object, "Red");
    m_blue = PlacesNamed(*object, "Blue");
    m_redAside = PlacesNamed(*object, "RedOut");
    m_blueAside = PlacesNamed(*object, "BlueOut");
}

Ref<SceneObject> TeamStands::Place(TEAM team, int index) const {
    return At(team == TEAM::TEAM_A ? m_red : m_blue, index);
}

Ref<SceneObject> TeamStands::PlaceAside(TEAM team, int index) const {
    return At(team == TEAM::TEAM_A ? m_redAside : m_blueAside, index);
}

std::vector<Ref<SceneObject>> TeamStands::All() const {
    Places all = m_red;
    all.insert(all.end(), m_blue.begin(), m_blue.end());
    return all;
}

int TeamStands::SpotOf(const UserInfo& user, const Users& users) const {
    bool isRed = user.m_Team == TEAM::TEAM_A;
    int spot = isRed ? 0 : int(m_red.size());
    // Counts the teammates listed earlier. With 4 red and 4 blue places the third blue user gets 4
    // + 2 = 6. A fifth red one would get 4, the first blue place, and is given 8 instead, just
    // past the end of All.
    for (const std::shared_ptr<UserInfo>& other : users) {
        // Compared by address, so the user has to be the very object in the list; a copy would
        // count all of its team.
        if (&*other == &user) break;
        spot += (other->m_Team == TEAM::TEAM_A) == isRed;
    }
    // One too many stands where there is room, and never among the others.
    bool isAmongOthers = isRed && spot >= int(m_red.size());
    return isAmongOthers ? int(m_red.size() + m_blue.size()) : spot;
}

WinnersStands::WinnersStands(SceneObject& owner) {
    for (size_t i = 0; i < m_stands.size(); ++i)
        m_stands[i] = Templates::Create(fmt::format("Dummy/M_S_Dummy_TS_Bubble0{}", i + 1), &owner);
}

Ref<SceneObject> WinnersStands::Place(size_t winners, size_t index) const {
    // Two winners use m_stands[1], three use m_stands[2], and any other number m_stands[0].
    const Ref<SceneObject>& stand = m_stands[winners == 2 || winners == 3 ? winners - 1 : 0];
    return stand ? stand->FindChild(fmt::format("M_S_Char0{}", index + 1)) : nullptr;
}
