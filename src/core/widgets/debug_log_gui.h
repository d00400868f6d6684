#pragma once
#include "platform/scene/component.h"

class Button;
class Label;
class TouchBox;
class Widget;

// Texts over the whole screen for whoever looks for a fault. What it shows can be touched, to put it away.
class DebugLogGUI : public Component {
    COMPONENT(DebugLogGUI)
public:
    void OnCreate() override;
    void SetViewDebug(bool);  // the other way round each time, whatever is asked for
    bool ViewDebug() const { return viewDebug; }
    void SetDebugText(const std::string& text);
    void DisableDebugText();

private:
    void Show(const std::string& text, bool isTouchable);

    Ref<TouchBox> raycaster;
    Ref<Widget> Canvas, DebugTextRect;
    Ref<Label> MainText, DebugText;
    Ref<Button> DebugTextButton;
    bool viewDebug = false;
};
