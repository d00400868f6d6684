#pragma once
#include "games/ruradivove/kit/scoring.h"
#include "games/ruradivove/lane/lane_chart.h"
#include "platform/scene/component.h"

class KeynoteObject;
class LaneSceneController;
class Material;
class Renderer;
class Texture;
class TilingMesh;

// What a runner does, as duels tell the other player.
enum class RunnerMotion : uint8_t { Attack = 1, Dash = 2, Idle = 3 };

// Brings a song's notes down two lanes and judges the two buttons by them, one note after another. The games say what a
// note is worth: a hit, a miss, a beat that is held.
class LaneKeynoteController : public Component {
    COMPONENT(LaneKeynoteController)
public:
    void OnCreate() override;
    void OnFrame() override;

    void Initialize();  // a run begins, with the first note
    void Halt();        // it is over; the notes stay where they are
    const LaneChart& Chart() const { return m_chart; }

    void OnLeftButton(bool isOn) { Press(LEFT, isOn); }
    void OnRightButton(bool isOn) { Press(RIGHT, isOn); }

    // How well a touch so many seconds from its note is. None is a swing at nothing.
    static JudgeType JudgeOf(float distance);

protected:
    // Of its way, a note covers some unseen, and some more until it is solid. A long one's body follows.
    struct Fade {
        float hidden, solid, bodyBehind;
    };
    virtual Fade FadeIn() const = 0;

    virtual void OnStruck(size_t index, JudgeType judge) = 0;
    virtual void OnMissed(size_t index) = 0;  // it has gone by
    virtual void OnHoldBegun(size_t index, JudgeType judge) = 0;
    virtual void OnBeatHeld(JudgeType judge) {}
    virtual void OnHoldOver(size_t index, JudgeType judge, int beats, bool isBroken) = 0;
    virtual void TellMotion(RunnerMotion motion) {}

    Ref<LaneSceneController> IngameCon;

private:
    enum SideIndex : uint8_t { LEFT, RIGHT };
    enum class State : uint8_t { Waiting, OnItsWay, Held, Settled };
    struct Note {
        State state = State::Waiting;
        bool isShown = false;
    };
    struct Side {
        Ref<Renderer> flash;
        Ref<TilingMesh> tiles;
        Ref<SceneObject> bar;
        bool isHeld = false;
        bool hasStood = false;  // its bar has once been held up
        Routine flashing, moving;
    };
    struct Hold {
        size_t index;
        JudgeType judge;
        float start;
        int beats = 1;
    };

    void SetKeynote();
    float Now() const;

    // ---- On the lanes
    void ShowNext(float now);
    void Move(size_t index, float now);
    void Hide(size_t index);
    KeynoteObject& ObjectOf(size_t index) const;
    void Settle(size_t index);

    // ---- The buttons
    void Press(SideIndex side, bool isOn);
    void Release(SideIndex side);
    RunnerMotion Pose(bool isBoth);
    JudgeType JudgeTarget(float now);
    void KeepHold(float now);
    void EndHold(bool isBroken);

    // ---- What lights up
    void Flash(SideIndex side);
    Routine ShowFlash(SideIndex side);
    Routine RaiseBar(SideIndex side);
    Routine LowerBar(SideIndex side);
    void SetBarHeight(SideIndex side, float height);

    float Duration = 2;                               // of a note's way at 120 beats a minute
    float Width = 1;                                  // of a lane, from the middle
    float SingleScale = 1, LongScale = 2;             // how wide notes are
    glm::vec3 StartPos{0, 0, 10}, EndPos{0, 0, -10};  // notes come toward lower z
    glm::vec3 JudgePos{0}, MissPos{0, 0, -1};
    std::shared_ptr<Texture> FireBar, FireIcon, IceBar, IceIcon, WindBar, WindIcon;  // left, right, long
    Ref<Renderer> JudgeEffectLeft, JudgeEffectRight;
    Ref<SceneObject> LineEffectLeft, LineEffectRight;
    Ref<TilingMesh> LeftEffect, RightEffect;

    LaneChart m_chart;
    std::vector<Note> m_notes;
    std::vector<Ref<KeynoteObject>> m_objects;
    float m_judgeTime = 0;                // from a note's start to the line
    size_t m_next = 0, m_firstShown = 0;  // to show, and of those that are
    size_t m_target = 0;                  // on which the buttons act
    JudgeType m_judgement{};              // of the target, by the first touch that was near it
    std::optional<Hold> m_hold;
    bool m_isDashing = false;
    int m_attackIndex = 0, m_swing = 0;
    std::array<Side, 2> m_sides;
    glm::vec3 m_flashScale{1};
    float m_barRest = 0;
};
