/*
 * Chooses the record to dance against, and turns it into a user in the HandOver.
 */
#include "play/launch/recorded_opponent.h"

#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "play/row/mode_row.h"
#include "social/ranking/play_data.h"

namespace RecordedOpponent {

std::shared_ptr<PlayData> CheckShadow(std::shared_ptr<PlayData> topRecord, std::shared_ptr<PlayData> yourRecord) {
    constexpr float NEAR_THE_TOP = 0.9f;
    if (!topRecord || !topRecord->IsAvailable) return nullptr;
    // With a top score of 1000, an own score of 800 is below 900 and is chosen, while 950 gives
    // the top record.
    bool isFarBelow = yourRecord && yourRecord->IsAvailable &&
                      float(topRecord->TotalScore) * NEAR_THE_TOP > float(yourRecord->TotalScore);
    return isFarBelow ? yourRecord : topRecord;
}

int Join(HandOver& game, const PlayData& record, uint32_t playerUid) {
    constexpr int LAST_SLOT = 5;
    std::shared_ptr<UserInfo> opponent = CustomFunction::PlayDataToUserInfo(record);
    // Users are keyed by UID, so the player's own record would otherwise replace the player.
    if (opponent->m_UID == playerUid) ++opponent->m_UID;
    // The player must be among the users already.
    int own = game.users.get(playerUid)->m_SlotNum;
    // Slot 2 gives 3, and slot 5 wraps to 0.
    opponent->m_SlotNum = own < LAST_SLOT ? own + 1 : 0;
    game.users[opponent->m_UID] = opponent;
    return opponent->m_SlotNum;
}

}  // namespace RecordedOpponent
