#pragma once

#include "platform/scene/shapes.h"

class Camera;

// What a camera sees while it draws: handed to everything that draws itself.
struct View {
    glm::mat4 viewProjection{1};
    glm::vec3 position{0};
    glm::vec3 forward{0, 0, 1};
    uint32_t layers = ~0u;
    Rect pixels;  // the part of the target that it fills
    const Camera* camera = nullptr;

    bool Sees(int layer) const { return layers >> layer & 1; }
};

// Something that cameras draw. It offers its parts to each camera, which then draws all parts in order: by sorting
// order, then by render queue; within a queue the opaque ones (below 2500) from near to far, the others from far to
// near.
class Drawable {
public:
    struct Part {
        int sortingOrder = 0;
        int renderQueue = 2000;
        float distance = 0;  // along the camera's view
        int index = 0;       // for the drawable itself
        Drawable* drawable = nullptr;
    };

    virtual void Collect(const View& view, std::vector<Part>& parts) = 0;
    virtual void Draw(const View& view, const Part& part) = 0;

protected:
    ~Drawable() { Hide(); }
    // Offered to cameras from now on, or no longer.
    void Show();
    void Hide();

private:
    int m_place = -1;  // among all that are offered
};
