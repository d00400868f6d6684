/*
 * Connects the dancer managers of both styles to the meeting's stage. Judgements go on to
 * MeetingStage::Judge, which chooses the pose, and the Bubble manager also tells the stage which
 * mission is on.
 */
#include "modes/meeting/dancers/meeting_dancers.h"

REFLECT(CharManager_MeetingClassic, CharManager_Classic)
REFLECT(CharManager_MeetingBubble, CharManager_Bubble)

void CharManager_MeetingClassic::Score(uint32_t mission, uint32_t, int slot, MISSION_JUDGE judge, int, uint32_t) {
    m_stage->Judge(mission, slot, judge);
}

void CharManager_MeetingBubble::InitController(CharCtrl_Ingame& controller) {
    controller.Init("BubbleDance_Meeting", m_Mode);
    controller.SetGameMode(true);
}

void CharManager_MeetingBubble::SetCurrentMission(uint32_t missionNumber, bool isDanceMission) {
    // Manager and stage both get the number before Dance starts the turns, as later judgements are
    // compared with it.
    m_currentMission = missionNumber;
    m_nowDanceMission = isDanceMission;
    m_stage->SetMission(missionNumber);
    Dance();
}

void CharManager_MeetingBubble::ShowHeadJudge(uint32_t mission, uint32_t, int slot, MISSION_JUDGE judge, int,
                                              uint32_t) {
    // The next dance would cut the proposals short. Another mission brings one.
    bool isProposal = MeetingTurns::OfBubble(mission).turn <= MeetingTurn::Propose_Female;
    // Only a judgement of the running mission stops the turns; a late one leaves the present dance
    // alone.
    if (isProposal && mission == m_currentMission) StopTurns();
    m_stage->Judge(mission, slot, judge);
}
