#pragma once
#include "app/scene_ctrl.h"

struct GameRoomOption;

// Builds the scene of the survival quiz, which has no waiting room: the player enters it from the lobby.
class InGame_QuizSurvivalSceneCtrl : public SceneCtrl {
    COMPONENT(InGame_QuizSurvivalSceneCtrl)
public:
    Routine SceneProgress() override;

private:
    void ChangeGameRoomOption(const std::shared_ptr<GameRoomOption>& option);

    std::optional<int> StageID;  // of the room
};
