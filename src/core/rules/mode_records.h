#pragma once
#include "assets/address_records.h"
#include "platform/scene/enums.h"

enum class BGType : int;
enum class GAMEMODE : int;

// The edition that offers a mode. Orivel marks the quiz modes.
#define CHANNELTYPE_LIST(X) X(Common, 0) X(Serenta, 1) X(Orivel, 2)
ENUM(ChannelType, CHANNELTYPE_LIST)

// A row of the mode lists.
struct MODEINFO {
    int ID = 0;
    int Sorting = 0;
    bool QuickJoin = false;
    GAMEMODE MODE{};
    ::ChannelType ChannelType{};
    bool isTest = false;
    std::shared_ptr<ABInfo> Icon_Large;
    std::shared_ptr<ABInfo> Icon_Small;
    std::shared_ptr<ABInfo> Icon_RoomList;
};

// The picture that the loading screen shows for a background.
struct BGTextureInfo {
    int id = 0;
    BGType mode{};
    GAMEMODE condition{};
    std::string assetname;
    int version = 0;
    std::string path;
};
