#pragma once
#include "core/widgets/hyper_link.h"
#include "social/chat_types.h"

class Button;

// The windows that every chat surface leads to.
namespace ChatWindows {
void OpenFullChat(Component& host);
void ToggleMacros(Component& host);
void ShowShout(Component& host);
}  // namespace ChatWindows

// Opens the full window, or closes it.
class FullChatWindowButton : public Component {
    COMPONENT(FullChatWindowButton)
public:
    virtual void OnClick();
};

class FullChatWindowButton_InGame : public FullChatWindowButton {
    COMPONENT(FullChatWindowButton_InGame)
public:
    void ToggleButtonImage();

private:
    bool m_TurnOn = false;
};

// It also ends the blinking of the shop's line, which it lies on.
class FullChatWindowButton_Shop : public FullChatWindowButton {
    COMPONENT(FullChatWindowButton_Shop)
public:
    void OnClick() override;
};

class MacroWindowButton : public Component {
    COMPONENT(MacroWindowButton)
public:
    virtual void OnClick() { ChatWindows::ToggleMacros(*this); }
};

class MacroWindowButton_InGame : public MacroWindowButton {
    COMPONENT(MacroWindowButton_InGame)
public:
    void OnCreate() override;
    void ToggleButtonImage();  // the macro window has opened or closed

private:
    void ShowImage();
    bool m_TurnOn = false;
};

// Switches chat during games off and on.
class Ingame_BlockChatButton : public Component {
    COMPONENT(Ingame_BlockChatButton)
public:
    void OnCreate() override;
    void OnClick();

private:
    void ShowImage();
    bool m_isOn = true;
};

// ---- Within the full window

class ChatButton_Exit : public Component {
    COMPONENT(ChatButton_Exit)
public:
    void OnClick();
};

// These two show a channel, and leave the choice of where to write.
class ChatButton_General : public Component {
    COMPONENT(ChatButton_General)
public:
    void OnClick();
};

class ChatButton_Fam : public Component {
    COMPONENT(ChatButton_Fam)
public:
    void OnClick();
};

class ChatButton_Shout : public Component {
    COMPONENT(ChatButton_Shout)
public:
    void OnClick() { ChatWindows::ShowShout(*this); }
};

// The keyboard makes room for the tooltip of a name.
class ChatwithKeyboard_HyperLinkLabel : public HyperLinkLabel {
    COMPONENT(ChatwithKeyboard_HyperLinkLabel)
protected:
    void OnTooltip() override;
};
