#pragma once

// Owns one object of the graphics context: a texture, a buffer and so on. It may be let go from any thread and at any
// time: what another thread lets go waits for the drawing thread's next frame, and what outlives its context went
// with it.
class GlObject {
public:
    enum class Kind : uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

    GlObject() = default;
    explicit GlObject(Kind kind);
    GlObject(GlObject&& other) noexcept { *this = std::move(other); }
    GlObject& operator=(GlObject&& other) noexcept;
    ~GlObject();

    uint32_t Id() const { return m_id; }
    bool IsAlive() const;  // false once its context is gone
    explicit operator bool() const { return m_id != 0; }

private:
    uint32_t m_id = 0;
    uint32_t m_context = 0;
    Kind m_kind = Kind::Texture;
};
