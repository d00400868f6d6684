#pragma once
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/device/platform_services.h"

// A computer has no account with a phone's maker. This one always signs in, for the local servers. The player is the
// data folder's: a client on a folder of its own is somebody else.
class LocalSignIn : public SignInService {
public:
    bool IsAuthenticated() const override { return m_isSignedIn; }
    void Authenticate(Callback<void(bool isSignedIn)> answer) override { answer(m_isSignedIn = true); }
    std::string PlayerId() const override { return m_isSignedIn ? OfFolder() : ""; }
    void SignOut() override { m_isSignedIn = false; }

private:
    static std::string OfFolder() {
        constexpr const char* PLAYER = "local-player";
        if (!std::getenv("XDG_DATA_HOME")) return PLAYER;  // on the usual folder
        return fmt::format("{}-{}", PLAYER, Digest::Md5Hex(Digest::BytesOf(Files::DataFolder())));
    }

    bool m_isSignedIn = false;
};
