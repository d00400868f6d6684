#pragma once
#include "core/popups/popup_base.h"
#include "net/request/event_component.h"

class Label;
class NetComponent_Disconnect;

// Asks whether to quit. It can be answered whatever else blocks touches.
class ExitPopup : public Popup_Base {
    COMPONENT(ExitPopup)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

    void ClickYes();
    void ClickNo();

protected:
    void OnClosePopup() override { ClickNo(); }

private:
    void Logout();

    Ref<Label> m_label;
    Request<NetComponent_Disconnect> m_Dis;
    bool m_isLeaving = false;
};
