#include "core/widgets/custom_ui_popup_list.h"

#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/handlers.h"
#include "platform/ui/panel.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(CustomUIPopupList, PopupList, FIELDS(layerDepth, HighlightSpriteWidth, HighlightSpriteHeight))

void CustomUIPopupList::Set(const std::string& value, bool isTold) {
    if (value == m_selectedItem) return;
    m_selectedItem = value;
    if (!isTold || value.empty()) return;
    CurrentScope<PopupList> scope(s_current, this);
    m_onChange.Run();
}

glm::vec3 CustomUIPopupList::GetHighlightPosition() const {
    const auto* bar = dynamic_cast<const Sprite*>(m_highlight.Get());
    if (!m_highlightedLabel || !bar) return glm::vec3(0);
    glm::vec4 border = bar->Border();  // left, bottom, right, top
    glm::vec3 row = m_highlightedLabel->Object().LocalPosition();
    return {float((mParentSpriteWidth - HighlightSpriteWidth) / 2) - border.x + row.x,
            border.w + float((HighlightSpriteHeight - mParentSpriteHeight) / 2) + row.y, row.z + 1};
}

void CustomUIPopupList::AnimatePosition(Widget& widget, bool isAbove, float bottom) {
    SceneObject& object = widget.Object();
    glm::vec3 target = object.LocalPosition();
    object.SetLocalPosition({target.x, isAbove ? bottom : 0, target.z});
    if (isAbove) target.y += 30;
    TweenPosition::Begin(object, m_animationDuration, target).SetMethod(Tween::Method::EaseOut);
}

// In the panel's space.
Rect CustomUIPopupList::SourceArea() const {
    const SceneObject& panel = m_panel->Object();
    if (m_openOn != OpenOn::Manual || m_selection == &Object())
        return UiTools::Bounds(Object(), panel).value_or(Rect());
    glm::vec2 finger = UiTools::FromScreen(UiInput::LastPosition(), panel);
    return {finger.x, finger.y, 0, 0};
}

SceneObject& CustomUIPopupList::MakeList() {
    SceneObject& list = Scene::Create("Drop-down List", Object().Parent());
    list.SetLayer(Object().Layer());
    if (layerDepth == LayerDepth::Upper && m_separatePanel) list.Add<Panel>().SetDepth(1'000'000);
    s_openList = list;
    s_current = this;
    return list;
}

glm::vec2 CustomUIPopupList::MakeRows(float y, glm::vec2 indent, int depth) {
    if (std::ranges::find(m_items, m_selectedItem) == m_items.end()) m_selectedItem.clear();
    float widest = 0;
    for (const std::string& item : m_items) {
        Label& label = AddLabel(item, depth);
        label.Object().SetLocalPosition({indent.x, y - indent.y, -1});
        AddRow(label, item);
        widest = std::max(widest, label.PrintedSize().x);
        y -= float(m_fontSize) + m_padding.y;
    }
    return {widest, y};
}

void CustomUIPopupList::Show() {
    m_panel = Object().GetInParents<Panel>();
    if (!IsActive() || s_openList || !IsValid() || m_items.empty()) return OnSelect(false);
    m_labels.clear();
    Ref<SceneObject> hovered = UiInput::Hovered();
    UiInput::Select(hovered ? hovered : &Object());
    m_selection = m_source = UiInput::Selected();
    if (!m_source) return Log::Error("Popup list needs a source object...");
    m_openFrame = Time::FrameCount();
    if (!m_panel) return;

    bool isUnder = layerDepth == LayerDepth::Under;
    const SceneObject& panel = m_panel->Object();
    Rect source = SourceArea();
    int depth = isUnder ? m_panel->NextDepth() - 3 : m_separatePanel ? 0 : m_panel->NextDepth();
    SceneObject& list = MakeList();
    m_startingPosition = panel.ToWorld({source.x, source.y, 0});
    list.SetLocalPlace(Object().LocalPosition(), {1, 0, 0, 0}, {1, 1, 1});
    bool isAbove = OpensAbove(m_startingPosition);

    Sprite& background = AddSprite(m_backgroundSprite, m_backgroundColor, depth);
    m_background = background;
    float edge = m_backgroundBorder = background.Border().y, overlap = float(m_overlap);
    background.Object().SetLocalPosition({0, isAbove ? 2 * edge - overlap : overlap, 0});
    Sprite& highlight = AddSprite(m_highlightSprite, m_highlightColor, depth + 1);
    m_highlight = highlight;
    glm::vec4 border = highlight.Border();

    // From under the button the list comes out by half the button's height.
    auto button = Object().Get<Sprite>();
    float shift = isUnder && button ? float(button->Height() / 2) : 0;
    float left = border.x + m_padding.x, height = float(m_fontSize);
    float top = isAbove ? edge - m_padding.y - overlap : -m_padding.y - edge + overlap;
    auto [widest, end] = MakeRows(top, {left, shift}, depth + 2);
    float width = std::max(widest, source.width - 2 * left);
    for (const Ref<Label>& label : m_labels) {
        label->SetOverflow(Label::Overflow::ShrinkToFit);
        label->SetSize(int(std::lrint(width)), int(std::lrint(height)));
        label->Object().Add<TouchBox>().Set({width / 2, -height / 2, 0}, {width, height + m_padding.y, 1});
    }
    background.SetSize(int(std::lrint(width + 2 * left)), int(std::lrint(2 * edge + m_padding.y + top - end)));
    mParentSpriteWidth = int(std::lrint(2 * border.x + width));
    mParentSpriteHeight = int(std::lrint(height + 2 * border.w));
    highlight.SetSize(HighlightSpriteWidth, HighlightSpriteHeight);
    highlight.Object().SetLocalPosition(GetHighlightPosition());

    if (isAbove)
        list.SetPosition(
            panel.ToWorld({source.x, source.y + source.height - 2 * edge + float(background.Height()), 0}));
    else
        background.Object().SetLocalPosition({0, -shift, 0});
    list.SetLocalPosition(list.LocalPosition() + glm::vec3(0, isAbove ? -shift : shift, 0));

    if (m_isAnimated) {
        float bottom = height + end - edge;
        AnimateColor(background);
        AnimateColor(highlight);
        for (const Ref<Label>& label : m_labels) AnimateColor(*label);
        // Where the game runs in slow motion, nothing slides.
        if (!(Time::Scale() > 0 && Time::Scale() < 0.1f)) {
            AnimatePosition(highlight, isAbove, bottom);
            for (const Ref<Label>& label : m_labels) AnimatePosition(*label, isAbove, bottom);
            AnimateScale(background, isAbove, bottom);
        }
    }
    CloseWhenUnselected();
}
