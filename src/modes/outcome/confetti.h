#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// Pieces of paper that fall from where their object stands, each at its own pace.
class Confetti : public Component {
    COMPONENT(Confetti)
public:
    void OnCreate() override;
    void Throw();

private:
    struct Piece {
        Ref<Sprite> paper;
        float begin = 0, drift = 0, pace = 1;
    };
    Routine Fall();

    std::vector<Ref<Sprite>> m_papers;
    std::vector<Piece> m_pieces;
    float Duration = 3;     // seconds, after which they hang where they are
    bool m_inRows = false;  // side by side, or anywhere
};

// Letters or stamps that pop in one after the other.
class PopInLetters : public Component {
    COMPONENT(PopInLetters)
public:
    void OnCreate() override;
    void Show();

private:
    Routine PopIn();

    std::vector<Ref<Sprite>> m_letters;
};
