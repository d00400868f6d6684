/*
 * Shows queued notices one at a time. SetText adds to the queue and starts Play only when nothing
 * is running; Close blanks the panel and, half a second later, has Play take the next one or close
 * the popup when the queue is empty.
 */
#include "core/popups/notice_popup.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_type.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"

REFLECT(NoticePopup, Popup_Base, FIELDS(m_Panel, m_Label, Tween, m_Base, m_RareBase), METHODS(Close, Play))

// Where a notice's near end appears and disappears, and how far it moves in a second.
static constexpr float NOTICE_EDGE = 380, NOTICE_SPEED = 100;

void NoticePopup::OnCreate() {
    m_Panel->SetAlpha(0);
}

void NoticePopup::OnFrame() {
    // The top layer may change while a notice is passing, so it is compared in each frame.
    if (m_Plying && Object().Layer() != CustomFunction::GetTopLayer()) CustomFunction::ChangeTopLayer(Object());
}

void NoticePopup::SetText(const std::string& text, NoticeType noticeType) {
    Object().SetLocalPosition({0, SceneManager::IsIngameQuiz() ? 75 : 0, 0});
    m_List.push_back({text, noticeType});
    if (!m_Plying) Play();
}

void NoticePopup::Play() {
    if (m_List.empty()) {
        CloseAs(UITYPE::NOTICE);
        return;
    }
    if (!SceneManager::Inst() || SceneManager::NowScene() == SCENE::LOGIN) CloseAs(UITYPE::NOTICE);
    NoticeQueue notice = std::move(m_List.front());
    m_List.pop_front();
    m_RareBase->SetActive(notice.Type == NoticeType::Rare);
    m_Base->SetActive(notice.Type != NoticeType::Rare);
    m_Panel->SetAlpha(1);
    m_Label->SetText(notice.Str);
    // A label 240 wide gives 120 + 380 = 500: it slides from 500 to -500 in 5 seconds.
    float edge = float(m_Label->Width()) / 2 + NOTICE_EDGE;
    Tween->SetFrom({edge, 0, 0});
    Tween->SetTo({-edge, 0, 0});
    Tween->SetDuration(edge / NOTICE_SPEED);
    Tween->ResetToBeginning();
    Tween->PlayForward();
    m_Plying = true;
}

void NoticePopup::Close() {
    m_Panel->SetAlpha(0);
    // Play is called by its name here, so renaming it means changing this string too.
    CallLater("Play", 0.5f);
}
