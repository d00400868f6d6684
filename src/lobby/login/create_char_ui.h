#pragma once
#include "avatar/model/look_types.h"
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

class InputField;
class Label;
class NetScenairo_CreateCharacter;
enum class TextEnum : int;

// A new account's first choice: the gender and name of its character.
class CreateCharUI : public Component {
    COMPONENT(CreateCharUI)
public:
    void OnCreate() override;
    void SelectMale() { Select(GENDER::MALE); }
    void SelectFemale() { Select(GENDER::FEMALE); }
    void SetName();
    void Create();

private:
    void Select(GENDER gender);
    void Tell(TextEnum fault);
    void Success();
    void Failure(int result);

    Ref<InputField> m_NickInput;
    std::string m_NickName;
    GENDER m_Gender = GENDER::MALE;
    Ref<SceneObject> m_Effect, m_Man, m_Female;
    Ref<Label> m_fault;  // stays until the name changes, in the hint's place
    Ref<SceneObject> m_hint;
    Ref<NetScenairo_CreateCharacter> m_Scenairo;
    Busy m_busy;
};
