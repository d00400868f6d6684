#pragma once
#include "platform/scene/component.h"

class SMTB_Audience;
class SMTB_Board;
class SMTB_Intro;
class SMTB_Score;
enum class TEAM : int;

// The screen of a show: the teams' board, the beats that lie there to be won, the crowd, and what opens and closes it.
class SMTB_UI : public Component {
    COMPONENT(SMTB_UI)
public:
    static Ref<SMTB_UI> Find();

    void Init(float bpm);  // with the game's dancers
    void Intro();
    void IntroHide();  // its end calls this
    void StartDanceTime();
    void EndDanceTime();
    void TotalWinner(TEAM team);

private:
    void BoardEnable();

    Ref<SMTB_Audience> m_Audience;
    Ref<SMTB_Board> m_Board;
    Ref<SMTB_Score> m_Score;
    Ref<SMTB_Intro> m_Intro;
};
