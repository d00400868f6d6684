#pragma once
#include "avatar/animation/animation_records.h"

class CharInfo;

// Items with motions come in families. The name of an item's clip begins with its family, whose rows stand in the
// table "anitable_" + family.
namespace ItemMotions {

using Rows = std::vector<std::shared_ptr<CharacterAniInfo>>;

// The family, from the first piece of a clip's name.
std::string GetTableName(const std::string& animationName);
std::string FamilyOf(const AnimationList& list);

// The special emotes of all that the avatar wears; `role` is its own on a shared ride.
Rows GetSpecialAllAni(const CharInfo& avatar, FIGURE figure, DualRideAniType role);
// The rows whose slots' names contain the key, of the first worn item that has any.
Rows GetSpecialAni(const CharInfo& avatar, FIGURE figure, DualRideAniType role, std::string_view key);

}  // namespace ItemMotions
