#pragma once
#include "platform/scene/component.h"

class TweenRotation;

// Covers the windows that show a figure while the figure is being dressed. One scene has one, which is on as long as
// somebody holds a FigureSpinner.
class CharacterWindowLoading : public Component {
    COMPONENT(CharacterWindowLoading)
public:
#define SHOW_POINT_LIST(X) X(Default, 0) X(QuizResult, 1) X(FamPreview, 2)
    ENUM_IN_CLASS(ShowPoint, SHOW_POINT_LIST)
#undef SHOW_POINT_LIST

    static Ref<CharacterWindowLoading> Inst() {
        return m_instance;
    }
    void OnCreate() override;
    void OnLateFrame() override;

private:
    friend class FigureSpinner;
    struct Use {
        Use(Ref<SceneObject> view, ShowPoint point, bool isBrief);
        ~Use();
        Use(const Use&) = delete;

        Ref<CharacterWindowLoading> spinner = Inst();
        Ref<SceneObject> view;  // which may slide
        ShowPoint point;
        bool isBrief;
    };

    void StartLoading(const Use& use);
    void EndLoading(const Use& use);
    void Show(const Use& use);
    void ShowPicture();

    static Ref<CharacterWindowLoading> m_instance;

    Ref<SceneObject> Widget;  // the turning picture
    Ref<TweenRotation> Rotation;
    Ref<SceneObject> tfLoading, tfDefault, tfQuizResult, tfFamPreview;  // what moves, and to where
    std::vector<const Use*> m_uses;                                     // the first one is shown
    Routine m_noTouch;
};

// Keeps the spinner over a figure on until it ends: as a routine's variable with the routine, as a member with its
// owner, or by End. Several may overlap: they are shown one after the other, and each ends only itself.
class [[nodiscard]] FigureSpinner {
public:
    using ShowPoint = CharacterWindowLoading::ShowPoint;

    FigureSpinner() = default;  // holds nothing
    // It stands in the middle of the figure's own view, or else at one of the spinner's points.
    static FigureSpinner Over(Ref<SceneObject> view, ShowPoint point = ShowPoint::Default);
    // Touches are off meanwhile. Whoever taps in vain sees why: the picture comes when it takes longer.
    static FigureSpinner NoTouch(Ref<SceneObject> view = nullptr);

    void End() { m_use = nullptr; }
    explicit operator bool() const { return m_use != nullptr; }

private:
    std::unique_ptr<CharacterWindowLoading::Use> m_use;
};
