#pragma once
#include "platform/scene/scene_object.h"

class Grid;
class Label;
class TextureAsset;
enum class GAMEMODE : int;
struct MODEINFO;

// A page of the option panel with a picture for each choice, and a marker on the chosen one. It is built when it is
// first shown, so that a room downloads no icon that nobody looks at.
class ChoicePage : public Component {
    COMPONENT(ChoicePage)
public:
    void OnEnable() override;
    virtual void FocusChoice() {}  // that of the panel's working copy

protected:
    virtual void Build() {}
    SceneObject& AddButton();
    void MoveFocus(Ref<SceneObject> button);

    Ref<Grid> m_Grid;
    bool m_isBuilt = false;

private:
    Ref<SceneObject> m_Focus, m_Sample;
};

class ModeTap : public ChoicePage {
    COMPONENT(ModeTap)
public:
    void Select(GAMEMODE mode);
    void FocusChoice() override;

private:
    void Build() override;
    void RefreshModeList();

    std::map<GAMEMODE, Ref<SceneObject>> m_iconTrList;
};

// The first of its stages stands for a random one.
class StageTap : public ChoicePage {
    COMPONENT(StageTap)
public:
    void FocusChoice() override;

private:
    void Build() override;

    std::map<int, Ref<SceneObject>> m_IconTR;
};

class PremiumTap : public ChoicePage {
    COMPONENT(PremiumTap)
public:
    void FocusChoice() override;

private:
    void Build() override;

    std::map<uint32_t, Ref<SceneObject>> m_IconTR;
};

class ModeButton : public Component {
    COMPONENT(ModeButton)
public:
    void SetInfo(std::shared_ptr<MODEINFO> row);
    void RefreshModeItem();
    void OnClick();

private:
    std::shared_ptr<MODEINFO> m_ModeInfo;
    Ref<TextureAsset> m_Icon;
    Ref<Label> m_HaveItemLabel;
};

class StageButton : public Component {
    COMPONENT(StageButton)
public:
    void SetInfo(int stage);
    void OnClick();

private:
    int m_Stage = 0;
    Ref<TextureAsset> m_Icon;
};

class PremiumButton : public Component {
    COMPONENT(PremiumButton)
public:
    void SetInfo(uint32_t waitingRoom);
    void OnClick();

private:
    void SetBonusParam();

    uint32_t m_WaitingRoom = 0;
    Ref<TextureAsset> m_Icon;
    Ref<Label> m_Name;
    std::vector<Ref<Label>> m_BonusNames, m_BonusValues;
};
