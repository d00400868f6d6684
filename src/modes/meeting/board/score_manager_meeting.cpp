/*
 * Keeps the score board of the meeting mode, whose rows show each dancer's role and who is the
 * partner at the moment. The board gives out the roles in Init, once MeetingMode_UI has them, and
 * then raises the change of partner itself so that the rows mark themselves. Partner scores and
 * later changes reach the rows straight from the hub.
 */
#include "modes/meeting/board/score_manager_meeting.h"

#include "app/resources_file_define.h"
#include "events/event_hub.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "platform/ui/sprite.h"

REFLECT(ScoreSlot_Meeting, Score_Classic, FIELDS(m_Partner))
REFLECT(ScoreManager_Meeting, ScoreManager_Classic)

using Sprites = ResourcesFileDefine::InGame_Meeting;

// ---- A row

void ScoreSlot_Meeting::OnStart() {
    Score_Classic::OnStart();
    m_Partner->SetActive(false);
    EventHub::OnRecvPartnerScore.Add(this, &ScoreSlot_Meeting::RecvPartnerScore);
    EventHub::OnRecvMeetingChangePartner.Add(this, &ScoreSlot_Meeting::MeetingChangePartner);
}

void ScoreSlot_Meeting::SetRole(MeetingGenderType type) {
    m_Type = type;
    m_BaseSprite->SetSpriteName(MeetingTurns::IsMan(type) ? Sprites::Base_Male : Sprites::Base_Female);
}

void ScoreSlot_Meeting::RecvPartnerScore(uint32_t, uint32_t, uint32_t score, int slot, MISSION_JUDGE) {
    if (!IsOf(slot)) return;
    m_Score += score;
    ScoreUpdate();
}

void ScoreSlot_Meeting::MeetingChangePartner(MeetingGenderType type) {
    // None is ruled out, or rows without a role would light up while there is no partner.
    bool isPartner = m_Type == type && type != MeetingGenderType::None;
    m_Partner->SetActive(isPartner);
    m_RankSprite->SetSpriteName(isPartner || m_isPlayer() ? Sprites::Rank_Active : Sprites::Rank_Unactive);
}

// ---- The board

void ScoreManager_Meeting::OnStart() {
    ScoreManager_Classic::OnStart();
    EventHub::OnRecvMeetingInitComplete.Add(this, &ScoreManager_Meeting::Init);
    // If the roles were settled before this board started, the event has already passed, so Init
    // is called here.
    if (MeetingMode_UI::Inst() && MeetingMode_UI::Inst()->IsInit()) Init();
}

void ScoreManager_Meeting::Init() {
    for (const Ref<Score_Classic>& row : m_ScoreSorting)
        static_cast<ScoreSlot_Meeting&>(*row).SetRole(MeetingMode_UI::Inst()->GetType(row->m_Slot));
    UpdateScore();
    UpdatePos();
    // Has to follow SetRole, since the rows compare the partner's type with their own.
    EventHub::RecvMeetingChangePartner(MeetingMode_UI::Inst()->PartnerType());
}

uint32_t ScoreManager_Meeting::RankedBy(const Score_Classic& row) const {
    return static_cast<const ScoreSlot_Meeting&>(row).Order();
}

// All have had the time to report.
void ScoreManager_Meeting::RecvCheck() {
    EventHub::ScoreUpdate();
}

void ScoreManager_Meeting::Disconnect(int slotNum) {
    ScoreManager_Classic::Disconnect(slotNum);
    EventHub::ScoreUpdate();
}

std::vector<int> ScoreManager_Meeting::GetWinnerSlot() const {
    std::vector<int> best;
    // Gives two entries, the man's slot first; -1 stands for a sex that has no row.
    for (auto isOfSex : {&MeetingTurns::IsMan, &MeetingTurns::IsWoman}) {
        int slot = -1;
        for (const Ref<Score_Classic>& row : m_ScoreSorting) {
            // Only a higher score takes the lead, so in a tie the row that comes first in
            // m_ScoreSorting keeps it.
            bool leads = slot < 0 || row->m_Score > GetScore(slot);
            if (leads && isOfSex(static_cast<ScoreSlot_Meeting&>(*row).Role())) slot = row->m_Slot;
        }
        best.push_back(slot);
    }
    return best;
}
