#pragma once
#include "platform/scene/component.h"

class NetComponent_GameRoomOptionChange;
struct GameRoomOption;

// The master's timer: a room in which no game starts for five minutes becomes a talk room.
class Change_TalkRoom : public Component {
    COMPONENT(Change_TalkRoom)
public:
    static void StartIfDue();  // in an ordinary room that has no timer yet
    static void CloseIfAny();

    void OnCreate() override;
    void Close();

private:
    Routine Run();
    Routine ChangeFromOutside();
    void TakeOption();
    void OnNetConnect(bool isConnected);
    void OnOption(const std::shared_ptr<GameRoomOption>&) { m_isAnswered = true; }

    std::shared_ptr<GameRoomOption> m_RoomOption;
    bool m_isAnswered = false;
};
