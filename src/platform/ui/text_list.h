#pragma once

#include "platform/scene/scene_object.h"

class Label;
class ProgressBar;

// Paragraphs under each other in one label, such as a conversation: it shows the last ones, and fingers, the wheel or a
// bar bring back earlier ones. A list that marks its paragraphs in some way replaces Add and Row.
class TextList : public Component {
    COMPONENT(TextList)
public:
    virtual void Add(const std::string& text);
    void Clear();
    Ref<Label> GetLabel() const;
    void SetLabel(Ref<Label> label);
    size_t Count() const { return m_paragraphs.size(); }

    // 0 shows the oldest, 1 the newest.
    float ScrollValue() const;
    void SetScrollValue(float value);

    void OnScroll(float steps);
    void OnDrag(glm::vec2 delta);
    void OnStart() override;
    void OnFrame() override;

protected:
    struct Paragraph {
        std::string text;  // without its marks
        bool isBold = false;
        std::string color;  // a colour mark, or nothing
        std::vector<std::string> lines;
    };
    void Add(Paragraph paragraph);
    void Replace(std::deque<Paragraph> paragraphs);
    virtual void OnShown(std::span<const Paragraph* const> rows) {}  // whose each visible row is, from the top
    virtual std::string Row(const Paragraph& paragraph, const std::string& line) const;
    void Rebuild();  // after the label has changed

private:
    size_t LineCount() const;
    size_t VisibleLines() const;
    void Show();

    Ref<Label> m_label;  // none: the one on its object or the first below
    Ref<ProgressBar> m_scrollBar;
    int m_paragraphHistory = 100;

    std::deque<Paragraph> m_paragraphs;
    float m_linesBelow = 0;  // how far it is scrolled back
    int m_width = 0, m_height = 0;
    bool m_isShowing = false;
};
