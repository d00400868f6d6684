#pragma once

#include "platform/render/camera.h"

class Material;
class Mesh;
class Shader;

// Draws a camera's finished picture again, changed. It stands on the camera's own object and works while enabled;
// several work one after another, in the order in which they became active.
class CameraEffect : public Component, private Drawable {
    COMPONENT(CameraEffect)
public:
    ~CameraEffect() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    CameraEffect();
    // The shader with its values for a picture of that size in pixels. None leaves the picture as it is.
    virtual std::shared_ptr<Material> Prepare(glm::vec2 size) = 0;

private:
    void Collect(const View& view, std::vector<Part>& parts) override;
    void Draw(const View& view, const Part& part) override;

    int m_order = 0;
    std::unique_ptr<RenderTarget> m_before;
    std::unique_ptr<Mesh> m_sheet;
};

// Takes the colours out, by an amount from 0 (full colour) to 1 (black and white).
class GrayscaleEffect : public CameraEffect {
    COMPONENT(GrayscaleEffect)
public:
    // Another full-screen shader of the same kind may take the place of the usual one.
    void SetShader(std::shared_ptr<Shader> shader);
    const std::shared_ptr<Shader>& GetShader();
    float Amount() const { return m_amount; }
    void SetAmount(float amount) { m_amount = amount; }

protected:
    std::shared_ptr<Material> Prepare(glm::vec2 size) override;

private:
    float m_amount = 1;
    float m_rampOffset = 1;  // how bright the grey is; 1: as the colours were
    std::shared_ptr<Shader> m_shader;
    std::shared_ptr<Material> m_material;
};

// Shows the picture as blocks: so many across, and as many down as keep them square.
class PixelateEffect : public CameraEffect {
    COMPONENT(PixelateEffect)
public:
    float BlockCount() const { return m_blockCount; }
    void SetBlockCount(float count) { m_blockCount = count; }

protected:
    std::shared_ptr<Material> Prepare(glm::vec2 size) override;

private:
    float m_blockCount = 1024;
    std::shared_ptr<Material> m_material;
};

// Shakes its object, most often a camera: each frame it stands elsewhere around its place, and after the time is over
// exactly there again.
class ScreenShake : public Component {
    COMPONENT(ScreenShake)
public:
    void Shake(float radius, float seconds);
    void Stop();
    bool IsShaking() const { return m_rest > 0; }

    void OnLateFrame() override;
    void OnDisable() override { Stop(); }

private:
    float m_radius = 0, m_rest = 0;
    glm::vec3 m_home{0};
};
