#pragma once
#include "server/rooms/room.h"
#include "server/world/family.h"

namespace Local {

// A game that its players report to. It agrees on the start with them, and ends when all have said so. A player who is
// too slow for either is not waited for.
class ChannelGame : public RoomGame {
public:
    explicit ChannelGame(Room& room);

    // What a player sends.
    void OnLoaded(const Member& member);
    void OnStop(const Member& member);
    virtual void OnMessage(const Member& member, uint8_t subType, BodyReader& body) = 0;
    virtual void OnSpectatorMessage(const Member& member, uint8_t subType) {}  // may ask, but has nothing to report
    virtual void OnLuckyCoin(const Member& member) {}
    void OnLeave(Member& member) override;

    uint16_t Mode() const { return m_mode; }
    bool IsRunning() const { return m_phase == Phase::Running; }

protected:
    virtual void OnStartNamed(double secondsAhead) {}
    virtual void TellResult() = 0;  // before the end is told
    void Finish();
    bool HasPeoplePlaying() const { return !m_people.empty(); }
    void After(double seconds, std::function<void()> task);  // unless the game is over by then

    Room& room;

private:
    enum class Phase { Loading, Running, Over };
    void StartIfAllAreLoaded();
    void NameStart();
    void FinishIfAllHaveStopped();

    uint16_t m_mode;
    Phase m_phase = Phase::Loading;
    std::set<uint32_t> m_people, m_loaded, m_stopped;
    bool m_isGraceOver = false;
    std::shared_ptr<void> m_life = std::make_shared<bool>();
};

}  // namespace Local
