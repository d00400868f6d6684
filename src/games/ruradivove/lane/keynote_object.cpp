/*
 * Draws one note with a bar, an icon and a body that can be stretched. Both materials are fetched
 * in OnCreate, so the textures and the alpha can be set only after it.
 */
#include "games/ruradivove/lane/keynote_object.h"

#include "platform/scene/scene_object.h"
#include "platform/stage/renderer.h"

REFLECT(KeynoteObject, Component, FIELDS(Bar, Icon, Long))

void KeynoteObject::OnCreate() {
    BarMat = Bar->OwnMaterial();
    IconMat = Icon->OwnMaterial();
}

void KeynoteObject::SetBar(float width) {
    glm::vec3 scale = Bar->Object().LocalScale();
    Bar->Object().SetLocalScale({width, scale.y, scale.z});
}

void KeynoteObject::SetLong(float length) {
    glm::vec3 place = Long->LocalPosition(), scale = Long->LocalScale();
    // Moving the centre by half the length keeps the front end at the note: a length of 4, on a
    // mesh one unit tall, reaches from 0 to 4.
    Long->SetLocalPosition({place.x, place.y, length / 2});
    Long->SetLocalScale({scale.x, length, scale.z});
}

void KeynoteObject::SetTexture(std::shared_ptr<Texture> bar, std::shared_ptr<Texture> icon) {
    BarMat->SetMainTexture(std::move(bar));
    IconMat->SetMainTexture(std::move(icon));
}

void KeynoteObject::SetMaterialAlpha(float alpha) {
    for (const auto& material : {BarMat, IconMat}) material->Set("_Color", Color{1, 1, 1, alpha});
}
