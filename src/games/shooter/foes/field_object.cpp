/*
 * Switches a sprite and its collider between play and waiting.
 */
#include "games/shooter/foes/field_object.h"

#include "games/shooter/kit/spectrum_define.h"
#include "platform/physics/collider2d.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

// The object is still where PutAway left it, so the caller has to place it.
void FieldObject::BringIn(Sprite& sprite, Collider2D& collider, int layer) {
    sprite.DisableLayerCheck();
    sprite.SetAlpha(1);
    collider.Object().SetLayer(layer);
    collider.SetEnabled(true);
}

void FieldObject::PutAway(Sprite& sprite, Collider2D& collider) {
    sprite.DisableLayerCheck();
    sprite.SetAlpha(0);
    collider.SetEnabled(false);
    collider.Object().SetLayer(Spectrum_Define::lowerUILayer);
    collider.Object().SetLocalPosition({0, 700, 0});
}

// The top isn't tested, so an object waiting at y 700 doesn't count.
bool FieldObject::HasFallenOut(const SceneObject& object) {
    glm::vec3 place = object.LocalPosition();
    return place.y < -660 || std::abs(place.x) > 380;
}
