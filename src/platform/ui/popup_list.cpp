/*
 * Builds a drop-down list under the button's panel when it is opened, and takes it down when a row
 * is chosen or the selection goes elsewhere. Show asks PrepareToOpen, makes background, highlight
 * and rows, places the whole and starts the animations and the watch on the selection. Row events
 * lead to Highlight or to OnItemClick, which closes the list and passes the item to Set. The open
 * list and its owner are static and so shared by all instances; the code that reacts to input
 * checks them before it touches the rows.
 */
#include "platform/ui/popup_list.h"

#include "platform/render/camera.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(PopupList, Component,
        FIELDS(m_items, m_selectedItem, m_caption, m_font, m_fontSize, m_fontStyle, m_alignment, m_atlas,
               m_backgroundSprite, m_highlightSprite, m_textColor, m_backgroundColor, m_highlightColor, m_padding,
               m_position, m_openOn, m_overlap, m_separatePanel, m_isAnimated, m_animationDuration, m_onChange),
        METHODS(Set, Show, CloseSelf, OnClick, OnOtherClick, OnDoubleClick, OnKey, OnSelect))

Ref<SceneObject> PopupList::s_openList;
Ref<PopupList> PopupList::s_current;

Ref<PopupList> PopupList::Current() {
    return s_current;
}

bool PopupList::IsOpen() {
    return bool(s_openList);
}

void PopupList::OnStart() {
    if (m_caption && !m_selectedItem.empty()) m_caption->SetText(m_selectedItem);
}

// The value and the caption change even if isTold is false; the handlers run only for a new value
// that isn't empty. While they run, Current gives this object.
void PopupList::Set(const std::string& value, bool isTold) {
    if (value == m_selectedItem) return;
    m_selectedItem = value;
    if (m_caption) m_caption->SetText(value);
    if (!isTold || value.empty()) return;
    CurrentScope scope(s_current, this);
    m_onChange.Run();
}

void PopupList::OnClick() {
    if (!IsEnabled()) return;
    // A click on the button of the open list closes it, whatever m_openOn says.
    if (s_openList && s_current == this)
        CloseSelf();
    else if (m_openOn == OpenOn::ClickOrTap)
        Show();
}

void PopupList::OnOtherClick(int finger) {
    if (IsEnabled() && m_openOn == OpenOn::RightClick && finger == -2) Show();
}

void PopupList::OnDoubleClick() {
    if (IsEnabled() && m_openOn == OpenOn::DoubleClick) Show();
}

void PopupList::OnSelect(bool isSelected) {
    if (isSelected || s_current != this || !s_openList) return;
    // A tap on one of its rows takes the selection too.
    Ref<SceneObject> selected = UiInput::Selected();
    if (!selected || !selected->IsChildOf(*s_openList)) CloseSelf();
}

// The list is a child of the panel and not of this object, so it has to be closed here or it would
// stay behind.
void PopupList::OnDisable() {
    if (s_current == this) CloseSelf();
}

// Only the owner of the open list gets past the check. Clearing s_openList is what lets
// PrepareToOpen accept the next opening, of this or another button.
void PopupList::CloseSelf() {
    if (s_current != this || !s_openList) return;
    Scene::Destroy(s_openList.Get());
    s_openList->SetActive(false);
    s_openList = nullptr;
    s_current = nullptr;
    m_labels.clear();
    m_background = m_highlight = nullptr;
    m_highlightedLabel = nullptr;
    m_selection = nullptr;
}

Routine PopupList::CloseWhenUnselected() {
    while (s_openList && s_current == this) {
        co_await NextFrame();
        Ref<SceneObject> selected = UiInput::Selected();
        // The list may have been closed during the wait, so the statics are checked again before
        // s_openList is dereferenced.
        if (!s_openList || s_current != this) co_return;
        // The object selected at opening may lie outside the list, so it is accepted besides the
        // list's own children.
        if (selected != m_selection.Get() && (!selected || !selected->IsChildOf(*s_openList))) CloseSelf();
    }
}

