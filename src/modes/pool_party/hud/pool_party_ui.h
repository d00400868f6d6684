#pragma once
#include "modes/pool_party/pool_player.h"
#include "platform/scene/scene_object.h"

class Confetti;
class PopInLetters;
class Sprite;
class WaterMelon;

// The screen of a pool party and of its winter look: the recording frame around the intro and each fall, the alarm, and
// the banner of the end. The melon of the hit times is a part of it.
class PoolPartyUI : public Component {
    COMPONENT(PoolPartyUI)
public:
    static Ref<PoolPartyUI> Find();  // the scene's
    void OnCreate() override;
    void OnFrame() override;

    void OnIntro();
    void OnRecord();  // somebody falls

private:
    void OnRecvScorePoolParty(const std::vector<PoolPlayer>& players);
    void OnHitTime(bool isDanceTime, float duration);
    void OnRecvHitTimePoolParty(uint8_t slot, uint32_t bonus);
    void OnResult(bool isGameOver);

    void ShowIntro(float time);
    void ShowRecord(float time);
    void ShowAlert(float time);
    void ShowLose(float time);
    void SetAlarm(bool isOn);

    Ref<Sprite> introSprite, recordFrameSprite, recSprite;
    Ref<Sprite> alertSprite, alertTextSprite;
    Ref<WaterMelon> m_melon;
    Ref<SceneObject> winSprite;
    Ref<PopInLetters> winTextSprite;
    Ref<Confetti> winParticleSprite;
    Ref<Sprite> loseCoverSprite, loseTexture;
    std::vector<Ref<Sprite>> loseTextSprite;

    // When each began, in real time as the song goes.
    std::optional<double> m_intro, m_record, m_alert, m_lose;
};
