#pragma once
#include "platform/scene/scene_object.h"

// Stands before a button that is being worked on: only these users get through, all others read why not.
class InspectionMessagePopup : public Component {
    COMPONENT(InspectionMessagePopup)
public:
    void OnCreate() override;
    void OnClick();

private:
    std::string Text;
    Ref<SceneObject> targetObject;  // has the button's real handler, on itself or below
    std::string className;
    std::string functionName;
    std::vector<int> uids;
    Ref<Component> mono;  // the handler
};

// Writes to the log which bundles this device has stored.
class CheckFiles : public Component {
    COMPONENT(CheckFiles)
public:
    void OnStart() override;
};

// Carries values from one engine scene into the next.
class DataObject : public Component {
    COMPONENT(DataObject)
public:
    using Data = std::shared_ptr<std::vector<Value>>;

    void DontDestroy();
    void SetData(Data values) { m_data = std::move(values); }
    const Data& GetData() const { return m_data; }

private:
    Data m_data;
};
