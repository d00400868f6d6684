#pragma once
#include "platform/scene/component.h"

class EmotionSlot;
class Grid;
enum class EMOTION_TYPE : int;
struct EmotionInfo;

// The row of emotes under one of the picker's tabs. It is on the object of its scrolling panel.
class EmotionTap : public Component {
    COMPONENT(EmotionTap)
public:
    void OnCreate() override;
    void OnEnable() override { UpdateList(); }
    void OnDisable() override;

    void UpdateList();
    void SaveBookMark() const;  // in the order in which the slots stand now
    void ScrollLock() const;    // a row that fits doesn't scroll
    bool SptingEnable() const;

private:
    using Emotion = std::shared_ptr<EmotionInfo>;

    void Add(Emotion emote);
    void RemoveWhere(const std::function<bool(const EmotionSlot&)>& isGone);
    void ChangeCount(int emotionID, int count);
    void LayOut() const;
    void ScrollBack() const;
    Routine SpringBack();

    EMOTION_TYPE m_EmotionType{};
    Ref<SceneObject> m_Sample, m_EmptyHint;
    Ref<Grid> m_Grid;
    std::vector<Ref<EmotionSlot>> m_EmotionList;
    Routine m_WaitSpring;
};
