#pragma once
#include "platform/scene/component.h"

// A wheel of ten digits, each an object that is named after it. It clicks when it turns to another.
class CodeWheel : public Component {
    COMPONENT(CodeWheel)
public:
    void OnCreate() override;
    char Digit() const { return m_digit.value_or('0'); }

private:
    void OnCenterSoundEffect(SceneObject* digit);

    std::optional<char> m_digit;
};

// The wheels below it, from the thousands to the units: the template lobby/rooms/code_lock.
class CodeLock : public Component {
    COMPONENT(CodeLock)
public:
    std::string Code() const;
};
