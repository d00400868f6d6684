/*
 * Sends lines typed by the player and hands received ones to the event hub. InputChat first checks
 * whether the player may talk, and RecvChat drops lines while in-game chatting is off or when the
 * sender is blocked.
 */
#include "requests/rooms/net_component_chatting.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "requests/feedback.h"
#include "requests/social/social_wire.h"
#include "social/chat_types.h"
#include "social/friends/msn_manager.h"

static constexpr Exchange CHAT_LINE{PacketType::CS_REQ_CHATTING, PacketType::SC_BROADCAST_CHATTING};

NetComponent_Chatting::NetComponent_Chatting() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_CHATTING, this, &NetComponent_Chatting::RecvChat);
}

// A shop entered from the lobby still counts as the lobby, so the scene before it decides.
static bool TalksToLobby() {
    SCENE scene = SceneManager::NowScene();
    return (scene == SCENE::SHOP ? SceneManager::PreScene() : scene) == SCENE::LOBBY;
}

bool NetComponent_Chatting::InputChat(const std::string& text) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    bool isBarred = player.m_LoginType == LOGIN_TYPE::GUEST && TalksToLobby();
    if (player.m_isBlockChatting || isBarred) {
        // When both reasons apply, the block is the one told.
        Feedback::Message(player.m_isBlockChatting ? TextEnum::BlockChatting : TextEnum::Chat_Error_Guest);
        return false;
    }
    // A line that is too long is cut to LONGEST_LINE and sent, not refused.
    CHAT_LINE.Request(CountedText{Text::Part(text, 0, LONGEST_LINE)}).Send();
    return true;
}

void NetComponent_Chatting::RecvChat(Packet& packet) {
    if (!PlayerInfo::Inst()->IsIngameChatting()) return;
    // The number isn't used, but it must be read to reach the name behind it.
    packet.ReadAsUInt32();
    std::string name = SocialWire::ReadName(packet);
    if (!MSNManager::IsBlocked(name)) EventHub::Chat(name, SocialWire::ReadCountedText(packet), ChatType::General);
}
