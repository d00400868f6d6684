/*
 * Plays the second half of a round: the bet, a reminder of the role, the explanations in order of
 * the seats, and the way to the vote. SecondHalf awaits these parts in m_phase, while each
 * explanation runs on its own in m_part. The server's messages do not show phases themselves; they
 * change m_talks and m_talkIndex or stop m_part, and the loop in TakeTurns goes on from there.
 * m_nowChatting is true only while the player's own input is open.
 */
#include "avatar/animation/animation_records.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/widgets/custom_ui_input.h"
#include "games/party/liar/char_manager_liar.h"
#include "games/party/liar/char_slot_liar.h"
#include "games/party/liar/ingame_manager_liar.h"
#include "games/party/liar/ingame_ui_manager_liar.h"
#include "games/party/liar/stage_manager_liar.h"
#include "platform/scene/time.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "room/emotes/emotion_manager.h"
#include "social/chat/full_chat_window.h"

static constexpr double TALK_TIME = 15, BOX_MOVES = 0.35;

void IngameUIManager_Liar::OnRoundSecondHalf(int round, LiarBet bettingType, bool isAllin, uint32_t bettingMoney) {
    StopAll();
    InitializeImageResources(false);
    m_bettingType = bettingType;
    m_isAllin = isAllin;
    m_bettingMoney = bettingMoney;
    m_currentRound = std::min(round, 99);
    m_talkIndex = 0;
    // An entry still marked as done from the last round would end the new explanation at once.
    m_talks = {};
    m_phase = SecondHalf();
}

Routine IngameUIManager_Liar::SecondHalf() {
    co_await ShowBet();
    co_await RemindOfRole();
    co_await TakeTurns();
    co_await LeaveTurns();
    co_await TakeVote();
    co_await ShowRoundResult();
    m_roundBaseSprite->Object().SetActive(false);
    // After the last round nothing more is asked for. Otherwise the seats and gestures are
    // released before the next round is requested.
    if (m_endGame) {
        co_await EndGame();
        co_return;
    }
    for (Ref<CharSlot_Liar> seat : m_charSlot) seat->OnActive();
    ShowEmotionButtons(1, true);
    if (!PlayerInfo::Inst()->IsObserver()) m_initializeGame();
}

// ---- What was bet

Routine IngameUIManager_Liar::ShowBet() {
    Begin(2);
    ShowRoundNumber(65, -30, 20);
    m_roundBaseSprite->SetWidth(200);
    for (Ref<Sprite> digit : {m_roundNumberSprite1, m_roundNumberSprite2}) digit->SetWidth(22);
    m_fundSprite->Object().SetActive(true);
    m_fundLabel->SetText("0");
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_SMTB_Roll);
    co_await Step(1, {this, [this](float part) {
                          // Multiplied as double because a float is exact only up to 16,777,216
                          // for whole numbers. So a bet of 20,000,001 still ends on its last
                          // digit.
                          m_fundLabel->SetText(std::to_string(uint32_t(double(part) * m_bettingMoney)));
                      }});

    // All-in goes before the type of the bet. The minimum gets no stamp and just waits out the
    // second that is left.
    const char* stamp = m_isAllin                        ? "liar_round_betting_AllIn"
                        : m_bettingType == LiarBet::Max  ? "liar_round_betting_max"
                        : m_bettingType == LiarBet::Half ? "liar_round_betting_half"
                                                         : nullptr;
    if (!stamp) {
        co_await Step(1);
        co_return;
    }
    m_fundBettingSprite->SetSpriteName(stamp);
    m_fundBettingSprite->MakePixelPerfect();
    co_await LandStamp(m_fundBettingSprite);
    co_await Step(0.8);
}

// The screen stays black until the first speaker is in the picture.
Routine IngameUIManager_Liar::RemindOfRole() {
    // The announcement takes about 5.67 seconds with this hold; the other 0.5 is the fade with
    // which TakeTurns lifts the blackout.
    co_await Announce({.length = 6.1666665,
                       .hold = 3,
                       .character = m_isLiar ? "liar_character_liar" : "liar_character_citizen",
                       .captions = {m_isLiar ? m_liarText : m_citizenText},
                       .clip = m_wideTextCliping});
    MoveBox(0);
}

// ---- One speaker after the other

// From the one whose turn it is on.
int IngameUIManager_Liar::NextSpeaker() const {
    // Passes over seats that are empty or whose player has quit or is bankrupt. If 2 has quit and
    // 3 is empty, a turn at 2 goes to 4; if nobody is left, the result is SEATS.
    int seat = m_talkIndex;
    auto speaks = [this](int index) {
        const std::shared_ptr<UserInfo>& user = m_charSlot[size_t(index)]->GetInfo();
        return user && !user->isQuit && !user->isGameOver;
    };
    while (seat < SEATS && !speaks(seat)) ++seat;
    return seat;
}

void IngameUIManager_Liar::PointAt(Ref<CharSlot_Liar> speaker) {
    for (Ref<CharSlot_Liar> seat : m_charSlot) seat->SetTurnSprite(seat == speaker);
}

