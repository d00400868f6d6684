/*
 * Seats a dancer by the user's own slot number, ignoring the index passed in, and hands whoever
 * leaves to the PoolStage for both styles.
 */
#include "modes/pool_party/stage/pool_dancers.h"

#include "avatar/model/user_info.h"

REFLECT(CharManager_PoolParty_Classic, CharManager_Classic)
REFLECT(CharManager_PoolParty_Bubble, CharManager_Bubble)

template <class Base>
int PoolDancers<Base>::SpotOf(const UserInfo& user, int) const {
    return user.m_SlotNum;
}

template <class Base>
void PoolDancers<Base>::OnUserLeaves(const UserInfo& user) {
    m_stage->Leave(user.m_SlotNum);
}

template class PoolDancers<CharManager_Classic>;
template class PoolDancers<CharManager_Bubble>;
