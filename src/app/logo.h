#pragma once
#include "platform/scene/component.h"

class Panel;
class Popup_OkResize;
class TextureWidget;
class VideoPlayer;

// The start of the program: it readies the device, asks for the permissions that the game needs, shows the company's
// logo, and leads on to the engine scene "Main".
class Logo : public Component {
    COMPONENT(Logo)
public:
    static void DefineScene();  // the engine scene "Logo", which is the first one

    void OnStart() override;

    void DialogClick();  // the permission dialog's button
    void ExitApplication();

private:
    // Where the permission dialog stands. In Alert no denied permission may be asked for again.
    enum class Step { FirstCheck, Check, Alert };
    using Names = std::vector<std::string>;

    void ListenToPermissions();
    std::optional<Names> Denied() const;
    void RequestResult();
    void CheckExplain();
    void NonCheckExplain();
    Routine CheckPermission();
    void SetDialog(const Names& denied);
    void ShowDialog();

    void StartPlay();
    Routine PlayLogo();
    Routine PlayAprilFools();

    Ref<TextureWidget> m_Logo;
    Ref<VideoPlayer> AprilFoolsMoviePlayer;
    Ref<TextureWidget> AprilFoolsTexture;

    Names permissions;
    Ref<Popup_OkResize> m_Resize;
    Ref<Panel> m_ResizePanel;
    std::string m_Dialog;
    Step m_Step = Step::FirstCheck;
    bool m_CheckLoading = false;  // a check waits for its answer
    int m_CheckCount = 0;         // denied permissions that may still be asked for
    Routine m_check;
};
