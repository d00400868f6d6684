#pragma once
#include "platform/scene/scene_object.h"

class Camera;
class CharInfo;
class Preview;
struct FigureChar;

// Shows the player's avatar within a screen. One finger turns it or moves the camera up and down, two fingers zoom.
// Its object needs a touch box; content/templates/lobby/avatar/ has the whole view as a part.
class CharacterWindowUI : public Component {
    COMPONENT(CharacterWindowUI)
public:
    static constexpr float CamPosY_Nomal = 1, CamPosY_Kid = 0.65f;

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    void Rendering();  // a new avatar in the player's look; in the shop its preview dresses it
    virtual void Rendering(const FigureChar& look, bool isRare);
    void CharUpdate();  // the player's look has changed
    bool NowLoading() const;
    std::string GetLoadingCheck() const;
    Ref<SceneObject> GetCharacter() const { return m_Char; }
    Ref<Preview> AddPreview();
    Ref<Preview> GetPreview() const;

    void ResetCamera();
    virtual void Reposition();
    void RideSize_Kid();
    bool RotationLock() const;
    float GetCameraDepth() const;
    void SetCameraDepth(float depth);

    void OnPress(bool isPressed);
    void OnScroll(float steps);
    virtual void MoveChar(glm::vec2 way);  // from where the finger is to where it was
    void CamZoom(float delta);             // below 0: closer

protected:
    void MakeCharacter(const char* name, const char* layer, glm::vec3 position);
    virtual Routine CheckLoading();
    virtual void CharacterPos();
    virtual void CheckLimit();  // of the camera's height
    // Where the camera heads for on its way in, and how much of the usual way it goes.
    virtual float ZoomHeight(float view) const;
    virtual float ZoomPace() const { return 1; }
    float GetCameraHeight() const { return m_Cam->Position().y; }
    void SetCameraHeight(float height);
    float FieldOfView() const;

    Ref<SceneObject> m_Char, m_Cam;
    Ref<Camera> m_CamScript;
    std::string m_layer = "Default";  // what the camera draws
    Ref<CharInfo> m_CharInfo;
    Routine m_check;
    bool m_isKid = false;
    const char* m_charName = "Window_Char";
    float m_resetHeight = CamPosY_Nomal;
    float m_MaxZoom = 13, m_MinZoom = 38;  // the narrowest and the widest field of view

private:
    void OnRotateScreen(bool isPortrait) { ResetCamera(); }

    bool m_isTouch = false;
    glm::vec2 m_Touch{0};  // in pixels
    float m_touchDist = 0;
};
