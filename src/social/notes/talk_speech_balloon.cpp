/*
 * Fills a balloon from a note: the text goes in first, and the balloon's height, the places of
 * both labels and the look follow from it. SetText ends in the virtual SpeechBalloonUpdate, so
 * GuestBook_Talk places m_Del when the new height is already known. Delete passes the id kept by
 * the last SetText to the NoteBoard above it.
 */
#include "social/notes/talk_speech_balloon.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/texts/text_manager.h"
#include "platform/device/text.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/notes/board_notes.h"
#include "social/notes/note_board.h"

REFLECT(TalkSpeechBalloon, Component, FIELDS(m_SpeechBalloon, m_Talk, m_Wirter, m_TR, m_Sprites))
REFLECT(GuestBook_Talk, TalkSpeechBalloon, FIELDS(m_Del), METHODS(Delete))

static void Place(Component& piece, float x, float y) {
    piece.Object().SetLocalPosition({x, y, 0});
}

int TalkSpeechBalloon::Height() const {
    return m_SpeechBalloon->Height();
}

void TalkSpeechBalloon::SetText(const TalkInfo& note) {
    constexpr int ROOM_FOR_WRITER = 70, MINUTES = 14;
    m_Talk->SetText(TextManager::CheckSpecialCharacter(CustomFunction::ChangeSpecial(note.Talk)));
    m_Wirter->SetText(Text::Part(note.Day, 0, MINUTES) + " " + note.Writer_Name);
    int text = m_Talk->Height();
    // The height has to be set before the writer is placed, since Height() reads it back. A text
    // 100 high gives a balloon of 170, with the text at y 72 and the writer at 40 - 85 = -45.
    m_SpeechBalloon->SetHeight(text + ROOM_FOR_WRITER);
    Place(*m_Talk, m_Talk->Object().LocalPosition().x, float(text / 2 + 22));
    Place(*m_Wirter, float(m_SpeechBalloon->Width() / 2 - m_Wirter->Width() - 20), float(40 - Height() / 2));
    SpeechBalloonUpdate(KindOf(note));
}

TalkSpeechBalloon::SpeechBalloon_TYPE TalkSpeechBalloon::KindOf(const TalkInfo& note) {
    bool isGuestBook = note.Type == TalkInfo::TalkType::GUEST_BOOK;
    // Comes before the comparison, so that a writer of 0 isn't taken for the player or the owner.
    if (note.isSpeechBalloonSystem || note.Writer_UID == 0) return SpeechBalloon_TYPE::SYSTEM;
    uint32_t self = isGuestBook ? note.GuestBook_User_UID : PlayerInfo::Inst()->m_UID;
    return note.Writer_UID == self ? SpeechBalloon_TYPE::ME : SpeechBalloon_TYPE::OTHER;
}

void TalkSpeechBalloon::SpeechBalloonUpdate(SpeechBalloon_TYPE kind) {
    using enum SpeechBalloon_TYPE;
    // These two leave the sprite and the offset as they were.
    if (kind == NONE || kind == NOTICE) return;
    m_SpeechBalloon->SetSpriteName(m_Sprites + (kind == ME ? "me" : kind == OTHER ? "other" : "gm"));
    m_TR->SetLocalPosition({kind == ME ? 20 : -20, 0, 0});
}

// ---- On a board

NoteBoard& GuestBook_Talk::Board() const {
    return *Object().GetInParents<NoteBoard>(true);
}

void GuestBook_Talk::SetText(const TalkInfo& note) {
    TalkSpeechBalloon::SetText(note);
    m_TalkUID = note.TalkUID;
    m_Del->SetActive(Board().MayDelete(note));
}

void GuestBook_Talk::SpeechBalloonUpdate(SpeechBalloon_TYPE kind) {
    TalkSpeechBalloon::SpeechBalloonUpdate(kind);
    m_Del->SetLocalPosition({kind == SpeechBalloon_TYPE::ME ? -310 : 310, Height() / 2 - 20, 0});
}

void GuestBook_Talk::Delete() {
    Board().Delete(m_TalkUID);
}
