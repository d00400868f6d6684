/*
 * Asks a question and passes on the answer. Both buttons and the closing event go through Answer,
 * which hides the popup, calls the asker's Method and then raises the two hub events. SetText
 * prepares the button style, the way touches count and the listening, so Method belongs to one
 * question at a time.
 */
#include "core/popups/yes_or_no_popup.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/touch_box.h"
#include "play/row/mode_row.h"

REFLECT(YesOrNoPopup, Popup_Base, FIELDS(m_Substance, m_Yes, m_No), METHODS(Yes, No))

YesOrNoPopup::YesOrNoPopup() : m_uitype(UITYPE::POPUP_YESORNO) {}

void YesOrNoPopup::OnStart() {
    CheckLayer();
}

void YesOrNoPopup::OnEnable() {
    Popup_Base::OnEnable();
    // After the base class, which chooses a layer itself and would override this one.
    CheckLayer();
}

void YesOrNoPopup::CheckLayer() {
    if (ModeRow::PlayedIn(SceneManager::NowScene()).windows.areOnTop) Object().SetLayerDeep(Layers::Index("UpperUI"));
}

void YesOrNoPopup::SetText(const std::string& str) {
    m_Substance->SetText(str);
    m_Substance->SetOverflow(Label::Overflow::ShrinkToFit);
    SetStyle(YesNoPopup_ButtonType::Normal);
    WatchForDrumming();
    ListenToClosing();
}

void YesOrNoPopup::SetText(const std::string& str, YesNoPopup_ButtonType type, UITYPE uitype) {
    m_Substance->SetMaxLines(5);
    SetText(str);
    // The simple SetText has just set the Normal style, so the wanted one has to come after it.
    SetStyle(type);
    // The type stays for later questions too, until another one is given.
    if (uitype != UITYPE::NONE) m_uitype = uitype;
}

void YesOrNoPopup::SetStyle(YesNoPopup_ButtonType type) {
    // The sprites change only with the style, so the buttons have to start out with the Normal
    // ones that m_Type assumes.
    if (m_Type == type) return;
    m_Type = type;
    using Names = ResourcesFileDefine::Popup;
    bool isNormal = type == YesNoPopup_ButtonType::Normal;
    m_Yes->SetNormalSprite(isNormal ? Names::YesButton_Normal : Names::YesButton_Challenge);
    m_Yes->SetPressedSprite(isNormal ? Names::YesButton_Normal_Click : Names::YesButton_Challenge_Click);
    m_No->SetNormalSprite(isNormal ? Names::NoButton_Normal : Names::NoButton_Challenge);
    m_No->SetPressedSprite(isNormal ? Names::NoButton_Normal_Click : Names::NoButton_Challenge_Click);
}

// While a scene loads, a question comes by itself, under a finger that may be drumming on the screen.
void YesOrNoPopup::WatchForDrumming() {
    using enum TouchBox::Taps;
    // Read when the text is set; a load that ends later doesn't change the buttons until the next
    // text.
    bool isLoading = SceneManager::Inst() && SceneManager::Inst()->Loading();
    m_Yes->Object().Get<TouchBox>()->SetTaps(isLoading ? OneWhenSeen : One);
    m_No->Object().Get<TouchBox>()->SetTaps(isLoading ? OneWhenSeen : Every);
}

void YesOrNoPopup::Yes() {
    Answer(true);
}

void YesOrNoPopup::No() {
    Answer(false);
}

void YesOrNoPopup::Answer(bool isYes) {
    // Hidden first: the answer may lead to the next question.
    Callback<void(bool)> method = std::exchange(Method, nullptr);
    // Method is already empty here: hiding runs Forget(), which would otherwise tell the asker no
    // before the real answer.
    if (UIManager::Inst())
        CloseAs(m_uitype);
    else
        Object().SetActive(false);
    if (method) method(isYes);
    EventHub::YesOrNoSquence(isYes);
    EventHub::YesOrNoPopupClosed();
}