// In automatic mode a start in the lower half of the view, such as y = 0.3, opens upward. Without
// a camera for the layer the list opens downward.
bool PopupList::OpensAbove(glm::vec3 startingPosition) const {
    if (m_position != Position::Auto) return m_position == Position::Above;
    const Camera* camera = Camera::ForLayer(Object().Layer());
    return camera && camera->WorldToViewport(startingPosition).y < 0.5f;
}

Sprite& PopupList::AddSprite(const std::string& name, const Color& color, int depth) {
    SceneObject& object = Scene::Create(name, s_openList.Get());
    object.SetLayer(s_openList->Layer());
    object.SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, {1, 1, 1});
    Sprite& sprite = object.Add<Sprite>();
    sprite.SetAtlas(m_atlas);
    sprite.SetSpriteName(name);
    sprite.SetType(Sprite::Type::Sliced);
    sprite.SetColor(color);
    // With the pivot at the top left, a local position is the upper left corner and a larger size
    // grows right and down. The layout in Show counts on this.
    sprite.SetRawPivot(Pivot::TopLeft);
    sprite.SetDepth(depth);
    return sprite;
}

Label& PopupList::AddLabel(const std::string& text, int depth) {
    SceneObject& object = Scene::Create(std::to_string(m_labels.size()), s_openList.Get());
    object.SetLayer(s_openList->Layer());
    object.SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, {1, 1, 1});
    Label& label = object.Add<Label>();
    label.SetRawPivot(Pivot::TopLeft);
    label.SetFont(m_font);
    label.SetFontSize(m_fontSize);
    label.SetFontStyle(m_fontStyle);
    label.SetAlignment(m_alignment);
    // The label first takes the size of its text, so that MakeRows can measure it; the fixed size
    // comes afterwards.
    label.SetOverflow(Label::Overflow::ResizeFreely);
    label.SetColor(m_textColor);
    label.SetText(text);
    label.SetDepth(depth);
    return label;
}

// The tag carries the item to OnItemClick. The row must be in m_labels before the last line, where
// a count of 1 marks the first row, highlighted if nothing is selected. If equal items match the
// selection, the last of them keeps the highlight.
void PopupList::AddRow(Label& label, const std::string& item) {
    m_labels.push_back(label);
    EventListener& listener = EventListener::On(label.Object());
    listener.Hover.Add(this, [this](SceneObject* row, bool isOver) { OnItemHover(row, isOver); });
    listener.Press.Add(this, [this](SceneObject* row, bool isPressed) { OnItemPress(row, isPressed); });
    listener.Click.Add(this, [this](SceneObject* row) { OnItemClick(row); });
    label.Object().SetTag(item);
    if (item == m_selectedItem || (m_selectedItem.empty() && m_labels.size() == 1)) Highlight(&label, true);
}

// Works in two passes, since the common width is known only after the last text has been measured.
// A selected item that is no longer in the list is dropped first, without running handlers, so
// that the first row gets the highlight instead.
float PopupList::MakeRows(glm::vec2 place, float width, int depth) {
    if (std::ranges::find(m_items, m_selectedItem) == m_items.end()) m_selectedItem.clear();
    for (const std::string& item : m_items) {
        Label& label = AddLabel(item, depth);
        label.Object().SetLocalPosition({place, -1});
        AddRow(label, item);
        width = std::max(width, label.PrintedSize().x);
        place.y -= RowHeight();
    }
    for (const Ref<Label>& label : m_labels) {
        label->SetOverflow(Label::Overflow::ShrinkToFit);
        label->SetSize(int(std::lrint(width)), m_fontSize);
        // The touch boxes join without gaps. With font size 24 and padding 4 a row is 28 high: the
        // first box reaches from 2 to -26 relative to its label, and the next begins there.
        label->Object().Add<TouchBox>().Set({width / 2, -float(m_fontSize) / 2, 0}, {width, RowHeight(), 1});
    }
    return width;
}

