/*
 * Puts diagnostic text over the whole canvas. DebugText goes through Show, which switches the
 * button and the raycaster together with the text, so the overlay takes touches only while
 * SetDebugText has put something up.
 */
#include "core/widgets/debug_log_gui.h"

#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/touch_box.h"

REFLECT(DebugLogGUI, Component,
        FIELDS(raycaster, Canvas, DebugTextRect, MainText, DebugText, DebugTextButton, viewDebug),
        METHODS(SetViewDebug, SetDebugText, DisableDebugText))

void DebugLogGUI::OnCreate() {
    MainText->SetSize(Canvas->Width(), Canvas->Height());
    DebugTextRect->SetSize(Canvas->Width(), Canvas->Height());
    DisableDebugText();
}

void DebugLogGUI::SetViewDebug(bool) {
    // The flag still holds the old value here, so MainText is emptied only on the way from on to
    // off.
    if (viewDebug) MainText->SetText("");
    viewDebug = !viewDebug;
}

void DebugLogGUI::SetDebugText(const std::string& text) {
    Show(text, true);
}

void DebugLogGUI::DisableDebugText() {
    Show("", false);
}

void DebugLogGUI::Show(const std::string& text, bool isTouchable) {
    DebugText->SetText(text);
    DebugTextButton->SetInteractive(isTouchable);
    raycaster->SetEnabled(isTouchable);
}