Routine IngameUIManager_Liar::TakeTurns() {
    // The index is moved by Explain at its end, by OnNextTalker or by OnGotoVote. Looking for the
    // speaker anew each time also skips players who have left since.
    while ((m_talkIndex = NextSpeaker()) < SEATS) {
        int turn = m_talkIndex;
        Ref<CharSlot_Liar> seat = m_charSlot[size_t(turn)];
        int slot = seat->GetInfo()->m_SlotNum;
        PointAt(seat);
        m_stageMgr->SetTarget(m_charMgr->HeadOf(slot), m_talkIndex);
        m_charMgr->PlayEmotion(slot, DANCETYPE::LG_Explain);
        seat->StopEmotion();
        if (!m_nowExplain) {
            co_await Fade(m_blackout, false, 0.5);
            CloseCaptions();
            m_nowExplain = true;
            for (size_t low : {4, 5}) m_charSlot[low]->OnExplain(true);
            // The fade takes half a second. On the second pass m_nowExplain is set, so the
            // blackout is not faded again.
            if (NextSpeaker() != turn) continue;  // who was to begin has left meanwhile
        }
        // Kept apart from m_phase so that the server can stop one explanation without ending the
        // loop. Waiting for it to stop running covers both a finished and a stopped one.
        m_part = Explain(m_talkIndex, IsOwnSlot(slot));
        co_await NextFrame();
        co_await Until([this] { return !m_part.IsRunning(); });
        m_charMgr->PlayEmotion(slot, DANCETYPE::LG_Idle);
    }
}

void IngameUIManager_Liar::MoveBox(float up) {
    constexpr float BELOW = -614, HEIGHT = 254;
    m_chatBox->SetActive(true);
    m_chatBox->SetLocalPosition({0, BELOW + up * HEIGHT, 0});
}

void IngameUIManager_Liar::BeginTyping() {
    m_chatLabel->Object().SetActive(false);
    m_chatInput->GetLabel()->Object().SetActive(true);
    m_chatInput->SetValue("");
    // Attached after the input has been emptied, so that emptying it cannot send anything.
    // DisableExplain clears the handlers, or they would pile up from turn to turn.
    m_chatInput->ChangeHandlers().Add({this, &IngameUIManager_Liar::SendExplain});
    m_chatButton->SetActive(true);
    m_chatInputLineSprite->Object().SetActive(true);
    ShowEmotionButtons(0.5f, false);
}

// The server expects a word of every listener too.
void IngameUIManager_Liar::BeginListening(int seat) {
    m_liarMgr->Liar().ReqExplain(true, "");
    m_chatLabel->Object().SetActive(true);
    // The server's word may have come before this client got here, so what is stored is shown at
    // once.
    m_chatLabel->SetText(m_talks[size_t(seat)].text);
    m_chatLineSprite->Object().SetActive(true);
    m_chatInput->GetLabel()->Object().SetActive(false);
}

Routine IngameUIManager_Liar::Explain(int seat, bool isOwn) {
    const Callback<bool()> isDone{this, [this, seat] { return m_talks[size_t(seat)].isDone; }};
    if (m_nowChatting) DisableExplain();  // the server has cut the player short
    ResetInput();
    Begin(BOX_MOVES + TALK_TIME);
    ShowClock(m_chatGaugePanel, m_chatTimeLabel, 0, int(TALK_TIME));
    if (isOwn)
        BeginTyping();
    else
        BeginListening(seat);
    co_await Step(BOX_MOVES, {this, &IngameUIManager_Liar::MoveBox});
    // The input opens only when the box is fully up, and m_nowChatting is set with it.
    if (isOwn) {
        FullChatWindow::Inst()->OnHideKeyboard(true);
        m_nowChatting = true;
        m_chatInput->Object().Get<TouchBox>()->SetEnabled(true);
        m_chatInput->SetSelected(true);
    }
    SoundManager::Inst()->PlaySeAssetBundle(eSoundEffect::QZ_Timer, false, LiarSounds::CLOCK, true);
    // The player may have left while the box was rising, and then the seat has no info.
    m_confuse = Hesitate(m_charSlot[size_t(seat)]->GetInfo() ? m_charSlot[size_t(seat)]->GetInfo()->m_SlotNum : -1);

    co_await Step(TALK_TIME,
                  {this,
                   [this](float part) {
                       // Halfway 16 - 7.5 gives 8. The end would give 1, so it is set to 0.
                       int left = part == 1 ? 0 : int(TALK_TIME + 1 - part * TALK_TIME);
                       ShowClock(m_chatGaugePanel, m_chatTimeLabel, part, left);
                   }},
                  isDone);
    m_confuse.Stop();
    // If the server has ended the turn, the input is only closed; if the time has run out, the
    // text is sent as final first. Either way the box stays until the server confirms.
    if (m_nowChatting) isDone() ? DisableExplain() : DoneExplain();  // else the player has sent it
    co_await Until([isDone] { return isDone(); });

    // The wait for the server has no fixed length, so the closing moves are planned anew from
    // here.
    Begin(1 + BOX_MOVES);
    co_await Step(1);
    co_await Step(BOX_MOVES, {this, [this](float part) { MoveBox(1 - part); }});
    m_chatBox->SetActive(false);
    ResetInput();
    ++m_talkIndex;
}

