#pragma once

#include "platform/ui/ui_area.h"

class Camera;

#define ROOT_FIT_LIST(X) X(Width, 0) X(Height, 1) X(Inside, 2)

// The top of an interface: 1280 units across the screen in either orientation, the height follows, and the origin lies
// at the centre. A root may name a frame of its own. The object is scaled so that the height is 2 in the world, which
// an interface camera of size 1 shows.
class Root : public Component {
    COMPONENT(Root)
public:
    // Width: the frame's width fills the screen's, Height: its height does; Inside: all of the frame is visible.
    ENUM_IN_CLASS(Fit, ROOT_FIT_LIST)

    void SetFrame(int width, int height, Fit fit);
    glm::vec2 Size() const;  // of the screen in units
    float UnitsPerPixel() const;

    // The one above an object, or none.
    static Ref<Root> Above(const SceneObject& object);
    static void UpdateAll();  // after the screen has changed its size; the frame does it by itself

    // A root on its own object, with its panel and, in the child "Camera", the camera that draws `layer`.
    static Root& Create(const std::string& name, const std::string& layer, float cameraDepth);

    void OnEnable() override;
    void OnDisable() override;

private:
    void Update();

    int m_frameWidth = 1280, m_frameHeight = 720;
    Fit m_fit = Fit::Width;
    float m_unitsPerPixel = 0;
};
