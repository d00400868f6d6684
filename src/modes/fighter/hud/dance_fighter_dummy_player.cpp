/*
 * Dresses a second avatar of the player and keeps it hidden until it is called for. Init must come
 * first, as AddMover takes the figure from it. Appear returns false until the controller exists
 * and loading is over.
 */
#include "modes/fighter/hud/dance_fighter_dummy_player.h"

#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "platform/scene/scene_object.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(DanceFighter_DummyPlayer, CoordinationCharSlot)

void DanceFighter_DummyPlayer::Init(const UserInfo& user) {
    // Kept before SetInfo, so that the figure is known whenever AddMover is called.
    m_figure = user.m_FigureChar.m_Figure;
    SetInfo(user.m_FigureChar);
}

void DanceFighter_DummyPlayer::AddMover(SceneObject& avatar) {
    m_charctrl = avatar.Add<CharCtrl_Ingame>();
    m_charctrl->m_Figure = m_figure;
    m_charctrl->m_Gender = CustomFunction::GetGender(m_figure);
    m_charctrl->Init("Dance_Fighter", GAMEMODE(SceneManager::GameMode()));
}

bool DanceFighter_DummyPlayer::Appear(const std::string& motion) {
    if (!m_charctrl || Loading()) return false;
    m_charctrl->Object().SetActive(true);
    Film(true);
    m_charctrl->PlayAni(motion, false, true);
    return true;
}

// Nobody needs to draw it until then.
void DanceFighter_DummyPlayer::Disappear() {
    // Needs the controller, so AddMover must have run before.
    Film(false);
    m_charctrl->Object().SetActive(false);
}
