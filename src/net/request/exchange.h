#pragma once
#include "net/link/packet.h"

// A kind of request together with its answer:
//   constexpr Exchange READ_MAIL{PacketType::CS_REQ_MAIL, PacketType::SC_ANS_MAIL, 5};
// The request is the network key, the kind and the fields. The answer is the kind, the result and the rest.
struct Exchange {
    static constexpr int NO_KIND = -1;
    enum class Results : uint8_t { OneIsSuccess, TwoIsFailure, None };  // None: no such byte, every answer is a success

    PacketType request, answer;
    int kind = NO_KIND;  // the byte that tells apart what shares these messages
    Results results = Results::OneIsSuccess;
    bool (*isLast)(Packet& rest) = nullptr;  // for an answer that comes in several messages

    // Numbers are as wide as their types; texts are given as FixedText or CountedText.
    template <class... Fields>
    Packet Request(const Fields&... fields) const {
        Packet packet(request, true);
        if (kind != NO_KIND) packet.Write(uint8_t(kind));
        (WriteField(packet, fields), ...);
        return packet;
    }
};

struct FixedText {  // a field of so many bytes
    std::string_view text;
    int size;
};
struct CountedText {  // its length in 16 bits, and all of it
    std::string_view text;
};

template <PacketNumber T>
void WriteField(Packet& packet, T number) {
    packet.Write(number);
}
void WriteField(Packet& packet, FixedText field);
void WriteField(Packet& packet, CountedText field);
