#pragma once

#include "platform/ui/atlas.h"
#include "platform/ui/widget.h"

#define SPRITE_TYPE_LIST(X) X(Simple, 0) X(Sliced, 1) X(Tiled, 2) X(Filled, 3)
#define FILL_DIRECTION_LIST(X) X(Horizontal, 0) X(Vertical, 1) X(Radial90, 2) X(Radial180, 3) X(Radial360, 4)
#define FLIP_LIST(X) X(Nothing, 0) X(Horizontally, 1) X(Vertically, 2) X(Both, 3)

// A picture that can be sliced, tiled or partly filled. Sprite takes it from an atlas, TextureWidget has its own.
class PictureWidget : public Widget {
    COMPONENT(PictureWidget)
public:
    // Simple: stretched as a whole. Sliced: its borders keep their size. Tiled: repeated at its own size. Filled: cut
    // to the fill amount.
    ENUM_IN_CLASS(Type, SPRITE_TYPE_LIST)
    // Horizontal fills from the left, Vertical from the bottom, Radial90 around the lower left corner, Radial180
    // around the middle of the lower side, Radial360 around the centre from the top, clockwise.
    ENUM_IN_CLASS(FillDirection, FILL_DIRECTION_LIST)
    ENUM_IN_CLASS(Flip, FLIP_LIST)

    Type GetType() const { return m_type; }
    void SetType(Type type) { Change(m_type, type); }
    float FillAmount() const { return m_fillAmount; }
    void SetFillAmount(float amount) { Change(m_fillAmount, std::clamp(amount, 0.f, 1.f)); }
    void SetFillDirection(FillDirection direction) { Change(m_fillDirection, direction); }
    void SetInverted(bool isInverted) { Change(m_isInverted, isInverted); }  // fills from the other side
    void SetFlip(Flip flip) { Change(m_flip, flip); }

protected:
    template <class T>
    void Change(T& field, T value) {
        if (field == value) return;
        field = value;
        MarkChanged();
    }

    // The picture to draw: where it lies on the texture, its size in pixels, and its borders and margins in units.
    struct Picture {
        Rect uv;
        glm::vec2 pixels{0, 0};
        glm::vec4 border{0, 0, 0, 0};  // left, bottom, right, top
        glm::vec4 padding{0, 0, 0, 0};
        float pixelSize = 1;
    };
    void Fill(QuadList& quads, const Picture& picture) const;

private:
    Type m_type = Type::Simple;
    FillDirection m_fillDirection = FillDirection::Radial360;
    float m_fillAmount = 1;
    bool m_isInverted = false;
    bool m_fillsCenter = true;  // of a sliced one
    Flip m_flip = Flip::Nothing;
};

// A sprite of an atlas, by name. An empty name, "none" or "null" draws nothing; one that the atlas lacks is an error
// too, so set the atlas first.
class Sprite : public PictureWidget {
    COMPONENT(Sprite)
public:
    const std::shared_ptr<Atlas>& GetAtlas() const { return m_atlas; }
    void SetAtlas(std::shared_ptr<Atlas> atlas) { Change(m_atlas, std::move(atlas)); }
    const std::string& SpriteName() const { return m_spriteName; }
    void SetSpriteName(const std::string& name);
    const SpriteData* Data() const { return m_atlas ? m_atlas->Find(m_spriteName) : nullptr; }
    bool IsMissing() const;
    glm::vec4 Border() const;  // left, bottom, right, top, in units

    std::shared_ptr<Texture> MainTexture() const override { return m_atlas ? m_atlas->GetTexture() : nullptr; }
    void MakePixelPerfect() override;
    void OnFill(QuadList& quads) override;

private:
    void ReportIfMissing();

    std::shared_ptr<Atlas> m_atlas;
    std::string m_spriteName;
    std::string m_reportedName;  // once is enough
};

// A texture of its own, such as a photograph or a camera's picture.
class TextureWidget : public PictureWidget {
    COMPONENT(TextureWidget)
public:
    std::shared_ptr<Texture> MainTexture() const override;
    void SetTexture(std::shared_ptr<Texture> texture) { Change(m_texture, std::move(texture)); }
    // The part of the texture that is shown: 0 to 1; beyond, the texture's wrap mode counts.
    Rect UvRect() const { return m_uvRect; }
    void SetUvRect(const Rect& uv) { Change(m_uvRect, uv); }
    void SetBorder(const glm::vec4& border) { Change(m_border, border); }  // left, bottom, right, top, in pixels

    void MakePixelPerfect() override;
    void OnFill(QuadList& quads) override;

private:
    std::shared_ptr<Texture> m_texture;
    Rect m_uvRect{0, 0, 1, 1};
    glm::vec4 m_border{0, 0, 0, 0};
};
