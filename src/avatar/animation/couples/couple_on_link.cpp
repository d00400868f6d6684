/*
 * Hangs avatar bodies on a shared object and later puts them back where they were. Init records a
 * body's parent and local placement before the caller moves it. Unlink replays that record for one
 * avatar and UnlinkAll for the rest, which is also what SetDown and destruction use. The profile
 * component undoes nothing: it faces its object to the camera and notes who has joined.
 */
#include "avatar/animation/couples/couple_on_link.h"

#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_ui.h"
#include "platform/scene/scene.h"

REFLECT(CoupleOnLink, Component)
REFLECT(CoupleOnlink_Profile, Component)

bool CoupleOnLink::IsUID(uint32_t uid) const {
    return std::ranges::count(WaitroomUid, uid) > 0;
}

bool CoupleOnLink::IsLinked(Ref<CharRnd> rnd) const {
    return std::ranges::any_of(listPrevData, [&](const PrevData& place) { return place.rnd == rnd; });
}

bool CoupleOnLink::Init(Ref<CharRnd> rnd, Ref<SceneObject> body, Ref<SceneObject> emotionObj) {
    if (IsLinked(rnd)) return false;
    listPrevData.push_back(
        {rnd, body, body->Parent(), body->LocalPosition(), body->LocalRotation(), body->LocalScale()});
    if (emotionObj) m_EmotionObj = emotionObj;
    return true;
}

void CoupleOnLink::Unlink(Ref<CharRnd> rnd) {
    auto found = std::ranges::find_if(listPrevData, [&](const PrevData& place) { return place.rnd == rnd; });
    if (found == listPrevData.end()) return;
    found->Restore();
    listPrevData.erase(found);
}

void CoupleOnLink::UnlinkAll() {
    // The list is emptied before the first body moves, so SetDown followed by OnDestroy restores
    // nothing twice.
    for (const PrevData& place : std::exchange(listPrevData, {})) place.Restore();
}

void CoupleOnLink::PrevData::Restore() const {
    if (!Body || !rnd) return;  // the body of an avatar that has left ends with the link
    Body->SetParent(Parent ? Parent : Ref<SceneObject>(rnd->Object()), false);
    Body->SetLocalPlace(localPos, localRot, localScale);
}

bool CoupleOnlink_Profile::IsLink(Ref<CharRnd> rnd) {
    constexpr float TowardsCamera = -172;
    // Angle and layer are set even for an avatar that was noted before.
    Object().SetLocalEuler({0, TowardsCamera, 0});
    CustomFunction::ChangeLayer(Object(), "ViewUI");
    if (std::ranges::count(m_list, rnd)) return false;
    m_list.push_back(rnd);
    return true;
}