// ---- Hesitation: who says nothing for a while begins to sweat

Routine IngameUIManager_Liar::Hesitate(int slot) {
    constexpr double PATIENCE = 3;
    m_confuseSlot = slot;
    co_await Seconds(PATIENCE);
    auto sweat = EmotionManager::Inst()->GetEmotionAniInfo("LG_Sweat", PlayerInfo::Inst()->m_Figure);
    if (!sweat) co_return;
    m_charMgr->PlayEmotionAnotherName(slot, "LG_Sweat", "Fail");
    if (Ref<CharSlot_Liar> seat = SeatOfSlot(slot)) seat->OnEmotion(*sweat);
    // Keeps m_confuse running for as long as the gesture lasts, so that OnExplain can still break
    // it off when a word arrives.
    co_await Seconds(sweat->PlayTime);
}

// ---- What the server says of it

void IngameUIManager_Liar::OnExplain(bool isDone, const std::string& talk, int order) {
    if (order < 1 || order > SEATS) return;
    int seat = order - 1;
    // Replaces the entry, since each message carries the whole text so far and not an addition.
    m_talks[size_t(seat)] = {talk, isDone};
    if (m_confuse.IsRunning()) {
        m_confuse.Stop();
        if (Ref<CharSlot_Liar> silent = SeatOfSlot(m_confuseSlot)) silent->StopEmotion();
        m_charMgr->PlayEmotion(m_confuseSlot, DANCETYPE::LG_Explain);
    }
    // What the player types is there already, and would jump back to what it was when it was sent.
    if (seat == m_talkIndex && !m_nowChatting) {
        // A listener sees the text in m_chatLabel. The speaker's own client has that one switched
        // off, so after sending it shows the final text in the input's label.
        Ref<Label> typed = m_chatInput->GetLabel();
        Ref<Label> shown = m_chatLabel->Object().IsSelfActive() ? m_chatLabel : typed;
        if (shown->Object().IsSelfActive()) shown->SetText(talk);
    }
    if (isDone) StopClock();
}

void IngameUIManager_Liar::StopClock() {
    SoundManager::Inst()->StopSE(LiarSounds::CLOCK, true);
}

void IngameUIManager_Liar::OnNextTalker(uint32_t talker) {
    // Seats number from 1 and the index from 0. If the player's own turn is cut off here,
    // m_nowChatting stays set and the next Explain closes the input.
    if (Ref<CharSlot_Liar> seat = SeatOf(talker)) m_talkIndex = seat->Number() - 1;
    m_part.Stop();
    m_confuse.Stop();
}

void IngameUIManager_Liar::OnGotoVote() {
    StopClock();
    // Past the last seat, so the loop in TakeTurns finds no speaker and ends.
    m_talkIndex = SEATS;
    m_part.Stop();
    m_confuse.Stop();
}

// ---- The player's own word

void IngameUIManager_Liar::SendExplain() {
    // Runs on every change of the input and sends the whole text, marked as not yet final.
    m_liarMgr->Liar().ReqExplain(false, m_chatInput->Value());
    m_chatInput->GetLabel()->SetText(m_chatInput->Value());
}

void IngameUIManager_Liar::DoneExplain() {
    m_liarMgr->Liar().ReqExplain(true, m_chatInput->Value());
    DisableExplain();
}

void IngameUIManager_Liar::DisableExplain() {
    // Saved before the input is cleaned up and put back on the label afterwards, so the player's
    // words stay readable until the box goes down.
    std::string text = m_chatInput->Value();
    m_chatInput->ChangeHandlers().Clear();
    m_chatInput->CloseCode();
    m_chatInput->RemoveFocus();
    m_chatInput->Cleanup();
    m_chatInput->GetLabel()->SetText(text);
    m_chatInput->Object().Get<TouchBox>()->SetEnabled(false);
    m_chatButton->SetActive(false);
    FullChatWindow::Inst()->OnHideKeyboard(true);
    m_nowChatting = false;
    ShowEmotionButtons(1, true);
}

// ---- All have spoken

// Also when a round is broken off in the middle of an explanation.
void IngameUIManager_Liar::LeaveSpeaker() {
    m_nowExplain = m_nowChatting = false;
    for (size_t low : {4, 5}) m_charSlot[low]->OnExplain(false);
    m_charMgr->StopExplaining();
    m_stageMgr->ResetTarget();
    PointAt(nullptr);
}

Routine IngameUIManager_Liar::LeaveTurns() {
    for (size_t low : {4, 5}) m_charSlot[low]->OnExplain(false);
    Begin(1.5);
    CloseCaptions();
    co_await Fade(m_blackout, true, 0.5);
    // Done under the full blackout, so the change of the camera's target and of the characters is
    // not seen.
    LeaveSpeaker();
    m_fundSprite->Object().SetActive(false);
    m_chatBox->SetActive(false);
    co_await Step(0.5);
    co_await Fade(m_blackout, false, 0.5);
}
