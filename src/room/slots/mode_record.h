#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
enum class GAMEMODE : int;

// In the modes that reward a few games a day: a mark for each that the player has played today, and the mode's help.
class ModeRecord : public Component {
    COMPONENT(ModeRecord)
public:
    void OnCreate() override;
    void ToggleModeRecordTooltip();

private:
    void OnChangeGameMode(GAMEMODE mode);
    void OnModeCount(uint32_t mode, uint32_t total, uint32_t daily, uint32_t weekly, uint32_t monthly, uint32_t yearly);

    Ref<SceneObject> m_ModeRecord, m_ModePlayCountForm, m_ModeRecordTooltip;
    Ref<Sprite> m_symbol;
    std::vector<Ref<Sprite>> m_ModePlayCount, m_ModePlayCountCover;  // the marks and their frames
    std::vector<Ref<Label>> m_helpLines;                             // title, subtitle and caption
    GAMEMODE m_currentMode{};
};
