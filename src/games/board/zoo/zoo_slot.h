#pragma once
#include "platform/scene/scene_object.h"

class AvatarPortrait;
class ChatBalloon;
class EmoteBubble;
class Label;
class PartyCast;
class Sprite;
enum class ChatType : int;
struct EmotionAniInfo;
struct UserInfo;

// A player beside the board: portrait, score, crown, what they say and feel.
class ZOO_SlotData : public Component {
    COMPONENT(ZOO_SlotData)
public:
    void OnCreate() override;

    // `number` is the place in the order of turns, from 0.
    void SetPlayer(const UserInfo& user, PartyCast& cast, int number);
    uint32_t UID() const { return m_uid; }  // 0 for an empty one
    void ShowScore(int score);
    void Crown(bool isFirst);
    void ShowTurn(bool isOn);
    void Disable();  // the player has left
    void PlayEmotion(const EmotionAniInfo& emotion);

private:
    void Chat(const std::string& name, const std::string& line, ChatType type);
    Routine BlinkTurn();

    Ref<Sprite> m_frame, m_turnSprite, m_turnSequenceSprite, m_slotNumberSprite, m_crown;
    Ref<Label> m_nicknameLabel, m_scoreLabel;
    Ref<AvatarPortrait> m_portrait;
    Ref<EmoteBubble> m_emotes;
    Ref<ChatBalloon> m_balloon;
    uint32_t m_uid = 0;
    bool m_hasTurn = false;
    Routine m_blink;
};
