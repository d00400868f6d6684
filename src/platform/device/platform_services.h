#pragma once
#include "platform/scene/callback.h"

// What phone systems offer and computers do not. The classes themselves answer "not here", a phone's version overrides
// them. Answers arrive on the main thread, possibly before the question has returned.

// Permissions that the player grants while the program runs.
class PermissionService {
public:
    virtual ~PermissionService() = default;

    // Those of the names that are not granted, in the given order; none where the system has no such permissions.
    virtual std::optional<std::vector<std::string>> Denied(const std::vector<std::string>& names) {
        return std::nullopt;
    }
    // Shows the system's request; OnResult follows.
    virtual void Request(const std::vector<std::string>& names, int requestCode) {}
    // OnExplain follows when the player denied it but may be asked again, OnNoExplain when it is denied for good.
    virtual void Check(const std::string& name, int requestCode) {}

    Callback<void()> OnResult;
    Callback<void(const std::string& name)> OnExplain;
    Callback<void(const std::string& name)> OnNoExplain;
};

// The account that the player has with the phone's maker.
class SignInService {
public:
    virtual ~SignInService() = default;

    virtual void Initialize(bool withDebugLog) {}
    virtual bool IsAuthenticated() const { return false; }
    virtual void Authenticate(Callback<void(bool isSignedIn)> answer) { answer(false); }
    // Empty while nobody is signed in.
    virtual std::string PlayerId() const { return {}; }
    virtual void SignOut() {}
};

class AchievementService {
public:
    virtual ~AchievementService() = default;

    virtual void Report(const std::string& achievement, double percent, Callback<void(bool isAccepted)> answer) {
        answer(false);
    }
    virtual void ShowScreen() {}
};
