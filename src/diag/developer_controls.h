#pragma once
#include "platform/scene/component.h"

class InputField;
class Label;
class Panel;
class ToggleButton_Double;
enum class MISSION_JUDGE : int;

// Small aids that developers place on a screen while they test it. No screen of the game carries them.

// A panel that hides in the lower right corner until it is tapped seven times.
class DevelopMode : public Component {
    COMPONENT(DevelopMode)
public:
    void OnCreate() override;
    void OnClick();
    void Open();
    void Close();
    void SetJumpBeat();
    void SetEscapeButton();
    void SetAutoMode();
    void SetMissionJudge() {}

    static inline int g_JumpBeat = 0;
    static inline bool g_ActiveEscapeButton = false;
    static inline bool g_ActiveAutoMode = false;
    static inline MISSION_JUDGE g_Judege{};

private:
    Ref<Panel> m_MainPanel;
    int m_TouchCount = 1;
    Ref<InputField> JumpBeat;
    Ref<ToggleButton_Double> EscapeButton, AutoMode;
};

// The average frame rate of the last moment.
class FPS : public Component {
    COMPONENT(FPS)
public:
    void OnStart() override;
    void OnFrame() override;
    Routine CheckTris();  // counts what the scene's meshes are made of, again and again

    int m_Vertices = 0, m_Tris = 0;

private:
    float FPSInterval = 0.5f;
    float m_TrisInterval = 3;
    Ref<Label> m_Label;
    float accum = 0;
    int frames = 0;
    float timeLeft = 0;
};

// Ends the song that is being played.
class TempQuit : public Component {
    COMPONENT(TempQuit)
public:
    void OnClick();
};

// A number that is kept from run to run.
class ChangeTemp : public Component {
    COMPONENT(ChangeTemp)
public:
    void OnCreate() override;
    void ChangeTime();

private:
    int Time = 15;
    Ref<InputField> m_input;
};

// Makes all avatars larger, or puts them back.
class CharScale : public Component {
    COMPONENT(CharScale)
public:
    void OnClick();

private:
    bool m_Type1 = true;
};
