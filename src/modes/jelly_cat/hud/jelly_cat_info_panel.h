#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
class TweenAlpha;
class TweenPosition;
class TweenScale;
enum class GAMEMODE : int;
struct JellyCatStanding;

// Both teams' gauges, and what the player has to reach for how many cats.
class JellyCat_InfoPanel : public Component {
    COMPONENT(JellyCat_InfoPanel)
public:
    void OnCreate() override;
    void OnFrame() override;

    void SetData(std::shared_ptr<const JellyCatStanding> standing);  // shown a moment later

private:
    struct LerpData {
        float PrevValue, TargetValue, TimeToMove, LerpTime = 0;
    };

    void RecvJellyCatParam(const std::string& param, const std::string& param1);
    void MoveGauge(size_t team);
    void PlayEffet();
    void SetReward(uint32_t grade);
    void SetMission(uint32_t target);

    std::vector<Ref<Sprite>> m_ProgBG, m_Prog;  // red, blue
    std::vector<Ref<TweenAlpha>> m_glow;        // while the gauge rises
    Ref<TweenPosition> rootPosition;
    Ref<TweenScale> rootScale;
    Ref<Sprite> sprite_grade;
    Ref<Label> label_dic, label_result;

    GAMEMODE m_mode{};
    std::shared_ptr<const JellyCatStanding> m_standing;
    std::array<std::optional<LerpData>, 2> listLerps;
    float delayTime_grage = 0;
};
