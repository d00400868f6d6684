/*
 * Finds an avatar's body, spine and feet, then moves the body up or down so that the lower foot
 * stands at shoe height above the floor. Correct() leaves the avatar itself alone and can run
 * every frame; Release() takes its height back. The position getters need HasBody() to be true
 * first.
 */
#include "play/stage/light/footing.h"

#include "avatar/model/char_info.h"
#include "play/shoes_height_manager.h"

Footing::Footing(SceneObject& avatar, float shoesHeight, float startY)
    : m_body(avatar.FindChild("Body")), m_shoesHeight(shoesHeight), m_startY(startY) {
    Ref<SceneObject> trunk = avatar.FindChild("Body/Bip01/Bip01 Pelvis/Bip01 Spine");
    if (!trunk) return;
    m_spine = trunk->FindChild("Bip01 Spine1");
    m_leftFoot = trunk->FindChild("Bip01 L Thigh/Bip01 L Calf/Bip01 L Foot");
    m_rightFoot = trunk->FindChild("Bip01 R Thigh/Bip01 R Calf/Bip01 R Foot");
}

Footing Footing::Of(int slot, SceneObject& avatar) {
    if (Ref<CharInfo> looks = avatar.Get<CharInfo>(); looks && looks->ObjectLoading()) return {};
    return {avatar, ShoesHeightManager::GetShoesHeightDictionary(slot), ShoesHeightManager::GetStartYDictionary(slot)};
}

void Footing::Correct() const {
    if (!HasBody()) return;
    glm::vec3 place = Body();
    float footAboveBody = std::min(m_leftFoot->Position().y, m_rightFoot->Position().y) - place.y;
    // A body at 0 with its lower foot at 0.05 and shoes of 0.12 rises to 0.07, which puts the foot
    // at 0.12. The body never goes below -m_startY.
    float height = std::max(-m_startY, m_shoesHeight - footAboveBody);
    if (height != place.y) m_body->SetPosition({place.x, height, place.z});
}

void Footing::Release() const {
    if (m_body) m_body->SetLocalPosition(m_body->LocalPosition() * glm::vec3(1, 0, 1));
}

glm::vec3 Footing::FootStep() const {
    glm::vec3 middle = (m_leftFoot->Position() + m_rightFoot->Position()) / 2.f;
    return {middle.x, 0.1f, middle.z};
}
