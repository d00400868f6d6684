/*
 * Reads board notes out of a packet, the part common to all boards first.
 */
#include "social/board_notes.h"

#include "net/link/packet.h"
#include "platform/device/text.h"

// From the year's last two digits to the seconds.
static std::string ShortenedDay(const std::string& day) {
    // Of 19 characters the first two go and 17 stay; a shorter text is kept whole.
    return Text::Length(day) < 19 ? day : Text::Part(day, 2, 17);
}

TalkInfo TalkInfo::Read(Packet& packet) {
    // Braces evaluate from left to right, so the fields must stand in the packet's order.
    return {.TalkUID = packet.ReadAsUInt64(),
            .GuestBook_User_UID = packet.ReadAsUInt32(),
            .Writer_UID = packet.ReadAsUInt32(),
            .Writer_Name = packet.ReadAsString(60),
            .Day = ShortenedDay(packet.ReadAsString(60)),
            .Talk = packet.ReadAsString(2 * packet.ReadAsUInt16())};
}

FamMessage FamMessage::Read(Packet& packet) {
    TalkInfo note = TalkInfo::Read(packet);
    return {note.TalkUID, note.GuestBook_User_UID, note.Writer_UID, note.Writer_Name, note.Day,
            note.Talk,    packet.ReadAsByte() == 1};
}
