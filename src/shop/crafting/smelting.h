#pragma once

// How far the smelting of an item is. Taps heat it up, which makes it faster; without them it cools down again.
class Smelting {
public:
    void Tap();
    void Advance(float seconds);  // once a frame

    int Stage() const { return m_state; }  // 0 to 3; the last one is the end
    bool IsComplete() const { return m_state == 3; }
    float Part() const { return m_elapseTime / STAGE_ENDS[2]; }  // 1 is the end
    float HitInterval() const { return m_smeltSpeed; }           // seconds between two pictures of the hammering

private:
    static constexpr float STAGE_ENDS[] = {40, 140, 180};
    void CoolDown(float seconds);
    void FindPace();

    int m_state = 0;
    float m_elapseTime = 0;
    float m_elapseSpeed = 0;  // a frame, on top of the time that it takes
    float m_smeltSpeed = 0.1f;
    float m_noneTouchTime = 1;  // seconds since the last tap
    int m_touchScore = 0;
    bool m_isDecrease = false;  // there has been a tap since it last began to cool
};
