#pragma once

class CharCtrl;
class CharInfo;
class SceneObject;
struct EmotionInfo;
struct UserInfo;

// The players' emotes in games.

// One of the local player's. It comes back from the server, and then everybody sees it.
void SendEmotion(const std::string& name);

// ---- For avatars that play those of the waiting room

// In the user's look and named after them. They can be touched, and emote from then on.
CharInfo& DressAsPlayer(SceneObject& avatar, const UserInfo& user, int slot);

struct EmoteTarget {
    std::string name;
    glm::vec3 place;
};
// They play it, turned to the target if there is one, and the chat tells of it.
void ShowEmotion(const EmotionInfo& emote, CharCtrl& avatar, const std::string& name,
                 const std::optional<EmoteTarget>& target = {});
