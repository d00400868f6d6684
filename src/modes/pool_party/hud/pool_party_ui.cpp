/*
 * Draws the pool's overlays from the time that has passed since each began. Events and the loops'
 * calls only store a start time, and OnFrame hands the elapsed seconds to the matching Show
 * method, which works out the whole picture from them. An empty start time means that the part is
 * not running. The hit times are passed on to the melon, and the end of the game picks the winning
 * or the losing banner.
 */
#include "modes/pool_party/hud/pool_party_ui.h"

#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/outcome/confetti.h"
#include "modes/pool_party/hud/water_melon.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "play/cast/game_cast.h"

REFLECT(PoolPartyUI, Component,
        FIELDS(introSprite, recordFrameSprite, recSprite, alertSprite, alertTextSprite, m_melon, winSprite,
               winTextSprite, winParticleSprite, loseCoverSprite, loseTexture, loseTextSprite))

namespace {

constexpr float SECONDS_OF_RECORDING = 3;

// From dark to bright and back, once a second.
float Blink(float time) {
    // Rises for half a second and falls for the other half: 0.25 gives 0.5, 0.5 gives 1 and 0.75
    // gives 0.5 again.
    float part = glm::fract(time);
    return 2 * std::min(part, 1 - part);
}

void Place(Sprite& sprite, glm::vec2 at, float scale) {
    sprite.Object().SetLocalPosition({at, 0});
    sprite.Object().SetLocalScale({scale, scale, 1});
}

}  // namespace

Ref<PoolPartyUI> PoolPartyUI::Find() {
    return Scene::FindFirst<PoolPartyUI>(true);
}

void PoolPartyUI::OnCreate() {
    for (const Ref<Sprite>& sprite :
         {introSprite, recordFrameSprite, recSprite, alertSprite, alertTextSprite, loseCoverSprite, loseTexture})
        sprite->SetAlpha(0);
    for (const Ref<Sprite>& letter : loseTextSprite) letter->SetAlpha(0);
    winSprite->SetActive(false);
    EventHub::OnRecvScorePoolParty.Add(this, &PoolPartyUI::OnRecvScorePoolParty);
    EventHub::OnRecvHitTimePoolParty.Add(this, &PoolPartyUI::OnRecvHitTimePoolParty);
    EventHub::OnHitTime.Add(this, &PoolPartyUI::OnHitTime);
    EventHub::OnEndGame.Add(this, &PoolPartyUI::OnResult);
}

void PoolPartyUI::OnFrame() {
    double now = Time::RealSinceStart();
    auto show = [&](std::optional<double> begin, void (PoolPartyUI::*part)(float)) {
        if (begin) (this->*part)(float(now - *begin));
    };
    // The order matters where parts share sprites: intro and record both set the frame and the REC
    // sign, so a running record has the last word.
    show(m_intro, &PoolPartyUI::ShowIntro);
    show(m_record, &PoolPartyUI::ShowRecord);
    show(m_alert, &PoolPartyUI::ShowAlert);
    show(m_lose, &PoolPartyUI::ShowLose);
}

// ---- Recording

void PoolPartyUI::OnIntro() {
    m_intro = Time::RealSinceStart();
}

void PoolPartyUI::ShowIntro(float time) {
    // The recording lies between two fades, which makes 4 seconds. At 0.25 and at 3.75 the alpha
    // is 0.5, and at the end it is 0, so the last call leaves nothing visible.
    constexpr float FADE = 0.5f, END = SECONDS_OF_RECORDING + 2 * FADE;
    float alpha = std::clamp(std::min(time, END - time) / FADE, 0.f, 1.f);
    introSprite->SetAlpha(alpha);
    recordFrameSprite->SetAlpha(alpha);
    recSprite->SetAlpha(time > FADE && time < END - FADE ? Blink(time - FADE) : 0);
    if (time >= END) m_intro.reset();
}

void PoolPartyUI::OnRecord() {
    m_record = Time::RealSinceStart();
}

void PoolPartyUI::ShowRecord(float time) {
    bool isOn = time < SECONDS_OF_RECORDING;
    recordFrameSprite->SetAlpha(isOn);
    recSprite->SetAlpha(isOn ? Blink(time) : 0);
    // Reset after the sprites were set to 0, since no further frame would hide them.
    if (!isOn) m_record.reset();
}

