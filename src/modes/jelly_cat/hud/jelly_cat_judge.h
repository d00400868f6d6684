#pragma once
#include "platform/scene/component.h"

struct JellyCatNetData;
struct JellyCatNetDataInit;
struct JellyCatNetDatajudge;

// What a judgement is to the dancers of either style: the marks over their heads, and whether a whole team has made it.
class JellyCatJudge : public Component {
    COMPONENT(JellyCatJudge)
public:
    void OnCreate() override;

private:
    void Score_JellyCat(const std::shared_ptr<JellyCatNetData>& data);
    bool TakeAlarm(std::shared_ptr<JellyCatNetDatajudge> judge);

    std::shared_ptr<JellyCatNetDataInit> initData;
    std::shared_ptr<JellyCatNetDatajudge> prevData;
};
