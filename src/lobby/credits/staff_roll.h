#pragma once
#include "platform/scene/component.h"
#include "platform/scene/routine.h"

class Label;
class Panel;
class Texture;
class TextureWidget;
class TweenAlpha;

// The credits of the two editions. Both end by themselves, or at a tap.

// A slide show.
class StaffRoll : public Component {
    COMPONENT(StaffRoll)
public:
    void OnStart() override;
    void ChangeNextImage();
    void OnClick() { Close(); }
    void Close();

private:
    Ref<TextureWidget> MainTexture;
    std::vector<std::shared_ptr<Texture>> ImageList;
    size_t m_index = 0;  // of the next image
};

// A text that rises while pictures fade into each other behind it.
class StaffRoll2 : public Component {
    COMPONENT(StaffRoll2)
public:
    void OnCreate() override;
    void OnStart() override;
    void PlayCredits();
    void OnClick() { Close(); }
    void Close();

private:
    Routine Roll();
    void FadeTo(size_t image);
    void RaiseText(float part);

    std::vector<std::shared_ptr<Texture>> Textures;  // at least one
    Ref<TextureWidget> MainTexture1, MainTexture2;
    Ref<TweenAlpha> Alpha1, Alpha2;
    Ref<Label> StaffRoll;
    Ref<Panel> RollPanel;
    float m_labelY = 0, m_labelHeight = 0, m_viewHeight = 0;
    float m_time = 3;  // for each image
    Routine m_roll;
    bool m_mainTexture1 = true;  // takes the next image
};
