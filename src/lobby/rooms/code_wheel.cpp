/*
 * Each wheel remembers the first character of the name of the digit object it was last centred on,
 * and CodeLock strings the wheels' characters together in the order GetAllInChildren yields them.
 */
#include "lobby/rooms/code_wheel.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/ui/center_on_child.h"

REFLECT(CodeWheel, Component)
REFLECT(CodeLock, Component)

void CodeWheel::OnCreate() {
    Object().GetInChildren<CenterOnChild>(true)->CenterHandlers().Add(
        this, [this](SceneObject* digit) { OnCenterSoundEffect(digit); });
}

void CodeWheel::OnCenterSoundEffect(SceneObject* digit) {
    // The exchange hands back the digit before this one. The first centring finds none, and so
    // makes no sound.
    std::optional<char> before = std::exchange(m_digit, digit->Name().front());
    if (before && before != m_digit) SoundManager::Inst()->PlaySE(eSoundEffect::Roll_Lock);
}

std::string CodeLock::Code() const {
    std::string code;
    for (Ref<CodeWheel> wheel : Object().GetAllInChildren<CodeWheel>(true)) code += wheel->Digit();
    return code;
}
