/*
 * Seats the candidates with their buttons and counts, and closes the voting when the player's
 * beads or the time run out. StartVote starts m_CountSprite, which is given EndVoteUISetting to
 * call; IsVoting merely asks that counter. Clicks leave through the callback handed to StartVote,
 * and counts come in through SetSlotBead and SetTotalBead.
 */
#include "modes/title_match/hud/title_match_vote.h"

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "modes/outcome/vote_count.h"
#include "modes/title_match/hud/beads.h"

REFLECT(TitleMatch_Candidate, Component, FIELDS(m_votes, m_button), METHODS(OnClick))
REFLECT(TitleMatch_Vote, Component, FIELDS(m_LabelImage, m_VoteResult, m_CountSprite, m_BeadCount, m_candidates))

// ---- One of them

void TitleMatch_Candidate::Show(uint32_t uid, Callback<void(uint32_t uid)> vote) {
    m_uid = uid;
    m_vote = std::move(vote);
    Object().SetActive(true);
    m_button->SetActive(!PlayerInfo::Inst()->IsObserver());
}

void TitleMatch_Candidate::OnClick() {
    m_vote(m_uid);
}

void TitleMatch_Candidate::SetCount(uint32_t votes) {
    m_votes->SetCount(votes);
}

void TitleMatch_Candidate::CloseVote() {
    m_button->SetActive(false);
}

// ---- The vote

void TitleMatch_Vote::OnCreate() {
    for (const Ref<TitleMatch_Candidate>& candidate : m_candidates) candidate->Object().SetActive(false);
    m_VoteResult->SetActive(false);
}

void TitleMatch_Vote::StartVote(const Avatars& avatars, Callback<void(uint32_t uid)> vote) {
    // Slots go outwards from the middle by turns: slot 0 at -0.5, slot 1 at 0.6, slot 2 at -1.6,
    // so neighbours stand 1.1 apart. Six places bound how many can be shown.
    constexpr float PLACES[] = {-0.5f, 0.6f, -1.6f, 1.7f, -2.7f, 2.8f};
    for (size_t i = 0; i < std::min(avatars.size(), m_candidates.size()); ++i) {
        avatars[i]->Object().SetPosition({PLACES[i], 0, 1});
        m_candidates[i]->Show(avatars[i]->m_UID(), vote);
    }
    // After the loop, since Show turns the buttons on. SetTotalBead has to come before this: a
    // later count above 0 doesn't bring the buttons back.
    if (!m_hasBeads) CloseVotes();
    m_CountSprite->Begin({this, &TitleMatch_Vote::EndVoteUISetting});
}

bool TitleMatch_Vote::IsVoting() const {
    return m_CountSprite->IsRunning();
}

void TitleMatch_Vote::EndVoteUISetting() {
    m_CountSprite->Hide();
    m_LabelImage->SetActive(false);
    m_BeadCount->Object().SetActive(false);
    CloseVotes();
    m_VoteResult->SetActive(true);
}

void TitleMatch_Vote::CloseVotes() {
    for (const Ref<TitleMatch_Candidate>& candidate : m_candidates) candidate->CloseVote();
}

void TitleMatch_Vote::SetSlotBead(uint32_t count, uint32_t uid) {
    // A uid that no candidate has is ignored.
    auto candidate = std::ranges::find(m_candidates, uid, [](const auto& one) { return one->UID(); });
    if (candidate != m_candidates.end()) (*candidate)->SetCount(count);
}

void TitleMatch_Vote::SetTotalBead(uint32_t count) {
    m_BeadCount->SetCount(count);
    m_hasBeads = count > 0;
    if (!m_hasBeads) CloseVotes();
}

void TitleMatch_Vote::RemoveUser(uint32_t uid) {
    // The uid stays, so a later count still finds its hidden candidate.
    for (const Ref<TitleMatch_Candidate>& candidate : m_candidates)
        if (candidate->UID() == uid) candidate->Object().SetActive(false);
}
