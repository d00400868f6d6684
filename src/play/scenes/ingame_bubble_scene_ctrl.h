#pragma once
#include "play/scenes/ingame_scene_ctrl.h"

class BubbleManager;
class CharManager_Bubble;

// Builds a game of the Bubble style: song and chart, the loop on its screen, the avatars and their dances. It agrees on
// the start with the server, and starts the loop.
class InGame_BubbleSceneCtrl : public InGameSceneCtrl {
    COMPONENT(InGame_BubbleSceneCtrl)
protected:
    std::vector<UITYPE> ScreensOfStyle() const override;
    Routine LoadSong() override;
    void OnScreensLoaded() override;
    Routine BuildGame() override;
    void HandOverToLoop() override;

    Ref<CharManager_Bubble> m_charMgr;

private:
    Routine LoadAvatars();

    Ref<BubbleManager> m_bubbles;
};
