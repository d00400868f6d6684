/*
 * Small components for single tasks. InspectionMessagePopup looks up its handler once, on
 * creation, and each click then either shows the message or is passed on to the handler's object.
 */
#include "app/small_app_objects.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_files.h"
#include "core/screens/ui_manager.h"
#include "platform/scene/scene.h"

REFLECT(InspectionMessagePopup, Component, FIELDS(Text, targetObject, className, functionName, uids), METHODS(OnClick))
REFLECT(CheckFiles, Component)
REFLECT(DataObject, Component)

void InspectionMessagePopup::OnCreate() {
    const ClassInfo* handler = targetObject ? ClassInfo::Find(className) : nullptr;
    if (!handler) return;
    auto components = targetObject->GetAllInChildren<Component>();
    // A subclass of the named class will do, and the first match is taken.
    auto found = std::ranges::find_if(components, [&](Ref<Component> one) { return one->Class().IsA(*handler); });
    if (found != components.end()) mono = *found;
}

void InspectionMessagePopup::OnClick() {
    bool isListed = PlayerInfo::Inst() && std::ranges::find(uids, int(PlayerInfo::Inst()->m_UID)) != uids.end();
    // Without a PlayerInfo nobody is listed. A listed user whose handler was not found gets no
    // response.
    if (!isListed)
        UIManager::Inst()->Popup_Message(Text);
    else if (mono)
        mono->Object().SendMessage(functionName);
}

void CheckFiles::OnStart() {
    CustomFunction::ShowStartLoadCRCFileList();
}

void DataObject::DontDestroy() {
    Scene::KeepOnLoad(Object());
}
