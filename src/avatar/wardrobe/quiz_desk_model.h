#pragma once
#include "platform/scene/component.h"

class Material;
class Texture;
struct ABInfo;
struct AccessoryInfo;

// Brings the model and the picture of a quiz desk into the frame "Quiz/Table_Frame" on which it stands. They are let go
// of with the frame.
class QuizDeskModel : public Component {
    COMPONENT(QuizDeskModel)
public:
    void OnDestroy() override;

    void Load(const AccessoryInfo& desk);
    bool IsLoading() const { return m_load.has_value(); }
    Ref<SceneObject> Model() const { return m_model; }  // none when it can't be had

private:
    void ModelArrived(Ref<SceneObject> model, int id);
    void TextureArrived(std::shared_ptr<Material>, std::shared_ptr<Texture> texture, int id, std::string);
    void End() { m_load.reset(); }

    const AccessoryInfo* m_desk = nullptr;
    Ref<SceneObject> m_model;
    std::optional<int> m_load;
    std::vector<std::shared_ptr<ABInfo>> m_loaded;
};
