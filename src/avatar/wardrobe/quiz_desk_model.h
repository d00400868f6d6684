#pragma once
#include "assets/asset_use.h"
#include "platform/scene/component.h"

struct AccessoryInfo;

// Brings the model and the picture of a quiz desk into the frame "Quiz/Table_Frame" on which it stands. They are let go
// of with the frame.
class QuizDeskModel : public Component {
    COMPONENT(QuizDeskModel)
public:
    void Load(const AccessoryInfo& desk);
    bool IsLoading() const { return m_modelUse.IsPending() || m_textureUse.IsPending(); }
    Ref<SceneObject> Model() const { return m_model; }  // none when it can't be had

private:
    void ModelArrived(Ref<SceneObject> model);
    void TextureArrived(AssetUse::Picture texture);

    const AccessoryInfo* m_desk = nullptr;
    Ref<SceneObject> m_model;
    AssetUse m_modelUse, m_textureUse;
};
