#pragma once
#include "platform/device/platform_services.h"

// A computer has no account with a phone's maker. This one always signs in, as the same player, for the local servers.
class LocalSignIn : public SignInService {
public:
    bool IsAuthenticated() const override { return m_isSignedIn; }
    void Authenticate(Callback<void(bool isSignedIn)> answer) override { answer(m_isSignedIn = true); }
    std::string PlayerId() const override { return m_isSignedIn ? "local-player" : ""; }
    void SignOut() override { m_isSignedIn = false; }

private:
    bool m_isSignedIn = false;
};
