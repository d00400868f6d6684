/*
 * Sends kind 1 when a song download begins and kind 2 when it ends, and turns each SC_ANS_DOWNLOAD
 * into two EventHub calls about the user it names.
 */
#include "requests/rooms/net_component_music_download.h"

#include "events/event_hub.h"

static constexpr Exchange DOWNLOAD_BEGINS{PacketType::CS_REQ_DOWNLOAD, PacketType::SC_ANS_DOWNLOAD, 1};
static constexpr Exchange DOWNLOAD_ENDS{PacketType::CS_REQ_DOWNLOAD, PacketType::SC_ANS_DOWNLOAD, 2};

NetComponent_MusicDownload::NetComponent_MusicDownload() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_DOWNLOAD, this, &NetComponent_MusicDownload::RecvDownload);
}

void NetComponent_MusicDownload::Download_Start() {
    DOWNLOAD_BEGINS.Request().Send();
}

void NetComponent_MusicDownload::Download_End() {
    DOWNLOAD_ENDS.Request().Send();
}

void NetComponent_MusicDownload::RecvDownload(Packet& packet) {
    // Any kind other than 1 counts as the end of a download.
    bool isStart = packet.ReadAsByte() == DOWNLOAD_BEGINS.kind;
    uint32_t uid = packet.ReadAsUInt32();
    EventHub::DownloadMusic_Ani(uid, isStart);
    EventHub::DownloadMusic_Apply(uid, isStart);
}
