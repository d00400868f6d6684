/*
 * Once a frame, turns the screen places of two interface objects into the viewport of the camera
 * beside it, as fractions of the source camera's screen.
 */
#include "platform/ui/viewport.h"

#include "platform/render/camera.h"

REFLECT(Viewport, Component, FIELDS(m_sourceCamera, m_topLeft, m_bottomRight, m_fullSize))

void Viewport::OnLateFrame() {
    Ref<Camera> own = Object().Get<Camera>();
    if (!own || !m_sourceCamera || !m_topLeft || !m_bottomRight) return;
    glm::vec2 whole = m_sourceCamera->ScreenSize();
    glm::vec2 low(m_sourceCamera->WorldToScreen(m_bottomRight->Position())),
        high(m_sourceCamera->WorldToScreen(m_topLeft->Position()));
    // Until here `low` holds right and bottom, `high` left and top. Swapping x makes them the
    // lower left and upper right corners.
    std::swap(low.x, high.x);
    own->SetViewport({low.x / whole.x, low.y / whole.y, (high.x - low.x) / whole.x, (high.y - low.y) / whole.y});
    // Shrinks the view with the frame, so things keep their size on the screen: 2 at half the
    // height becomes 1.
    if (own->IsOrthographic() && m_fullSize > 0) own->SetOrthographicSize(m_fullSize * (high.y - low.y) / whole.y);
}
