/*
 * Ties a board of notes to the couple on whose page it lies. The same class serves as love talk
 * and as guest book: m_type decides which notes it takes in and which requests it sends. New notes
 * arrive through EventHub, while older ones are asked for through the manager's Net.
 */
#include "social/couple/couple_talk_ui.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_manager.h"
#include "social/couple/couple_ui.h"
#include "social/couple/net_component_req_couple.h"
#include "social/notes/talk_sorting.h"

REFLECT(CoupleTalk_UI, NoteBoard, FIELDS(m_type))

void CoupleTalk_UI::OnCreate() {
    NoteBoard::OnCreate();
    EventHub::OnAddCoupleTalk.Add(this, &CoupleTalk_UI::AddCoupleTalk);
}

CoupleUI& CoupleTalk_UI::Window() const {
    return *Object().GetInParents<CoupleUI>(true);
}

// Both lists hear of every note. The player's own talk also comes while another couple's page is open, which shows
// none.
void CoupleTalk_UI::AddCoupleTalk(const std::shared_ptr<TalkInfo>& note) {
    if (note->Type == m_type) m_TalkSort->AddInfo(note);
}

bool CoupleTalk_UI::MayDelete(const TalkInfo& note) const {
    // In their own guest book the two may delete anybody's note. Elsewhere, their own talk
    // included, players delete only what they wrote.
    bool isOwnBook = m_type == TalkInfo::TalkType::COUPLE_GUEST_BOOK && !Window().IsAnotherCouple();
    return isOwnBook || note.Writer_UID == PlayerInfo::Inst()->m_UID;
}

void CoupleTalk_UI::ReadOldTalk(uint64_t below) {
    NetComponent_ReqCouple& net = *CoupleManager::Inst()->Net;
    // The couple is the page's, which needn't be the player's own.
    uint32_t couple = Window().Data().CoupleUID;
    m_type == TalkInfo::TalkType::COUPLE_TALK ? net.ReadLoveTalk(couple, below) : net.ReadGuestBook(couple, below);
}

Reply CoupleTalk_UI::AskDelete(uint64_t talkUID) {
    NetComponent_ReqCouple& net = *CoupleManager::Inst()->Net;
    return m_type == TalkInfo::TalkType::COUPLE_TALK ? net.DeleteLoveTalk(talkUID) : net.DeleteGuestBook(talkUID);
}
