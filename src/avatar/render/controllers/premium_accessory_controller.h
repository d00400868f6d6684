#pragma once
#include "platform/scene/component.h"

class Animator;
class CharRnd;
class Renderer;
class TextureFrameList;
enum class AnimationOrder : int;

// For items that look different in each of the avatar's motions. Each entry names a state, the renderer that shows it
// and a flip-book for it. What the item has nothing for shows the state "Fix". In games it keeps still.
class PremiumAccessoryController : public Component {
    COMPONENT(PremiumAccessoryController)
public:
    struct Motion {
        std::string name;
        bool onRide = false;
        bool isSpecialEmotion = false;
        int emotionID = -1;
        bool isPremium = false;  // the avatar's motions are those of a premium accessory

        bool IsEmotion() const { return name == "Emotion"; }
    };
    static constexpr const char* FIX = "Fix";

    void OnStart() override;
    void OnDestroy() override;

    virtual void Init(Ref<CharRnd> rnd, AnimationOrder order, bool isPremium);
    virtual void Play(const Motion& motion);
    virtual void PlayFix();  // for a couple's pose

    // One place in each list for each entry. Without any MaterialIndex there are no flip-books.
    std::vector<std::string> AnimationNames;
    std::vector<Ref<Renderer>> RendererList;
    std::vector<int> MaterialIndex;
    std::vector<uint8_t> IsLooping;
    std::vector<Ref<TextureFrameList>> TextureFrames;

    Ref<Animator> MainAnimator;  // its own object's, unless set
    int EmotionID = 0;

protected:
    // Its state is "Fix" for an emote that isn't its own, on a ride, and when it has to give way to a premium item.
    std::string StateFor(const Motion& motion, bool isOwnEmotion, bool mayHaveToGiveWay = true) const;
    void Show(const std::string& state);  // each entry of that name, and no other
    void ShowFirst(const std::string& state);
    void ShowEntry(size_t entry);
    void HideAll();
    void Fire(const std::string& trigger);
    void SignOff();

    Ref<CharRnd> m_rnd;
    AnimationOrder m_order{};
    bool m_isSpecial = false;  // it is no premium item
    size_t m_animationNameCount = 0;

private:
    Ref<Renderer> RendererOf(size_t entry) const;
    Routine AnimateTexture(size_t entry);

    std::string m_preParamName;
    Routine coAnimateTexture;
};
