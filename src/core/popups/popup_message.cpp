/*
 * Shows a short message on a strip as wide as its text and fades it out with a tween. SetText
 * places the strip and starts the time; OnFrame keeps the popup on the top layer, starts the time
 * again while a loading screen is active, and lifts the panel over an open OK popup.
 */
#include "core/popups/popup_message.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/loading_process.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/screen_frame.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(PopupMessage, Popup_Base, FIELDS(m_Label, m_Sprite), METHODS(OnClick, Close))

static constexpr int MESSAGE_WIDTH = 720, WIDE_MESSAGE = 670, MESSAGE_MARGIN = 40;

void PopupMessage::OnCreate() {
    m_line = m_Sprite->Object().Parent();
    m_height = m_line->LocalPosition().y;
    m_depth = Object().Get<Panel>()->Depth();
    m_Tween = Object().Get<TweenAlpha>();
    m_Tween->SetDelay(1.5f);
    m_Tween->SetDuration(0.5f);
    // Nothing fades until SetText starts the time.
    m_Tween->SetEnabled(false);
}

void PopupMessage::OnFrame() {
    if (Object().Layer() != CustomFunction::GetTopLayer()) CustomFunction::ChangeTopLayer(Object());
    Ref<LoadingProcess> loading = UIManager::Inst() ? UIManager::Inst()->LoadingProgress() : nullptr;
    if (loading && loading->Object().IsActive()) BeginTime();  // it lies below it
    RiseAboveNotice();
}

// What the network has to say lies above everything else, and would dim it.
void PopupMessage::RiseAboveNotice() {
    Ref<UIManager> ui = UIManager::Inst();
    Ref<SceneObject> notice = ui && ui->IsShowing(UITYPE::POPUP_OK) ? ui->UIObj(UITYPE::POPUP_OK) : nullptr;
    Ref<Panel> above = notice ? notice->Get<Panel>() : nullptr;
    Panel& panel = *Object().Get<Panel>();
    panel.SetSortingOrder(above ? above->SortingOrder() : 0);
    // With the same sorting order the depth decides: for an own depth of 5, a notice at 20 gives
    // 21 and one at 3 leaves 5. Once the notice is gone, both values go back.
    panel.SetDepth(above ? std::max(m_depth, above->Depth() + 1) : m_depth);
}

void PopupMessage::SetText(const std::string& str) {
    // The quiz games have their answers in the middle.
    float raised = SceneManager::IsIngameQuiz() ? 135 : 0;
    Object().SetLocalPosition({0, raised, 0});
    // The line goes down by as much as the popup goes up.
    m_line->SetLocalPosition({0, m_height - raised, 0});
    BeginTime();
    m_Label->SetText(str);
    int width = m_Label->Width();
    // The width is known only after the text is set: 700 gives 740, while 600 gets the usual 720.
    m_Sprite->SetWidth(width > WIDE_MESSAGE ? width + MESSAGE_MARGIN : MESSAGE_WIDTH);
    m_line->Get<ScreenFrame>()->SetUprightWidth(m_Sprite->Width());
    ListenToClosing();
}

void PopupMessage::BeginTime() {
    m_Tween->ResetToBeginning();
    // Full alpha at once, so that a message that was already fading is readable again.
    m_Tween->SetValue(1);
    m_Tween->PlayForward();
}

void PopupMessage::Close() {
    CloseAs(UITYPE::POPUP_MESSAGE);
}
