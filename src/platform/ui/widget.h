#pragma once

#include "platform/render/batch.h"
#include "platform/ui/ui_area.h"

class Camera;

#define ASPECT_LIST(X) X(Free, 0) X(BasedOnWidth, 1) X(BasedOnHeight, 2)

// Something that a panel draws: labels, sprites and pictures derive from it. By itself it draws nothing and gives an
// object a size, for touches and anchors.
class Widget : public UiArea {
    COMPONENT(Widget)
public:
    ENUM_IN_CLASS(Aspect, ASPECT_LIST)

    virtual int Width() const { return m_width; }
    virtual int Height() const { return m_height; }
    void SetWidth(int width) { SetSize(width, m_height); }
    void SetHeight(int height) { SetSize(m_width, height); }
    virtual void SetSize(int width, int height);

    // Higher ones are drawn over lower ones of the same panel.
    int Depth() const { return m_depth; }
    void SetDepth(int depth);

    Color GetColor() const { return m_color; }
    void SetColor(const Color& color);
    float Alpha() const override { return m_color.a; }
    void SetAlpha(float alpha) override { SetColor(m_color.WithAlpha(alpha)); }

    // Moves its object so that the widget itself stays where it is. On a widget that is being set up, SetRawPivot
    // leaves the object alone.
    Pivot GetPivot() const { return m_pivot; }
    void SetPivot(Pivot pivot);
    void SetRawPivot(Pivot pivot);

    Rect LocalRect() const override;
    // The part that is drawn, as fractions from the lower left corner: x, y, x, y.
    glm::vec4 DrawnPart() const { return m_drawnPart; }
    void SetDrawnPart(const glm::vec4& part);
    Rect DrawnRect() const;

    // Whether its object's touch box follows its size.
    bool ResizesTouchBox() const { return m_resizesTouchBox; }
    void SetResizesTouchBox(bool resizes);
    void ResizeTouchBox();  // once

    virtual std::shared_ptr<Texture> MainTexture() const { return nullptr; }
    // None: the interface's own way of drawing.
    virtual std::shared_ptr<Material> GetMaterial() const { return m_material; }
    void SetMaterial(std::shared_ptr<Material> material);
    // The picture's own size and a place on whole units.
    virtual void MakePixelPerfect();

    // Its corners in its object's space, in its own colour.
    virtual void OnFill(QuadList& quads) {}
    // Has it filled again before it is drawn next.
    virtual void MarkChanged();
    void OnAnimated();  // a clip has written to its fields

    // On no panel's layer but its own.
    void DisableLayerCheck() { m_checksLayer = false; }
    // Whether any of it can be seen: active, not transparent, not clipped away.
    bool IsVisible() const;
    // Whether this one is drawn over the other: sorting order, panel depth, widget depth.
    bool IsAbove(const Widget& other) const;

    void OnEnable() override;
    void OnDisable() override;

protected:
    void SetRectInParent(const Rect& rect) override;
    // Sizes that follow from the content don't pass through SetSize.
    mutable int m_width = 100, m_height = 100;

private:
    friend class Panel;

    Color m_color;
    int m_depth = 0;
    Pivot m_pivot = Pivot::Center;
    Aspect m_aspect = Aspect::Free;  // keeps width / height when the other side is set
    float m_aspectRatio = 1;
    glm::vec4 m_drawnPart{0, 0, 1, 1};
    bool m_resizesTouchBox = false;
    bool m_checksLayer = true;
    std::shared_ptr<Material> m_material;

    // Kept for the panel that draws it.
    Ref<Panel> m_drawnBy;
    size_t m_placeInPanel = 0;
    // Among equal depths the older one is drawn first: of a copied tree, the one that is written first.
    static inline uint32_t s_count = 0;
    uint32_t m_serial = ++s_count;
    uint32_t m_placeVersion = 0;
    bool m_isChanged = true;
    int m_piece = -1;
    std::shared_ptr<Texture> m_pieceTexture;
    std::shared_ptr<Material> m_pieceMaterial;
    float m_inheritedAlpha = 1;  // from the widgets between it and its panel
    glm::mat4 m_toPanel{1};
    QuadList m_quads;
};
