/*
 * Draws a player's row from what DanceFighterManager knows of the duel. SetOrder cuts the balls to
 * the number needed, ShowTurn sets the badge by turn and place, and RoundComplete redraws base,
 * badge and balls. m_isNowPlayer carries the turn from one RoundComplete to the next, so that the
 * row still knows whether its player danced the round just judged.
 */
#include "modes/fighter/board/dance_fighter_score_slot.h"

#include "avatar/model/user_info.h"
#include "modes/fighter/board/ts_score_dancefighter.h"
#include "modes/fighter/hud/dance_fighter_manager.h"
#include "platform/ui/sprite.h"

REFLECT(DanceFighter_Score_Slot, TS_Score_Slot, FIELDS(m_uiNowPlayer, m_spriteBall))

void DanceFighter_Score_Slot::OnStart() {
    m_uiNowPlayer->SetAlpha(0);
    SetWinCount(false, 0);
}

void DanceFighter_Score_Slot::SetOrder(size_t balls) {
    // The list can only shrink: with 4 sprites, 2 balls leave 2, and asking for 3 later still
    // gives 2.
    m_spriteBall.resize(std::min(balls, m_spriteBall.size()));
    ShowTurn();
}

bool DanceFighter_Score_Slot::IsNowPlayer() const {
    return User() && DanceFighterManager::Find()->GetCurTeamUID(Team()) == User()->m_UID;
}

void DanceFighter_Score_Slot::ShowTurn() {
    constexpr int BADGE = 28, BADGE_OF_DANCER = 38;
    const char* colour = Team() == TEAM::TEAM_A ? "red" : "blue";
    bool isDancing = IsNowPlayer();
    int place = Object().GetInParents<TS_Score_Dancefighter>()->PlaceOf(Slot());
    m_uiNowPlayer->SetAlpha(isDancing);
    // Place 2 gives pos02; places from 3 on, and 0 for a slot outside the order, give pos03.
    RankSprite->SetSpriteName(isDancing    ? fmt::format("rank_figher_{}", colour)
                              : place == 1 ? fmt::format("rank_survival_{}_pos00", colour)
                                           : fmt::format("rank_survival_{}_pos0{}", colour, place == 2 ? 2 : 3));
    int size = isDancing ? BADGE_OF_DANCER : BADGE;
    RankSprite->SetSize(size, size);
}

// ---- Rounds

void DanceFighter_Score_Slot::RoundComplete() {
    if (!User()) return;
    const DanceFighterManager& duel = *DanceFighterManager::Find();
    const auto& rows = duel.GetRecvScore().user;
    auto own = std::ranges::find(rows, Slot(), &DanceFighter_RecvUser::slot);
    int wins = own == rows.end() ? 0 : own->wincount;
    bool isMirrored = wins > 0 && Team() == TEAM::TEAM_B;
    BaseSprite->SetFlip(isMirrored ? Sprite::Flip::Horizontally : Sprite::Flip::Nothing);
    if (wins > 0)
        BaseSprite->SetSpriteName("rank_ace_base");
    else
        ShowBase("rank_survival_red_base", "rank_survival_blue_base");
    ShowTurn();
    bool hasDanced = std::exchange(m_isNowPlayer, IsNowPlayer());
    // A flash still running would overwrite the balls set next.
    co_WinCountAction.Stop();
    SetWinCount(m_isNowPlayer && wins > 0, wins);
    if (hasDanced && duel.GetWideWinner() == Team()) co_WinCountAction = Co_WinCountAction();
}

void DanceFighter_Score_Slot::SetWinCount(bool on, int count) {
    for (size_t i = 0; i < m_spriteBall.size(); ++i) {
        m_spriteBall[i]->SetAlpha(on);
        // With a count of 2 and 3 balls, the first two are on and the third is off.
        m_spriteBall[i]->SetSpriteName(int(i) < count ? "fighter_ball_on" : "fighter_ball_off");
    }
}

// All are won, and it begins anew.
Routine DanceFighter_Score_Slot::Co_WinCountAction() {
    constexpr int FLASHES = 3;
    constexpr float DELAY = 0.3f;
    // Three flashes of 0.3 seconds on and 0.3 off take 1.8 seconds and leave the balls hidden.
    for (int flash = 0; flash < FLASHES; ++flash) {
        SetWinCount(true, int(m_spriteBall.size()));
        co_await Seconds(DELAY);
        SetWinCount(false, 0);
        co_await Seconds(DELAY);
    }
}
