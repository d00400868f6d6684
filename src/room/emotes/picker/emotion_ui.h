#pragma once
#include "platform/scene/component.h"

class Button;
class EmotionTap;
class Label;
enum class EMOTION_TYPE : int;
enum class FIGURE : int;
struct EmotionInfo;

// The emote picker, which a tap on an avatar opens with its user as the target. It stays loaded with its scene, and
// remembers its tab.
class EmotionUI : public Component {
    COMPONENT(EmotionUI)
public:
    static Ref<EmotionUI> Loaded();  // none in a scene without it
    void OnCreate() override;
    void Open(const std::string& name, uint32_t uid, FIGURE figure);
    void Close();
    bool IsOpen() const;
    static void LetTabsWait(bool isWaiting);  // while a list moves back to its start, or its slots to their places

    // ---- What a slot asks for. Each closes the picker.
    void PlayEmotion(const EmotionInfo& emote);
    void PlayGroupEmotion(const EmotionInfo& emote);
    void PlayFunction(const EmotionInfo& emote);
    void SandActionItem(const EmotionInfo& emote);

    static void BookMark(const EmotionInfo& emote);  // on or off
    static bool IsBookMarked(const EmotionInfo& emote);

private:
    void OnRemoveUser(uint32_t uid);
    void LayOutTabs();
    void ChooseTab(EMOTION_TYPE type);
    void ActiveTap(EMOTION_TYPE type);
    void ShowRideButton();
    void OnDualRide();
    Routine AskForCouple();

    Ref<SceneObject> m_Window, m_Tabs, m_Lists;
    Ref<Label> UserLabel;
    Ref<Button> m_DualRideButton;
    uint32_t m_UID = 0;
    FIGURE m_Figure{};
    EMOTION_TYPE m_State{};
    bool m_isWait = false;
};
