/*
 * Runs one team's row: who is in it, what they have scored and how the beats count towards a new
 * total. The board fills it through SetInfo, then gives it scores, from which the row makes the
 * value it is sorted by, and gets a rank back. The row listens itself for players who leave; when
 * the last one has gone it tells the board, which in turn calls SetEmpty. All look-ups go through
 * m_members, where an empty entry is a place with nobody in it.
 */
#include "modes/show/board/smtb_score_slot.h"

#include "app/resources_file_define.h"
#include "avatar/model/user_info.h"
#include "core/texts/text_format.h"
#include "events/event_hub.h"
#include "modes/show/board/smtb_score.h"
#include "modes/show/board/smtb_score_beat.h"
#include "modes/team/board/crazy_count.h"
#include "modes/team/judged_player.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(SMTB_ScoreSlot, Component,
        FIELDS(m_Rank, m_Score, m_BeatScore, m_blinkTween, m_User, m_UserWifi, m_UserCrazySlot))

void SMTB_ScoreSlot::OnCreate() {
    EventHub::OnDisconnectUser.Add(this, &SMTB_ScoreSlot::DisconnectUser);
    EventHub::OnRecvPersonalScore_SMTB.Add(this, &SMTB_ScoreSlot::RecvPersonalScore_SMTB);
    m_Score->SetText("0");
    m_blinkTween->Sample(1);
    for (const Ref<Sprite>& mark : m_UserWifi) mark->SetAlpha(0);
    for (const Ref<CrazyCount>& count : m_UserCrazySlot) count->GrowRight();
}

// ---- Who

void SMTB_ScoreSlot::SetInfo(TEAM team, const std::vector<std::shared_ptr<UserInfo>>& members) {
    m_Team = team;
    m_rank = 1;
    // Both places are written, so in a team of one the second name is blank.
    for (size_t i = 0; i < m_members.size(); ++i) {
        m_members[i] = i < members.size() ? members[i] : nullptr;
        m_User[i]->SetText(m_members[i] ? m_members[i]->NickName() : "");
        if (!m_members[i]) continue;
        m_UserCrazySlot[i]->SetSlot(m_members[i]->m_SlotNum);
        if (m_members[i]->IsPlayer()) m_BeatScore->SetPlayer();
    }
}

std::vector<int> SMTB_ScoreSlot::Slots() const {
    std::vector<int> slots;
    for (const auto& member : m_members)
        if (member) slots.push_back(member->m_SlotNum);
    return slots;
}

std::shared_ptr<UserInfo> SMTB_ScoreSlot::UserIn(int slot) const {
    for (const auto& member : m_members)
        if (member && member->m_SlotNum == slot) return member;
    return nullptr;
}

void SMTB_ScoreSlot::DisconnectUser(int slotNum) {
    // Every row hears of each leaver; those of other teams stop here.
    if (!UserIn(slotNum)) return;
    for (size_t i = 0; i < m_members.size(); ++i) {
        if (!m_members[i] || m_members[i]->m_SlotNum != slotNum) continue;
        m_members[i] = nullptr;
        m_User[i]->SetText("");
        m_UserWifi[i]->SetAlpha(0);
        m_UserCrazySlot[i]->SetSlot(-1);
        m_UserCrazySlot[i]->InitCrazyCount();
    }
    // Reached only by a row that has just lost somebody, so a team that was empty from the start
    // isn't reported again.
    if (Slots().empty()) SMTB_Score::Find()->EmptySlot(m_Team);
}

// The row is moved out of sight rather than switched off, and its rank keeps it from being taken
// for the leader.
void SMTB_ScoreSlot::SetEmpty() {
    constexpr float FAR_AWAY = 5'000'000;
    m_rank = OFF_THE_BOARD;
    Object().SetLocalPosition({0, FAR_AWAY, 0});
}

// ---- How they do

void SMTB_ScoreSlot::RecvPersonalScore_SMTB(const std::vector<JudgedPlayer>& players) {
    // The mark shows while a player isn't judged yet. Players who aren't in the list keep the mark
    // they had.
    for (const JudgedPlayer& player : players)
        for (size_t i = 0; i < m_members.size(); ++i)
            if (m_members[i] && m_members[i]->m_SlotNum == player.slot)
                m_UserWifi[i]->SetAlpha(player.isJudged ? 0 : 1);
}

void SMTB_ScoreSlot::SetScore(int score, int beat) {
    constexpr int64_t BEAT = 10'000'000;  // outweighs any score
    // 3 beats and 100 points make 30,000,100, more than 2 beats and 900,000 points with
    // 20,900,000. It takes 64 bits, as 250 beats already exceed a 32-bit int.
    m_orderValue = beat * BEAT + score;
    m_Score->SetText(FillText("{0:#,##0}", score));
    // Beat() gives the new total from here on, while the digits still count towards it.
    int before = std::exchange(m_NowBeat, beat);
    if (before == beat) return;
    // Otherwise two counts would write the same digits in turn. The new one starts from the last
    // total, even if the digits hadn't reached it.
    m_counting.Stop();
    m_counting = CountTo(before, beat);
}

Routine SMTB_ScoreSlot::CountTo(int from, int to) {
    constexpr int STEPS = 10, STEPS_OF_BLINK = 4;
    for (int step = 0; step < STEPS; ++step) {
        // Blinks at steps 0, 4 and 8 of the ten, which take 1.5 seconds together.
        if (step % STEPS_OF_BLINK == 0) {
            m_blinkTween->ResetToBeginning();
            m_blinkTween->PlayForward();
        }
        // The division drops the rest: from 10 to 35 each step adds 2 and the tenth shows 30, so
        // the line after the loop sets 35. A change of less than 10 shows only there.
        m_BeatScore->SetBeatCount(from + (to - from) / STEPS * (step + 1));
        co_await Seconds(0.15);
    }
    m_BeatScore->SetBeatCount(to);
}

void SMTB_ScoreSlot::SetRank(int rank) {
    m_rank = rank;
    m_Rank->SetSpriteName(ResourcesFileDefine::Ingame_SMTB::GetSMTB_RankString(rank));
}
