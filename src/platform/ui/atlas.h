#pragma once

#include "platform/render/texture.h"

// One picture within an atlas, in pixels from the texture's lower left corner.
struct SpriteData {
    std::string name;
    int x = 0, y = 0, width = 0, height = 0;
    // Sides that keep their size when a sliced sprite is stretched.
    int borderLeft = 0, borderRight = 0, borderTop = 0, borderBottom = 0;
    // Transparent margins that were cut off: they count in its size.
    int paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;

    bool HasBorder() const { return borderLeft || borderRight || borderTop || borderBottom; }
};

// A named set of sprites over one texture.
class Atlas {
public:
    Atlas(std::string name, std::shared_ptr<Texture> texture, std::vector<SpriteData> sprites);
    // From a description, whose first rows are the picture's upper ones, and its picture; errors name the file.
    //   {"texture": "common.png", "pixelSize": 1, "sprites": {"close": {"x": 0, "y": 0, "width": 64, "height": 64,
    //    "border": [left, right, top, bottom], "padding": [left, right, top, bottom]}}}
    // In a bundle the texture goes by its whole name; as a file it lies beside the description.
    static std::shared_ptr<Atlas> Load(const std::string& path);
    static std::shared_ptr<Atlas> Parse(const std::string& json, std::shared_ptr<Texture> texture,
                                        const std::string& name);
    // Lays pictures out on one sheet, and tells their places.
    static std::pair<Image, std::vector<SpriteData>> Arrange(std::span<const std::pair<SpriteData, Image>> pictures);
    // Packs pictures into one texture.
    static std::shared_ptr<Atlas> Pack(std::string name, std::span<const std::pair<SpriteData, Image>> pictures);

    const std::string& Name() const { return m_name; }
    const std::shared_ptr<Texture>& GetTexture() const { return m_texture; }
    void SetTexture(std::shared_ptr<Texture> texture) { m_texture = std::move(texture); }
    // Units that one pixel takes.
    float PixelSize() const { return m_pixelSize; }
    void SetPixelSize(float units) { m_pixelSize = units; }

    const SpriteData* Find(std::string_view sprite) const;  // none when there is no such sprite
    std::span<const SpriteData> Sprites() const { return m_sprites; }
    // The sprite's place on the texture, from 0 to 1.
    Rect Uv(const SpriteData& sprite) const {
        return Uv(float(sprite.x), float(sprite.y), float(sprite.width), float(sprite.height));
    }
    Rect Uv(float x, float y, float width, float height) const;

private:
    std::string m_name;
    std::shared_ptr<Texture> m_texture;
    std::vector<SpriteData> m_sprites;
    std::unordered_map<std::string_view, size_t> m_places;
    float m_pixelSize = 1;
};

ASSET(Atlas)
