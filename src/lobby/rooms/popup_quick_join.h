#pragma once
#include "core/popups/popup_base.h"

class Grid;
enum class GAMEMODE : int;
struct MODEINFO;

// Offers this server's modes; a touch on one leads into a room of it, a new one if need be.
class Popup_QuickJoin : public Popup_Base {
    COMPONENT(Popup_QuickJoin)
public:
    void OnCreate() override;
    void Select(GAMEMODE mode);
    void Close();

private:
    void OnClosePopup() override { Close(); }

    Ref<Grid> m_Grid;
    Ref<SceneObject> m_Slot;  // is copied for each mode
};

class Popup_QuickJoinSlot : public Component {
    COMPONENT(Popup_QuickJoinSlot)
public:
    void Init(const MODEINFO& mode);
    void OnClick();

private:
    GAMEMODE m_mode{};
};
