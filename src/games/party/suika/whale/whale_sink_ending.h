#pragma once
#include "platform/scene/component.h"

class Tween;
class Widget;
enum class eSuika_Param : int;

// The picture over the board when every whale has sunk. Its tweens bring it in.
class WhaleSinkEnding : public Component {
    COMPONENT(WhaleSinkEnding)
public:
    void OnCreate() override;
    void Initialize();  // from now on it hears the news

private:
    void OnEvent(eSuika_Param param, const std::string& text);
    void Show();

    std::vector<Ref<Tween>> m_tweens;
};
