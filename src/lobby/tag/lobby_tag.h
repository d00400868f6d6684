#pragma once
#include "platform/scene/scene_object.h"

class Label;
class TextureWidget;

// The player's name, level and fam, and the wallet: a short one, which unfolds into a long one.
class LobbyTag : public Component {
    COMPONENT(LobbyTag)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { UpdateInfo(); }
    void OnDisable() override;

    void UpdateInfo();
    void ExtendOn() { ShowLongWallet(true); }
    void ExtendOff() { ShowLongWallet(false); }
    void OpenBonusCashHelp(bool isClose);  // else it is shown and hidden in turn
    void OnClickQuestMap();
    void CharacterInfoOpen();
    void OnStateButton();

private:
    void Show(const char* label, const std::string& text);
    void ShowWallet();
    void ShowLongWallet(bool isLong);
    Routine LoadBonusCashHelp();

    void LevelUp(uint32_t uid, const std::string& nickname, int level);
    void ChangeFamName(uint32_t uid, const std::string& name);
    void ChangeNickName(uint32_t uid, const std::string& newName);
    void OnChangeMoney(int) { ShowWallet(); }
    void OnChangeCoins(uint32_t) { ShowWallet(); }
    void OnCheckEquipQuestMap();

    Ref<SceneObject> m_FamBase, m_BeatInTreasure;  // a layout may lack the treasure
    Ref<Label> m_FamName;
    Ref<TextureWidget> m_BonusCashHelp;
};
