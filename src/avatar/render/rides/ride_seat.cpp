/*
 * Decides what the avatar's body hangs on: the root, a seat on its own ride, or a seat shared with
 * another avatar. A link names the seat, either as a bone of the ride or as "yes" for a dummy that
 * is made on demand. m_ownLink says that the body belongs on its own ride, and it is kept while a
 * shared seat, a hidden ride or a rare show holds the body elsewhere, so that the way back can be
 * found. Emotes choose between own and shared seat by the avatar's place in the list of ids.
 */
#include "avatar/render/rides/ride_seat.h"

#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/angle_correction_by_target.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/rides/room_avatars.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/stage/skinned_renderer.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

static bool MeansDummy(std::string_view link) {
    return Culture::EqualsIgnoreCase(link, "yes");
}

std::string RideSeat::LinkOf(const AccessoryInfo& ride, Place place) {
    std::vector<std::string> links = Text::Split(ride.OnLink, '|');
    // A place beyond the listed links gives an empty one, which the callers take as getting off.
    return size_t(place) < links.size() ? links[size_t(place)] : std::string();
}

// ---- Seats

// The dummy lies at the ride's origin as it stood when the first of its kind was mounted; later ones take the same
// place on the bone, wherever their motion has got to.
Ref<SceneObject> RideSeat::LinkedDummy(SceneObject& ride, Dummy kind) {
    static constexpr const char* NAMES[] = {"linkdummy", "linkdummy_master", "linkdummy_slave"};
    static std::map<std::string, std::pair<glm::vec3, glm::quat>> firstPlaces;

    const char* name = NAMES[size_t(kind)];
    std::string boneName = ride.Name() + "_01";
    Ref<SceneObject> bone = Skeleton::FindBone(ride, boneName);
    if (!bone) bone = ride;
    // A dummy made earlier is used again, so that mounting repeatedly doesn't pile them up.
    if (Ref<SceneObject> present = bone->FindChild(name)) return present;

    SceneObject& dummy = Scene::Create(name);
    dummy.SetPosition(ride.Position());
    if (kind != Dummy::Own) dummy.SetRotation(ride.Rotation());
    dummy.SetParent(bone);
    dummy.SetLayer(bone->Layer());
    // The local place is measured after SetParent, so it is relative to the bone. If "pony_01"
    // already has an entry, try_emplace ignores the new values and the stored ones are applied.
    auto [position, rotation] =
        firstPlaces.try_emplace(boneName, dummy.LocalPosition(), dummy.LocalRotation()).first->second;
    dummy.SetLocalPosition(position);
    dummy.SetLocalRotation(rotation);
    return dummy;
}

Ref<SceneObject> RideSeat::FindSeat(const std::string& link, Ref<SceneObject> ride, Dummy dummy) const {
    if (!ride || !Body()) return nullptr;
    if (MeansDummy(link)) return LinkedDummy(*ride, dummy);
    Ref<SceneObject> bone = Skeleton::FindBone(*ride, link);
    // A bone that lies under the body can't carry it, as the body would then hang on itself.
    return bone && !bone->IsChildOf(*Body()) ? bone : nullptr;
}

Ref<SceneObject> RideSeat::OwnSeat() const {
    return FindSeat(m_ownLink, m_avatar.ride.Object(), Dummy::Own);
}

// It keeps looking the way it did.
void RideSeat::HangOn(SceneObject& seat) {
    Body()->SetParent(&seat);
    Body()->SetLocalPosition(glm::vec3(0));
    Body()->SetLocalScale(glm::vec3(1));
}

// ---- Getting on and off

void RideSeat::SitOnOwn(const std::string& link, bool staysPutOnDummy) {
    if (link.empty()) {
        // An empty link means getting off. The body moves to the root only if a link was set, so a
        // second call changes nothing.
        if (!std::exchange(m_ownLink, {}).empty() && Body()) BoneBinding::PlaceOn(*Body(), Root());
        return;
    }
    Ref<SceneObject> seat = FindSeat(link, m_avatar.ride.Object(), Dummy::Own);
    // A seat that isn't found leaves the body and the former link as they were.
    if (!seat) return;
    m_ownLink = link;
    if (MeansDummy(link) && staysPutOnDummy) {
        // Read before SetParent, so this is the rotation under the former parent, not under the
        // dummy.
        m_seatedRotation = Body()->LocalRotation();
        return Body()->SetParent(seat);
    }
    HangOn(*seat);
    // For a bone the rotation is read after hanging, so it is relative to the seat and can be put
    // back after a later HangOn.
    if (!MeansDummy(link)) m_seatedRotation = Body()->LocalRotation();
}

void RideSeat::SitOnShared(const std::string& link, Ref<SceneObject> mastersRide) {
    if (link.empty()) return LeaveShared();
    // A passenger sits on the ride handed in; without one, the avatar is the master and uses its
    // own ride.
    Ref<SceneObject> seat = mastersRide ? FindSeat(link, mastersRide, Dummy::Passenger)
                                        : FindSeat(link, m_avatar.ride.Object(), Dummy::Master);
    if (!seat) return;
    HangOn(*seat);
    // Set only when a seat was found, so that LeaveShared does nothing after a failed attempt.
    m_isOnShared = true;
}

