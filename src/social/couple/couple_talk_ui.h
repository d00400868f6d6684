#pragma once
#include "social/notes/board_notes.h"
#include "social/notes/note_board.h"

class CoupleUI;

// The notes on a couple's page: what the two tell each other, or their guest book.
class CoupleTalk_UI : public NoteBoard {
    COMPONENT(CoupleTalk_UI)
public:
    void OnCreate() override;
    bool MayDelete(const TalkInfo& note) const override;
    void ReadOldTalk(uint64_t below) override;

private:
    void AddCoupleTalk(const std::shared_ptr<TalkInfo>& note);
    Reply AskDelete(uint64_t talkUID) override;
    CoupleUI& Window() const;

    TalkInfo::TalkType m_type = TalkInfo::TalkType::COUPLE_TALK;
};
