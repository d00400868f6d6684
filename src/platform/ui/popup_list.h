#pragma once

#include "platform/render/keys.h"
#include "platform/scene/callbacks.h"
#include "platform/ui/atlas.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

#define POPUP_POSITION_LIST(X) X(Auto, 0) X(Above, 1) X(Below, 2)
#define POPUP_OPENING_LIST(X) X(ClickOrTap, 0) X(RightClick, 1) X(DoubleClick, 2) X(Manual, 3)

// A button that opens a list to choose from. At most one list is open. A list that is laid out another way replaces
// Show, and makes its rows with MakeRows.
class PopupList : public Component {
    COMPONENT(PopupList)
public:
    ENUM_IN_CLASS(Position, POPUP_POSITION_LIST)
    ENUM_IN_CLASS(OpenOn, POPUP_OPENING_LIST)

    const std::string& Value() const { return m_selectedItem; }
    virtual void Set(const std::string& value, bool isTold = true);
    std::vector<std::string>& Items() { return m_items; }
    void AddItem(const std::string& text) { m_items.push_back(text); }
    void Clear() { m_items.clear(); }
    void SetFont(std::shared_ptr<Font> font) { m_font = std::move(font); }
    void SetTextColor(const Color& color) { m_textColor = color; }
    void SetAtlas(std::shared_ptr<Atlas> atlas, const std::string& background, const std::string& highlight) {
        m_atlas = std::move(atlas);
        m_backgroundSprite = background;
        m_highlightSprite = highlight;
    }
    void SetOpenOn(OpenOn how) { m_openOn = how; }
    void SetCaption(Ref<Label> label) { m_caption = label; }
    CallbackList& ChangeHandlers() { return m_onChange; }

    static Ref<PopupList> Current();  // the open one, or the one whose handlers run
    static bool IsOpen();
    void CloseSelf();

    // Where the highlight bar goes for the highlighted row, in the list's space.
    virtual glm::vec3 GetHighlightPosition() const;
    // The slide of one widget when the list opens.
    virtual void AnimatePosition(Widget& widget, bool isAbove, float bottom);
    virtual void Show();

    void OnClick();
    void OnOtherClick(int finger);
    void OnDoubleClick();
    void OnKey(Key key);
    void OnSelect(bool isSelected);
    void OnStart() override;
    void OnDisable() override;

protected:
    // What comes before every opening: takes the selection. False when the list may not open now.
    bool PrepareToOpen();
    bool OpensAbove(glm::vec3 startingPosition) const;
    // Lays the rows out downward from `place`, all as wide as the widest text and at least `width`; returns that. A tap
    // on a row chooses its item.
    float MakeRows(glm::vec2 place, float width, int depth);
    float RowHeight() const { return float(m_fontSize) + m_padding.y; }
    float RowsHeight() const { return float(m_items.size()) * RowHeight(); }
    void AddRow(Label& label, const std::string& item);
    void OnItemHover(SceneObject* row, bool isOver);
    void OnItemPress(SceneObject* row, bool isPressed);
    void OnItemClick(SceneObject* row);
    void Highlight(Ref<Label> label, bool isImmediate);
    void AnimateColor(Widget& widget);
    void AnimateScale(Widget& widget, bool isAbove, float bottom);
    Routine CloseWhenUnselected();
    Sprite& AddSprite(const std::string& name, const Color& color, int depth);
    Label& AddLabel(const std::string& text, int depth);

    std::vector<std::string> m_items;
    std::string m_selectedItem;
    Ref<Label> m_caption;  // shows the chosen item
    std::shared_ptr<Font> m_font;
    int m_fontSize = 24;
    Label::FontStyle m_fontStyle = Label::FontStyle::Normal;
    Label::Alignment m_alignment = Label::Alignment::Left;
    std::shared_ptr<Atlas> m_atlas;
    std::string m_backgroundSprite, m_highlightSprite;
    Color m_textColor, m_backgroundColor, m_highlightColor{0.88f, 0.78f, 0.59f, 1};
    glm::vec2 m_padding{4, 4};
    Position m_position = Position::Auto;
    OpenOn m_openOn = OpenOn::ClickOrTap;
    int m_overlap = 0;            // how far the list lies over its button
    bool m_separatePanel = true;  // above everything else
    bool m_isAnimated = true;
    float m_animationDuration = 0.15f;
    CallbackList m_onChange;

    // While it is open.
    static Ref<SceneObject> s_openList;
    static Ref<PopupList> s_current;
    Ref<Panel> m_panel;
    Ref<Sprite> m_background, m_highlight;
    Ref<Label> m_highlightedLabel;
    std::vector<Ref<Label>> m_labels;
    Ref<SceneObject> m_selection;
};
