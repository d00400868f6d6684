/*
 * Asks before it ends a running game and changes its picture while the question is open. OnClick
 * opens the popup, whose answer comes back to YesOrNoSquence; that ends the round in the way the
 * mode's type needs and resets the picture for either answer.
 */
#include "core/widgets/single_exit.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "play/bubble/bubble_manager.h"
#include "play/classic/ingame_manager_classic.h"
#include "play/row/mode_row.h"

REFLECT(Single_Exit, Component, METHODS(OnClick))

void Single_Exit::Show(const char* sprite) const {
    if (auto picture = Object().Get<Sprite>()) picture->SetSpriteName(sprite);
}

TextEnum Single_Exit::Question() {
    const ModeRow& mode = ModeRow::Of(GAMEMODE(SceneManager::GameMode()));
    // A mode without a question of its own gets the general one.
    return mode.buildUp.exitQuestion.value_or(TextEnum::Ingame_MSG_SingleModeExit);
}

void Single_Exit::OnClick() {
    UIManager::Inst()->Popup_YesOrNo(Question(), {this, &Single_Exit::YesOrNoSquence});
    Show("option_exit_on");
}

void Single_Exit::YesOrNoSquence(bool isYes) {
    auto mode = GAMEMODE(SceneManager::GameMode());
    if (isYes && CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::CLASSIC) {
        // A classic mode may run without InGameManager_Classic; then the PlayLoop, if there is
        // one, is ended early.
        if (auto loop = Scene::FindFirst<InGameManager_Classic>())
            loop->ForcedTermination();
        else if (auto moles = Scene::FindFirst<PlayLoop>())
            moles->EndEarly();
    } else if (isYes && CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::BUBBLE) {
        if (Ref<BubbleManager> loop = BubbleManager::Inst()) loop->AllStopBubbleMode();
    }
    Show("option_exit_off");
}
