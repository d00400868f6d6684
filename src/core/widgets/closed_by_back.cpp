/*
 * Enters itself with SoftKey whenever it is enabled; BackClose hides the object and tells whether
 * it was active.
 */
#include "core/widgets/closed_by_back.h"

#include "platform/scene/scene_object.h"

REFLECT(ClosedByBack, Component)

void ClosedByBack::OnEnable() {
    if (SoftKey::instance()) SoftKey::instance()->AddBackEvent(*this);
}

bool ClosedByBack::BackClose() {
    bool wasOpen = Object().IsActive();
    Object().SetActive(false);
    return wasOpen;
}
