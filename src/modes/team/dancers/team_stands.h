#pragma once
#include "platform/scene/scene_object.h"

enum class TEAM : int;
struct UserInfo;

// A layout with places for two teams, red and everybody else. It ends with its owner.
class TeamStands {
public:
    using Users = std::vector<std::shared_ptr<UserInfo>>;

    TeamStands() = default;
    TeamStands(SceneObject& owner, const std::string& layout);

    // By rank, the front first. None beyond the last.
    Ref<SceneObject> Place(TEAM team, int index) const;
    Ref<SceneObject> PlaceAside(TEAM team, int index) const;  // for those who are out
    std::vector<Ref<SceneObject>> All() const;                // the red ones first
    // Where the user begins, as an index into All: behind the earlier users of the same team.
    int SpotOf(const UserInfo& user, const Users& users) const;

private:
    using Places = std::vector<Ref<SceneObject>>;
    Places m_red, m_blue, m_redAside, m_blueAside;
};

// Where a dance time's winners stand, close together in the light: for one, two or three of them.
class WinnersStands {
public:
    WinnersStands() = default;
    explicit WinnersStands(SceneObject& owner);
    Ref<SceneObject> Place(size_t winners, size_t index) const;  // none beyond the last

private:
    std::array<Ref<SceneObject>, 3> m_stands;
};