void PopupList::OnItemHover(SceneObject* row, bool isOver) {
    if (isOver) Highlight(row->Get<Label>(), false);
}

void PopupList::OnItemPress(SceneObject* row, bool isPressed) {
    if (isPressed) Highlight(row->Get<Label>(), true);
}

void PopupList::OnItemClick(SceneObject* row) {
    // The tag is copied because CloseSelf destroys the list that the row belongs to. Closing comes
    // before Set, so the handlers already find the list closed.
    std::string item = row->Tag();
    CloseSelf();
    Set(item);
}

void PopupList::OnKey(Key key) {
    if (!s_openList || s_current != this || m_labels.empty()) return;
    auto place = std::ranges::find(m_labels, m_highlightedLabel);
    // Without a highlighted row the index is -1: Down then takes the first row, while Up does
    // nothing. At either end the highlight stops and doesn't wrap around.
    int index = place == m_labels.end() ? -1 : int(place - m_labels.begin());
    if (key == Key::Up && index > 0) Highlight(m_labels[size_t(index - 1)].Get(), false);
    if (key == Key::Down && index + 1 < int(m_labels.size())) Highlight(m_labels[size_t(index + 1)].Get(), false);
    if ((key == Key::Return || key == Key::KeypadEnter) && m_highlightedLabel)
        OnItemClick(&m_highlightedLabel->Object());
}

// The label is remembered even if there is no highlight sprite, because OnKey goes by it.
void PopupList::Highlight(Ref<Label> label, bool isImmediate) {
    m_highlightedLabel = label;
    if (!m_highlight || !label) return;
    glm::vec3 position = GetHighlightPosition();
    if (isImmediate || !m_isAnimated)
        m_highlight->Object().SetLocalPosition(position);
    else
        TweenPosition::Begin(m_highlight->Object(), 0.1f, position).SetMethod(Tween::Method::EaseOut);
}

glm::vec3 PopupList::GetHighlightPosition() const {
    if (!m_highlightedLabel || !m_highlight) return {0, 0, 0};
    glm::vec4 border = m_highlight->Border();  // left, bottom, right, top
    // Moves out by the left and top borders, so that the sprite's inner area begins at the text. A
    // row at (10, -9, -1) with borders of 6 and 5 gives (4, -4, 0).
    return m_highlightedLabel->Object().LocalPosition() + glm::vec3(-border.x, border.w, 1);
}

void PopupList::AnimateColor(Widget& widget) {
    // The full colour must be read before alpha is set to 0, as it is the target of the tween.
    Color color = widget.GetColor();
    widget.SetColor(color.WithAlpha(0));
    TweenColor::Begin(widget.Object(), m_animationDuration, color).SetMethod(Tween::Method::EaseOut);
}

// The current position is taken as the target, so the widget must already be in its final place.
// All rows start from one height and spread out from there.
void PopupList::AnimatePosition(Widget& widget, bool isAbove, float bottom) {
    glm::vec3 target = widget.Object().LocalPosition();
    widget.Object().SetLocalPosition({target.x, isAbove ? bottom : 0, target.z});
    TweenPosition::Begin(widget.Object(), m_animationDuration, target).SetMethod(Tween::Method::EaseOut);
}

void PopupList::AnimateScale(Widget& widget, bool isAbove, float bottom) {
    SceneObject& object = widget.Object();
    float height = float(std::max(widget.Height(), 1));
    // Starts about one row high: font size 24, a bottom border of 5 and a height of 136 give 34 /
    // 136 = 0.25.
    float start = (float(m_fontSize) + m_background->Border().y * 2) / height;
    object.SetLocalScale({1, start, 1});
    TweenScale::Begin(object, m_animationDuration, glm::vec3(1)).SetMethod(Tween::Method::EaseOut);
    if (!isAbove) return;
    glm::vec3 target = object.LocalPosition();
    // Scaling holds the top edge still. For a list that opens upward the object starts lower by
    // the missing height, 102 in the example, so that its bottom edge stays in place instead.
    object.SetLocalPosition({target.x, target.y - height + height * start, target.z});
    TweenPosition::Begin(object, m_animationDuration, target).SetMethod(Tween::Method::EaseOut);
}

