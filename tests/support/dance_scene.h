#pragma once

#include "support/dressed_figure.h"

class AudioSource;
class Camera;
class ParticleSystem;
class RenderTarget;

// A small show: two dancers, a floor, a spotlight with its cone, sparks, music, and a second camera that films one
// dancer's face for a picture in the interface.
struct DanceScene {
    DressedFigure boy, girl;
    Camera* camera = nullptr;
    Camera* portraitCamera = nullptr;
    std::shared_ptr<RenderTarget> portrait;
    ParticleSystem* sparks = nullptr;
    AudioSource* music = nullptr;

    static DanceScene Create();
};
