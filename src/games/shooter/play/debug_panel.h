#pragma once
#include "platform/scene/scene_object.h"

class Label;
class Panel;
class Spectrum_Cat;
class Spectrum_DebugMode;

// One line for what went wrong.
class Spectrum_DebugLabel : public Component {
    COMPONENT(Spectrum_DebugLabel)
public:
    void OnCreate() override { CloseDebugLabel(); }
    void OpenDebugLabel(const std::string& text);
    void CloseDebugLabel();

private:
    Ref<Label> label;
};

// An item's level in the debug panel.
class Spectrum_DebugItem : public Component {
    COMPONENT(Spectrum_DebugItem)
public:
    void LevelUp();
    void LevelDown();
    int GetItemType() const { return itemType; }
    void SetItemLevel(int level);

private:
    friend class Spectrum_DebugMode;
    Ref<Spectrum_DebugMode> debugMode;
    Ref<Label> label;
    int itemType = 0;
};

// Raises, lowers and resets the selected cat's items by hand.
class Spectrum_DebugMode : public Component {
    COMPONENT(Spectrum_DebugMode)
public:
    void OnCreate() override;
    void OpenDebugMode();
    void CloseDebugMode();
    void ResetDebugMode();
    void LevelUp(Spectrum_DebugItem& item);
    void LevelDown(Spectrum_DebugItem& item);

private:
    void ShowLevels();

    Ref<Panel> panel;
    Ref<Spectrum_Cat> cat;
    std::vector<Ref<Spectrum_DebugItem>> debugItems;
};
