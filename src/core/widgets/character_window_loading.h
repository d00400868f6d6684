#pragma once
#include "platform/scene/component.h"

class TweenRotation;

// Covers the windows that show a figure while the figure is being dressed. One scene has one.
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

    // It stands in the middle of the figure's own view, or else at one of its points.
    void StartLoading(ShowPoint point, Ref<SceneObject> view = nullptr);
    // Touches are off meanwhile. Whoever taps in vain sees why: the picture comes when it takes longer.
    void StartLoading_NoImage(Ref<SceneObject> view = nullptr);
    void EndLoading();  // a second later
    void EndLoading(bool isNow);
    void EndLoadingImmediately();
    void End();

private:
    bool Begin(ShowPoint point, Ref<SceneObject> view);
    void ShowPicture();

    static Ref<CharacterWindowLoading> m_instance;
    static inline bool m_isNowLoading = false;

    Ref<SceneObject> Widget;  // the turning picture
    Ref<TweenRotation> Rotation;
    Ref<SceneObject> tfLoading, tfDefault, tfQuizResult, tfFamPreview;  // what moves, and to where
    Ref<SceneObject> m_view;                                            // which may slide
    Routine m_noTouch;
};
