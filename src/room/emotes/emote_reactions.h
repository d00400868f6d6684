#pragma once
#include "platform/scene/component.h"

class Char_WaitingRoom;
struct EmotionInfo;

// Lets the avatar of the holder on its object play what the room hears. Every holder hears everything, and acts on what
// names its own user.
class EmoteReactions : public Component {
    COMPONENT(EmoteReactions)
public:
    void OnCreate() override;

private:
    using Members = std::vector<uint32_t>;

    Routine Emotion(int id, uint32_t playerUID, uint32_t targetUID);
    Routine PublicEmotion(int id, std::string nickName);
    void GroupEmotionPlay(int id, int groupID, const Members& members, const std::vector<SceneObject*>& places);
    void PlayForTwo(const EmotionInfo& emote, const Members& members);
    Routine StartWithGroup(Members members);
    void EmotionAtCenter(int id, uint32_t senderUID, const std::string& senderName, uint32_t receiverUID,
                         const std::string& receiverName, int particleID);
    void RecvActionItem(uint32_t uid, int notice);

    bool Shows(uint32_t uid) const;
    bool IsSettled() const;
    void BringBack() const;
    void HoldPlayersTouch() const;

    Ref<Char_WaitingRoom> m_holder;
};

// What the chat says of an emote. Some have no line, and say nothing.
void PostEmoteLine(const std::string& pattern, const std::string& player, const std::string& target = "");
