/*
 * Runs the last phases of a round: the vote, the show of its result and the end of the game.
 * Answers arrive as plain calls that store what came and raise flags, while the routines wait for
 * those flags and show things in order. A result raises m_roundEnd, which cuts the clock in
 * TakeVote short and lets the popup close. ShowRoundResult and OnEndGame both go through
 * ResultAction, so a result is settled even if the end of the game stops the show before it got
 * there.
 */
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "games/party/liar/char_manager_liar.h"
#include "games/party/liar/char_slot_liar.h"
#include "games/party/liar/ingame_manager_liar.h"
#include "games/party/liar/ingame_ui_manager_liar.h"
#include "games/party/liar/stage_manager_liar.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

// ---- The vote

Routine IngameUIManager_Liar::TakeVote() {
    m_isVoted = false;
    ShowPopup("liar_popup_base_small", "liar_popup_title_vote");
    ShowRoundNumber(90, -43, 30);
    m_roundBaseSprite->Object().SetActive(true);
    for (Ref<Sprite> part : {m_roundBaseSprite, m_roundNumberSprite1, m_roundNumberSprite2}) part->MakePixelPerfect();
    for (size_t seat = 0; seat < m_charSlot.size(); ++seat) m_charSlot[seat]->OnComment(m_talks[seat].text, m_gameOver);
    m_voteTitle->SetActive(true);
    // Whoever is out of the game votes for nobody at once. Setting m_isVoted keeps the fallback
    // behind the clock from sending a second vote.
    if (m_gameOver) {
        EventHub::ReqVote(0);
        m_isVoted = true;
    }

    Begin(m_voteTime);
    co_await Step(m_voteTime,
                  {this,
                   [this](float part) {
                       // Seconds are rounded up by adding 1 before the cut: of 20 seconds, a part
                       // of 0.51 leaves 9.8, shown as 10. A part of 0 is handled apart, since it
                       // would show 21.
                       int left = part == 0 ? int(m_voteTime) : int(m_voteTime * (1 - part) + 1);
                       ShowClock(m_voteTimeGaugePanel, m_voteTimeLabel, part, left);
                   }},
                  {this, [this] { return m_roundEnd; }});
    for (Ref<CharSlot_Liar> seat : m_charSlot) seat->EndVote();
    if (!m_isVoted) EventHub::ReqVote(0);

    // The clock can run out before the result is there, so the popup stays until it comes.
    co_await Until([this] { return m_roundEnd; });
    Begin(1);
    co_await Step(1);
    m_voteTitle->SetActive(false);
    m_roundBaseSprite->Object().SetActive(false);
    HidePopup();
}

void IngameUIManager_Liar::OnChoice(int number) {
    // Numbers count from 1, the vector from 0. Clearing all seats before marking one leaves a
    // single choice when the player changes their mind.
    if (number < 1 || size_t(number) > m_charSlot.size()) return;
    for (Ref<CharSlot_Liar> seat : m_charSlot) seat->OffChoice();
    m_charSlot[size_t(number - 1)]->OnChoice();
    m_isVoted = true;
}

void IngameUIManager_Liar::OnRecvVote(uint32_t voter, uint32_t suspect) {
    Ref<CharSlot_Liar> from = SeatOf(voter), to = SeatOf(suspect);
    // Without a seat for both, nothing is shown, not even that the voter has voted.
    if (!from || !to) return;
    to->OnVote(from->Number());
    from->OnVoted();
}

// ---- What it has brought

void IngameUIManager_Liar::OnRoundResult(const LiarRoundResult& result) {
    m_result = result;
    m_changedMoney = result.fund;
    m_resultKeywordLabel->SetText(result.keyword);
    // Makes ResultAction settle this new result. m_result is filled before m_roundEnd is raised,
    // because what follows the wait for that flag reads it.
    m_isSettled = false;
    m_roundEnd = true;
    m_endGame = result.nextRound == 0;
}

