/*
 * Shows one player's guest book and lets notes be read, written and deleted. Open picks the owner
 * and requests the notes, which arrive one by one through the event hub and are sorted into the
 * board. Each accepted note also refreshes the preview.
 */
#include "social/profile/guest_book_ui.h"

#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "requests/social/net_component_guest_book.h"
#include "social/notes/board_notes.h"
#include "social/notes/talk_sorting.h"
#include "social/profile/talk_preview.h"

REFLECT(GuestBook_UI, NoteBoard, FIELDS(m_Preview), METHODS(DeleteAll))

void GuestBook_UI::OnCreate() {
    NoteBoard::OnCreate();
    m_Net = MakeRequest<NetComponent_GuestBook>();
    EventHub::OnAddGuestBookTalk.Add(this, &GuestBook_UI::AddGuestBookTalk);
}

// The owner is set first, so that notes arriving from now on are checked against the new book.
void GuestBook_UI::Open(uint32_t owner) {
    m_owner = owner;
    RemoveAll();
    m_Net->Read(owner);
}

// Those of the book that was open before may still be coming.
void GuestBook_UI::AddGuestBookTalk(const std::shared_ptr<TalkInfo>& note) {
    if (note->GuestBook_User_UID != m_owner) return;
    m_TalkSort->AddInfo(note);
    Changed();
}

void GuestBook_UI::Changed() {
    m_Preview->Show(m_TalkSort->Notes());
}

void GuestBook_UI::ReadOldTalk(uint64_t below) {
    m_Net->Read(m_owner, below);
}

Reply GuestBook_UI::Write(const std::string& text) {
    // Keeps the owner from the time of writing: if another book has opened since, the notes read
    // here are dropped on arrival.
    return m_Net->Wirte(text, m_owner).OnSuccess(this, [this, owner = m_owner] { m_Net->Read(owner); });
}

// ---- Deleting

bool GuestBook_UI::MayDelete(const TalkInfo& note) const {
    // Both the owner of the book and the writer of a note may delete it.
    uint32_t player = PlayerInfo::Inst()->m_UID;
    return note.GuestBook_User_UID == player || note.Writer_UID == player;
}

Reply GuestBook_UI::AskDelete(uint64_t talkUID) {
    return m_Net->Delete(talkUID);
}

Routine GuestBook_UI::DeleteAll() {
    if (!co_await AskYesOrNo(TextEnum::DeleteAll_GuestBook)) co_return;
    Busy busy = Busy::Spinner();
    // The board is emptied only once the server has agreed; after a failure the notes stay.
    if (co_await m_Net->DeleteAll()) RemoveAll();
}
