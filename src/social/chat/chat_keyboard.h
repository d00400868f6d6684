#pragma once
#include "platform/scene/scene_object.h"

class FullChatWindow;

// Keeps the lists and the input bar of the full window above the phone's keyboard. The lists are its children.
class ChatKeyboardPlacement : public Component {
    COMPONENT(ChatKeyboardPlacement)
public:
    static bool KeyboardOpen();
    float AsKept(float pixels) const;  // a height on the screen, in what the server wants heights to be kept in
    static constexpr const char* LIST_NAMES[] = {"GeneralChat", "FamChat", "CoupleChat", "WhisperChat"};

    void OnFrame() override;
    void InitKeyboard();  // it is about to open
    void OnHide();
    void ChangePos(int height);

protected:
    virtual bool IsInUse() const { return true; }
    virtual const char* HeightKey() const = 0;
    virtual float StoredHeight() const = 0;
    virtual float InUnits(float pixels) const = 0;  // from the screen's lower edge, above that of the layout
    virtual void Place(float height) = 0;           // in units
    virtual void ShowHandle(bool isShown) {}

    float m_NowHeight = 0;   // as it was last placed
    float m_InitHeight = 0;  // as it was last measured
    int m_CustomHeight = 0;  // what the player has added

private:
    bool m_wasOpen = false;
};

class ChatwithKeyboard_Pos : public ChatKeyboardPlacement {
    COMPONENT(ChatwithKeyboard_Pos)
public:
    static constexpr int ChangeHeight = 5;

    void OnCreate() override;
    void Up() { SetCustomPos(ChangeHeight); }
    void Down() { SetCustomPos(-ChangeHeight); }
    void SetCustomPos(int posY);
    void ResetKeyboard();

protected:
    const char* HeightKey() const override { return "Keyboard_Height"; }
    float StoredHeight() const override;
    float InUnits(float pixels) const override;
    void Place(float height) override;
    void ShowHandle(bool isShown) override;

private:
    Ref<SceneObject> m_DragButton;
};

class VerticalChatwithKeyboard_Pos : public ChatKeyboardPlacement {
    COMPONENT(VerticalChatwithKeyboard_Pos)
public:
    void OnRotateScreen(bool isPortrait);

protected:
    bool IsInUse() const override { return m_isPortrait; }
    const char* HeightKey() const override { return "VerticalKeyboard_Height"; }
    float StoredHeight() const override;
    float InUnits(float pixels) const override;
    void Place(float height) override;

private:
    bool m_isPortrait = false;
};

// An input bar that follows its placement.
class ChatInputBar_Pos : public Component {
    COMPONENT(ChatInputBar_Pos)
public:
    void OnLateFrame() override;

protected:
    Ref<SceneObject> m_Taget;
    glm::vec3 m_Dist{0, 40, 0};
};

class VerticalChatInputBar_Pos : public ChatInputBar_Pos {
    COMPONENT(VerticalChatInputBar_Pos)
public:
    VerticalChatInputBar_Pos() { m_Dist = glm::vec3(0); }
    void SetPos(float x, float y, float z);
};

// ---- With these the player corrects the height, where a keyboard tells a wrong one.

class ChatKeyboard_Up : public Component {
    COMPONENT(ChatKeyboard_Up)
public:
    void OnPress(bool isPressed);
    void OnDisable() override { CancelCalls(); }
    virtual void Step();

protected:
    virtual const char* Picture(bool isPressed) const;
};

class ChatKeyboard_Down : public ChatKeyboard_Up {
    COMPONENT(ChatKeyboard_Down)
public:
    void Step() override;

protected:
    const char* Picture(bool isPressed) const override;
};

class KeyboardMoveButton : public Component {
    COMPONENT(KeyboardMoveButton)
public:
    void OnPress(bool isPressed);
    void OnFrame() override;

private:
    bool m_Touch = false;
    float m_PosY = 0;
};
