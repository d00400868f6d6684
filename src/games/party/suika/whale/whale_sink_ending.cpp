/*
 * Holds the ending picture invisible until a NETWORK event with the text SINKALL arrives, then
 * plays its tweens and ends the game on the board. OnCreate has to run before the event can come,
 * because Show plays the tweens collected there.
 */
#include "games/party/suika/whale/whale_sink_ending.h"

#include "games/party/suika/ingame_manager_suika.h"
#include "games/party/suika/whale/animal_spawner.h"
#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "platform/ui/tween.h"

REFLECT(WhaleSinkEnding, Component)

void WhaleSinkEnding::OnCreate() {
    constexpr int ABOVE_THE_BOARD = 99;
    m_tweens = Object().GetAllInChildren<Tween>(true);
    for (const Ref<Tween>& tween : m_tweens) {
        // Rewound and switched off, the tweens wait for Show.
        tween->ResetToBeginning();
        tween->SetEnabled(false);
    }
    for (const Ref<Widget>& widget : Object().GetAllInChildren<Widget>(true)) widget->SetAlpha(0);
    Object().Add<Panel>().SetDepth(ABOVE_THE_BOARD);
}

void WhaleSinkEnding::Initialize() {
    InGameManager_Suika::inst()->OnEventDelegate.Add(this, &WhaleSinkEnding::OnEvent);
}

void WhaleSinkEnding::OnEvent(eSuika_Param param, const std::string& text) {
    if (param == eSuika_Param::NETWORK && text == "SINKALL") Show();
}

void WhaleSinkEnding::Show() {
    for (const Ref<Tween>& tween : m_tweens) tween->PlayForward();
    Scene::FindFirst<AnimalSpawner>(true)->Gameover();
}
