#pragma once
#include "platform/scene/callback.h"

class CharInfo;
class SceneObject;
struct AvatarPieces;

// One of the classes that share the renderer's work. It knows the others, and lives as long as the renderer.
class AvatarPiece : public Lifetime {
public:
    explicit AvatarPiece(AvatarPieces& avatar) : m_avatar(avatar) {}

protected:
    SceneObject& Root() const;      // the avatar's own object
    Ref<SceneObject> Body() const;  // none for a body type without a skeleton
    Ref<CharInfo> Info() const;

    AvatarPieces& m_avatar;
};
