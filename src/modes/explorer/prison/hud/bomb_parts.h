#pragma once
#include "modes/explorer/hud/explorer_ui_parts.h"
#include "platform/device/date_time.h"

class BombEffect;

// The bomb as it gets more dangerous: its picture, its size and the red light around the screen.
struct BombDanger {
    Ref<BombEffect> bomb;
    Ref<Explorer_UIWarning> light;

    void Show(int level);            // 0 to 2
    static float Pulse(float time);  // by which it swells, twice a second
};

// The bomb's time as a bar. What is lost stays for a moment, and what is won grows.
class ExplorerZodaRazo_HpBarUI : public Component {
    COMPONENT(ExplorerZodaRazo_HpBarUI)
public:
    void OnCreate() override;
    void OnFrame() override;

    void SetBomb(Ref<BombEffect> bomb, Ref<Explorer_UIWarning> light) { m_danger = {bomb, light}; }
    void SetTimer(float seconds, DateTime end);
    void OnPlay(Callback<void()> ranOut);
    bool AddTime(DateTime end);  // with a trail; whether it is a loss
    void SetTime(DateTime end);
    void SetMax(float seconds);  // marks how far it reaches now. Once; less than 0 marks nothing
    void EndGame();              // it shows the time as it stands
    void SetActive(bool isActive);
    float SecondsLeft() const;

private:
    int WidthOf(float seconds) const;
    void ShowGauge(float left);
    void ShowBomb(float left);

    Ref<Widget> m_all;
    Ref<Sprite> HpBarGaugeSprite, HpBarMinusSprite, HpBarMaxSprite, HpBarBombSprite, HpBarBombSparkSprite;
    int MinWidth = 60, MaxWidth = 450, Distance = 276;
    std::vector<std::string> m_bombSpriteName{"Explorer_time_bomb_1", "Explorer_time_bomb_2", "Explorer_time_bomb_3"};
    std::vector<std::string> m_bombSparkSpriteName{"Explorer_time_spark_1", "Explorer_time_spark_2"};

    struct Change {
        float from;  // seconds that were left
        double at;   // real time
        bool isGain;
    };
    BombDanger m_danger;
    float m_duration = 0;
    DateTime m_defaultEndTime, m_currentEndTime;
    std::optional<double> m_start, m_frozenAt;  // real time
    std::optional<Change> m_change;
    Callback<void()> m_callback;
    bool m_isActive = false, m_hasMax = false;
};

// Taps hold the bomb back while it swells.
class ExplorerZodaRazo_BombUI : public Explorer_ParentUI {
    COMPONENT(ExplorerZodaRazo_BombUI)
public:
    void OnCreate() override;

    void SetBomb(Ref<BombEffect> bomb, Ref<Explorer_UIWarning> light) { m_danger = {bomb, light}; }
    void OnBomb(float seconds, double wait, Callback<void(bool isExploded)> ended);
    void OnClick();  // the touch area is pressed
    void DisableUI();

private:
    Routine Burn(float seconds, double wait);
    void End(bool isExploded);

    Ref<SceneObject> m_touchArea;
    float MaxTime = 3;
    BombDanger m_danger;
    Callback<void(bool)> m_callBack;
    std::optional<double> m_onClickingTime;  // the fuse burns since then
    double m_accumulateTime = 0;             // won back by taps
};
