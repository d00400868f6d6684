/*
 * Shows a message with one button, stretches its base to the number of lines, and tells the opener
 * and the event hub when it closes. The button, the closing event and outside callers all end in
 * Close, which reports once per OkAction.
 */
#include "core/popups/ok_popup.h"

#include "app/scene_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(OkPopup, Popup_Base, FIELDS(m_Substance, m_okButton, baseSprite), METHODS(OnClick))

static constexpr int OK_LINE_SPACING = 5, OK_LINES_AT_DEFAULT_SIZE = 3;

void OkPopup::OnCreate() {
    m_Substance->SetMaxLines(0);
    m_Substance->SetSpacingY(OK_LINE_SPACING);
    defaultBaseHeight = baseSprite->Height();
    defaultButtonHeight = m_okButton->Object().LocalPosition().y;
}

void OkPopup::SetText(const std::string& str, bool closeOption) {
    m_Substance->SetText(str);
    int size = m_Substance->FontSize(), lines = int(m_Substance->PrintedSize().y) / (size + OK_LINE_SPACING);
    // Five lines at size 30 are two above the default: the base grows by 60 and the button goes
    // down by 30. Both start from the sizes kept in OnCreate, so repeated texts don't add up.
    int extra = size * std::max(lines - OK_LINES_AT_DEFAULT_SIZE, 0);
    baseSprite->SetHeight(defaultBaseHeight + extra);
    glm::vec3 place = m_okButton->Object().LocalPosition();
    m_okButton->Object().SetLocalPosition({place.x, defaultButtonHeight - float(extra / 2), place.z});
    this->closeOption = closeOption;
    ListenToClosing();
}

const std::string& OkPopup::Text() const {
    return m_Substance->Text();
}

void OkPopup::SetCommitButton() {
    m_okButton->SetNormalSprite("popup_btn_confirm");
    m_okButton->SetPressedSprite("popup_btn_confirm_click");
}

void OkPopup::OnClick() {
    if (!closeOption) Close();
}

bool OkPopup::LeadsOn() const {
    return OkAction || EventHub::Squence_PopupOK_HaveEvent();
}

void OkPopup::OnClosePopup() {
    bool isSceneEnding = SceneManager::Inst() && SceneManager::Inst()->IsBetweenScenes();
    // Between scenes a popup that leads on stays open; otherwise the event closes it.
    if (!isSceneEnding || !LeadsOn()) Close();
}

void OkPopup::Close() {
    // Hidden first: whoever is told may open it again.
    Callback<void()> action = std::exchange(OkAction, nullptr);
    // Hiding runs Forget(), which empties OkAction, so the action had to be taken out before.
    CloseAs(UITYPE::POPUP_OK);
    EventHub::Squence_PopupOK();
    if (action) action();
}
