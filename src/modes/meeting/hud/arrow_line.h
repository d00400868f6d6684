#pragma once
#include "platform/scene/scene_object.h"

class Geometry;
class LineRenderer;

// An arrow that lies flat, and grows from one point to another until its tip is there.
class GrowingArrow : public Component {
    COMPONENT(GrowingArrow)
public:
    void OnFrame() override;

    void Input(glm::vec3 Start, glm::vec3 End);  // begins anew
    bool IsDrawing() const { return m_isDrawing; }
    glm::vec3 m_MovePos{0};  // added to both ends; how high the arrow is, its beginning says

protected:
    virtual float FixedLength() const = 0;  // of what doesn't grow
    virtual void Shape(float grown) = 0;    // along the arrow's own z axis

private:
    float m_Speed = 1;  // the part of the way in a second
    float m_Length = 0, m_time = 0;
    bool m_isDrawing = false;
};

// Made of three lines.
class ArrowLineRenderer : public GrowingArrow {
    COMPONENT(ArrowLineRenderer)
protected:
    float FixedLength() const override { return Head + Tail; }
    void Shape(float grown) override;

private:
    Ref<LineRenderer> m_Tail, m_Body, m_Head;
    float Tail = 0.1f, Head = 0.21f;
};

// Made of triangles, which show from above and from below.
class ArrowLine : public GrowingArrow {
    COMPONENT(ArrowLine)
public:
    void OnCreate() override;
    void Setting(const Color& color, glm::vec3 moveVector);

protected:
    float FixedLength() const override { return ArrowSize; }
    void Shape(float grown) override;

private:
    std::shared_ptr<Geometry> mesh;
    float Size = 0.1f, ArrowSize = 0.25f;  // half the width of the shaft and of the head, which is as long
    float Height = 0;
};
