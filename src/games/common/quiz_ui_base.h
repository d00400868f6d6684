#pragma once
#include "platform/device/chance.h"
#include "platform/scene/component.h"

class AudioClip;

// The base of the screens of quizzes and board games: their sounds by name, on two channels of their own, and a
// generator that draws the same for everybody once it has the room's seed.
class QuizUIBase : public Component {
    COMPONENT(QuizUIBase)
public:
    void OnCreate() override;  // an override begins with this one

    void PlaySound(const std::string& audioName, bool isLoop = false, bool isSub = false, bool isStopSound = false);
    void StopSound(bool isSub = false);
    void SetRandomSeed(int seed) { Random = SubtractiveRandom(seed); }

    // The jukebox, in games that leave the room's music on.
    static void ShowMusic(bool isShown);

    SubtractiveRandom Random;

protected:
    std::shared_ptr<AudioClip> ClipOf(const std::string& audioName) const;  // none for an unknown one

private:
    std::vector<std::shared_ptr<AudioClip>> m_audioClips;
    std::map<std::string, std::shared_ptr<AudioClip>> m_dicAudioClips;
};
