#pragma once
#include "server/rooms/rooms.h"

namespace Local {

// The quiz that everybody is invited to. It has a room of its own on each server, which is open for a while before it
// begins. Nothing happens unless it is asked for.
class QuizEvent : public Family {
public:
    static constexpr uint32_t ROOM = 301, MODE = 35;
    enum class State : uint8_t { None, Announced, Open, Playing, Over };

    explicit QuizEvent(GameWorld& world);
    void OnStart() override;

    void Plan(double opensIn, double startsIn);  // seconds from now
    void KeepComing();                           // one every few minutes, for good

    State Now() const { return m_state; }

    // ---- For its games
    struct Pot {
        uint32_t currency = 0, amount = 0;
    };
    const Pot& Prize() const { return m_pot; }
    int Crowd() const { return m_crowd; }  // players whom nobody sees

private:
    void Open();
    void Gather();
    void Start();
    void WaitForEnd();
    void End();
    std::vector<Room*> OwnRooms() const;
    BodyWriter News() const;
    void SetState(State state);
    void TellAll() const;
    void NoteLuckyNumber(Request& request);

    State m_state = State::None;
    int64_t m_start = 0;  // in ticks
    Pot m_pot;
    int m_crowd = 0;
    bool m_keepsComing = false;
};

}  // namespace Local
