/*
 * Keeps objects at the place of a target that moves. A setter stores the target and mostly places
 * the object at once; later updates follow the target's position. The classes differ in what they
 * take over: the turn, the height of a second object, or just the ground position.
 */
#include "avatar/render/effects/followers.h"

#include "avatar/model/char_info.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene_object.h"

// Their fields are named so that they follow in the copy of an avatar too.
REFLECT(FixedItem_Taget, Component, FIELDS(m_Taget, m_Pos, m_isRot, tempy))
REFLECT(FixedItem_TagetTest, FixedItem_Taget)
REFLECT(FixedItem_Ingame, Component, FIELDS(m_Taget, m_Taget_Y, m_Pos))
REFLECT(CharRnd_AddParticlePos, Component, FIELDS(m_Target))
REFLECT(EffectItem_Pos, Component)

void FixedItem_Taget::Set(glm::vec3 pos, Ref<SceneObject> taget, bool rot, const std::string& addBipName,
                          FIGURE figure) {
    m_Pos = pos;
    m_Taget = taget;
    m_isRot = rot;
    // Without a bone name the earlier resting angle stays in use.
    if (!addBipName.empty()) tempy = ItemManager::Item()->GetDefaultRotY(figure, addBipName);
    ChangePos();
}

void FixedItem_Taget::ChangePos() {
    if (!m_Taget) return;
    if (!m_isRot) return Object().SetPosition(m_Taget->Position() + m_Pos);
    // Only the turn about the upright axis counts, less the resting angle: a target at 120 with
    // tempy 90 turns the object by 30. The offset turns along, so the object stays on the same
    // side.
    glm::quat turn = FromEuler({0, m_Taget->Euler().y - tempy, 0});
    Object().SetPosition(m_Taget->Position() + turn * m_Pos);
    Object().SetRotation(turn);
}

void FixedItem_TagetTest::OnStart() {
    // The target's angle at the start counts as zero, so the object begins unturned.
    if (m_Taget) tempy = m_Taget->Euler().y;
}

void FixedItem_Ingame::Set(glm::vec3 pos, Ref<SceneObject> taget, Ref<SceneObject> tagetY) {
    m_Pos = pos;
    m_Taget = taget;
    m_Taget_Y = tagetY;
}

// Dancers face the other way than the offsets were measured for.
void FixedItem_Ingame::OnLateFrame() {
    if (!m_Taget || !m_Taget_Y) return;
    glm::vec3 place = m_Taget->Position() - m_Pos;
    // With the second target at height 2 and an offset of 0.5, the object is at 2.5, whatever the
    // first target's height.
    Object().SetPosition({place.x, m_Taget_Y->Position().y + m_Pos.y, place.z});
}

void CharRnd_AddParticlePos::TargetTransform(Ref<SceneObject> target) {
    m_Target = target;
    if (!target) return;
    Object().SetPosition(target->Position());
    // The rotation is taken once, here; the frames afterwards update the position alone.
    if (Ref<CharInfo> avatar = target->GetInParents<CharInfo>(true)) Object().SetRotation(avatar->Object().Rotation());
}

void CharRnd_AddParticlePos::OnFrame() {
    if (m_Target) Object().SetPosition(m_Target->Position());
}

void EffectItem_Pos::SetChar(Ref<SceneObject> tagetTR) {
    m_Taget = tagetTR;
    // The object's own height serves as the offset: 0.5 above a target at 1 gives 1.5. That height
    // is then kept. The target must not be null.
    m_Vector = tagetTR->Position() + glm::vec3(0, Object().Position().y, 0);
    Object().SetPosition(m_Vector);
}

void EffectItem_Pos::OnLateFrame() {
    if (!m_Taget) return;
    glm::vec3 place = m_Taget->Position();
    // Height isn't compared, so a target that merely jumps doesn't lift the effect.
    if (place.x == m_Vector.x && place.z == m_Vector.z) return;
    m_Vector = {place.x, m_Vector.y, place.z};
    Object().SetPosition(m_Vector);
}
