#pragma once
#include "platform/scene/component.h"
#include "play/result/result_slot.h"

class Label;
class MoveLabel;
class Sprite;
class Tween;
class Widget;
enum class GAMEMODE : int;

// The small boards of the result screen.

class Result_Music : public Component {
    COMPONENT(Result_Music)
public:
    void OnStart() override;

private:
    Ref<MoveLabel> m_Title;
    Ref<Sprite> m_Difficulty;
};

// The star level of the explorer modes. It is hidden until it is set.
class Result_ExplorerInfo : public Component {
    COMPONENT(Result_ExplorerInfo)
public:
    bool SetStar();  // false without a level

private:
    Ref<Sprite> StarSprite;
    Ref<Label> StarLabel;
};

// The points of the pool party and of the winter survival, beside the rows.
class Result_PoolParty : public Component {
    COMPONENT(Result_PoolParty)
public:
    void SetPoint(const ResultRows& rows, const char* mask);

private:
    Ref<Widget> mainWidget;
    std::vector<Ref<Label>> pointLabels;
    Ref<Sprite> maskSprite;
};

// Slides in to say that the next scene is being built, and once more with the button that closes the result.
class Result_Loading : public Component {
    COMPONENT(Result_Loading)
public:
    void StartTween();
    void EndTween(Callback<void()> finished);
    void SetSecondLoadingBar();

private:
    Ref<Sprite> LoadingBar;
    Ref<SceneObject> CloseButton;
    Ref<Tween> m_tween;
};
