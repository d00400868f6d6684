#pragma once
#include "modes/fallen/fallen_screen.h"
#include "modes/fallen/fallen_stage.h"
#include "play/bubble/bubble_manager.h"
#include "play/classic/ingame_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"

// What the loops of both styles do alike where dancers fall: EndEarly is called when nobody is left, and before the
// result the player is seen alone, as the game has ended.
template <class Loop>
class FallenLoop : public Loop {
protected:
    virtual double SecondsOfOutcome() const = 0;

    Routine Ceremony() override {
        co_await Loop::Ceremony();
        Ref<FallenScreen> screen = FallenScreen::Find();
        Ref<FallenStage> stage = FallenStage::Find();
        if (!screen || !stage) co_return;  // it was over before there was anything to see
        if (Ref<SpotlightManager> light = SpotlightManager::Inst()) light->OffSpotlightImmediate_WhileShowTime();
        screen->ShowResult(!m_isLost);
        if (this->m_CameraCtrl) this->m_CameraCtrl->ResultCamera();
        stage->StageResult(!m_isLost);
        co_await RealSeconds(SecondsOfOutcome());
    }

    bool m_isLost = false;
};

// The scene shows itself some seconds before the music.
class FallenClassicLoop : public FallenLoop<InGameManager_Classic> {
protected:
    virtual double SecondsOfIntro() const = 0;
    virtual void OnIntro() {}

    double SecondsUntilShown() const override {
        return ClassicLoop::SecondsUntilShown() + double(m_rules.leadIn) - SecondsOfIntro();
    }
    Routine LeadIn() override {
        StartGameAfterStart(m_rules.leadIn);
        co_await Reach(-SecondsOfIntro());
        BeforeMusic();
    }
    // A pause may have lasted until the music.
    void BeforeMusic() override {
        if (!std::exchange(m_NowLoading, false)) return;
        if (Ref<SpotlightManager> light = Spotlight()) light->StartPosCorrection();
        OnIntro();
    }
};
