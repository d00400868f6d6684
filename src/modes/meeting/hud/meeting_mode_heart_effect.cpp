/*
 * Plays the hearts once both of a couple have a flawless score for the same mission. The player's
 * and the partner's scores arrive separately through the event hub, and Mission keeps the first
 * until the second matches it.
 */
#include "modes/meeting/hud/meeting_mode_heart_effect.h"

#include "events/event_hub.h"
#include "modes/meeting/dancers/char_ctrl_meeting.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "platform/stage/particle_system.h"
#include "play/cast/game_cast.h"

REFLECT(MeetingMode_HeartEffect, Component)

void MeetingMode_HeartEffect::OnCreate() {
    Particle = Object().GetInChildren<ParticleSystem>(true);
    EventHub::OnRecvScore.Add(this, &MeetingMode_HeartEffect::RecvScore);
}

void MeetingMode_HeartEffect::StandAt(MeetingGenderType stand) {
    constexpr float ASIDE = 3.3f;
    // Stands three apart share a column, as 1 and 4 do: both give 1 - 1 = 0, the middle. The
    // remainders 0 and 2 give -3.3 and 3.3.
    if (stand != MeetingGenderType::None) Object().SetPosition({ASIDE * float(int(stand) % 3 - 1), 1.5f, 2.1f});
}

void MeetingMode_HeartEffect::RecvScore(uint32_t mission, uint32_t, int slot, MISSION_JUDGE judge, int, uint32_t) {
    Ref<MeetingMode_UI> meeting = MeetingMode_UI::Inst();
    bool isOfCouple = IsOwnSlot(slot) || slot == meeting->GetSlot(meeting->PartnerType());
    bool mayShine = mission == ActiveMission && MeetingTurns::Of(mission).turn == MeetingTurn::CoupleMissin1;
    if (!mayShine || !isOfCouple) return;
    if (!CharCtrl_Meeting::IsFlawless(judge)) return;
    // The first flawless score is only stored, the second of the same mission plays. This counts
    // scores, not dancers, and so relies on one from each.
    if (std::exchange(Mission, mission) == mission) Particle->Play();
}

void MeetingMode_HeartEffect::Hide() {
    Particle->Stop();
}

bool MeetingMode_HeartEffect::IsPlaying() const {
    return Particle->IsPlaying();
}
