/*
 * Moves an avatar through the prison break and tints it while it is dark. GoTo turns a place into
 * a position and a facing, GotoTargetArea drops the walk under way, and AnimateUser does the new
 * one frame by frame. The tint follows an event and is lifted when the object goes.
 */
#include "modes/explorer/prison/stage/ingame_user_object.h"

#include "avatar/tags/char_name_tag.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"

REFLECT(Ingame_UserObject, Component)

void Ingame_UserObject::OnCreate() {
    EventHub::OnDarknees.Add(this, &Ingame_UserObject::OnDarknees);
}

void Ingame_UserObject::OnDestroy() {
    OnDarknees(false);  // others may wear the same
}

// The skeleton is replaced whenever clothes arrive, so nobody keeps the bone.
Ref<SceneObject> Ingame_UserObject::HeadForm() const {
    Ref<SceneObject> head = Object().FindDeep("Bip01 Head");
    return head ? head : Ref<SceneObject>(&Object());
}

void Ingame_UserObject::ShowNameTag(bool isShown) {
    if (Ref<CharNameTag> tag = Object().GetInChildren<CharNameTag>(true)) tag->Object().SetActive(isShown);
}

void Ingame_UserObject::GoTo(const SceneObject& place, double seconds) {
    // The angle is brought to between -180 and 180 and then turned round by 180. A place at 270
    // becomes -90 and the avatar faces 90.
    float degrees = glm::mod(place.Euler().y, 360.f);
    GotoTargetArea(place.Position(), {0, (degrees > 180 ? degrees - 360 : degrees) + 180, 0}, seconds);
}

void Ingame_UserObject::GotoTargetArea(glm::vec3 place, glm::vec3 degrees, double seconds) {
    // Two walks at once would both set the position in each frame.
    m_way.Stop();
    m_way = AnimateUser(place, degrees, seconds);
}

Routine Ingame_UserObject::AnimateUser(glm::vec3 place, glm::vec3 degrees, double seconds) {
    glm::vec3 from = Object().LocalPosition(), turned = Object().Euler();
    double begin = Time::RealSinceStart();
    // With 0 seconds the loop is skipped, so nothing is divided by zero and the lines after it
    // place the avatar at once.
    for (double time = 0; time < seconds; time = Time::RealSinceStart() - begin) {
        float part = float(time / seconds);
        Object().SetLocalPosition(glm::mix(from, place, part));
        Object().SetEuler(glm::mix(turned, degrees, part));
        co_await NextFrame();
    }
    Object().SetLocalPosition(place);
    Object().SetEuler(degrees);
}

void Ingame_UserObject::OnDarknees(bool isDark) {
    // The old tint is lifted before it is dropped, so two dark events in a row don't leave one
    // behind.
    if (m_dark) m_dark->SetBrightness(StageTint::BRIGHT);
    m_dark.reset();
    if (isDark) m_dark.emplace(&Object()).SetBrightness(StageTint::DARK);
}
