#pragma once
#include "platform/scene/scene_object.h"

class Camera;
class CharCtrl_ShopNpc;

// Shows a shop's character on the picture of its object. It stands in a studio that no other camera films. Its window
// waits for the routine, and goes on without a character where there is none to be had.
//
//     co_await m_stage->Enter<CharCtrl_ShopNpcDealer>(1);
//     if (Ref<CharCtrl_ShopNpc> dealer = m_stage->Character()) ...
class ShopNpcStage : public Component {
    COMPONENT(ShopNpcStage)
public:
    template <class Controller>
    Routine Enter(int npcId) {
        return Enter(npcId, [](SceneObject& body) -> CharCtrl_ShopNpc& { return body.Add<Controller>(); });
    }
    Ref<CharCtrl_ShopNpc> Character() const { return m_isReady ? m_shopNpc : nullptr; }

    void OnEnable() override { ShowStudio(true); }
    void OnDisable() override { ShowStudio(false); }
    void OnDestroy() override;

private:
    using AddController = CharCtrl_ShopNpc& (*)(SceneObject& body);
    Routine Enter(int npcId, AddController addController);
    void BuildStudio();
    void ShowStudio(bool isShown);

    Ref<SceneObject> m_BalloomPos;
    int m_iUiDepth = 35;  // of the balloon
    Ref<SceneObject> m_studio;
    Ref<Camera> m_camera;
    Ref<CharCtrl_ShopNpc> m_shopNpc;
    bool m_isReady = false;
};
