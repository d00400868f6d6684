#pragma once
#include "games/shooter/foes/draw.h"
#include "games/shooter/patterns/falling_pattern.h"

class BoxCollider2D;
class Spectrum_Pattern_Candle;
class Spectrum_XP_Trigger;

class Spectrum_Pattern_CandleFire : public FallingTarget {
    COMPONENT(Spectrum_Pattern_CandleFire)
public:
    void Falling(int wallChance, glm::vec3 position, float speed);  // in percent, when it is shot down

protected:
    void OnWornDown() override;
    Routine Flare() override;

private:
    int fireRandomValue = 0;
};

// Nothing destroys it.
class Spectrum_Pattern_CandleFirewall : public ShotTarget {
    COMPONENT(Spectrum_Pattern_CandleFirewall)
public:
    void OnCreate() override;
    void Fire(glm::vec3 position, int power);
    void PutAway();

private:
    Routine Burn();
    Routine Fall(glm::vec3 from);

    Ref<Sprite> candleFirewallSprite;
    Ref<BoxCollider2D> candleFireWallCollider;
    Ref<Spectrum_Pattern_Candle> candle;
    Routine m_fire, m_fall;
};

// A row of candles hangs from above and lets its fires fall. Below each a lamp may shine, with an orb in it.
class Spectrum_Pattern_Candle : public FallingPattern {
    COMPONENT(Spectrum_Pattern_Candle)
public:
    void OnCreate() override;
    void DrawPattern() override;
    void DeletePattern() override;
    void TakeBack() override;

    void Firewall(glm::vec3 position);
    void RestoreCandleFirewall(Ref<Spectrum_Pattern_CandleFirewall> wall) { m_walls.GiveBack(wall); }

protected:
    void Release(FallingTarget& target) override;

private:
    static constexpr float ABOVE = 400;  // the row's place while it is away

    Routine Draw();
    Routine Clear();
    Routine SlideTo(float height);
    Routine LightLamps();
    Routine AnimateCandles();

    Ref<SceneObject> candleArea;
    Ref<Sprite> candlePaperSprite;
    std::vector<Ref<Sprite>> candles;
    int candleFireHP = 0, candleFirePower = 0, candleFireScore = 0, candleFirewallPower = 0;

    std::vector<Ref<Spectrum_XP_Trigger>> m_lamps, m_darkLamps;
    SpectrumPool<Spectrum_Pattern_CandleFirewall> m_walls;
    DrawPile m_places;
    Routine m_drawing, m_lighting, m_animation;
};
