/*
 * Shows the note board of the fam on display with its notice on top. SetInfo fills in the notice
 * and the buttons the player may use, while new notes and notice changes come in through EventHub.
 * The notice's balloon grows with its text, and FamBoardSorting starts the notes below it.
 */
#include "social/fam/fam_board_ui.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_ui.h"
#include "social/notes/board_notes.h"

REFLECT(FamBoard_UI, NoteBoard, FIELDS(m_NoticeButton, m_CommentButton))
REFLECT(FamBoardSorting, TalkSorting, FIELDS(m_NoticeScript))
REFLECT(FamNotice, Component, FIELDS(m_SpeechBalloon, m_Message))

// ---- The board

void FamBoard_UI::OnCreate() {
    NoteBoard::OnCreate();
    EventHub::OnAddFamMessage.Add(this, &FamBoard_UI::AddMessage);
}

void FamBoard_UI::SetInfo() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    MoveTop();
    static_cast<FamBoardSorting&>(*m_TalkSort).Notice(FamManager::Inst()->m_FamInfo.Notice);
    m_NoticeButton->SetActive(player.FamAdministrator());
    m_CommentButton->SetActive(player.FamAdministrator() || FamManager::Inst()->IsOwnFamShown());
}

// A note may come when its board isn't shown any more.
void FamBoard_UI::AddMessage(const std::shared_ptr<FamMessage>& note) {
    if (Fam_UI::Opened() && note->GuestBook_User_UID == FamManager::Inst()->m_FamInfo.FamUID) m_TalkSort->AddInfo(note);
}

bool FamBoard_UI::MayDelete(const TalkInfo& note) const {
    // An administrator may delete any note on the own fam's board, but elsewhere only notes the
    // player wrote.
    const PlayerInfo& player = *PlayerInfo::Inst();
    bool runsIt = note.GuestBook_User_UID == player.m_FamUID && player.FamAdministrator();
    return runsIt || note.Writer_UID == player.m_UID;
}

void FamBoard_UI::ReadOldTalk(uint64_t below) {
    // ReadOldTalk takes no argument, so the bound is left in the manager first.
    FamManager::Inst()->LastMessageUID = below;
    FamManager::Inst()->ReadOldTalk();
}

Reply FamBoard_UI::AskDelete(uint64_t talkUID) {
    return FamManager::Inst()->BoardDelete(talkUID);
}

// ---- The notice

void FamBoardSorting::OnCreate() {
    EventHub::OnFamNoticeUpdate.Add(this, &FamBoardSorting::Notice);
}

void FamBoardSorting::Notice(const std::string& text) {
    m_NoticeScript->SetText(text);
    // A new text changes the balloon's height, so the notes below have to be laid out again.
    Reposition();
}

float FamBoardSorting::LayOutHead(bool closesGap) {
    // The balloon is placed by its middle. At a height of 90 it sits at TOP - 50, and the notes
    // start at TOP - 110, or TOP - 115 when closesGap is set.
    int half = m_NoticeScript->Height() / 2;
    float y = TOP - float(half + 5);
    m_NoticeScript->Object().SetLocalPosition({0, y, 0});
    return y - float(half + (closesGap ? 20 : 15));
}

void FamNotice::SetText(const std::string& text) {
    constexpr int EMPTY = 58, ROOM_FOR_TITLE = 50;
    m_Message->SetText(text);
    // A text 40 high gives a balloon of 90 and puts the message at y 10. An empty one gives 58 and
    // -10.
    int height = text.empty() ? 0 : m_Message->Height();
    m_SpeechBalloon->SetHeight(text.empty() ? EMPTY : height + ROOM_FOR_TITLE);
    m_Message->Object().SetLocalPosition({m_Message->Object().LocalPosition().x, float(height / 2 - 10), 0});
}

int FamNotice::Height() const {
    return m_SpeechBalloon->Height();
}
