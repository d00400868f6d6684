#pragma once
#include "core/screens/soft_key.h"
#include "core/sound/music_info_table.h"

class Sprite;

// The two buttons above the songs that say from which tempos and levels a random song is drawn. Each drops a panel of
// bands. It stands on the song page, so that it can hold the list still meanwhile.
class MusicItem_Randombar : public Component, public IBack {
    COMPONENT(MusicItem_Randombar)
public:
    void OnEnable() override;
    void OnDisable() override;

    void PopBPM() { Pop(RandomPanelState::BPM); }
    void PopLevel() { Pop(RandomPanelState::LEVEL); }
    void Close() { Show(RandomPanelState::NONE); }
    bool BackClose() override;
    void Refresh();
    void BandChosen();  // it stands in the option panel's working copy already

private:
    enum class RandomPanelState { NONE, BPM, LEVEL };
    void Pop(RandomPanelState panel) { Show(m_State == panel ? RandomPanelState::NONE : panel); }
    void Show(RandomPanelState panel);

    RandomPanelState m_State = RandomPanelState::NONE;
    Ref<Sprite> m_BPM, m_Level;
    Ref<SceneObject> m_BPMPanel, m_LevelPanel, m_Close;
};

// A band in a dropped panel. The buttons of one panel share a check mark.
class RandomBandButton : public Component {
    COMPONENT(RandomBandButton)
public:
    void OnEnable() override;
    void OnClick();

private:
    virtual bool IsChosen() const { return false; }
    virtual void Choose() const {}
    void TakeCheck();

    Ref<SceneObject> m_Check;
};

class RandomBpmButton : public RandomBandButton {
    COMPONENT(RandomBpmButton)
private:
    bool IsChosen() const override;
    void Choose() const override;

    MusicBPMSection m_BPMType = MusicBPMSection::RANDOM;
};

class RandomLevelButton : public RandomBandButton {
    COMPONENT(RandomLevelButton)
private:
    bool IsChosen() const override;
    void Choose() const override;

    LevelSection m_LevelType = LevelSection::RANDOM;
};

// Lies behind a dropped panel.
class CloseRandomPanel : public Component {
    COMPONENT(CloseRandomPanel)
public:
    void OnClick();
};
