#pragma once
#include "requests/rooms/room_journey.h"

enum class TextEnum : int;

// Enters a room of this server, or goes back to the lobby and says so. It removes itself when it has succeeded.
class NetScenario_EnterRoom : public RoomJourney {
    COMPONENT(NetScenario_EnterRoom)
public:
    static constexpr int NOT_LEFT = 0, NOT_ENTERED = 1;  // its failures

    // Leaves the present room first. With `sceneChange` it loads the waiting room, or the scene of QUIZ_SURVIVAL.
    void SetRoom(int room, const std::string& password, ENTER_TYPE type, bool sceneChange, bool loading,
                 GAMEMODE specialMode = {});
    // For a player who is in no room.
    void EnterRoom(int room, const std::string& password, ENTER_TYPE type, bool sceneChange, bool loading);
    bool IsUnderWay() const { return m_going.IsRunning(); }
    std::optional<TextEnum> Refusal() const { return m_refusal; }  // why it was NOT_ENTERED, if the server said so

private:
    struct Order {
        int room;
        std::string password;
        ENTER_TYPE type;
        bool leavesFirst, sceneChange, loading, isQuizSurvival;
    };
    Routine Go(Order order);

    Routine m_going;
    std::optional<TextEnum> m_refusal;
};
