#pragma once
#include "core/popups/popup_base.h"

// Whether a player who is alone in a room dances by themselves, or against a recorded opponent.
class OptionManager : public Popup_Base {
    COMPONENT(OptionManager)
public:
    static Ref<OptionManager> Inst() { return m_Inst; }
    void OnCreate() override;

    bool IsSingleMode() const { return IsNormalMode; }
    void SetIsSingleMode(bool isSingle);

private:
    static inline Ref<OptionManager> m_Inst;
    bool IsNormalMode = false;
};
