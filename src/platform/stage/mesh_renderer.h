#pragma once

#include "platform/stage/geometry.h"
#include "platform/stage/renderer.h"

// Draws geometry where its object stands. Code may rewrite the geometry's points every frame.
class MeshRenderer final : public Renderer {
    COMPONENT(MeshRenderer)
public:
    const std::shared_ptr<Geometry>& Shape() const { return m_geometry; }
    void SetShape(std::shared_ptr<Geometry> geometry) { m_geometry = std::move(geometry); }

    void Collect(const View& view, std::vector<Part>& parts) override;
    void Draw(const View& view, const Part& part) override;

private:
    std::shared_ptr<Geometry> m_geometry;
};
