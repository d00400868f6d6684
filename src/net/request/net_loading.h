#pragma once
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"

// The spinner that covers pending requests. Each holds it by a Busy: it goes off when the last of them ends. In a game
// it counts on, and shows only where somebody raises it.
class NetLoading : public Component {
    COMPONENT(NetLoading)
public:
    static Ref<NetLoading> Inst() { return m_instance; }
    static inline bool m_isNowLoading = false;

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { ++m_round; }

    void InitLoading();  // forgets every request
    int GetLoadingCount() const { return Count; }

private:
    friend class Busy;
    void StartLoading();
    void Show();
    void Raise(int depth, int order);
    void End();
    void EndLoading();  // a second later
    void EndLoadingImmediately(bool returnOldDepth);

    static Ref<NetLoading> m_instance;

    Ref<Panel> NetLoadingPanel;  // the first one below when a template names none
    Ref<TweenRotation> Rotation;
    int Count = 0;
    int m_round = 1;                                // what began in an earlier one is forgotten
    std::optional<std::pair<int, int>> m_oldPlace;  // depth and order, while it is raised
    bool m_isUppderUI = false;                      // it has followed the upper interface
};
