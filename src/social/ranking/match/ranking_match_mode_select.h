#pragma once
#include "core/popups/popup_base.h"

class Label;
enum class GAMEMODE : int;

// In which style the player wants ranking matches.
class RankingMatch_ModeSelect : public Popup_Base {
    COMPONENT(RankingMatch_ModeSelect)
public:
    void OnCreate() override;
    void SelectBubbleMode();
    void SelectClassicMode();
    void CloseSelectMode();

    Callback<void()> EndEventFunction;  // after a choice

private:
    void OnClosePopup() override { CloseSelectMode(); }
    void Select(GAMEMODE mode);

    Ref<Label> Title, Context;
};
