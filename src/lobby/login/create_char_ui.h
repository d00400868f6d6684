#pragma once
#include "avatar/model/look_types.h"
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

class InputField;
class NetScenairo_CreateCharacter;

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
    void Success();
    void Failure(int result);

    Ref<InputField> m_NickInput;
    std::string m_NickName;
    GENDER m_Gender = GENDER::MALE;
    Ref<SceneObject> m_Effect, m_Man, m_Female;
    Ref<NetScenairo_CreateCharacter> m_Scenairo;
    Busy m_busy;
};
