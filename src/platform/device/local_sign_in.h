#pragma once
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/device/platform_services.h"

// A computer has no account with a phone's maker. This one always signs in, for the local servers. The player is the
// data folder's: a client on a folder of its own is somebody else. The folder keeps the name, and may be moved.
class LocalSignIn : public SignInService {
public:
    bool IsAuthenticated() const override { return m_isSignedIn; }
    void Authenticate(Callback<void(bool isSignedIn)> answer) override { answer(m_isSignedIn = true); }
    std::string PlayerId() const override { return m_isSignedIn ? OfFolder() : ""; }
    void SignOut() override { m_isSignedIn = false; }

private:
    static std::string OfFolder() {
        const std::string file = Files::DataFolder() + "/local_player";
        if (std::optional<std::string> kept = Files::Read(file)) return *kept;
        // Folders from before the name was kept go by their place, and the usual one by none.
        std::string player = "local-player";
        if (std::getenv("XDG_DATA_HOME")) player += "-" + Digest::Md5Hex(Digest::BytesOf(Files::DataFolder()));
        Files::Write(file, player);
        return player;
    }

    bool m_isSignedIn = false;
};
