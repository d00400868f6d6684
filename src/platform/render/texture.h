#pragma once

#include "platform/render/gl_object.h"
#include "platform/render/image.h"
#include "platform/render/named_assets.h"

// A picture on the graphics side. v runs upward: (0, 0) is the lower left corner, for files, raw pixels and render
// targets alike.
class Texture {
public:
    enum class Kind { Color, Coverage };  // Coverage: one byte a pixel, read as white with that alpha
    enum class Wrap { Clamp, Repeat, Mirror };
    enum class Filter { Nearest, Linear, Mipmaps };

    Texture(std::string name, int width, int height, Kind kind = Kind::Color);
    explicit Texture(const Image& image, std::string name = {});
    // A PNG or JPEG file's bytes. Throws an error that names the picture when they are damaged.
    static std::shared_ptr<Texture> FromPicture(std::span<const uint8_t> bytes, const std::string& name);
    // One white pixel: what is drawn without a texture of its own uses it.
    static const std::shared_ptr<Texture>& White();

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    int Width() const { return m_width; }
    int Height() const { return m_height; }
    uint32_t Id() const { return m_object.Id(); }
    bool IsAlive() const { return m_object.IsAlive(); }  // false once its window is gone
    // What texture coordinates are multiplied by. Coverage is addressed in pixels, so that a texture which grows
    // leaves what was built on it valid.
    glm::vec2 UvScale() const {
        return m_kind == Kind::Coverage ? glm::vec2(1.f / float(m_width), 1.f / float(m_height)) : glm::vec2(1, 1);
    }

    void SetWrap(Wrap wrap);
    void SetFilter(Filter filter);  // Mipmaps: builds the smaller levels from what the texture holds now

    void Update(const Image& image, int x = 0, int y = 0);
    void Grow(int width, int height);                                                // what it held is gone
    void UpdateCoverage(const uint8_t* bytes, int x, int y, int width, int height);  // lowest row first
    Image Read() const;

private:
    std::string m_name;
    int m_width, m_height;
    Kind m_kind;
    GlObject m_object;
};

ASSET(Texture)
