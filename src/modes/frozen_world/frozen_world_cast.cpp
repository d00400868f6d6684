/*
 * Puts one choice of layout on top of both the Classic and the Bubble cast of the frozen world, so
 * that the two can't differ in it.
 */
#include "modes/fallen/fallen_cast.h"
#include "modes/frozen_world/char_ctrl_frozen_world.h"
#include "modes/frozen_world/frozen_stage.h"

// The queen stands in the middle, so an odd number stands otherwise than an even one.
template <class Cast>
class FrozenCast : public Cast {
protected:
    void ChooseLayout() override {
        // The count comes first, as the layout hangs on whether it is odd: 3 or 5 users take
        // Frozen5, 4 or 6 take Frozen6.
        this->DummyCount = int(this->m_User.size());
        this->UseLayout(this->DummyCount % 2 ? "Dummy/M_S_Dummy_Frozen5" : "Dummy/M_S_Dummy_Frozen6");
    }
};

class FrozenWorld_CharManager_Classic
    : public FrozenCast<FallenCast<CharManager_Classic, FrozenStage, CharCtrl_FrozenWorld>> {
    COMPONENT(FrozenWorld_CharManager_Classic)
};
REFLECT(FrozenWorld_CharManager_Classic, CharManager_Classic)

class FrozenWorld_CharManager_Bubble : public FrozenCast<FallenBubbleCast<FrozenStage, CharCtrl_FrozenWorld>> {
    COMPONENT(FrozenWorld_CharManager_Bubble)
};
REFLECT(FrozenWorld_CharManager_Bubble, CharManager_Bubble)
