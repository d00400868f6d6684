#pragma once
#include "server/rooms/room.h"
#include "server/world/family.h"

namespace Local {

// When a game begins and ends, in seconds. Its constructor sets what is different there.
struct Pace {
    double startAhead = 2.5;  // from the notice that names the start to the start
    // Of a song:
    double leadIn = 2;          // from the start to the music, with whatever is shown before it
    double patienceAtEnd = 20;  // after the music, with players whose clients don't say that they have stopped
    double closing = 0;         // after it: a vote or a ceremony, also where only computers play
};

// A game that its players report to, with or without a song. It agrees on the start with them, and ends when all have
// said so or by its own clock. A player who is too slow for either is not waited for.
class ChannelGame : public RoomGame {
public:
    static constexpr uint32_t LUCKY_COINS = 0;  // hidden in each game

    explicit ChannelGame(Room& room);

    // What a player sends.
    void OnLoaded(const Member& member);
    void OnStop(const Member& member);
    virtual void OnMessage(const Member& member, uint8_t subType, BodyReader& body) = 0;
    virtual bool Hears(const Member& member) const { return member.role == Role::Player; }  // the others only ask
    virtual void OnSpectatorMessage(const Member& member, uint8_t subType) {}  // may ask, but has nothing to report
    virtual void OnLuckyCoin(const Member& member) {}
    virtual void OnSeed(const Member& member, uint32_t seed);  // somebody proposes one for the generators of all
    void OnLeave(Member& member) override;
    void OnSignOfLife();  // before anything that a player sends

    uint16_t Mode() const { return m_mode; }
    bool IsRunning() const { return m_phase == Phase::Running; }

protected:
    virtual void OnStartNamed() {}  // the start is pace.startAhead from now
    virtual void TellResult() = 0;  // before the end is told
    void Finish();
    // The game is decided. The clients of those who play end it after what they show of that, and where only computer
    // players are left, it ends by itself.
    void FinishWithoutPeople(double secondsOfOutcome);
    bool HasPeoplePlaying() const { return !m_people.empty() && !m_areAsleep; }
    // Whoever watches needn't wait for people of whom nothing has been heard for so long: the game goes on without them
    // until they are back.
    void NoticeSleepers(double secondsOfSilence);
    bool IsStillLoading(const Member& player) const;
    double PatienceAtEnd() const;  // of the pace, unless the servers wait for everybody

    // ---- Telling
    void Tell(uint8_t subType, const BodyWriter& body = {}) const;  // all
    void TellOnly(const Member& member, uint8_t subType, const BodyWriter& body = {}) const;
    void TellSeed(uint32_t seed) const;
    // The seed for the generators of all, when nobody's proposal counts: a master may leave before theirs has come. A
    // game whose clients wait for one while they load calls it at once.
    void DrawSeed();
    // Rows as long as the mode's clients read them, and what stands before their count.
    void SendResult(const std::vector<BodyWriter>& rows, const BodyWriter& head = {}) const;

    // ---- By the clock
    void After(double seconds, std::function<void()> task);  // unless the game is over by then
    // Each computer player does it once, at a moment of its own from `earliest` to `latest`, if it is still there.
    void LetComputersAct(double earliest, double latest, const std::function<void(Member&)>& deed);

    Room& room;
    Pace pace;

private:
    enum class Phase { Loading, Running, Over };
    void StartIfAllAreLoaded();
    void NameStart();
    void FinishIfAllHaveStopped();
    void RepeatSeed(uint32_t seed);
    void TellSeedOnce(uint32_t seed);

    uint16_t m_mode;
    Phase m_phase = Phase::Loading;
    std::set<uint32_t> m_people, m_loaded, m_stopped;
    bool m_isGraceOver = false, m_areAsleep = false, m_hasSeed = false;
    int64_t m_lastSign = 0;
    std::shared_ptr<void> m_life = std::make_shared<bool>();
};

}  // namespace Local
