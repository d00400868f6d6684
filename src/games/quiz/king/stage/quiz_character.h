#pragma once
#include "platform/scene/component.h"

struct CharData;
struct EmotionInfo;

// Plays the emotes that players choose during a quiz. It stands beside the avatar's place.
class QuizCharacter : public Component {
    COMPONENT(QuizCharacter)
public:
    void SetData(std::shared_ptr<CharData> data) { charData = data; }
    void SetEmotionActive(bool isActive) { isEmotionActive = isActive; }
    void PlayEmotion(int emotionID, std::shared_ptr<CharData> targetUser);  // none: at nobody

private:
    Routine TurnBackAfterwards();

    std::weak_ptr<CharData> charData;
    bool isEmotionActive = false;
    Routine iCheckEmotion;
};
