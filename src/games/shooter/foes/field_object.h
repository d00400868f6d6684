#pragma once

class Collider2D;
class SceneObject;
class Sprite;

// The field's objects lie ready in their pools. They are never switched off, as their panel would be built anew for
// each: out of play they are unseen, above the field, and nothing touches them.
namespace FieldObject {

void BringIn(Sprite& sprite, Collider2D& collider, int layer);
void PutAway(Sprite& sprite, Collider2D& collider);

// Beyond the sides or the lower edge.
bool HasFallenOut(const SceneObject& object);

}  // namespace FieldObject
