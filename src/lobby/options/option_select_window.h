#pragma once
#include "app/login_type.h"
#include "core/screens/ui_type.h"
#include "lobby/options/option_rows.h"
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"

class Button;
class Label;
class Panel;
class Sprite;
class VolumeControl;

enum class e_OptionTap { GAME, SERENTI, GRAPHIC, CREDIT };

// The player's settings on four pages, and the services around the account. Which switches there are, and when each
// takes effect, is the table of option_rows.cpp.
class OptionSelectWindow : public Component {
    COMPONENT(OptionSelectWindow)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void SelectGameTap() { SelectTap(e_OptionTap::GAME); }
    void SelectSerentiTap() { SelectTap(e_OptionTap::SERENTI); }
    void SelectGraphicTap() { SelectTap(e_OptionTap::GRAPHIC); }
    void SelectCreditTap() { SelectTap(e_OptionTap::CREDIT); }
    void OnHelpPopup(int index, bool onCautionLabel);
    bool CloseHelpPopup();  // whether it was open
    void Commit();
    void Close();  // drops what has not been applied

    // It hides behind the screens that it hands over to. They bring it back with NONE after a calibration, with the new
    // type after a link, and with FAIL when nothing has changed.
    void SetVisible(bool isVisible, LOGIN_TYPE loginType);

    // ---- Services (option_services.cpp)
    void SyncSetting();
    void ChangeAccountType();
    void Credit_Serenta() { ShowCredits(UITYPE::STAFF_ROLL); }
    void Credit_Orivel() { ShowCredits(UITYPE::STAFF_ROLL2); }
    void DownloadAll();
    void ResourceCheck();
    void SecedeGame();
    void GotoCafe();
    void GotoServiceCenter();
    void OnSendLogMail();

private:
    // A row on the screen, with the window's own copy of its value.
    struct FuncTwoButton {
        const OptionRow* row;
        Ref<SceneObject> check, on, off;
        std::optional<bool> isOn;

        void Show(std::optional<bool> value);
    };

    void BuildVolumes();
    void BuildRow(const OptionRow& row);
    void OnFuncTapButton(size_t index, bool isOn);
    void TakeEffect(OptionRow::Moment moment);
    void LayOutGamePage();
    Routine LoadBonusSettings();
    Routine Apply();
    void SelectTap(e_OptionTap tap);
    void ShowTap();
    void ShowSoundDelay();
    void ShowLoginBadge();

    Routine Calibrate();
    Routine LinkAccount();
    void ShowCredits(UITYPE type);
    Routine ConfirmSecession();

    Ref<Panel> MainPanel;
    Ref<Button> GameTap, SerentiTap, GraphicTap, CreditTap;
    Ref<SceneObject> GameField, SerentiField, GraphicField, CreditField;
    Ref<VolumeControl> BGMVolume, EffectVolume, MicSpeakerVolume, MicVolume;
    Ref<Label> SyncTimeLabel, GameVersionLabel;
    Ref<Sprite> AccountType;
    Ref<SceneObject> HelpPopup;
    Ref<Label> HelpTitleLabel, HelpTextLabel, HelpCautionLabel;
    Ref<Panel> m_gamePanelField;  // may be absent

    std::vector<FuncTwoButton> listFuncObject;
    bool m_hasBonusSettings = false;  // the server has told them
    Ref<Button> m_accountChangeButton;
    e_OptionTap m_currentTap = e_OptionTap::GAME;
    Routine m_Commit;
};
