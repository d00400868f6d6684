/*
 * Picks the next dance number: Classic asks the running loop, or takes 1 without one, while Bubble
 * goes round its array.
 */
#include "modes/fighter/dancers/char_managers_dance_fighter.h"

#include "modes/fighter/fighter_loops.h"
#include "platform/scene/scene.h"

REFLECT(CharManager_DanceFighter_Classic, CharManager_Classic)
REFLECT(CharManager_DanceFighter_Bubble, CharManager_Bubble)

int CharManager_DanceFighter_Classic::NextDance() {
    auto loop = Scene::FindFirst<InGameManager_Classic_DanceFighter>();
    return m_NowDanceNum = loop ? loop->GetDanceNum() : 1;
}

int CharManager_DanceFighter_Bubble::NextDance() {
    // The index moves before it is read, so with ten entries 9 is followed by 0. The array must
    // not be empty.
    m_SuccessDance2Count = (m_SuccessDance2Count + 1) % int(m_SuccessDance2Array.size());
    return m_SuccessDance2Array[size_t(m_SuccessDance2Count)];
}
