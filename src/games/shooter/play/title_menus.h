#pragma once
#include "platform/scene/scene_object.h"

class Panel;
class Sprite;

// The menu of modes. An experienced cat may fight without an end.
class Spectrum_MenuSelection : public Component {
    COMPONENT(Spectrum_MenuSelection)
public:
    void OnOpen();  // in place of the title's menu
    void SetDebugMode(bool isOn) { onDebugMode = isOn; }
    void OnClose();

private:
    void PlaceEntries();

    Ref<SceneObject> menu, normalMode, endureMode, debugMode, exitMode;
    bool onDebugMode = false;  // set it in the template to change items by hand
};

// Explains the items and the orbs, page by page.
class Spectrum_Manual : public Component {
    COMPONENT(Spectrum_Manual)
public:
    void OnCreate() override;
    bool IsOpen() const;
    void OnOpenManual();
    void OnCloseManual();
    void OnItemCategory();
    void OnExpCategory();
    void OnAttackItems() { ShowPage(ATTACK); }
    void OnDefenseItems() { ShowPage(DEFENSE); }
    void OnUtilItems() { ShowPage(UTIL); }
    void OnConsumeItems() { ShowPage(CONSUME); }

private:
    enum Page { ATTACK, DEFENSE, UTIL, CONSUME, EXPERIENCE };
    void ShowPage(Page page);
    void SetTitleHidden(bool isHidden);

    Ref<Panel> panel;
    Ref<SceneObject> tabRow, tabFocus;
    std::vector<Ref<SceneObject>> pages;                   // by Page; each scrolls by itself
    std::vector<Ref<Sprite>> categoryButtons, tabButtons;  // the chosen one shows its name with "_click"
};
