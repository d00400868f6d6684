#pragma once

class DancerHands;

// How a dancer reads one style's screen. It looks at what is drawn and never asks the loop.
class DanceStyle {
public:
    virtual ~DanceStyle() = default;
    virtual void Play(DancerHands& dancer) = 0;  // once a frame, whatever the screen shows
};

// Plays whatever song is on the screen, in frames that somebody else makes: a test's Dancer, or the walk of ./play.
// Its touches land in the frame that is nearest to the moment it aims at.
class DancerHands {
public:
    using ErrorOf = std::function<std::optional<double>(int note)>;
    explicit DancerHands(ErrorOf errorOf);  // seconds late, of the song's nth note; one that gets none is left out
    ~DancerHands();

    void Play(double frameLength);  // before each frame

    // ---- For the styles. Times are real seconds, places are pixels.
    std::optional<double> NextError() { return m_errorOf(m_notes++); }  // asked once for each note
    bool IsDue(double time) const;                                      // a touch for that moment must be made now
    int Press(glm::vec2 place);                                         // with a free finger
    void Move(int finger, glm::vec2 place);
    void Release(int finger);
    void Tap(glm::vec2 place);

private:
    ErrorOf m_errorOf;
    double m_frameLength = 0;
    std::vector<std::unique_ptr<DanceStyle>> m_styles;
    std::map<int, glm::vec2> m_fingers;  // those that are down
    std::vector<int> m_tapping;
    int m_notes = 0;
};

std::unique_ptr<DanceStyle> MakeClassicStyle();
std::unique_ptr<DanceStyle> MakeBubbleStyle();