Routine IngameUIManager_Liar::ShowRoundResult() {
    static constexpr glm::vec3 STAMPS[] = {{-392, 10, 0}, {-242, 50, 0}, {-72, 80, 0},
                                           {72, 80, 0},   {242, 50, 0},  {392, 10, 0}};
    constexpr float ASIDE = 359;
    SoundManager& sound = *SoundManager::Inst();
    Begin(9.5);
    co_await Fade(m_blackout, true, 1);
    ShowEmotionButtons(0, false);
    // The screen is dark here, so the seats lose their votes unseen.
    for (Ref<CharSlot_Liar> seat : m_charSlot) {
        seat->OnUnactive();
        seat->ResetVote();
    }
    co_await Step(1);
    co_await Fade(m_blackout, false, 1);

    bool isLiarWin = m_result.isLiarWin;
    ResultAction();
    m_charMgr->PlayRoundResult(m_result.liarUID, isLiarWin);
    sound.PlaySE(eSoundEffect::Liar_liaropen);
    if (Ref<CharSlot_Liar> liar = SeatOf(m_result.liarUID)) {
        m_stageMgr->OnSpotlightLiar(liar->Number() - 1, isLiarWin);
        m_liarSprite->Object().SetLocalPosition(STAMPS[liar->Number() - 1]);
    }
    co_await LandStamp(m_liarSprite);
    if (isLiarWin) sound.PlaySE(eSoundEffect::RPS_coin);
    co_await Step(2.6);

    if (isLiarWin) {
        // The fund is what the pot holds after the round, while DecreaseGold wants the difference:
        // from 3000 to 1200 it is 1800. The min gives 0 where a larger fund would make the
        // unsigned subtraction wrap. IncreaseGold below takes the new total itself.
        m_stageMgr->DecreaseGold(m_prizeMoney - std::min(m_prizeMoney, m_changedMoney));
    } else {
        sound.PlaySE(eSoundEffect::Liar_liarlose);
        m_stageMgr->IncreaseGold(m_changedMoney, int(m_bettingType));
    }
    m_resultSprite->SetSpriteName(isLiarWin ? "liar_result_win" : "liar_result_defeat");
    m_resultSprite->MakePixelPerfect();
    m_resultSprite->Object().SetActive(true);
    co_await Step(0.2, {this, [this](float part) {
                            // Grows past full size and settles back: 0.6 at a part of 0.35, 1.2 at
                            // 0.7, 1.1 at 0.85 and 1 at the end.
                            float scale = part <= 0.7f ? part / 0.7f * 1.2f : 1.2f - (part - 0.7f) / 0.3f * 0.2f;
                            m_resultSprite->Object().SetLocalScale({scale, scale, 1});
                        }});
    co_await Step(1);
    m_resultKeywordSprite->Object().SetActive(true);
    co_await Step(0.5, {this, [this](float part) {
                            m_resultKeywordSprite->Object().SetLocalPosition({(1 - part) * ASIDE, 0, 0});
                        }});
    co_await Step(2);
    for (Ref<Sprite> part : {m_liarSprite, m_resultSprite, m_resultKeywordSprite}) part->Object().SetActive(false);
}

// Of those with the same gold, whom the server names first.
void IngameUIManager_Liar::FindWinner() {
    m_winnerSlot = 0;
    // Starting from no player instead of from 0 finds a winner even if everybody lost: of -500 and
    // -200, the -200 wins.
    const LiarPlayer* best = nullptr;
    for (const LiarPlayer& player : m_result.players)
        if (!best || player.money > best->money) best = &player;
    if (!best) return;
    m_winnerGold = best->money;
    if (GameCast::User user = m_charMgr->UserOf(best->uid)) m_winnerSlot = user->m_SlotNum;
}

// Once for each result: the game's end comes back to the last one.
void IngameUIManager_Liar::ResultAction() {
    FindWinner();
    if (std::exchange(m_isSettled, true)) return;
    // An observer gets 0 in place of a UID, so that no player's bankruptcy or gold is taken for
    // their own.
    uint32_t own = PlayerInfo::Inst()->IsObserver() ? 0 : PlayerInfo::Inst()->m_UID;
    for (const LiarPlayer& player : m_result.players) {
        if (!player.isBankrupt) continue;
        if (Ref<CharSlot_Liar> seat = SeatOf(player.uid)) seat->OnBankrupt();
        if (player.uid == own) m_gameOver = true;
    }
    Ref<CharSlot_Liar> seat = SeatOf(own);
    // A loss comes as a negative number.
    if (seat && m_result.liarUID == own)
        seat->SetGold(m_result.isLiarWin, uint32_t(std::abs(int64_t(m_result.liarCaptureMoney))), m_currentMoney);
}

// ---- The end

void IngameUIManager_Liar::OnEndGame() {
    StopClock();
    // The running show has to stop before EndGame starts, or both would work on the same sprites.
    StopAll();
    InitializeImageResources(false);
    ResultAction();
    m_endGame = true;
    m_part = EndGame();
}

Routine IngameUIManager_Liar::EndGame() {
    ShowEmotionButtons(0, false);
    Begin(0);
    if (m_changedMoney != 0) {
        for (Ref<CharSlot_Liar> seat : m_charSlot) seat->OnActive();
        co_await Step(3);
    }
    for (Ref<CharSlot_Liar> seat : m_charSlot) seat->CloseSlot();
    EventHub::HideNameTag(true);
    m_resultSprite->SetSpriteName("liar_result_best");
    m_resultSprite->MakePixelPerfect();
    // The show may have been stopped in the middle of the bounce, which leaves the sprite at some
    // other scale.
    m_resultSprite->Object().SetLocalScale(glm::vec3(1));
    m_resultSprite->Object().SetActive(true);
    m_charMgr->PlayEmotion(m_winnerSlot, "LG_Victory");
    m_stageMgr->OnOutro(m_winnerSlot, m_winnerGold);
    co_await Step(5);
    m_liarMgr->StopGame();
}
