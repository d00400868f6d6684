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
    bool EnterLevel();  // false at the last one
    bool Add(int gained);

    Ref<Label> m_Nickname, m_NowExp, m_NextExp;
    Ref<ProgressBar> m_ExpProgressBar;
    std::string m_name;
    int m_level = 0;
    int m_span = 0;  // of this level
    int m_current = 0;
};
