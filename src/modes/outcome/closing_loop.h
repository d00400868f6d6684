#pragma once
#include "core/waiting/waits.h"
#include "play/loop/play_loop.h"

// A song that a vote or a ceremony follows, for which the server waits: only then the player's end is told. Who is late
// for the server's still sees it out.
template <class Loop>
class ClosingLoop : public Loop {
public:
    void EndGame() override {
        if (this->m_EndGame) return;
        this->EndPlay(Loop::Music::PlaysOn, Loop::EndRequest::Later);
        m_closing = CloseAndTell();
    }

protected:
    virtual Routine Close() = 0;
    void OnResumed(double pauseLength) override {
        if (this->IsSongOver()) return EndGame();  // the others are voting already
        Loop::OnResumed(pauseLength);
    }
    Routine Ceremony() override {
        co_await Until([this] { return !m_closing.IsRunning(); });
        co_await Loop::Ceremony();
    }

private:
    Routine CloseAndTell() {
        co_await Close();
        this->SendEndPacket();
    }

    Routine m_closing;
};
