#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// A balloon that hides an animal. It opens only when the server has said what is in it.
class ZOO_CardInfo : public Component {
    COMPONENT(ZOO_CardInfo)
public:
    void OnCreate() override;
    void OnClick();

    // With everything that flies about.
    void Open(int animal);
    void Close(float delay);
    void FadeAura();  // of a pair that stays open
    // At once, after a pause.
    void ShowOpen(int animal);
    void ShowClosed();

    bool IsFlipping() const { return m_isFlipping; }  // open, opening, or picked
    void SetFlipping() { m_isFlipping = true; }
    bool HidesBalloon() const;
    Ref<SceneObject> Animal() const;
    const std::string& AnimalName() const;  // of its picture

private:
    void SetAnimal(int animal);
    Routine PlayOpen();
    Routine PlayClose(float delay);
    Routine PlayAuraFade(float delay);

    Ref<Sprite> m_balloon, m_main, m_pop, m_aura;
    bool m_isFlipping = false;
};
