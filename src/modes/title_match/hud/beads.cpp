/*
 * Shows beads as a gauge that fills with each Wow, as a plain number and as a number that pops
 * when it is set. The gauge runs by itself: the third Wow starts an effect, and three seconds
 * later Reset empties it for the next round of three.
 */
#include "modes/title_match/hud/beads.h"

#include "app/resources_file_define.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/bubble/notes/rewind.h"

REFLECT(BeadWindow, Component, FIELDS(m_Gauge, m_Effect, m_EffectTween))
REFLECT(BeadCount, Component, FIELDS(m_Bead100, m_Bead10, m_Bead1))
REFLECT(BeadCount_Slot, Component, FIELDS(m_Bead10, m_Bead1, m_TagetScale, m_Speed))

using Sprites = ResourcesFileDefine::TitleMatch;

// ---- The gauge

void BeadWindow::OnStart() {
    Reset();
    EventHub::OnJudge_Wow.Add(this, &BeadWindow::AddGauge);
}

void BeadWindow::Reset() {
    m_Gauge->SetSpriteName(Sprites::Gauge_0);
    // The tween has to be back at its beginning, or the next PlayForward would have nothing left
    // to play.
    Rewind(*m_EffectTween);
    m_Effect->SetAlpha(0);
    m_NowGaude = 0;
}

void BeadWindow::AddGauge() {
    constexpr const char* FILLED[] = {Sprites::Gauge_1, Sprites::Gauge_2, Sprites::Gauge_3};
    constexpr int FULL = int(std::size(FILLED));
    // While the full gauge is on show, further Wows are neither drawn nor kept, since Reset puts
    // the counter back to 0. This also keeps the index within FILLED and AddBead from starting
    // twice.
    if (++m_NowGaude > FULL) return;
    m_Gauge->SetSpriteName(FILLED[m_NowGaude - 1]);
    if (m_NowGaude == FULL) AddBead();
}

Routine BeadWindow::AddBead() {
    m_EffectTween->PlayForward();
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Title_FullWow);
    co_await Seconds(3);
    Reset();
}

// ---- Numbers

static void ShowDigit(const Ref<Sprite>& digit, uint32_t value) {
    if (digit) digit->SetSpriteName(Sprites::GetNumberSprite(value));
}

void BeadCount::SetCount(uint32_t count) {
    // Leading zeros are shown: 207 gives 2, 0 and 7, and 5 gives 0, 0 and 5.
    ShowDigit(m_Bead100, count / 100);
    ShowDigit(m_Bead10, count / 10 % 10);
    ShowDigit(m_Bead1, count % 10);
}

void BeadCount_Slot::SetCount(uint32_t count) {
    ShowDigit(m_Bead10, count / 10);
    ShowDigit(m_Bead1, count % 10);
    // A vote that comes in the middle of a pop starts it over from the normal size.
    Object().SetLocalScale(glm::vec3(1));
    m_PlayState = Pop::Grows;
}

void BeadCount_Slot::OnFrame() {
    if (m_PlayState == Pop::Idle) return;
    // The step grows with the scale: at scale 1, a frame of 0.02 s and m_Speed 0.5 it is 0.04.
    float scale = Object().LocalScale().x, change = scale * Time::Delta() / m_Speed;
    if (m_PlayState == Pop::Grows) {
        scale = std::min(scale + change, m_TagetScale);
        // std::min returns the limit itself once it is reached, so comparing floats with == does
        // hit.
        if (scale == m_TagetScale) m_PlayState = Pop::Shrinks;
    } else {
        scale = std::max(scale - change, 1.f);
        if (scale == 1) m_PlayState = Pop::Idle;
    }
    Object().SetLocalScale(glm::vec3(scale));
}
