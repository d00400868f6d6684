#pragma once

#include "platform/render/texture.h"

// A picture that cameras draw into, with a depth buffer of its own. Several samples a pixel make edges smooth; unless
// it is told otherwise it has as many as the screen.
class RenderTarget {
public:
    RenderTarget(int width, int height, std::string name = {});
    RenderTarget(int width, int height, std::string name, int samples);
    ~RenderTarget();
    RenderTarget(const RenderTarget&) = delete;

    int Width() const { return m_texture->Width(); }
    int Height() const { return m_texture->Height(); }
    const std::shared_ptr<Texture>& Picture() const { return m_texture; }

    // Drawing goes here from now on, over the whole target.
    void Bind() const;
    // Drawing goes to the window again.
    static void BindScreen();
    // The picture holds what was drawn only after this.
    void Finish() const;
    // What is read or copied next comes from its finished picture.
    void BindForReading() const;
    // Copies what has been drawn so far where drawing goes now: an area of its own size that begins at (x, y).
    void TakeDrawn(int x, int y) const;

private:
    std::shared_ptr<Texture> m_texture;
    int m_samples;
    GlObject m_color;  // its samples, where it has several
    GlObject m_depth;
    GlObject m_framebuffer;
    GlObject m_finished;  // leads to the texture
};