// ---- The alarm

void PoolPartyUI::OnRecvScorePoolParty(const std::vector<PoolPlayer>& players) {
    for (size_t slot = 0; slot < players.size(); ++slot)
        if (IsOwnSlot(int(slot))) SetAlarm(players[slot].state == PoolState::IN_DANGER);
}

void PoolPartyUI::SetAlarm(bool isOn) {
    // m_alert is also the flag of the alarm. Notices repeat the same state, and without this check
    // each would start the siren and the blinking anew.
    if (isOn == m_alert.has_value()) return;
    if (isOn) {
        m_alert = Time::RealSinceStart();
        return SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Siren, true);
    }
    m_alert.reset();
    alertSprite->SetAlpha(0);
    alertTextSprite->SetAlpha(0);
    SoundManager::Inst()->StopSE(false, false);
}

// The warning stands in the middle for a second, and then makes way for the notes.
void PoolPartyUI::ShowAlert(float time) {
    constexpr float RESTS = 1, MOVES = 0.5f;
    constexpr glm::vec2 ASIDE{480, 140};
    // At 1.25 seconds the way is 0.5, which puts the text at (240, 70) with a scale of 0.75. From
    // 1.5 seconds on it rests at ASIDE in half its size.
    float way = std::clamp((time - RESTS) / MOVES, 0.f, 1.f);
    alertSprite->SetAlpha(1 - Blink(time));
    alertTextSprite->SetAlpha(1);
    Place(*alertTextSprite, ASIDE * way, 1 - way / 2);
}

// ---- Hit times

void PoolPartyUI::OnHitTime(bool isDanceTime, float duration) {
    if (PlayerInfo::Inst()->IsObserver()) return;
    if (isDanceTime)
        m_melon->Begin(duration);
    else
        m_melon->End();
}

void PoolPartyUI::OnRecvHitTimePoolParty(uint8_t slot, uint32_t bonus) {
    // A bonus of 0 shows nothing, and neither do the melons of other slots.
    if (bonus != 0 && IsOwnSlot(slot)) m_melon->ShowBonus(bonus);
}

// ---- The end

void PoolPartyUI::OnResult(bool isGameOver) {
    // The last mission may be judged only now, and nothing would end an alarm any more.
    EventHub::OnRecvScorePoolParty.Remove(this, &PoolPartyUI::OnRecvScorePoolParty);
    if (m_record) {
        m_record.reset();
        // With the full time as its argument, ShowRecord takes its closing branch and hides the
        // frame and the sign at once.
        ShowRecord(SECONDS_OF_RECORDING);
    }
    SetAlarm(false);
    if (isGameOver) {
        // Starts the losing picture, which OnFrame then draws. The winning banner below runs by
        // itself once it is started.
        m_lose = Time::RealSinceStart();
        return SoundManager::Inst()->PlaySE(eSoundEffect::RPS_bankrupt);
    }
    SoundManager::Inst()->PlayResultBGM(true);
    winSprite->SetActive(true);
    winTextSprite->Show();
    winParticleSprite->Throw();
}

// One letter after the other, when the picture is there.
void PoolPartyUI::ShowLose(float time) {
    constexpr float COVER = 0.4f, LETTER = 0.2f, PICTURE_FROM = 40, PICTURE_TO = 22;
    float shown = std::min(time, 1.f);
    loseCoverSprite->SetAlpha(0.8f * std::min(time / COVER, 1.f));
    loseTexture->SetAlpha(shown);
    loseTexture->Object().SetLocalPosition({0, glm::mix(PICTURE_FROM, PICTURE_TO, shown), 0});
    // Counts in letters from the first second on. At 1.3 seconds it is 1.5: the first letter has
    // its full size, the second has a part of 0.5 and a scale of 1.2, and the third is below 0 and
    // still hidden.
    float part = (time - 1) / LETTER;
    for (const Ref<Sprite>& letter : loseTextSprite) {
        letter->SetAlpha(part >= 0);
        letter->Object().SetLocalScale(glm::vec3(1.4f - 0.4f * std::clamp(part, 0.f, 1.f)));
        part -= 1;
    }
}
