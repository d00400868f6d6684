#pragma once

#include "platform/ui/widget.h"

#define CLIPPING_LIST(X) X(None, 0) X(Clip, 1) X(ConstrainOnly, 2)
#define RENDER_QUEUE_LIST(X) X(Automatic, 0) X(StartAt, 1) X(Explicit, 2)

// Draws the widgets below it. Panels are drawn by sorting order, then by depth, over all roots.
class Panel : public UiArea, private Drawable {
    COMPONENT(Panel)
public:
    ENUM_IN_CLASS(Clipping, CLIPPING_LIST)
    // Automatic: each panel's queue follows the one before it. StartAt: its first draw call has the given queue, the
    // others follow. Explicit: all have the given one.
    ENUM_IN_CLASS(RenderQueue, RENDER_QUEUE_LIST)

    float Alpha() const override { return m_alpha; }
    void SetAlpha(float alpha) override;
    void OnAnimated() { ++s_alphaVersion; }  // a clip has written to its fields
    int Depth() const { return m_depth; }
    void SetDepth(int depth);
    int SortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order);
    // Where its draw calls begin, also in automatic mode: particles between two panels go by it.
    int StartingRenderQueue() const { return m_startingRenderQueue; }

    // The clip region: centre and size in the panel's space. A scroll view moves the panel one way and the offset the
    // other, so that the region stands still.
    Clipping GetClipping() const { return m_clipping; }
    void SetClipping(Clipping clipping);
    bool IsClipping() const { return m_clipping == Clipping::Clip; }
    glm::vec4 BaseClip() const { return m_clip; }
    void SetBaseClip(const glm::vec4& centerAndSize);
    glm::vec2 ClipOffset() const { return m_clipOffset; }
    void SetClipOffset(glm::vec2 offset);
    glm::vec2 ClipSoftness() const { return m_softness; }
    void SetClipSoftness(glm::vec2 softness);
    glm::vec4 FinalClip() const;  // with the offset; without clipping the whole frame of the root
    glm::vec2 ViewSize() const;   // width and height of that
    Rect LocalRect() const override;

    // How far to move the content, given by its corners in the panel's space, so that it fills the region.
    glm::vec2 ConstrainOffset(glm::vec2 min, glm::vec2 max) const;
    // Whether the point lies inside this panel's region and those of all panels around it.
    bool Shows(glm::vec3 worldPoint) const;

    // Its widgets in the order in which they are drawn.
    std::span<Widget* const> Widgets() const;
    int NextDepth() const;      // above all of them
    Camera* GetCamera() const;  // the one that draws it
    bool IsAbove(const Panel& other) const;
    int DrawCallCount() const { return m_batch.RunCount(); }

    // All active panels in the order in which they are drawn.
    static std::span<Panel* const> All();
    // Brings anchors, sizes and what is drawn up to date. The frame does it after the late callbacks.
    static void UpdateAll();

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

protected:
    void SetRectInParent(const Rect& rect) override;

private:
    friend class Widget;
    friend class UiArea;

    // Some alpha has changed that others inherit.
    static inline uint32_t s_alphaVersion = 0;

    void Add(Widget& widget);
    void Remove(Widget& widget);
    static void UpdateContents();
    void UpdateContent();
    void FollowOuterDepth();
    void Rebuild();
    bool Place(Widget& widget);
    std::vector<ClipArea> Clips() const;

    void Collect(const View& view, std::vector<Part>& parts) override;
    void Draw(const View& view, const Part& part) override;

    float m_alpha = 1;
    int m_depth = 0;
    int m_depthAbove = 0;  // unless 0, its depth is so much above that of the panel around it
    int m_sortingOrder = 0;
    RenderQueue m_queueMode = RenderQueue::Automatic;
    int m_startingRenderQueue = 3000;
    Clipping m_clipping = Clipping::None;
    glm::vec4 m_clip{0, 0, 300, 200};
    glm::vec2 m_clipOffset{0, 0};
    glm::vec2 m_softness{4, 4};

    mutable std::vector<Widget*> m_widgets;
    mutable bool m_isSorted = true;
    bool m_needsRebuild = true;
    uint32_t m_serial = 0;
    uint32_t m_alphaVersion = 0;
    Batch m_batch;
};
