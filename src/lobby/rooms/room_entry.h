#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"
#include "room/room_types.h"

class NetScenario;
enum class GAMEMODE : int;
struct RoomInfo;

// One way from the lobby into a room. It has an object of its own, because the tile or popup that asks for it may be
// gone before it ends. While one is under way, another fails at once.
class RoomEntry : public Component {
    COMPONENT(RoomEntry)
public:
    using Ending = Callback<void(bool isIn)>;
    struct Order {
        int room = 0;
        std::string password;
        ENTER_TYPE type = ENTER_TYPE::PLAYER;
        bool changesScene = true, showsSpinner = true, leavesFirst = true;
        GAMEMODE specialMode{};
        Ending then;
    };

    static void Enter(const Order& order);
    // A room of another server. After a failure there, that server's lobby is built.
    static void EnterElsewhere(const RoomInfo& room, const std::string& password, bool changesScene, Ending then = {},
                               Callback<void()> inItsLobby = {});
    static bool IsUnderWay() { return s_present != nullptr; }

private:
    static RoomEntry& Begin(Ending then);
    void Succeeded() { End(true); }
    void Failed() { End(false); }
    void ReachedElsewhere(int step);
    void FailedElsewhere(int step);
    void End(bool isIn);

    static inline Ref<RoomEntry> s_present;
    Ending m_then;
    Callback<void()> m_inItsLobby;
};
