#include "app/select_gender_scene_ctrl.h"

#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "lobby/login/login_text.h"
#include "platform/template/templates.h"

REFLECT(SelectGenderSceneCtrl, SceneCtrl)

Routine SelectGenderSceneCtrl::SceneProgress() {
    if (!Scene::Find("NetConnect")) Templates::Create("Prefab/NetConnect", Scene::Find("UI Root"));
    Ref<UIManager> ui = UIManager::Inst();
    LoadUI(UITYPE::CREATE_CHARACTER, false);
    while (true) {
        co_await Until([ui] { return ui->Loaded(UITYPE::CREATE_CHARACTER) || !ui->UILoading(); });
        if (ui->Loaded(UITYPE::CREATE_CHARACTER)) break;
        // There is no other way on, so the player decides.
        auto triesAgain = std::make_shared<bool>(false);
        ui->Popup_YesOrNo(LoginText::GetText(LoginTextEnum::Table_Error_UpdateInfo),
                          {this, [triesAgain](bool isYes) {
                               if (isYes)
                                   *triesAgain = true;
                               else
                                   CustomFunction::GotoLogo();
                           }});
        co_await Until([triesAgain] { return *triesAgain; });
        ui->CreateUI(UITYPE::CREATE_CHARACTER);
    }
    LoadingComplete();
}
