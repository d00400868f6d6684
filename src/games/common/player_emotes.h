#pragma once

class CharCtrl;
struct EmotionInfo;

// The players' emotes in games.

// One of the local player's. It comes back from the server, and then everybody sees it.
void SendEmotion(const std::string& name);

// ---- For avatars that play those of the waiting room (EmotingCast)

struct EmoteTarget {
    std::string name;
    glm::vec3 place;
};
// They play it, turned to the target if there is one, and the chat tells of it.
void ShowEmotion(const EmotionInfo& emote, CharCtrl& avatar, const std::string& name,
                 const std::optional<EmoteTarget>& target = {});
