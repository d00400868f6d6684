#pragma once
#include "avatar/model/figure_char.h"
#include "platform/scene/component.h"

class Camera;
class CharInfo;
class Sprite;
class TextureWidget;

struct SavedLook;

// A live picture of an avatar in a look, on the picture widget of its object.
class CoordinationCharSlot : public Component {
    COMPONENT(CoordinationCharSlot)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void SetInfo(const FigureChar& look);
    void Clear();
    bool Loading() const { return m_coroutine.IsRunning(); }

protected:
    virtual void AddMover(SceneObject& avatar);  // it is dressed after that
    virtual void OnDressed() { Film(true); }
    void Film(bool isOn);

private:
    Routine Load(FigureChar look);
    void FitCamera();

    Ref<SceneObject> m_LoadingIcon;
    Ref<TextureWidget> m_CharUITexture;
    Ref<SceneObject> m_studio;  // far from everything else that cameras film
    Ref<Camera> m_camera;
    Ref<CharInfo> m_CharInfo;
    Routine m_coroutine;
};

// One of the five places for saved looks in their window.
class CoordinationSlot : public Component {
    COMPONENT(CoordinationSlot)
public:
    void SetInfo(std::shared_ptr<const SavedLook> saved);  // none empties it
    bool Loading() const { return CharSlot->Loading(); }
    void OnClick();
    void Delete();

private:
    Ref<CoordinationCharSlot> CharSlot;
    Ref<Sprite> m_Base;
    Ref<SceneObject> m_Delete;
    std::shared_ptr<const SavedLook> m_saved;
};
