#pragma once

class CharInfo;
enum class GENDER : int;

// What stands for an avatar when the player has switched the others' avatars off.
void PutSlimeOn(CharInfo& avatar, GENDER gender);
