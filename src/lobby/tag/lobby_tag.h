#pragma once
#include "platform/scene/scene_object.h"

class Label;

// The player's name, level and fam. The wallet is the part below it.
class LobbyTag : public Component {
    COMPONENT(LobbyTag)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { UpdateInfo(); }
    void OnDisable() override;

    void UpdateInfo();
    void OnClickQuestMap();
    void CharacterInfoOpen();
    void OnStateButton();

private:
    void Show(const char* label, const std::string& text);

    void LevelUp(uint32_t uid, const std::string& nickname, int level);
    void ChangeFamName(uint32_t uid, const std::string& name);
    void ChangeNickName(uint32_t uid, const std::string& newName);
    void OnCheckEquipQuestMap();

    Ref<SceneObject> m_FamBase, m_BeatInTreasure;  // a layout may lack the treasure
    Ref<Label> m_FamName;
};
