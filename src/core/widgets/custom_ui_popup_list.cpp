/*
 * Builds the drop-down list anew at each Show: it finds the source area, creates the list object,
 * adds background, highlight and rows, and then sizes, places and animates them. The fields
 * m_highlight, mParentSpriteWidth and mParentSpriteHeight, filled on the way, are what
 * GetHighlightPosition later works from. Set stores the choice and tells the handlers.
 */
#include "core/widgets/custom_ui_popup_list.h"

#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/handlers.h"
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(CustomUIPopupList, PopupList, FIELDS(layerDepth, HighlightSpriteWidth, HighlightSpriteHeight))

void CustomUIPopupList::Set(const std::string& value, bool isTold) {
    // Choosing the same value again runs no handler. An empty value is stored, but not told
    // either.
    if (value == m_selectedItem) return;
    m_selectedItem = value;
    if (!isTold || value.empty()) return;
    CurrentScope<PopupList> scope(s_current, this);
    m_onChange.Run();
}

glm::vec3 CustomUIPopupList::GetHighlightPosition() const {
    if (!m_highlightedLabel || !m_highlight) return glm::vec3(0);
    glm::vec4 border = m_highlight->Border();  // left, bottom, right, top
    glm::vec3 row = m_highlightedLabel->Object().LocalPosition();
    // Centres the highlight on the row's area. With an area 200 wide, a highlight of 180 and a
    // left border of 5, x is the row's plus 5; with 30 against 40 high and a top border of 4, y is
    // the row's plus 9.
    return {float((mParentSpriteWidth - HighlightSpriteWidth) / 2) - border.x + row.x,
            border.w + float((HighlightSpriteHeight - mParentSpriteHeight) / 2) + row.y, row.z + 1};
}

void CustomUIPopupList::AnimatePosition(Widget& widget, bool isAbove, float bottom) {
    SceneObject& object = widget.Object();
    glm::vec3 target = object.LocalPosition();
    // Opening downward, a row laid out at -40 slides there from 0. Opening above, it starts at the
    // given bottom and ends 30 over its laid-out place.
    object.SetLocalPosition({target.x, isAbove ? bottom : 0, target.z});
    if (isAbove) target.y += 30;
    TweenPosition::Begin(object, m_animationDuration, target).SetMethod(Tween::Method::EaseOut);
}

// In the panel's space.
Rect CustomUIPopupList::SourceArea() const {
    const SceneObject& panel = m_panel->Object();
    // A list opened by hand for another selected object has no button to go by, so it gets an area
    // without size at the pointer.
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

void CustomUIPopupList::Show() {
    if (!PrepareToOpen()) return;
    if (!m_selection) return Log::Error("Popup list needs a source object...");

    bool isUnder = layerDepth == LayerDepth::Under;
    const SceneObject& panel = m_panel->Object();
    Rect source = SourceArea();
    // Background, highlight and rows take three depths in turn. If NextDepth is 10, Under gives 7,
    // 8 and 9, and a list in the same panel 10, 11 and 12; one with its own panel counts from 0.
    int depth = isUnder ? m_panel->NextDepth() - 3 : m_separatePanel ? 0 : m_panel->NextDepth();
    SceneObject& list = MakeList();
    list.SetLocalPlace(Object().LocalPosition(), {1, 0, 0, 0}, {1, 1, 1});
    bool isAbove = OpensAbove(panel.ToWorld({source.x, source.y, 0}));

    Sprite& background = AddSprite(m_backgroundSprite, m_backgroundColor, depth);
    m_background = background;
    float edge = background.Border().y, overlap = float(m_overlap);
    background.Object().SetLocalPosition({0, isAbove ? 2 * edge - overlap : overlap, 0});
    Sprite& highlight = AddSprite(m_highlightSprite, m_highlightColor, depth + 1);
    m_highlight = highlight;
    glm::vec4 border = highlight.Border();

    // From under the button the list comes out by half the button's height.
    auto button = Object().Get<Sprite>();
    float shift = isUnder && button ? float(button->Height() / 2) : 0;
    float left = border.x + m_padding.x, height = float(m_fontSize);
    float top = isAbove ? edge - m_padding.y - overlap : -m_padding.y - edge + overlap;
    float width = MakeRows({left, top - shift}, source.width - 2 * left, depth + 2), end = top - RowsHeight();
    // With edge 4, padding 5, no overlap and rows of 60 in all, opening downward, top is -9 and
    // end -69. The height is 8 + 5 + 60 = 73, which leaves one edge below the last row.
    background.SetSize(int(std::lrint(width + 2 * left)), int(std::lrint(2 * edge + m_padding.y + top - end)));
    mParentSpriteWidth = int(std::lrint(2 * border.x + width));
    mParentSpriteHeight = int(std::lrint(height + 2 * border.w));
    highlight.SetSize(HighlightSpriteWidth, HighlightSpriteHeight);
    // Only now, since the position depends on the highlight, the highlighted label and both
    // mParentSprite sizes.
    highlight.Object().SetLocalPosition(GetHighlightPosition());

    if (isAbove)
        list.SetPosition(
            panel.ToWorld({source.x, source.y + source.height - 2 * edge + float(background.Height()), 0}));
    else
        background.Object().SetLocalPosition({0, -shift, 0});
    // Opening downward with a shift of 20, rows and background lie 20 lower within a list that is
    // raised by 20, so they end up where they would without it. The slide, however, starts at the
    // list's 0, and so 20 higher.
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
