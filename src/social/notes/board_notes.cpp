/*
 * Reads board notes from a packet; a fam's note is a common one with a byte more.
 */
#include "social/notes/board_notes.h"

#include "net/link/packet.h"
#include "platform/device/text.h"
#include "requests/social/social_wire.h"

// From the year's last two digits to the seconds.
static std::string ShortenedDay(const std::string& day) {
    // Keeps 17 characters from the third on: YYYY-MM-DD hh:mm:ss loses its first two.
    return Text::Length(day) < 19 ? day : Text::Part(day, 2, 17);
}

TalkInfo TalkInfo::Read(Packet& packet) {
    // Braced initialisers run in order, so these lines must follow the packet's layout.
    return {.TalkUID = packet.ReadAsUInt64(),
            .GuestBook_User_UID = packet.ReadAsUInt32(),
            .Writer_UID = packet.ReadAsUInt32(),
            .Writer_Name = packet.ReadAsString(60),
            .Day = ShortenedDay(packet.ReadAsString(60)),
            .Talk = SocialWire::ReadCountedText(packet)};
}

FamMessage FamMessage::Read(Packet& packet) {
    FamMessage note{TalkInfo::Read(packet)};
    note.Type = TalkType::FAM_BOARD;
    note.isSpeechBalloonSystem = packet.ReadAsByte() == 1;
    return note;
}
