#pragma once
#include "net/request/event_component.h"
#include "room/room_types.h"

// Enters a room; the lobby is one too. The room before must have been left.
class NetComponent_EnterRoom : public EventComponent_SuccessOrFailure {
public:
    static constexpr int LOBBY = 0, QUIZ_SURVIVAL_ROOM = 301;
    static constexpr int WRONG_PASSWORD = 4, NO_FREE_SLOT = 5;
    static std::optional<TextEnum> RefusalText(int result);  // none for a result that has no text

    void SetRoom(int roomNumber, const std::string& password, ENTER_TYPE type);
    void MessageSkip(bool skip) { m_isMessage = !skip; }
    int Result = 0;

private:
    void OnComponent() override;
    void Answered(Outcome& outcome);

    int m_RoomNum = LOBBY;
    std::string m_Password;
    ENTER_TYPE m_Type = ENTER_TYPE::PLAYER;
    bool m_isMessage = true;
};
