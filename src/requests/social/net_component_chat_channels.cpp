/*
 * Sends and receives fam chat, whispers and shouts. Fam lines and whispers are sent without a
 * Reply, and whatever arrives is handled by packet procedures registered in the constructors. A
 * shout has a Reply, since it can be refused, and its text reaches players through a separate
 * broadcast packet. The receivers drop lines while PlayerInfo says that chatting is off, and fam
 * lines and whispers from blocked names too.
 */
#include "requests/social/net_component_chat_channels.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "requests/feedback.h"
#include "requests/social/social_wire.h"
#include "social/friends/msn_manager.h"

static constexpr Exchange FAM_LINE{PacketType::CS_REQ_GUILDCHATTING, PacketType::SC_ANS_GUILDCHATTING};
static constexpr Exchange WHISPER_LINE{PacketType::CS_REQ_WHISPER, PacketType::SC_ANS_WHISPER};
static constexpr Exchange SHOUT_LINE{PacketType::CS_REQ_SHOUT, PacketType::SC_ANS_SHOUT};

NetComponent_Chatting_Fam::NetComponent_Chatting_Fam() {
    m_PacketListner.AddPacketProc(FAM_LINE.answer, this, &NetComponent_Chatting_Fam::RecvChat);
}

void NetComponent_Chatting_Fam::InputChat(const std::string& text) {
    // The text is cut to LONGEST_CHANNEL_LINE before it is counted, so the count sent fits the
    // shortened text.
    FAM_LINE.Request(CountedText{Text::Part(text, 0, LONGEST_CHANNEL_LINE)}).Send();
}

void NetComponent_Chatting_Fam::RecvChat(Packet& packet) {
    if (!PlayerInfo::Inst()->IsIngameChatting()) return;
    std::string name = SocialWire::ReadName(packet);
    // The name comes first in the packet, so a blocked sender is dropped before the text is read.
    if (!MSNManager::IsBlocked(name)) EventHub::Chat(name, SocialWire::ReadCountedText(packet), ChatType::Fam);
}

NetComponent_Whisper::NetComponent_Whisper() {
    m_PacketListner.AddPacketProc(WHISPER_LINE.answer, this, &NetComponent_Whisper::RecvWhisper);
}

void NetComponent_Whisper::SendWhisper(const std::string& message, const std::string& target) {
    // The target is noted before sending, whether or not the whisper arrives.
    PlayerInfo::Inst()->SetLastConnectUserList(target);
    WHISPER_LINE.Request(SocialWire::Name(target), CountedText{message}).Send();
}

void NetComponent_Whisper::RecvWhisper(Packet& packet) {
    constexpr int DELIVERED = 1, NOT_ONLINE = 2;
    if (!PlayerInfo::Inst()->IsIngameChatting()) return;
    int result = packet.ReadAsByte();
    // NOT_ONLINE gives a message and then ends at the next line, as does every result but
    // DELIVERED; names and text are read only for that one.
    if (result == NOT_ONLINE) Feedback::Message(TextEnum::Together_NotLoginUser);
    if (result != DELIVERED) return;
    // The receiver stands before the sender. Swapping the two reads would test the wrong name
    // against the blocked ones.
    std::string receiver = SocialWire::ReadName(packet);
    std::string sender = SocialWire::ReadName(packet);
    if (MSNManager::IsBlocked(sender)) return;
    EventHub::Whisper(receiver, sender, SocialWire::ReadCountedText(packet), ChatType::Whisper);
}

Reply NetComponent_Shout::Shout(int shoutType, eHeadlineType headline, eTextColorType textColor,
                                const std::string& chat) {
    // Results 2 and 3 have their own texts. The line is cut to the same length as a fam line.
    return Ask(SHOUT_LINE, uint8_t(shoutType), uint8_t(headline), uint8_t(textColor),
               CountedText{Text::Part(chat, 0, LONGEST_CHANNEL_LINE)})
        .Limit(SocialWire::PATIENCE)
        .Costs()
        .Says({{2, TextEnum::Shout_Error_Unknown}, {3, TextEnum::Shout_Ban}});
}

NetComponent_BroadcastShout::NetComponent_BroadcastShout() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_SHOUT, this, &NetComponent_BroadcastShout::RecvShout);
}

void NetComponent_BroadcastShout::RecvShout(Packet& packet) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (!player.m_isOnShout || !player.IsIngameChatting()) return;
    ShoutInfo shout;
    shout.UserName = SocialWire::ReadName(packet);
    // The kind decides who is told, but it stands in the middle of the packet, so the remaining
    // fields are read before it is tested.
    int kind = packet.ReadAsByte();
    shout.Headline = eHeadlineType(packet.ReadAsByte());
    shout.TextColor = eTextColorType(packet.ReadAsByte());
    shout.Text = SocialWire::ReadCountedText(packet);
    if (kind != NetComponent_Shout::SERVER && kind != NetComponent_Shout::CHANNEL) return;
    // Shouts of both kinds go to OnChat. OnAddShoutInfo follows only for SERVER and outside a
    // game, so a CHANNEL shout never reaches it.
    OnChat(shout.UserName, shout.Text, shout.Headline, shout.TextColor);
    if (kind == NetComponent_Shout::SERVER && !SceneManager::InGameMode()) OnAddShoutInfo(shout);
}
