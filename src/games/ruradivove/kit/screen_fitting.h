#pragma once
#include "platform/scene/component.h"

class Camera;
class Root;
class Widget;

// Bars that cover what a design leaves free on a screen of another shape. Any of them may be missing.
class FillRectTransform : public Component {
    COMPONENT(FillRectTransform)
public:
    void SetSize(glm::vec2 defaultSize, glm::vec2 canvasSize);

private:
    Ref<Widget> leftRectTransform, rightRectTransform, topRectTransform, bottomRectTransform;
};

// Keeps all of a design visible on every screen, and the bars around it up to date.
class CanvasScreenScaler : public Component {
    COMPONENT(CanvasScreenScaler)
public:
    void OnCreate() override;
    void OnFrame() override;

protected:
    virtual void OnResized(glm::vec2 canvas) {}

    std::vector<Ref<Root>> canvasScaleres;
    int defaultWidth = 1280, defaultHeight = 720;

private:
    std::vector<glm::vec2> canvasRectSizeArray;  // for which the bars were made
};

// The same for the root on its own object, which may be upright, with areas that take half of it each.
class CanvasScalerResolution : public CanvasScreenScaler {
    COMPONENT(CanvasScalerResolution)
public:
    void OnCreate() override;

private:
    void OnResized(glm::vec2 canvas) override;

    bool IsLandscape = true;
    std::vector<Ref<Widget>> ResizeRectTransform;
};

// As wide as the screen, where that is wider than 16:9. Its children take half of that each.
class RectTransformResolution : public Component {
    COMPONENT(RectTransformResolution)
public:
    void OnCreate() override { OnFrame(); }
    void OnFrame() override;

private:
    std::vector<Ref<Widget>> ChildRectTransform;
};

// As large as another widget.
class FollowTargetResolution : public Component {
    COMPONENT(FollowTargetResolution)
public:
    void OnFrame() override;

private:
    Ref<Widget> TargetRect;
};

// An upright camera that goes on seeing as much from side to side as on a 9:16 screen, in whole degrees.
class CameraScreenResolution : public Component {
    COMPONENT(CameraScreenResolution)
public:
    void OnStart() override;
    void OnFrame() override { UpdateFov(); }
    void UpdateFov();

private:
    float AngleOf(float fieldOfView) const;  // from side to side

    Ref<Camera> MainCam;
    float DefaultFOV = 60, DefaultAspect = 0.5625f;
    float defaultHFOV = 0, currentAspect = 0;
};

// Takes the shaders of what has come out of a bundle from this client.
class RefreshShader : public Component {
    COMPONENT(RefreshShader)
public:
    void OnStart() override;
};

// Some games are played upright.
struct GameViewOrientationChanger {
    static void ChangeGameView(bool isPortrait);
};
