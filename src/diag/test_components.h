#pragma once
#include "diag/screen_text.h"
#include "platform/scene/component.h"
#include "platform/scene/scene_object.h"

class Camera;
class Label;
class MeshRenderer;
class ParticleSystem;
class Sprite;
struct KeyboardSession;

// Single features that developers try out in scenes of their own. No scene of the game carries any of these.

// Numbers to play with, from whatever code is being tried out.
class Testing : public Component {
    COMPONENT(Testing)
public:
    void OnCreate() override { instance = this; }
    static Ref<Testing> ins() { return instance; }

    glm::vec3 PositionOffset{0}, TagOffset{0};
    float FieldOfViewOffset = 0;

private:
    static Ref<Testing> instance;
};

// Fetches the announcement of updates again and again, and shows it with the address that comes next.
class CasheTest : public Component {
    COMPONENT(CasheTest)
public:
    CasheTest();
    void OnStart() override { Fetch(); }
    void OnLateFrame() override;

private:
    Routine Fetch();
    std::string dataPath, data;
    ScreenText m_lines;
};

// A button that forgets every setting.
class ClearUserData : public Component {
    COMPONENT(ClearUserData)
public:
    void OnLateFrame() override;
    void ClearData();

private:
    ScreenText m_lines;
};

// The keys A, S and D play an effect each.
class TestKey : public Component {
    COMPONENT(TestKey)
public:
    void OnFrame() override;
    Routine KeyPressEffect(Ref<Sprite> _keyeffect);

private:
    std::vector<Ref<ParticleSystem>> m_Particle;
    std::vector<Ref<Sprite>> m_Effect;
};

// Gives the mesh beside it a colour, which may change at any time.
class TestMaterialProperty : public Component {
    COMPONENT(TestMaterialProperty)
public:
    void OnFrame() override;
    Color color;

private:
    Ref<MeshRenderer> meshRen;
};

// Shows what was typed on the phone's keyboard, and how often that has been opened before.
class EmotionTest : public Component {
    COMPONENT(EmotionTest)
public:
    void OnClick();
    void OnFrame() override;

private:
    Ref<Label> textLabel;
    int count = 0;
    std::shared_ptr<KeyboardSession> keyboard;
};

// Fits the picture of the camera beside it to the screen's shape.
class CameraRatio_Test : public Component {
    COMPONENT(CameraRatio_Test)
public:
    void OnStart() override;

private:
    Ref<Camera> m_Cam;
};

// Two ways to make the client send a report of an error.
class TEST_ActiveUI : public Component {
    COMPONENT(TEST_ActiveUI)
public:
    void OnEnable() override;
    void OnDisable() override;
};

class ExceptionObject : public Component {
    COMPONENT(ExceptionObject)
public:
    void OnStart() override;
};
