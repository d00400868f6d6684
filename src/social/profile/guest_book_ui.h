/*
 * Declares the note board for a player's guest book, which fills in the board's hooks for reading,
 * deleting and changes.
 */
#pragma once
#include "social/notes/note_board.h"

class NetComponent_GuestBook;
class TalkPreview;

// The guest book of the player whose card is shown.
class GuestBook_UI : public NoteBoard {
    COMPONENT(GuestBook_UI)
public:
    void OnCreate() override;

    void Open(uint32_t owner);
    Reply Write(const std::string& text);
    Routine DeleteAll();  // asks first

    bool MayDelete(const TalkInfo& note) const override;
    void ReadOldTalk(uint64_t below) override;

private:
    void AddGuestBookTalk(const std::shared_ptr<TalkInfo>& note);
    Reply AskDelete(uint64_t talkUID) override;
    void Changed() override;

    std::shared_ptr<NetComponent_GuestBook> m_Net;
    Ref<TalkPreview> m_Preview;
    // Whose book is open. Reading, writing and the check on arriving notes go by it; 0 until Open.
    uint32_t m_owner = 0;
};
