#pragma once
#include <deque>

#include "platform/scene/component.h"

class JellyCat_Balloon;
class JellyCat_Cat;
class JellyCat_Tower;
enum class TEAM : int;
struct JellyCatNetDataFire;
struct JellyCatNetDataInit;
struct JellyCatNetDatajudge;
struct JellyCatStanding;

// The field between the towers. The server has settled everything already when cats and balloons set out: the towers
// show what they will lose by them as if they still had it, and count down as these arrive.
class JellCat_PlayPanel : public Component {
    COMPONENT(JellCat_PlayPanel)
public:
    void OnFrame() override;

    void SetData(const JellyCatNetDataInit& init);
    void SetData(const JellyCatNetDataFire& fire);
    // `before` says how many cats each player had to send; they have `seconds` for their way.
    void SetData(const JellyCatStanding& before, const JellyCatNetDatajudge& judge, float seconds);

    // Between two cats of a team, and for a cat's run. The more there are, the faster they come.
    float GetDelay() const;
    float GetSpeed() const;

private:
    struct Side {
        std::deque<int> waiting;  // cats, by their owners' places in the team
        int nowCatCount = 0;      // that the last judgement has released
        std::vector<Ref<JellyCat_Cat>> cats;
        float gauge = 0;  // 0 to 1

        int Cats() const { return int(waiting.size() + cats.size()); }
    };

    float Pace(float longest, float shortest) const;
    void ShowHp(size_t team, int hp, int damageOnItsWay);
    void QueueCats(int slot, uint32_t count);
    int BalloonDamage(TEAM team) const;
    void SendCats();
    void SendBalloon();
    bool MoveCats(size_t team);  // whether any has met something
    void MoveBalloons();

    std::vector<Ref<JellyCat_Tower>> m_towers;  // red, blue
    Ref<SceneObject> m_cat, m_balloon;          // templates

    std::array<Side, 2> m_sides;
    std::array<int, 2> m_fullGauge{};
    std::deque<TEAM> m_waitingBalloons;
    std::vector<Ref<JellyCat_Balloon>> m_balloons;
    float m_missionTime = 0;
    float delayCat = 0, delayFire = 0;
};
