#pragma once
#include "platform/scene/component.h"

class Label;
class ProgressBar;

// The player's name and experience, which climbs by what the game has brought, also into the next level.
class Result_ExpBar : public Component {
    COMPONENT(Result_ExpBar)
public:
    // From PlayerInfo::m_Exp. Without a level there is only the name.
    void Show(const std::string& name, int level, int gained);

private:
    Routine iProgressExpbar(int gained);
    bool EnterLevel();             // false at the last one
    bool ShowGain(double gained);  // so far; false at the last level

    Ref<Label> m_Nickname, m_NowExp, m_NextExp;
    Ref<ProgressBar> m_ExpProgressBar;
    std::string m_name;
    int m_level = 0;
    int m_span = 0;    // of this level
    int m_before = 0;  // what the player had of it; less than none when the game has brought whole levels
};
