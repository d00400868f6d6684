/*
 * Tests how a Packet lays out its fields, where its limits lie, and how bodies are enciphered and
 * rotated. Where the layout matters, the expected bytes are written out as hex text, so a change
 * shows even if writing and reading still agree with each other. A packet just written needs
 * BeginRead before its fields are read back, while one from GetPacket or Secure::Decryption is
 * ready to read.
 */
#include "net/link/packet.h"

#include <gtest/gtest.h>

#include "net/link/protocal.h"
#include "net/link/secure.h"

namespace {

std::string HexOf(std::span<const uint8_t> bytes) {
    std::string text;
    for (uint8_t byte : bytes) text += fmt::format("{:02X}", byte);
    return text;
}

TEST(Packet, GoesOnTheWireAsLengthTypeAndLittleEndianFields) {
    Packet packet(PacketType::CS_REQ_KEY, false);
    EXPECT_EQ(HexOf(packet.GetPacketBytes()), "00008703");

    packet.SetType(PacketType::CS_REQ_PING);
    packet.Write<uint8_t>(0xFF);
    packet.Write(true);
    packet.Write<int16_t>(-2);
    packet.Write(0x01020304u);
    packet.Write<int64_t>(-1);
    packet.Write(1.0f);
    packet.Write("é!");
    // The length 0x18 is the body's 24 bytes, without the header: 1 + 1 + 2 + 4 + 8 + 4, and 4 for
    // the text, two UTF-16 units with no end mark.
    EXPECT_EQ(HexOf(packet.GetPacketBytes()), "18006201FF01FEFF04030201FFFFFFFFFFFFFFFF0000803FE9002100");

    packet.BeginRead();
    EXPECT_EQ(packet.ReadAsInt08(), -1);
    EXPECT_TRUE(packet.ReadAsBoolean());
    EXPECT_EQ(packet.ReadAsInt16(), -2);
    EXPECT_EQ(packet.ReadAsUInt32(), 0x01020304u);
    EXPECT_EQ(packet.ReadAsInt64(), -1);
    EXPECT_EQ(packet.ReadAsFloat(), 1.0f);
    EXPECT_EQ(packet.ReadAsChar(), u'é');
}

TEST(Packet, TextFieldsAreCutAndPaddedToTheirSize) {
    struct Case {
        const char* text;
        int size;
        const char* bytes;
        bool fits;
        const char* readBack;
    };
    // Sizes are in bytes, two per UTF-16 unit, and a text that fills its field gets no end mark.
    // The emoji takes two units; 2 bytes keep half of it, which reads back as the replacement
    // character.
    for (const Case& c : {Case{"abc", 6, "610062006300", true, "abc"}, Case{"abc", 4, "61006200", false, "ab"},
                          Case{"", 4, "00000000", true, ""}, Case{"한", 4, "5CD50000", true, "한"},
                          Case{"😀", 2, "3DD8", false, "\uFFFD"}}) {
        Packet packet;
        EXPECT_EQ(packet.Write(c.text, c.size), c.fits) << c.text;
        EXPECT_EQ(HexOf(packet.GetData()), c.bytes);
        packet.BeginRead();
        EXPECT_EQ(packet.ReadAsString(c.size), c.readBack);
    }

    Packet packet;
    // Four units make 8 bytes, the zero included. Reading ends the text at the zero but steps over
    // the whole field, so the 7 comes next.
    packet.Write(std::string_view("ab\0c", 4));
    packet.Write<uint8_t>(7);
    packet.BeginRead();
    EXPECT_EQ(packet.ReadAsString(8), "ab");
    EXPECT_EQ(packet.ReadAsByte(), 7);
}

TEST(Packet, ReadsZerosPastTheBodyAndFailsPastTheBuffer) {
    Packet sent(PacketType::SC_ANS_LOGIN, false);
    sent.Write<uint16_t>(0xFFFF);
    Packet answer = sent.GetPacket();
    EXPECT_EQ(answer.Type(), PacketType::NONE);
    // Two bytes come from the body, two are zeros past its end.
    EXPECT_EQ(answer.ReadAsUInt32(), 0xFFFFu);
    EXPECT_EQ(answer.ReadAsUInt64(), 0u);
    EXPECT_EQ(answer.ReadAsString(1000), "");
    EXPECT_EQ(answer.ReadAsBytes(3), std::vector<uint8_t>(3));
    EXPECT_THROW(answer.ReadAsString(2 * 0xFFFF), PacketError);
    EXPECT_THROW(answer.ReadAsBytes(-1), PacketError);
}

TEST(Packet, HoldsTwentyThousandBytesAndNoMore) {
    Packet packet;
    // Of 20000 bytes the header takes 4, which leaves 19996 for the body. A write that fails
    // leaves the size as it was.
    packet.Write(std::vector<uint8_t>(19995));
    packet.Write<uint8_t>(1);
    EXPECT_EQ(packet.Size(), 19996);
    EXPECT_THROW(packet.Write<uint8_t>(1), PacketError);
    EXPECT_THROW(packet.Write("text", 60), PacketError);
    EXPECT_EQ(packet.Size(), 19996);
    EXPECT_THROW(packet.Write("text", -1), PacketError);
}

TEST(Packet, ReadsDatesAsTicks) {
    // Year, month, weekday, day, hour, minute, second, millisecond. The weekday isn't held against
    // the date: 1 January of year 1 was a Monday, given below as 0.
    auto ticks = [](std::array<int16_t, 8> fields) {
        Packet packet;
        for (int16_t field : fields) packet.Write(field);
        packet.BeginRead();
        return packet.ReadAsDateTimeTicks();
    };
    // A tick is 100 nanoseconds, so one millisecond makes 10000.
    EXPECT_EQ(ticks({1, 1, 0, 1, 0, 0, 0, 1}), 10000);
    EXPECT_EQ(ticks({2024, 2, 4, 29, 10, 20, 30, 0}), 638447988300000000);
    EXPECT_THROW(ticks({2023, 2, 0, 29, 0, 0, 0, 0}), PacketError);
    EXPECT_THROW(ticks({2023, 2, 0, 1, 24, 0, 0, 0}), PacketError);
}

TEST(Protocal, KnowsHowEachTypeTravels) {
    Protocal protocal;
    protocal.RegisterAll();
    struct Case {
        PacketType type;
        std::optional<int> level;
    };
    for (const Case& c : {Case{PacketType::SC_ANS_KEY, 0}, Case{PacketType::SC_ANS_UPDATEINFO, -1},
                          Case{PacketType::SC_ANS_USERINFO, 1}, Case{PacketType::SC_NOTIFY_READY, 1},
                          Case{PacketType::CS_REQ_MASTERSERVER, 1}, Case{PacketType::SC_ANS_CHALLENGE, std::nullopt},
                          Case{PacketType::SC_BROADCAST_NOTICE, std::nullopt}, Case{PacketType(9999), std::nullopt}}) {
        const ProtocalInfo* info = protocal[c.type];
        // An unregistered type gives a null pointer. It needs a value of its own here, since -1 is
        // a real level.
        EXPECT_EQ(info ? std::optional(info->SecureLevel) : std::nullopt, c.level) << EnumName(c.type);
    }
}

TEST(ARCFour, GivesThePublishedKeyStream) {
    // The published test vectors.
    std::vector<uint8_t> text = {'P', 'l', 'a', 'i', 'n', 't', 'e', 'x', 't'};
    ARCFour stream(std::vector<uint8_t>{'K', 'e', 'y'});
    stream.Encrypt(text);
    EXPECT_EQ(HexOf(text), "BBF316E8D940AF0AD3");
    // Init starts over with the new key; nothing of the first stream may remain.
    stream.Init(std::vector<uint8_t>{'W', 'i', 'k', 'i'});
    EXPECT_EQ(stream.GetNextKeyStream(), 0x60);
    EXPECT_EQ(stream.GetNextKeyStream(), 0x44);
}

TEST(Secure, BothEndsStayInStepWhateverThePad) {
    std::vector<uint8_t> key = {1, 2, 3, 4, 5, 6, 7, 8};
    ARCFour sender(key), receiver(key);
    std::set<int> pads;
    for (int i = 0; i < 200; ++i) {
        Packet packet(PacketType::CS_REQ_CHATTING, false);
        std::string text(size_t(i % 5), 'a');
        packet.Write(text);
        Secure::Encryption(Secure::Enciphered, packet, sender);
        // A character takes two bytes, so whatever exceeds the text is pad. The 200 rounds meet
        // each size from 0 to 7.
        pads.insert(packet.Size() - 2 * int(text.size()));
        Secure::Decryption(Secure::Enciphered, packet, receiver);
        EXPECT_EQ(packet.Size(), 2 * text.size());
        EXPECT_EQ(packet.ReadAsString(packet.Size()), text);
    }
    EXPECT_EQ(pads, (std::set<int>{0, 1, 2, 3, 4, 5, 6, 7}));
    // Equal next bytes show that both ends drew the same amount from their streams; otherwise
    // later messages would come out garbled.
    EXPECT_EQ(sender.GetNextKeyStream(), receiver.GetNextKeyStream());
}

TEST(Secure, RotatesTheBytesOfTheKeyAgreement) {
    ARCFour unused(std::vector<uint8_t>{1});
    Packet packet;
    packet.Write<uint8_t>(0x81);
    Secure::Encryption(Secure::Rotated, packet, unused);
    // 0x81 is 10000001. Turned left by two bits, with the top bits coming back in at the right, it
    // is 00000110.
    EXPECT_EQ(HexOf(packet.GetData()), "06");
    Secure::Decryption(Secure::Rotated, packet, unused);
    EXPECT_EQ(packet.ReadAsByte(), 0x81);
}

TEST(Secure, RefusesABodyShorterThanItsPad) {
    // The first byte of this key's stream asks for a pad of three bytes.
    ARCFour stream(std::vector<uint8_t>{'W', 'i', 'k', 'i'});
    Packet packet;
    packet.Write<uint16_t>(0);
    EXPECT_THROW(Secure::Decryption(Secure::Enciphered, packet, stream), PacketError);
}

}  // namespace
