#pragma once
#include "games/lab/lab_game.h"

class MenuSceneController;

// The beat runner as the lab knows it: it begins and ends with its menu.
class RunnerVisit : public LabGame {
    COMPONENT(RunnerVisit)
public:
    Routine Prepare() override;
    bool IsReady() const override;
    void Leave() override;
    void End() { Close(); }

private:
    Ref<MenuSceneController> m_menu;
};
