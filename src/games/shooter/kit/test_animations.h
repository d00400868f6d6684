#pragma once
#include "platform/scene/scene_object.h"
#include "platform/scene/shapes.h"

class BoxCollider2D;
class Sprite;
class TextureWidget;

// Effects that were tried out for the shooter. Each runs by itself as soon as its object exists.

// A texture that moves through its widget without an end.
class UITexture_UV_Animation : public Component {
    COMPONENT(UITexture_UV_Animation)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<TextureWidget> uiTexture;
    glm::vec2 animRate{1, 1};  // textures a second
};

// A beam from the cat to the upper edge, wider with each shot.
class Test_Bullet_Laser : public Component {
    COMPONENT(Test_Bullet_Laser)
public:
    void OnCreate() override { Run(); }

private:
    Routine Run();
    Routine Shoot();

    Ref<Sprite> sprite;
    Color color;
    Ref<BoxCollider2D> boxCollider;
    Ref<SceneObject> cat;
    int bulletLevel = 0;
};

// Bodies on lines that stretch while they spin.
class Test_Bullet_Yoyo : public Component {
    COMPONENT(Test_Bullet_Yoyo)
public:
    void OnCreate() override;

private:
    Routine Run();
    void Place(size_t count, int length);

    Ref<SceneObject> yoyoTransform;
    std::vector<Ref<Sprite>> yoyoLines;
    std::vector<Ref<SceneObject>> yoyoBodies;
    float spinDuration = 2, elastinRate = 2;  // seconds; stretches a spin
    int elastinDistance = 200;
    int bulletLevel = 0;
};

// A few pictures, again and again.
class Test_SpriteSheetAnimation : public Component {
    COMPONENT(Test_SpriteSheetAnimation)
public:
    void OnCreate() override;
    void AnimationSprite() { Play(); }

private:
    Routine Play();

    Ref<Sprite> sprite;
    std::vector<std::string> spriteNames;
};
