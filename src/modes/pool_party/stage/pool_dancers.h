#pragma once
#include "modes/pool_party/stage/pool_stage.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/classic/char_manager_classic.h"

// What the managers of both styles do alike at the pool: nobody dances, and everybody has a plate at its edge.
template <class Base>
class PoolDancers : public Base {
public:
    void OnCreate() override {
        Base::OnCreate();
        m_stage = this->Object().template Add<PoolStage>();
    }
    void OnLateFrame() override {}  // only those who still stand are kept on the floor
    bool DancesNow(const CharCtrl_Ingame&) const override { return false; }

protected:
    void ChooseLayout() override {
        this->DummyCount = int(this->m_User.size());
        this->UseLayout("Dummy/M_S_Dummy_pool");
    }
    int SpotOf(const UserInfo& user, int) const override;
    void MakeFootHold() override {}  // nobody leads
    void LoadDance() override {}
    void OnLoaded() override { m_stage->Begin(); }
    void OnUserLeaves(const UserInfo& user) override;
    void OnOneLeft() override {}  // whoever stands last plays on

    Ref<PoolStage> m_stage;
};

class CharManager_PoolParty_Classic : public PoolDancers<CharManager_Classic> {
    COMPONENT(CharManager_PoolParty_Classic)
};

class CharManager_PoolParty_Bubble : public PoolDancers<CharManager_Bubble> {
    COMPONENT(CharManager_PoolParty_Bubble)
public:
    void StartKeynote() override { m_stage->ChangeFixedCamera(); }  // notes come
};
