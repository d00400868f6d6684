#pragma once
#include "assets/asset_use.h"
#include "platform/scene/shapes.h"

// The pictures of one style of speech balloons, in its three sizes, for as long as a balloon wears it. A picture that
// can't be had is replaced by the plain one that ships with the client.
class BalloonStyle {
public:
    struct Frame {
        std::shared_ptr<Texture> picture;
        float seconds = 0;  // 0: it stays
    };
    struct Size {
        std::vector<Frame> frames;  // never empty
        glm::vec2 balloonPlace{0}, textPlace{0};
        Color textColor = Color::Hex(0x282828FF);  // the style's own, once its picture is there to read it on
    };

    explicit BalloonStyle(int id);
    BalloonStyle(const BalloonStyle&) = delete;

    int ID() const { return m_id; }
    bool IsLoaded() const { return std::ranges::none_of(m_uses, &AssetUse::IsPending); }
    const Size& At(size_t slot) const { return m_sizes[slot]; }

private:
    void Load(const AssetUse::Address& address, size_t slot, size_t frame);

    int m_id;
    Color m_textColor;
    std::array<Size, 3> m_sizes;
    std::vector<std::unique_ptr<AssetUse>> m_uses;
};
