/*
 * Connects the recycled rows of WrapContent to InitItem and puts the list back to its top. Reset
 * and Reposition both go through ReLoad and hide the panel by its alpha until Draw, the one by a
 * timed call, the other until the end of the frame. CustomSpringPanel can jump to its target
 * instead of gliding.
 */
#include "core/widgets/custom_wrap.h"

#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"

REFLECT(CustomWrap, WrapContent, METHODS(Reset, Draw, ReLoad))
REFLECT(CustomSpringPanel, SpringPanel, FIELDS(onCustomFinished), METHODS(Reset, End))

void CustomWrap::OnCreate() {
    // A list that overrides OnCreate must call this one too, or its InitItem isn't reached from
    // here.
    m_onItem.Add(this, [this](SceneObject& row, int wrapIndex, int realIndex) { InitItem(row, wrapIndex, realIndex); });
}

void CustomWrap::OnStart() {
    WrapContent::OnStart();
    m_ChildCount = int(Object().ChildCount());
    FindPanel(Object());
}

void CustomWrap::FindPanel(const SceneObject& from) {
    m_Panel = from.GetInParents<Panel>(true);
}

Ref<Panel> CustomWrap::Scroll() {
    if (!m_Scroll) m_Scroll = Object().GetInParents<Panel>(true);
    return m_Scroll;
}

void CustomWrap::SetScrollable(bool isScrollable) {
    if (!m_scroll) m_scroll = Object().GetInParents<ScrollView>(true);  // before the first frame
    if (m_scroll) m_scroll->SetEnabled(isScrollable);
}

void CustomWrap::Reset() {
    ReLoad();
    if (!Scroll()) return;
    m_Scroll->SetAlpha(0);
    CallLater("Draw", 0.01f);
}

void CustomWrap::Draw() {
    if (Scroll()) m_Scroll->SetAlpha(1);
}

// One that still glides would leave the place that it is put at.
void CustomWrap::StopScrolling() {
    if (!m_scroll) return;
    m_scroll->SetMomentum({0, 0});
    m_scroll->DisableSpring();
}

void CustomWrap::ReLoad() {
    StopScrolling();
    if (m_Panel) {
        // Offset and position go back together; one alone would shift the visible window against
        // the rows.
        m_Panel->SetClipOffset({0, 0});
        m_Panel->Object().SetLocalPosition({0, 0, 0});
    }
    SortByScrollPosition();  // which fills every row
    Wrap();
    if (m_scroll) m_scroll->UpdateScrollBars();
}

Routine CustomWrap::Reposition() {
    ReLoad();
    if (Scroll()) m_Scroll->SetAlpha(0);
    co_await EndOfFrame();
    Draw();
}

void CustomWrap::CheckPosition(int rowCount) {
    // With 3 rows of 100 the limit is 300: a panel at 450 is set to 300 and its clip offset to
    // -300, the opposite sign keeping the window in place.
    float limit = float(rowCount * ItemSize());
    if (!m_Panel || m_Panel->Object().LocalPosition().y <= limit) return;
    glm::vec3 position = m_Panel->Object().LocalPosition();
    m_Panel->Object().SetLocalPosition({position.x, limit, position.z});
    m_Panel->SetClipOffset({m_Panel->ClipOffset().x, -limit});
}

void CustomSpringPanel::Reset() {
    m_target = glm::vec3(0);
    End();
}

void CustomSpringPanel::End() {
    // The panel is at its target before Finish, so whoever is told then finds it there.
    MovePanel(m_target);
    Finish();
}

void CustomSpringPanel::RunFinished() {
    SpringPanel::RunFinished();
    onCustomFinished.Run();
}
