#pragma once
#include "avatar/render/avatar_piece.h"

struct AccessoryInfo;

// Where the body hangs: under its avatar, on its own ride, or for a while on a ride that it shares. A link names a
// bone of the ride; "yes" stands for the bone that is called like the ride with "_01", and an empty one gets off.
// A bone that isn't there leaves the body where it is.
class RideSeat : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    enum class Place { Rider, MasterInEmote, PassengerInEmote };
    static std::string LinkOf(const AccessoryInfo& ride, Place place);
    enum class EmoteRole { None = -1, Master = 1, Passenger = 2 };

    void SitOnOwn(const std::string& link, bool staysPutOnDummy = false);
    void SitOnShared(const std::string& link, Ref<SceneObject> mastersRide);  // none: on its own, as the master
    bool IsOnShared() const { return m_isOnShared; }
    static void LetEverybodyOff(const SceneObject& ride);
    void Forget();  // the body is gone

    // It gets off for as long as its ride is hidden, and for a rare show.
    void FollowRideShown(bool isShown);
    void FollowRareShow(bool isOver);

    void SitAgain();  // as the worn ride says
    void BeginEmote(int emotionID, const std::vector<uint32_t>& masterAndPassenger);
    void EndEmote();
    EmoteRole RoleInEmote() const { return m_role; }

private:
    enum class Dummy { Own, Master, Passenger };

    Ref<SceneObject> FindSeat(const std::string& link, Ref<SceneObject> ride, Dummy dummy) const;
    static Ref<SceneObject> LinkedDummy(SceneObject& ride, Dummy dummy);
    Ref<SceneObject> OwnSeat() const;
    void HangOn(SceneObject& seat);
    void LeaveShared();
    std::string WornLink() const;

    std::string m_ownLink;  // empty while it isn't linked to its own ride
    bool m_isOnShared = false;
    glm::quat m_seatedRotation{1, 0, 0, 0};
    EmoteRole m_role = EmoteRole::None;
};
