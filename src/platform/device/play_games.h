#pragma once

// The phone's game service, with which players sign in to their platform account. A computer has none: every sign-in
// fails there. What a phone or a test puts in its place overrides all of it.
class PlayGames {
public:
    virtual ~PlayGames() = default;
    static PlayGames& Inst();
    static void Replace(std::unique_ptr<PlayGames> service);  // none brings this computer's back

    virtual void Initialize() {}
    virtual bool IsAuthenticated() const { return false; }
    virtual void Authenticate(std::function<void(bool isSuccess)> done) { done(false); }
    virtual std::string PlayerId() const { return {}; }
    virtual void SignOut() {}
};
