#pragma once
#include "platform/scene/component.h"

// The texts that the player sees before the text table is downloaded. From 801 on they are addresses and the words of
// the download; from 901 on, of this device.
// clang-format off
#define LOGIN_TEXT_LIST(X) \
    X(Login_Str01, 1) X(Login_Str02, 2) X(Login_Str03, 3) X(Login_Str04, 4) X(Guest_Notice, 5) X(Exit, 6) \
    X(Network_Slowness, 7) X(Login_Error_Duplication, 8) X(Check_Version, 9) X(NewBundle, 10) X(Wifi_Warning, 11) \
    X(UnKnown_Error, 12) X(Login_Error_NotFindID, 13) X(Login_Error_Password, 14) \
    X(Login_Error_DistinguishNumber, 15) X(Login_Error_Block, 16) X(Login_Error_UniqueID, 17) \
    X(Table_Error_UpdateInfo, 18) X(Login_ReadyToCaching, 19) X(Login_Error01, 20) X(Update_Fail, 21) \
    X(Now_ServerCheck, 22) X(UserinfoUpdate_Failure, 23) X(Login_Error_DeviceBlock, 24) X(Commit, 25) \
    X(DeninedPermissions, 26) X(Permissions, 27) X(Permission_EXTERNAL_STORAGE, 28) \
    X(Permission_READ_PHONE_STATE, 29) X(Permission_Alert, 30) X(MasterServer_Connecting_Faild, 31) \
    X(MasterServer_SecurityKeyUpdate_Failed, 32) X(MasterServer_CannotFound, 33) X(GameCenter_LoginFailed, 34) \
    X(Login_DeviceMax, 35) X(MasterServer_Process, 36) X(Version_Error, 37) X(Notice_Title, 38) X(FB_NotLogin, 39) \
    X(LogServer_Process, 40) X(LogServer_Error, 41) X(Permission_RECORD_AUDIO, 42) X(HomePageLink, 801) \
    X(FAQLink, 802) X(PrivacyPolicy, 803) X(Terms_of_Service, 804) X(Market_Android, 805) X(Market_iOS, 806) \
    X(MarKet_Orivel, 807) X(DownloadMessage1, 808) X(DownloadMessage2, 809) X(DownloadVolumeGB, 810) \
    X(DownloadVolumeMB, 811) X(DownloadVolumeKB, 812) X(DownloadVolumeBytes, 813) \
    X(Guest_Unreadable, 901)
// clang-format on
ENUM(LoginTextEnum, LOGIN_TEXT_LIST)
#undef LOGIN_TEXT_LIST

class LoginText : public Component {
    COMPONENT(LoginText)
public:
    static Ref<LoginText> Inst() { return m_Inst; }
    void Init();  // reads the texts, and becomes the one that is used

    // An id that the table lacks shows as such on the screen.
    static std::string GetText(LoginTextEnum id);

private:
    static Ref<LoginText> m_Inst;
    static inline std::unordered_map<int, std::string> m_TextTable;  // outlasts the log-in window
};
