#pragma once
#include "platform/scene/component.h"

class Sprite;

// One rolling digit: a window on a strip of them.
class SMTB_ScrollNumber : public Component {
    COMPONENT(SMTB_ScrollNumber)
public:
    void OnCreate() override;
    void OnFrame() override;
    void Scroll(float time, int number);

private:
    void Show(float place);

    std::vector<Ref<Sprite>> m_NumberSprite;  // from the top
    float m_Time = 0;                         // that it still rolls
    float m_place = 0;                        // in digits
    int m_Number = 0;                         // it stops there
};

// How many beats lie there to be won. It stays out of sight until the show has opened.
class SMTB_Board : public Component {
    COMPONENT(SMTB_Board)
public:
    void OnStart() override;
    void SetBeat(int beat);
    void SetActive(bool enable);

private:
    std::vector<Ref<SMTB_ScrollNumber>> m_ScrollNumber;  // the thousands first
    bool m_isShown = false;
};
