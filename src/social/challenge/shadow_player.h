#pragma once
#include "platform/scene/component.h"

struct PlayData;

// Somebody's record of the song, danced again as an opponent of who dances alone. It doesn't follow the music: whenever
// the player reports a score, it reports the record's next one in the name of its own slot.
class ShadowPlayer : public Component {
    COMPONENT(ShadowPlayer)
public:
    // On an object of its own, which goes with the game. Until then "ShadowPlayer" stays 1 in the settings.
    static ShadowPlayer& Create(std::shared_ptr<PlayData> record, int slot);

    void OnCreate() override;
    void OnDestroy() override;
    void SetData(std::shared_ptr<PlayData> record);
    int Slot = 0;
    bool IsChallengeMode = false;  // a DJ's, who comments on the game

private:
    void ShadowPlayerScore(uint32_t mission, uint32_t score);
    void IngameQuit();
    void DjMent(int gap);

    std::shared_ptr<PlayData> m_record;
    size_t m_Mission = 0;  // the next of the record's reports
    double MentTime = 0;   // of the DJ's last line
};
