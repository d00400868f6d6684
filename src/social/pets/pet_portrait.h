#pragma once
#include "platform/scene/component.h"

class AssetUse;
class Camera;
class SceneObject;
struct PetInfo;

// A live picture of a pet, on the picture widget of its object. The pet's card has one, and each of its looks where the
// owner chooses. It holds the model, its asset and its camera, and ends them with itself.
class PetPortrait : public Component {
    COMPONENT(PetPortrait)
public:
    PetPortrait();
    ~PetPortrait() override;
    void OnCreate() override;
    void OnDestroy() override;

    // Over when the pet stands there, or can't be had. A newer one takes its place.
    Routine Show(int accID);
    void Clear();
    Ref<SceneObject> Model() const { return m_model; }
    bool IsLoading() const { return m_isLoading; }

    void SetNumber(int number) { m_number = number; }  // of its layer, 1 to 6: portraits don't show each other's pets
    // From its start; gives how long it takes, 0 for one that the pet lacks.
    float Play(const std::string& clip);
    static float LengthOf(const PetInfo& pet, const std::string& clip);

private:
    void Place();

    int m_accID = 0;
    int m_number = 1;
    float m_size = 0.5f;        // half the height that it shows
    bool m_aimsAtHead = false;  // else at the middle of the pet
    Ref<Camera> m_camera;
    Ref<SceneObject> m_model;
    std::unique_ptr<AssetUse> m_asset;
    bool m_isLoading = false;
};
