#pragma once
#include "platform/scene/component.h"

class Button;
class Label;
class MoveLabel;
class TextureAsset;
enum class EMOTION_TYPE : int;
struct EmotionInfo;

// One emote in the picker: its icon, its name, how often or how long it may still be used, and its bookmark.
class EmotionSlot : public Component {
    COMPONENT(EmotionSlot)
public:
    void OnStart() override;
    void SetEmotion(std::shared_ptr<EmotionInfo> emote, EMOTION_TYPE tab);
    const std::shared_ptr<EmotionInfo>& GetInfo() const { return Info; }
    void UpdateItem();
    void ChangeCount(int count);
    void LetScroll(bool mayScroll);  // the row, under a finger on this slot

private:
    void OnClick();
    void OnPress(bool isDown);
    void UpdatePos(glm::vec2 position);
    void BookMark();
    Routine Buying();
    void UpdateBookMark();

    Ref<MoveLabel> ItemNameLabel;
    Ref<Label> CountLabel;
    Ref<TextureAsset> ItemIconTexture;
    Ref<SceneObject> BuyingOption, ActionIcon;
    Ref<Button> BookMarkSprite;
    std::shared_ptr<EmotionInfo> Info;
    EMOTION_TYPE m_EmotionType{};
    bool m_wasDragged = false;  // it is still under the finger that lets go, but that is no tap
};
