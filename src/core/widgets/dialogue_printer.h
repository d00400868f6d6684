#pragma once
#include "lobby/login/font_type.h"
#include "platform/scene/callbacks.h"
#include "platform/scene/component.h"

class Font;
class Label;
class Panel;
class Sprite;
class TouchBox;

// Seconds for each character: 0.5, 0.25, 0.1, 0.05, 0.02.
#define DIALOGUECHARSPEED_LIST(X) X(NONE, 0) X(VERY_SLOW, 1) X(SLOW, 2) X(NORMAL, 3) X(FAST, 4) X(VERY_FAST, 5)
ENUM(DialogueCharSpeed, DIALOGUECHARSPEED_LIST)

// Runs one action when its object is tapped.
class DialogCustomButton : public Component {
    COMPONENT(DialogCustomButton)
public:
    void SetEvent(Callback<void()> call, bool once = false);
    void DeleteEvent() { m_ed.Clear(); }
    void OnClick();

private:
    CallbackList m_ed;
    bool m_isOnce = false;
};

// Writes what somebody says into a box, one character after another; the text moves up when the box is full. A tap
// shows all of it at once, and the next one asks for more.
class DialoguePrinter : public Component {
    COMPONENT(DialoguePrinter)
public:
    void OnCreate() override;
    void OnStart() override;

    void SetDialog(const std::string& text);
    Routine iPrintDialogue();
    void ClickEvent();
    void SetMsgSpeed(DialogueCharSpeed type);
    DialogueCharSpeed GetMsgSpeed() const { return SPEED_TYPE; }
    void DiableLabel() { ShowBox(false); }
    void SetBoxColliderPos(glm::vec3 size, glm::vec3 center);
    static std::string GetPath(FONTTYPE type);

    bool IsPrinting() const { return m_nowPrinting; }
    bool IsNext() const { return m_IsNext; }  // tapped after the text was complete

private:
    void ShowBox(bool isShown);
    void MakeLabel();
    void ScrollTo(int lines);
    float LineHeight() const;
    float BoxHeight() const { return float(MAX_LINE) * LineHeight(); }

    DialogueCharSpeed SPEED_TYPE = DialogueCharSpeed::NONE;
    float DIALOGUE_SPEED = 0.5f;
    int MAX_CHAR = 30;
    int MAX_LINE = 3;
    Ref<Panel> MyPanel;
    Ref<Label> MyLabel;
    Ref<Sprite> MyBackground;
    Ref<TouchBox> MyCollider;
    bool OnClickEvent = false;  // taps are heard
    bool IsOnce = false;        // but only the first one
    bool IsTest = false;
    bool IsDynamic = false;  // makes its own panel and label
    std::shared_ptr<Font> MyFont;
    FONTTYPE FontType = FONTTYPE::ARLRDBD;
    int FONT_SIZE = 22;
    int SPACING_Y = 5;
    Color TEXT_COLOR;

    std::string m_dialogue;
    bool m_nowPrinting = false;
    bool m_IsNext = false;
};
