#pragma once
#include "platform/ui/widget.h"

// A straight line between two points of its object's space.
class LineWidget : public Widget {
    COMPONENT(LineWidget)
public:
    void Set(glm::vec2 startPoint, glm::vec2 endPoint);
    Rect LocalRect() const override;  // around both
    void OnFill(QuadList& quads) override;
    std::shared_ptr<Texture> MainTexture() const override;

private:
    glm::vec2 m_startPoint{0}, m_endPoint{0};
    float m_lineWidth = 2;
};

// Shows where a piece would land: a line straight down to what lies below, and a mark there.
class SuikaLine : public Component {
    COMPONENT(SuikaLine)
public:
    void OnLateFrame() override;

private:
    Ref<LineWidget> m_line;
    Ref<SceneObject> m_spotPoint;
};
