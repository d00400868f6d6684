/*
 * Hangs one tag on its object at creation, then in each frame, while fixed, sets the local x and z
 * back to 0 and leaves y alone.
 */
#include "avatar/render/body/reset_bip.h"

#include "platform/template/templates.h"

REFLECT(ResetBIP, Component, FIELDS(m_hasMadeTag))

void ResetBIP::OnCreate() {
    if (std::exchange(m_hasMadeTag, true)) return;
    Ref<SceneObject> tag = Templates::Create("BIP/Tag", &Object());
    if (!tag) return;
    tag->SetName("Tag");
    tag->SetLocalPosition(glm::vec3(0));
    tag->SetLocalEuler(glm::vec3(0));
}

void ResetBIP::OnFrame() {
    glm::vec3 place = Object().LocalPosition();
    if (m_isFixed && (place.x != 0 || place.z != 0)) Object().SetLocalPosition({0, place.y, 0});
}
