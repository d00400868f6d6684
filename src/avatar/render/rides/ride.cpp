/*
 * Puts a ride beside the body, turns the whole avatar by the ride's start angle, and tells the
 * seat, the heights and the animation about it. Detach takes this back, and must run while the
 * model still exists, because bodies may hang on it.
 */
#include "avatar/render/rides/ride.h"

#include "avatar/animation/char_ani.h"
#include "avatar/animation/faces/ride_facial_ani.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/angle_correction_by_target.h"
#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_records.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"

void Ride::Attach(SceneObject& model, const AccessoryInfo& item, glm::vec3 scale) {
    SetStartAngle(item.StartAngle);
    model.SetPosition(Body()->Position());
    if (m_avatar.fitter.FitIndependent(model, item, true)) {
        model.SetLocalScale(scale);
        // Set before SitOnOwn, which looks for the seat in Object().
        m_model = model;
        m_avatar.seat.SitOnOwn(RideSeat::LinkOf(item, RideSeat::Place::Rider));
    }
    // Height, camera and animation follow the item even if its model shows nothing.
    m_avatar.heights.ofRide = item.NametagHeight;
    MakeRoomForCamera(item);
    IntroduceToAnimation(model);
}

void Ride::Detach() {
    // The riders get off before m_model is cleared, because LetEverybodyOff compares it with each
    // avatar's ride.
    if (m_model) RideSeat::LetEverybodyOff(*m_model);
    m_model = nullptr;
    m_avatar.heights.ofRide = m_avatar.heights.forCamera = 0;
    SetStartAngle(0);
    if (Ref<CharAni> animation = Root().Get<CharAni>()) {
        animation->SetRideFacialAni(nullptr);
        animation->UnsetRideName();
    }
}

void Ride::SetStartAngle(float angle) {
    // Only the difference is turned, which leaves other turns of the root intact: going from 30 to
    // 90 turns by 60, and back to 0 by -90.
    Root().Rotate({0, angle - std::exchange(m_startAngle, angle), 0});
    if (Ref<AngleCorrectionByTarget> correction = m_avatar.body.AngleCorrection()) correction->SetAngle(-angle);
    m_avatar.accessories.ChangeFixedItemAngle();
}

void Ride::MakeRoomForCamera(const AccessoryInfo& item) {
    float needed = item.ProfileCamPos - CustomFunction::GetDefaultHeadHeight(m_avatar.body.Figure());
    // The room only grows until Detach resets it: 0.4 after 0.6 leaves 0.6.
    m_avatar.heights.forCamera = std::max(m_avatar.heights.forCamera, needed);
}

// Faces are listed under a ride's short name: "pony" for "pony_red" and for "sht_pony_red".
static std::string ShortNameOf(const SceneObject& ride) {
    std::vector<std::string> pieces = Text::Split(ride.Name(), '_');
    if (pieces.empty()) return {};
    bool hasPrefix = Culture::EqualsIgnoreCase(pieces[0], "sht") || Culture::EqualsIgnoreCase(pieces[0], "shm");
    // The flag serves as the index, 0 or 1. A name that is nothing but "sht" has no second piece
    // and stands for itself.
    return pieces[hasPrefix && pieces.size() > 1];
}

void Ride::IntroduceToAnimation(SceneObject& model) {
    Ref<Ride_FacialAni> face = model.Get<Ride_FacialAni>();
    if (face) face->SetRideName(ShortNameOf(model));
    if (Ref<CharAni> animation = Root().Get<CharAni>()) {
        // A ride without a face passes null, which replaces the face of an earlier ride.
        animation->SetRideFacialAni(face);
        animation->SetRideName(ShortNameOf(model));
    }
}