bool PopupList::PrepareToOpen() {
    m_panel = Object().GetInParents<Panel>();
    if (!IsActive() || s_openList || !m_atlas || m_items.empty()) {
        // A refused opening counts as a loss of selection: it closes this button's own list unless
        // the selection lies inside it.
        OnSelect(false);
        return false;
    }
    m_labels.clear();
    Ref<SceneObject> hovered = UiInput::Hovered();
    UiInput::Select(hovered ? hovered : &Object());
    m_selection = UiInput::Selected();
    return bool(m_panel);
}

void PopupList::Show() {
    if (!PrepareToOpen()) return;
    const SceneObject& panel = m_panel->Object();
    SceneObject& list = Scene::Create("Drop-down List", &m_panel->Object());
    list.SetLayer(Object().Layer());
    s_openList = list;
    s_current = this;
    Rect source = UiTools::Bounds(Object(), panel).value_or(Rect());
    // As large as what it belongs to.
    float scale = Object().WorldScale().x / panel.WorldScale().x;
    list.SetLocalPlace({source.x, source.y, 0}, {1, 0, 0, 0}, glm::vec3(scale));
    bool isAbove = OpensAbove(list.Position());
    if (m_separatePanel) list.Add<Panel>().SetDepth(1'000'000);

    // A panel of its own lets depths start at 0; in the shared panel they must begin above all its
    // widgets.
    int depth = m_separatePanel ? 0 : m_panel->NextDepth();
    Sprite& background = AddSprite(m_backgroundSprite, m_backgroundColor, depth);
    m_background = background;
    glm::vec4 border = background.Border();  // left, bottom, right, top
    Sprite& highlight = AddSprite(m_highlightSprite, m_highlightColor, depth + 1);
    m_highlight = highlight;
    glm::vec4 frame = highlight.Border();

    // Y runs downward from 0 at the list's top. With a top border of 5, padding 4 and three rows
    // of 28, begin is -9 and end is -93; a bottom border of 5 then makes the background 98 high.
    float left = frame.x + m_padding.x, height = float(m_fontSize), begin = -border.w - m_padding.y;
    float width = MakeRows({left, begin}, source.width / scale - 2 * left, depth + 2), end = begin - RowsHeight();
    background.SetSize(int(std::lround(width + 2 * left)), int(std::lround(border.y - end)));
    highlight.SetSize(int(std::lround(width + frame.x + frame.z)), int(std::lround(height + frame.y + frame.w)));
    highlight.Object().SetLocalPosition(GetHighlightPosition());

    // The list hangs down from its top edge, so opening upward adds its full height. A button at y
    // = 100 with height 40, scale 1, a background of 98 and no overlap gives 238, which puts the
    // list's bottom at 140, the button's upper edge.
    float top = isAbove ? source.y + source.height + scale * float(background.Height() - m_overlap)
                        : source.y + scale * float(m_overlap);
    list.SetLocalPosition({source.x, top, 0});
    // The whole list stays on the screen.
    Rect whole = background.RectIn(panel);
    glm::vec2 low(whole.x, whole.y);
    // A clipping panel is left out, since its region is the scrolled cutout and the list would be
    // pushed into that.
    if (!m_panel->IsClipping())
        list.SetLocalPosition(list.LocalPosition() +
                              glm::vec3(m_panel->ConstrainOffset(low, low + glm::vec2(whole.width, whole.height)), 0));
    // The animations come last: they take the current places as targets and shrink the background,
    // which would spoil the measuring above.
    if (m_isAnimated) {
        float bottom = end + height;
        AnimateColor(background);
        AnimateScale(background, isAbove, bottom);
        AnimateColor(highlight);
        for (const Ref<Label>& label : m_labels) AnimateColor(*label), AnimatePosition(*label, isAbove, bottom);
    }
    CloseWhenUnselected();
}
