#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

enum class GAMEMODE : int;
struct HandOver;
struct ModeLaunch;
struct UserInfo;

// Launches a game as its mode's row says: makes the object that carries the players and the game's requests across the
// change of scene, and asks for that scene. By itself it launches what comes from no waiting room: ranking matches and
// challenges. A launch that can't be made leaves nothing behind.
class IngameStarter : public Component {
    COMPONENT(IngameStarter)
public:
    using Users = OrderedMap<uint32_t, std::shared_ptr<UserInfo>>;

    void OnDestroy() override { m_isEnding = true; }

    void Init(Users userInfoList, bool isMaster);
    virtual void GameStart(GAMEMODE mode);
    bool IsLaunching() const { return m_isLaunching; }

protected:
    Routine Launch(GAMEMODE mode, bool isFromRoom, Users users, bool isMaster);
    virtual Routine Prepare(GAMEMODE mode, std::shared_ptr<HandOver> handOver) { co_return; }
    virtual void StopMusic();
    virtual void TakenBack();  // a launch that failed, while its scene goes on

private:
    class Attempt;
    static void Fill(const HandOver& handOver, const ModeLaunch& launch);

    Users m_userInfoList;
    bool m_isMaster = false;
    bool m_isLaunching = false;
    bool m_isEnding = false;
};
