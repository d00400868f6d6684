#pragma once

class Bench;
class Dancer;

// How a dancer reads one style's screen. It looks at what is drawn and never asks the loop.
class DanceStyle {
public:
    virtual ~DanceStyle() = default;
    virtual void Play(Dancer& dancer) = 0;  // once a frame, whatever the screen shows
};

// A player of whatever song is on the screen, in any mode:
//
//     Dancer dancer(world.bench, {.error = 0.07});
//     dancer.DanceUntil([] { return GameResult::Shown(); });
//
// Its touches land in the frame that is nearest to the moment it aims at.
class Dancer {
public:
    struct Manner {
        double error = 0;  // seconds late; early below 0
        // In place of that: of the song's nth note, counted from 0. One that gets none is left out.
        std::function<std::optional<double>(int note)> errorOf;
        int framesPerSecond = 60;
    };
    explicit Dancer(Bench& bench) : Dancer(bench, Manner()) {}
    Dancer(Bench& bench, Manner manner);
    ~Dancer();

    void Step();
    void DanceFor(double seconds);
    // False, and a failed test, when it takes longer than so many seconds.
    bool DanceUntil(const std::function<bool()>& condition, double limit = 150);

    // ---- For the styles. Times are real seconds, places are pixels.
    std::optional<double> NextError();  // asked once for each note
    bool IsDue(double time) const;      // a touch for that moment must be made now
    int Press(glm::vec2 place);         // with a free finger
    void Move(int finger, glm::vec2 place);
    void Release(int finger);
    void Tap(glm::vec2 place);

private:
    double FrameLength() const { return 1.0 / m_manner.framesPerSecond; }

    Bench& m_bench;
    Manner m_manner;
    std::vector<std::unique_ptr<DanceStyle>> m_styles;
    std::map<int, glm::vec2> m_fingers;  // those that are down
    std::vector<int> m_tapping;
    int m_notes = 0;
};

std::unique_ptr<DanceStyle> MakeClassicStyle();
std::unique_ptr<DanceStyle> MakeBubbleStyle();
