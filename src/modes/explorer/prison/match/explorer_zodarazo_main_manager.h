#pragma once
#include "modes/explorer/prison/prison_types.h"
#include "platform/device/date_time.h"
#include "platform/scene/scene_object.h"

class BombEffect;
class ExplorerZodaRazo_CamManager;
class ExplorerZodaRazo_UIManager;
class Ingame_BossObject;
class Ingame_PrisonObject;
class Ingame_UserObject;

// Stages a prison break. Everybody begins in a cell, while the jailer pumps up a bomb; who has opened all locks runs
// into the square. When the music is over, the free run out, and those who are still locked in have lost; when the
// bomb's time is over before, all have.
class ExplorerZodaRazo_MainManager : public Component {
    COMPONENT(ExplorerZodaRazo_MainManager)
public:
    void OnCreate() override;
    void OnDestroy() override;

    // ---- What the loop tells
    void StartGame();     // the intro
    void StartMission();  // the first one lights the fuse
    void EndMission();
    void OnHitTime(float seconds, Callback<void()> ended);
    void EndLastBeat();                     // the bomb can't end the game any more
    void EndMusic(Callback<void()> shown);  // decides, unless that has happened
    bool IsOutcomeSeen() const;             // or there is none

    // ---- What the screen tells
    void EndHitTime();
    void BombRunsOut();
    void Shake();
    Ref<Ingame_BossObject> Boss;

private:
    using Uids = const std::vector<uint32_t>&;
    using Bytes = const std::vector<uint8_t>&;
    struct Places {
        std::vector<Ref<SceneObject>> cells, square, escape, names;  // by slot
        Ref<SceneObject> ownCell;
    };

    // ---- The stage
    void FindPlaces();
    void SeatUsers();
    Ref<Ingame_UserObject> Own() const;
    Ref<SceneObject> PlaceOf(const std::vector<Ref<SceneObject>>& places, const Ingame_UserObject& user) const;

    // ---- The way out
    Routine GameProcess();
    Routine BreathingBomb();
    void EnterOwnCell();
    Routine PrisonBreak(uint32_t uid);
    void BreakOutOnce(uint32_t uid, uint8_t mostSeconds);

    // ---- What the server says
    void OnInitialize(uint8_t lockCount, Bytes lockTypes, DateTime start, DateTime end, uint8_t seconds, uint8_t);
    void OnJudge(uint32_t, DateTime end, uint8_t, uint8_t most, Uids uids, Bytes states, Bytes, Bytes locked);
    void OnReceiveHitTime(uint32_t, DateTime end, uint8_t, uint8_t most, Uids uids, Bytes states, Bytes, Bytes locked);
    void OpenOwnLocks(uint8_t locked);
    void OnGameOver(bool callByServer);

    // ---- The end
    void LoseToBomb();
    Routine Verdict(Callback<void()> shown);
    std::vector<Ref<Ingame_UserObject>> Trapped() const;
    void BurnNextTorch();

    Ref<ExplorerZodaRazo_UIManager> UiManager;
    Ref<ExplorerZodaRazo_CamManager> CamManager;
    Ref<SceneObject> DummyManager;
    Ref<Ingame_PrisonObject> Prison;
    Ref<BombEffect> Bomb;
    Places m_places;
    std::map<uint32_t, Ref<Ingame_UserObject>> userObject;  // by uid

    LockTypes lockTypes;
    std::vector<bool> openedLock;
    DateTime bombEndTime;
    std::set<uint32_t> prisonBreak;  // who has broken out
    bool startedMission = false;
    bool m_hasKeynote = false;  // the first mission has begun
    bool m_areMissionsOver = false;
    std::optional<double> m_outcomeAt;  // real time
    bool m_isBlownUp = false;           // nobody runs any more
    int touchIndex = 0;
    Callback<void()> m_hitTimeEnded;
    Routine m_process, m_breathing;
};
