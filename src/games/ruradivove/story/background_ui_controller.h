#pragma once
#include "platform/scene/component.h"

class TextureWidget;
class Widget;

// A landscape: six layers that pass at their own paces, each with another look for the fever.
class BackgroundUIController : public Component {
    COMPONENT(BackgroundUIController)
public:
    static constexpr size_t LAYERS = 6;

    void OnCreate() override;
    void SetFeverLayer(float alpha);
    // After so many seconds. The base time says how fast the song is.
    void Scroll(float seconds, float baseTime);

private:
    std::vector<Ref<TextureWidget>> m_layers, m_feverLayers;  // from the farthest; any others stand still
};

// A backdrop that runs by itself. Some layers move their texture; of the others there are two copies side by side.
class InfiniteScrollObject : public Component {
    COMPONENT(InfiniteScrollObject)
public:
    void SetScroll(bool onScroll, float speedRate);

private:
    Routine Scroll(float speedRate);

    Ref<TextureWidget> Layer5, Layer4, Layer3, Layer0;
    Ref<Widget> Layer2, Layer1;
    float Layer5Speed = 1, Layer4Speed = 5, Layer3Speed = 7, Layer2Speed = 15, Layer1Speed = 15, Layer0Speed = 20;
    Routine m_scrolling;
};
