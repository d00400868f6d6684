#pragma once
#include "games/party/suika/suika_table.h"

class AvatarPortrait;
class ChatBalloon;
class EmoteBubble;
class Label;
class Sprite;
class SuikaObject;
class Tween;
enum class ChatType : int;
enum class eSuika_Param : int;
struct EmotionAniInfo;
struct UserInfo;

// One player beside the boards: the portrait, how far they have got, whether their whale has sunk, and what they say
// and show.
class Suika_Slot : public Component {
    COMPONENT(Suika_Slot)
public:
    void OnCreate() override;

    void Init(const UserInfo& user, SceneObject& avatar);
    void ResetSlot();
    bool IsBound() const { return m_slotNum >= 0; }
    int Score = 0;  // the player's largest piece

    void OnEmotion(const EmotionAniInfo& emotion);
    void OnPauseBreathing();  // lifts the slot above the others, for the winner

private:
    void OnEvent(eSuika_Param param, const std::string& text);
    void Chat(const std::string& name, const std::string& text, ChatType type);
    bool SetProgress(int id);  // false when the icon stays
    void HighScoreIconUpdate(int id);

    Ref<SceneObject> m_taken;  // all that a free slot hides
    Ref<Sprite> m_base;
    Ref<AvatarPortrait> m_portrait;
    Ref<Label> m_labelNickName;
    Ref<Sprite> m_slotSinkSprite;
    Ref<SceneObject> m_objHighScoreParent;
    std::vector<Ref<Tween>> m_popIn;  // of the icon
    Ref<ChatBalloon> m_chat;
    Ref<EmoteBubble> m_emotes;

    int m_slotNum = -1;
    std::string m_name;
    bool m_isPlayer = false;
    SuikaTable::Row m_tableData;
    Ref<SuikaObject> m_objHighScore;
    bool m_pauseBreathing = false;
};
