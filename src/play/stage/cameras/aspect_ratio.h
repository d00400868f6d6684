#pragma once
#include "platform/scene/scene_object.h"

class Viewport;

// These stand beside a camera and keep the shape that its scene was made for, with bars where the screen has another.

// 16:9 in the middle. It fits only when it is enabled.
class CameraAspectRatio : public Component {
    COMPONENT(CameraAspectRatio)
public:
    void OnEnable() override;
};

// Follows the screen's size. On an upright screen the picture is at the top.
class CameraAspectRatio2 : public Component {
    COMPONENT(CameraAspectRatio2)
public:
    void OnStart() override { SetCamera(); }
    void OnFrame() override;
    void SetCamera();

protected:
    virtual Rect Choose(const Rect& whole, const Rect& present) const { return whole; }

private:
    float Width = 1280, Height = 720;
    glm::vec2 m_screen{0};  // at the last fit
};

// Fits the height only.
class CameraAspectRatio3 : public CameraAspectRatio2 {
    COMPONENT(CameraAspectRatio3)
protected:
    Rect Choose(const Rect& whole, const Rect& present) const override;
};

#define CAMERA_SCREEN_TYPE_LIST(X) X(Full, 0) X(HalfLeft, 1) X(HalfRight, 2)

// Takes the whole picture or one half of it.
class CameraAspectRatio4 : public CameraAspectRatio2 {
    COMPONENT(CameraAspectRatio4)
public:
    ENUM_IN_CLASS(ScreenType, CAMERA_SCREEN_TYPE_LIST)
    ScreenType screenType = ScreenType::Full;

protected:
    Rect Choose(const Rect& whole, const Rect& present) const override;
};

// Films one half of a duel. On a wide device a half shows more: that is to be its outer side, not the other duellist.
class DuelCamera : public Component {
    COMPONENT(DuelCamera)
public:
    void OnCreate() override { m_x = Object().LocalPosition().x; }
    void OnFrame() override;

private:
    float m_x = 0;  // in the usual shape
};

// Keeps the camera of the character window in that window.
class CharWinCamera : public Component {
    COMPONENT(CharWinCamera)
public:
    void OnCreate() override;

private:
    Ref<Viewport> viewPort;
};
