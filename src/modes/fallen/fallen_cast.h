#pragma once
#include "avatar/model/user_info.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "modes/fallen/fallen_channel.h"
#include "modes/fallen/fallen_stage.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/classic/char_manager_classic.h"

// The cast of either style with a villain. Its stage and its dancers are the mode's.
template <class Base, class Stage, class Dancer>
class FallenCast : public Base {
public:
    void OnCreate() override {
        Base::OnCreate();
        m_stage = this->Object().template Add<Stage>();
    }

protected:
    CharCtrl_Ingame& AddController(SceneObject& avatar) override { return avatar.Add<Dancer>(); }
    void InitController(CharCtrl_Ingame& controller) override {
        if (controller.m_Slot == FallenChannel::VILLAIN_SLOT) return controller.Init_NPC(this->m_Mode);
        Base::InitController(controller);
        m_stage->Prepare(controller);
    }
    // The villain is drawn after the dances. Without one they dance among themselves.
    void LoadDance() override {
        constexpr int VILLAINS_SPOT = 6;
        Base::LoadDance();
        std::shared_ptr<UserInfo> villain = ItemManager::Item()->GetSpecialChar(m_stage->Villain());
        if (!villain) return;
        villain->m_SlotNum = FallenChannel::VILLAIN_SLOT;
        this->AddChar(villain, 0);
        this->SetPos(villain->m_SlotNum, VILLAINS_SPOT);
    }
    void OnOneLeft() override {}  // whoever is left plays on against the villain
    Routine LoadExtras() override { return m_stage->LoadExtras(); }
    void OnLoaded() override {
        Base::OnLoaded();
        m_stage->OnLoaded();
    }
    void OnCastChanged() override {
        Base::OnCastChanged();
        m_stage->EndIfAllHaveFallen();
    }

    Ref<Stage> m_stage;
};

// In the Bubble style the leader dances the show where the villain stands, who is gone for it.
template <class Stage, class Dancer>
class FallenBubbleCast : public FallenCast<CharManager_Bubble, Stage, Dancer> {
protected:
    std::optional<glm::vec3> FrontSpot() const override { return glm::vec3(0); }
};
