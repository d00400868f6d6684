/*
 * Holds the server's result for the screen: SetResult names the lines from the cast, sorts its own
 * list by rank and only then raises m_isRecvResult, and Fill hands the list on with the tally.
 */
#include "play/result/result_keeper.h"

#include "avatar/model/user_info.h"
#include "platform/scene/scene.h"
#include "play/cast/game_cast.h"
#include "play/result/game_result.h"

REFLECT(ResultKeeper, Component)

Ref<ResultKeeper> ResultKeeper::Find() {
    return Scene::FindFirst<ResultKeeper>(true);  // a ceremony may have put it out of sight
}

void ResultKeeper::NameLine(ResultSlot& line, const UserInfo& user) {
    line.Name = user.NickName();
    line.Level = user.Level;
    line.IsPlayer = user.IsPlayer();
}

std::shared_ptr<UserInfo> ResultKeeper::UserOf(int slot) const {
    Ref<GameCast> cast = GameCast::Find();
    return cast ? cast->GetUserInfoList().get(slot) : nullptr;
}

void ResultKeeper::SetResult(const ResultRows& result) {
    // The lines are shared, so the caller's rows get the names too. A slot without a user leaves
    // its line as it came.
    for (const std::shared_ptr<ResultSlot>& line : result)
        if (std::shared_ptr<UserInfo> user = UserOf(line->Slot)) NameLine(*line, *user);
    m_Result = result;
    // Stable, so lines of equal rank keep the order in which they came.
    std::ranges::stable_sort(m_Result, {}, &ResultSlot::Rank);
    m_isRecvResult = true;
}

void ResultKeeper::Fill(GameResult& screen, const PlayTally& tally) const {
    screen.Setting(m_Result, tally);
}
