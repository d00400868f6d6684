/*
 * Writes text fields into a packet, either at a given size or behind a 16-bit length.
 */
#include "net/request/exchange.h"

#include "platform/device/text.h"

void WriteField(Packet& packet, FixedText field) {
    packet.Write(field.text, field.size);
}

void WriteField(Packet& packet, CountedText field) {
    packet.Write(uint16_t(Text::Length(field.text)));
    packet.Write(field.text);
}
