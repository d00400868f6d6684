#pragma once
#include "assets/address_records.h"
#include "avatar/model/look_types.h"
#include "core/screens/particle_type.h"
#include "platform/device/date_time.h"

// How the interface looks on an event day. The dates are "MMDD".
struct EventUIData {
    std::string starttime;
    std::string endtime;
    std::vector<std::string> tex_loading;
    std::vector<std::string> tex_loading_wieght;
    std::string tex_default;
    std::string ui_menubar;
    std::string ui_chatting;
    std::string ui_lobbytag;
    std::string ui_roomlist;
};

struct ParticleData {
    std::shared_ptr<ABInfo> abInfo;
    std::string addBip;
};

// The look that a trigger word gives during a transformation event.
struct PolymorphData {
    uint32_t uid = 0;
    std::vector<std::string> trigger;
    DateTime startTime;
    DateTime endTime;
    FIGURE figure{};
    int hair = 0;
    int face = 0;
    int tunic = 0;
    int pants = 0;
    int shoes = 0;
    int set = 0;
    std::vector<int> acc;
    PARTICLE_TYPE particleID{};
};

// A couple love text, with the number of names it takes and which.
struct TextFormatType {
    std::string Text;
    int Size = 0;
    int Condition = 0;
};
