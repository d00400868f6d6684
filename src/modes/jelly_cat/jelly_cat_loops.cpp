/*
 * Ties the cats to both styles of song. Each loop announces the game on the hub as its song
 * begins, and reckons how long the cats may run before the next mission.
 */
#include "modes/jelly_cat/jelly_cat_loops.h"

#include "events/event_hub.h"
#include "modes/jelly_cat_types.h"
#include "play/bubble/chart/key_note_info.h"

REFLECT(InGameManager_Classic_JellyCat, InGameManager_Classic_TS)
REFLECT(BubbleManager_JellyCat, BubbleManager_TS)

Routine InGameManager_Classic_JellyCat::LeadIn() {
    EventHub::RecvJellyCatEvent(JELLYCAT_MODESTATE::STARTGAME);
    return JellyCatLoop::LeadIn();
}

float InGameManager_Classic_JellyCat::GetNextMissionTime() const {
    constexpr float BEATS_OF_COUNT = 2.7f;
    const std::vector<int>& lengths = m_patternManager->m_Keynote->Length;
    if (m_NowMission >= m_Key.size() || m_NowMission >= lengths.size()) return 0;
    int keys = m_NowDouble() ? CLASSIC_SLOTS : CLASSIC_PLACES;
    // With a beat of 0.5 seconds, a length of 16 and 8 keys, this is 0.5 * (2.7 + 8) = 5.35
    // seconds.
    return m_tempo.beat * (BEATS_OF_COUNT + float(lengths[m_NowMission] - keys));
}

void BubbleManager_JellyCat::StartBubbleMode() {
    EventHub::RecvJellyCatEvent(JELLYCAT_MODESTATE::STARTGAME);
    JellyCatLoop::StartBubbleMode();
}

// The missions' spans are in the order of the missions, which count from 1: so this is the next one's.
float BubbleManager_JellyCat::GetNextMissionTime() const {
    std::vector<float> spans = KeyNoteInfo::Inst().GetMissionIntervalList();
    // At mission 3, index 3 is the fourth span; 7.8 is cut to 7. After the last mission the index
    // is past the end.
    return m_CurrentMission < spans.size() ? std::trunc(spans[m_CurrentMission]) : 0;
}
