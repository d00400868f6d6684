#pragma once
#include "platform/scene/shapes.h"

class Component;
class Texture;
struct ABInfo;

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

    BalloonStyle(Component& balloon, int id);  // which keeps it
    ~BalloonStyle();
    BalloonStyle(const BalloonStyle&) = delete;

    int ID() const { return m_id; }
    bool IsLoaded() const { return m_pending.empty(); }
    const Size& At(size_t slot) const { return m_sizes[slot]; }

private:
    void Load(Component& balloon, const std::shared_ptr<ABInfo>& address, size_t slot, size_t frame);

    int m_id;
    Color m_textColor;
    std::array<Size, 3> m_sizes;
    std::vector<int> m_pending;
    std::vector<std::shared_ptr<ABInfo>> m_loaded;
};
