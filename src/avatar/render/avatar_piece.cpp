/*
 * Reaches through the shared AvatarPieces at each call, so a reloaded body or changed info is seen
 * at once.
 */
#include "avatar/render/avatar_piece.h"

#include "avatar/render/avatar_pieces.h"
#include "avatar/render/char_rnd.h"

SceneObject& AvatarPiece::Root() const {
    return m_avatar.rnd.Object();
}

Ref<SceneObject> AvatarPiece::Body() const {
    return m_avatar.body.Object();
}

Ref<CharInfo> AvatarPiece::Info() const {
    return m_avatar.rnd.m_Info;
}
