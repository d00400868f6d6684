#pragma once
#include "avatar/animation/driver/animation_part.h"
#include "avatar/animation/emotes/emote.h"

enum class EMOTION_TYPE : int;
struct EmotionInfo;

// Decides whether an emote is played now, later or not at all, and chooses its row. An id that the tables don't know
// is passed over.
class EmoteRequests : public AnimationPart {
    COMPONENT(EmoteRequests)
public:
    void Single(int emotionID, EMOTION_TYPE type, bool showsWaiting);
    void Twin(int emotionID, EMOTION_TYPE type, bool isSender);
    void Group(int groupID, int posIndex);
    void Couple(int emotionID, FIGURE partner, bool isSender, std::vector<uint32_t> ids);
    void ByName(Emote emote);

private:
    Routine WhenControllerIsReady(std::function<void()> request);
    void StopWalking();
    Emote Choose(const EmotionInfo& info, EMOTION_TYPE type, bool isSender) const;
    void WithPet(const EmotionInfo& info, EMOTION_TYPE type, bool showsWaiting);
    void StartBoard(SceneObject& board);
    bool ChoosePose(Emote& emote, const EmotionInfo& info, FIGURE partner, bool isSender);
    void Start(Emote emote, EMOTION_TYPE type, AniState state);
};
