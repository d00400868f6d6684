#pragma once
#include "net/request/event_component.h"

// Who is still fetching the room's song. It raises EventHub::DownloadMusic_Ani and DownloadMusic_Apply.
class NetComponent_MusicDownload : public EventComponent_OneWay {
public:
    NetComponent_MusicDownload();
    void Download_Start();
    void Download_End();

private:
    void RecvDownload(Packet& packet);
};