void RideSeat::LeaveShared() {
    // The flag is cleared even without a body, so that a body that comes later isn't moved on its
    // account.
    if (!std::exchange(m_isOnShared, false) || !Body()) return;
    if (m_ownLink.empty()) {
        BoneBinding::PlaceOn(*Body(), Root());
        if (m_avatar.ride.Object()) Body()->SetLocalRotation(m_seatedRotation);
    } else if (Ref<SceneObject> seat = OwnSeat()) {
        HangOn(*seat);
        // With a dummy the noted rotation may belong to another parent, so it is put back only for
        // a bone.
        if (!MeansDummy(m_ownLink)) Body()->SetLocalRotation(m_seatedRotation);
    }
}

// A body would end with the ride that it hangs on.
void RideSeat::LetEverybodyOff(const SceneObject& ride) {
    for (Ref<CharRnd> rider : Scene::FindAll<CharRnd>(true)) {
        RideSeat& seat = rider->Pieces().seat;
        auto isOnIt = [&] { return seat.Body() && seat.Body()->IsChildOf(ride); };
        // The test is repeated after each step, because a step may put the body back on the same
        // ride: a master who leaves the shared seat returns to the own seat, which can be on this
        // very model.
        if (isOnIt()) seat.LeaveShared();
        // The owner's link has to go even if the body is elsewhere just now, for instance on the
        // root while the ride is hidden.
        if (isOnIt() || seat.m_avatar.ride.Object() == &ride) seat.SitOnOwn({});
        // A body that hangs here without a link or a shared seat is still moved to the root.
        if (isOnIt()) BoneBinding::PlaceOn(*seat.Body(), seat.Root());
    }
}

// Only the notes are cleared; the body stays where it hangs.
void RideSeat::Forget() {
    m_ownLink.clear();
    m_isOnShared = false;
    m_role = EmoteRole::None;
}

void RideSeat::FollowRideShown(bool isShown) {
    if (Ref<AngleCorrectionByTarget> correction = m_avatar.body.AngleCorrection()) correction->ActiveAngle(isShown);
    if (m_ownLink.empty() || !Body()) return;
    // The link is kept while the ride is hidden, so that showing it again leads back to the seat.
    if (!isShown) return BoneBinding::PlaceOn(*Body(), Root());
    Ref<SceneObject> seat = OwnSeat();
    if (!seat) return Body()->SetParent(m_avatar.ride.Object());
    HangOn(*seat);
    if (!MeansDummy(m_ownLink)) Body()->SetLocalRotation(m_seatedRotation);
}

void RideSeat::FollowRareShow(bool isOver) {
    if (m_ownLink.empty() || !Body()) return;
    // For the length of the show the body stands at the root's origin, and the link is kept for
    // the return.
    if (!isOver) return HangOn(Root());
    if (Ref<SceneObject> seat = OwnSeat()) return HangOn(*seat);
    Body()->SetParent(m_avatar.ride.Object());
    Body()->SetLocalScale(glm::vec3(1));
}

// ---- Emotes

std::string RideSeat::WornLink() const {
    if (!m_avatar.ride.Object() || !Info()) return {};
    // The first worn accessory with a link decides, and later ones aren't looked at.
    for (const auto& [type, item] : Info()->GetAcc())
        if (!item->OnLink.empty()) return LinkOf(*item, Place::Rider);
    return {};
}

void RideSeat::SitAgain() {
    // An empty link would make SitOnOwn take the avatar off its ride, so it isn't passed on.
    if (std::string link = WornLink(); !link.empty()) SitOnOwn(link);
}

void RideSeat::BeginEmote(int emotionID, const std::vector<uint32_t>& ids) {
    Ref<EmotionManager> emotes = EmotionManager::Inst();
    auto emote = emotes ? emotes->GetEmotionInfo(emotionID) : nullptr;
    if (!emote || emote->AccId.empty() || ids.empty() || !Info()) return;
    const AccessoryInfo* ride = ItemManager::Item()->GetAccItem(emote->AccId, Info()->m_Figure);
    Ref<CharRnd> master = FindRoomAvatar(ids[0]);
    if (!ride || ride->OnLink.empty() || !master) return;
    // The first id is the master and the second the passenger: with {7, 9, 12}, avatar 7 takes its
    // own ride, 9 the shared seat, and 12 stays as it is.
    if (Info()->m_UID() == ids[0]) {
        m_role = EmoteRole::Master;
        SitOnOwn(LinkOf(*ride, Place::MasterInEmote), true);
    } else if (ids.size() > 1 && Info()->m_UID() == ids[1]) {
        m_role = EmoteRole::Passenger;
        SitOnShared(LinkOf(*ride, Place::PassengerInEmote), master->Object());
    }
}

void RideSeat::EndEmote() {
    if (m_role == EmoteRole::Passenger) LeaveShared();
    if (m_role == EmoteRole::Master) {
        // Getting off first clears the emote's link and returns the body to the root, so that an
        // avatar whose worn items have no link ends up there.
        SitOnOwn({});
        SitOnOwn(WornLink(), true);
    }
    // With the role gone, a second EndEmote moves nobody.
    m_role = EmoteRole::None;
    if (Ref<CharCtrl> control = Root().Get<CharCtrl>()) control->CheckFontFix();
}
