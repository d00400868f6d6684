#pragma once
#include "platform/scene/component.h"

class SceneObject;
class ScoreManager_Classic;
class Sprite;

// What lies over the stage while dancers fall: the scoreboard, what the player's own fall looks like, and how it ended.
class FallenScreen : public Component {
    COMPONENT(FallenScreen)
public:
    static Ref<FallenScreen> Find();
    void OnCreate() override;
    void OnDestroy() override;

    virtual void OnOwnFall() {}
    void ShowResult(bool isWon);  // before a picture in place of the stage

protected:
    virtual void EndOwnFall(bool isWon) {}  // for the result

private:
    Ref<Sprite> ResultSprite, ResultBackgroundSprite;
    std::vector<std::string> m_outcomes;  // the sprites of a defeat and of a victory
    Ref<ScoreManager_Classic> m_board;
    Ref<SceneObject> m_background;
};
