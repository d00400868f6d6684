#pragma once
#include "platform/scene/scene_object.h"

class AvatarPortrait;
class ChatBalloon;
class Label;
class ProgressBar;
class Sprite;
enum class ChatType : int;
enum class FIGURE : int;
struct YutPlayer;

// A player beside the yut board: portrait, team, place in the round, and the clock of a turn.
class YUT_SlotData : public Component {
    COMPONENT(YUT_SlotData)
public:
    void OnCreate() override;

    void SetPlayer(const YutPlayer& player, Ref<SceneObject> unit);
    void ResetSlot();
    uint32_t UID() const { return m_uid; }
    void ShowTurn(bool isOn, float timeLeft);  // from 1 to 0
    void OnEmotionWindow();

private:
    void Chat(const std::string& name, const std::string& line, ChatType type);

    Ref<SceneObject> m_content;
    Ref<AvatarPortrait> m_portrait;
    Ref<Label> m_labelIQ, m_labelNickName;
    std::vector<Ref<Sprite>> m_listOrder;
    Ref<Sprite> m_selection, m_teamImage, m_myImage;
    Ref<ProgressBar> m_prograss;
    Ref<ChatBalloon> m_message;
    uint32_t m_uid = 0;
    FIGURE m_figure{};
    std::string m_shownName;  // which hides the player in an anonymous room
    std::string m_chatName;
};
