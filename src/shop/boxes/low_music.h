#pragma once

// Holds the music low while a box opens.
class LowMusic {
public:
    LowMusic() = default;
    LowMusic(const LowMusic&) = delete;
    LowMusic& operator=(const LowMusic&) = delete;
    ~LowMusic() { End(); }
    void Begin();
    void End();

private:
    bool m_isLow = false;
};
