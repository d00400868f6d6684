/*
 * Moves the crowd and the plates of a mission's outcome in and out. The event leads to Play, which
 * picks Win or Draw and books Hide for later; m_isDraw remembers which plate is out, so that the
 * right one goes back. The crowd's one tween serves two movements, a bounce and a rise, and has to
 * be set up anew whenever the movement changes. PlayOutro ends all this for good through
 * m_playOutro.
 */
#include "modes/show/hud/smtb_audience.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "room/room_types.h"

REFLECT(SMTB_Audience, Component,
        FIELDS(m_AudienceTween, m_DrawTween, m_WinJudgeTween, m_WinnerTeamTween, m_AudienceSprite, m_WinJudgeSprite,
               m_WinnerTeamSprite, m_DrawAddBeat, m_WinAddBeat),
        METHODS(Hide))

static const char* ColourOf(TEAM team) {
    // The index is the team's own value. NONE and values past the table give nullptr, and callers
    // then leave the sprites as they are.
    constexpr const char* COLOURS[] = {nullptr, "red", "blue", "green"};
    return size_t(team) < std::size(COLOURS) ? COLOURS[size_t(team)] : nullptr;
}

static void PlaySound(eSoundEffect sound) {
    SoundManager::Inst()->PlaySE(sound);
}

void SMTB_Audience::OnStart() {
    EventHub::OnRecvWinTeam_SMTB.Add(this, &SMTB_Audience::Play);
    m_WinnerTeamSprite->SetAlpha(0);
}

void SMTB_Audience::SetPlayTime(float time) {
    // Kept as well as handed to the tweens, since Play adds it to the time before Hide.
    m_Duration = time;
    for (const Ref<TweenPosition>& tween : {m_AudienceTween, m_DrawTween, m_WinJudgeTween}) tween->SetDuration(time);
}

// ---- The crowd

static constexpr glm::vec3 RISEN{0, -249, 0};

void SMTB_Audience::SetBouncePosition() {
    m_AudienceTween->SetFrom(RISEN);
    m_AudienceTween->SetTo({0, -269, 0});
    m_AudienceTween->SetStyle(Tween::Style::PingPong);
    m_AudienceTween->SetDuration(0.5f);
    // The bounce begins at RISEN, wherever the last movement left the tween.
    m_AudienceTween->SetFactor(0);
}

void SMTB_Audience::SetUpDownPosition() {
    m_AudienceTween->SetFrom({0, -574, 0});
    m_AudienceTween->SetTo(RISEN);
    m_AudienceTween->SetStyle(Tween::Style::Once);
    m_AudienceTween->SetDuration(0.2f);
}

void SMTB_Audience::Audience(bool isActive, const std::string& name) {
    if (isActive) {
        m_AudienceSprite->SetSpriteName(name);
        SetBouncePosition();
        return m_AudienceTween->PlayForward();
    }
    SetUpDownPosition();
    // Factor 1 is RISEN, so the reverse run lowers the crowd from there to -574. The settings stay
    // afterwards, and Win raises the crowd with them.
    m_AudienceTween->SetFactor(1);
    m_AudienceTween->PlayReverse();
}

// ---- A mission's outcome

void SMTB_Audience::Play(TEAM team, int beat) {
    // An outcome that arrives after the outro has begun must not disturb the crowd or book another
    // Hide.
    if (m_playOutro) return;
    CancelCalls("Hide");
    if (team == TEAM::NONE)
        Draw(beat);
    else
        Win(team, beat);
    // The plate's way in counts too: with 0.2 s for the slide and 2 s to stay, Hide comes after
    // 2.2 s.
    CallLater("Hide", m_Duration + m_MaxTime);
}

void SMTB_Audience::Win(TEAM team, int beat) {
    // The plate of a draw goes back before m_isDraw is cleared, as Hide would no longer reach it
    // after that.
    if (m_isDraw) m_DrawTween->PlayReverse();
    if (const char* colour = ColourOf(team)) {
        m_AudienceSprite->SetSpriteName(fmt::format("smtb_audience_{}", colour));
        m_WinJudgeSprite->SetSpriteName(fmt::format("smtb_judge_{}", colour));
    }
    m_AudienceTween->PlayForward();
    m_WinJudgeTween->PlayForward();
    m_WinAddBeat->SetText(std::to_string(beat));
    m_isDraw = false;
    PlaySound(eSoundEffect::SE_SMTB_Win);
}

void SMTB_Audience::Draw(int beat) {
    if (!m_isDraw) m_WinJudgeTween->PlayReverse();
    PlaySound(eSoundEffect::SE_SMTB_Roll);
    m_DrawTween->PlayForward();
    m_DrawAddBeat->SetText(std::to_string(beat));
    m_isDraw = true;
}

void SMTB_Audience::Hide() {
    CancelCalls("Hide");
    (m_isDraw ? m_DrawTween : m_WinJudgeTween)->PlayReverse();
    m_AudienceTween->PlayReverse();
}

// ---- The end

void SMTB_Audience::PlayOutro(TEAM team) {
    PlaySound(eSoundEffect::SE_SMTB_Win);
    PlaySound(eSoundEffect::SE_SMTB_Roll);
    // An outcome still on show is withdrawn now. Its Hide would otherwise come during the outro
    // and send the crowd down.
    if (IsCallPending("Hide")) Hide();
    m_playOutro = true;
    // On a draw there is no colour: the crowd keeps its sprite, and the winner's sprite keeps the
    // alpha 0 from OnStart.
    if (const char* colour = ColourOf(team)) {
        m_WinnerTeamSprite->SetSpriteName(fmt::format("smtb_result_{}", colour));
        m_AudienceSprite->SetSpriteName(fmt::format("smtb_audience_{}", colour));
        m_WinnerTeamSprite->SetAlpha(1);
    }
    m_WinnerTeamTween->PlayForward();
    SetBouncePosition();
    m_AudienceTween->PlayForward();
}
