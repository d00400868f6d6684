#pragma once
#include "core/waiting/busy.h"
#include "platform/scene/component.h"
#include "platform/scene/routine.h"

class Button;
class InputField;
class Label;
class WaitingRoomShortCut;
struct ItemInfo;

// Chat lines that one tap sends, on up to three pages. The device keeps the lines, the server how many pages are owned.
class MacroPopup : public Component {
    COMPONENT(MacroPopup)
public:
    static constexpr int MAXSIZE = 6;  // lines on a page
    static constexpr int MOST_PAGES = 3;
    static constexpr const char* MACROTAP_INDEX = "MACRO_TAP_INDEX";

    static Ref<MacroPopup> Loaded();
    // What every macro button does.
    static void Toggle(Component& host, Busy (*hold)() = nullptr, Callback<void()> onOpened = {});

    void OnCreate() override;

    void OpenMacroPopup();
    void CloseMacroPopup();
    bool IsOpen() const { return m_isOpen; }

    void ChatMacro(int line);
    void EditMacro(int line);
    void FinishEditing();
    void OpenTap(const std::string& buttonName);  // which is its page's number
    void AddTap();
    void RefreshMacroTap();  // a page has been bought

    // Their index counts through all pages.
    static std::string LoadMacro(int index);
    void SaveMacro(int index, const std::string& msg);

private:
    int IndexOf(int line) const { return (m_currentTap - 1) * MAXSIZE + line; }
    void TurnTo(int page);
    void ShowPage();
    void ExtendMacro(bool isYes);
    Routine AddBoughtPage();

    std::vector<Ref<Label>> MacroLabelArray;
    std::vector<Ref<Button>> MacroTap;
    Ref<SceneObject> AddMacroButton;
    Ref<InputField> m_editor;  // lies over the line that is edited

    int m_currentMacroIndex = 0;
    int m_currentTap = 1;
    bool m_isOpen = false;
    const ItemInfo* m_macroExtendItem = nullptr;
    Ref<WaitingRoomShortCut> m_shortCut;  // while the room's interface is hidden
};

// ---- The window's buttons

class MacroMsgButton : public Component {
    COMPONENT(MacroMsgButton)
public:
    void OnClick();

private:
    int Number = 0;
};

class MacroEditButton : public Component {
    COMPONENT(MacroEditButton)
public:
    void OnClick();

private:
    int Number = 0;
};

class MacroExitButton : public Component {
    COMPONENT(MacroExitButton)
public:
    void OnClick();
};
