#pragma once
#include "core/popups/popup_base.h"

class Label;
class Logo;
class Panel;
class Sprite;
class Texture;
class TextureWidget;
class TweenRotation;

// Items that somebody has won. A further notice takes the place of the one that is shown.
class ItemNoticePopup : public Component {
    COMPONENT(ItemNoticePopup)
public:
    void SetText(const std::string& text);
    void Close();

private:
    Ref<Label> m_Label;
};

// The badge of a new level: it pops up, turns, and floats away.
class LevelUp_Popup : public Component {
    COMPONENT(LevelUp_Popup)
public:
    void OnCreate() override;
    void LevelUP(int level);

private:
    Routine Play();

    Ref<Sprite> m_Units, m_Tenth, m_Hundredth;
    Ref<Panel> m_Panel;
    Ref<TweenRotation> m_TweenRot;
    Routine m_animation;
};

// A text that its opener closes again.
class Popup_Text : public Component {
    COMPONENT(Popup_Text)
public:
    void OnCreate() override;
    void SetText(const std::string& str);

private:
    Ref<Label> m_Label;
};

// A picture beside whatever it explains.
class Texture_Popup : public Popup_Base {
    COMPONENT(Texture_Popup)
public:
    void OnCreate() override;
    void SetTexture(std::shared_ptr<Texture> tex, SceneObject& parent);
    virtual void OnClick();

protected:
    void OnClosePopup() override { OnClick(); }

private:
    Ref<TextureWidget> texture;
};

// The start-up's question about permissions, as high as its text.
class Popup_OkResize : public Component {
    COMPONENT(Popup_OkResize)
public:
    void OnCreate() override;
    void SetText(const std::string& str);
    void OnClick();
    void ButtonClick() { OnClick(); }

    Ref<Logo> m_Logo;  // hears of it

private:
    Ref<Sprite> m_Base;
    Ref<Label> m_Substance;
    Ref<SceneObject> m_okButton;
};
