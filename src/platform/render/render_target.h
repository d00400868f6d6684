#pragma once

#include "platform/render/texture.h"

// A picture that cameras draw into, with a depth buffer of its own.
class RenderTarget {
public:
    RenderTarget(int width, int height, std::string name = {});

    int Width() const { return m_texture->Width(); }
    int Height() const { return m_texture->Height(); }
    const std::shared_ptr<Texture>& Picture() const { return m_texture; }

    // Drawing goes here from now on, over the whole target.
    void Bind() const;
    // Drawing goes to the window again.
    static void BindScreen();

private:
    std::shared_ptr<Texture> m_texture;
    GlObject m_depth;
    GlObject m_framebuffer;
};
