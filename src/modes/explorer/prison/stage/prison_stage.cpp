/*
 * Brings the jailer, the bomb and its explosion onto the stage, and readies the avatars for the
 * match. Load is over when both the jailer and the bomb's part have ended, well or badly. Later,
 * one event moves the explosion to its place and another sets it off.
 */
#include "modes/explorer/prison/stage/prison_stage.h"

#include "assets/asset_use.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_stage.h"
#include "core/texts/text_enum.h"
#include "core/widgets/particle_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "modes/bomb/dancers/bomb_effect.h"
#include "modes/boss/grave_stone.h"
#include "modes/explorer/prison/stage/ingame_user_object.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "play/loop/game_loop.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(PrisonStage, Component)

PrisonStage::PrisonStage() : m_bomb(std::make_unique<AssetUse>()), m_explosionUse(std::make_unique<AssetUse>()) {}
// Defined here, where AssetUse is a complete type, as unique_ptr needs that to delete it.
PrisonStage::~PrisonStage() = default;

void PrisonStage::OnCreate() {
    EventHub::OnBombParticlePosition.Add(this, &PrisonStage::PlaceExplosion);
    EventHub::OnBombExplode.Add(this, &PrisonStage::Explode);
}

void PrisonStage::Prepare(CharCtrl_Ingame& dancer) {
    PrepareGraveStone(dancer);
    // An avatar that is prepared again keeps its component and only gets its data renewed.
    auto& user = dancer.Object().GetOrAdd<Ingame_UserObject>();
    user.UID = dancer.UID();
    user.SlotNumber = dancer.m_Slot;
    user.NickName = dancer.NickName();
}

// ---- Loading

Routine PrisonStage::Load() {
    constexpr int JAILER = 10;
    // Started before the jailer is waited for, so both load side by side.
    Routine bomb = LoadBomb();
    co_await Object().Add<BossLoader>().Load(JAILER, {});
    co_await bomb;
}

Routine PrisonStage::LoadBomb() {
    constexpr int BOMB = 11;
    auto takeIn = [this](Ref<SceneObject> thing) {
        if (!thing) return;
        thing->SetParent(&Object());
        CustomFunction::RefreshShader(*thing);
    };
    std::shared_ptr<UserInfo> bomb = ItemManager::Item()->GetSpecialChar(BOMB);
    // If the character or its set isn't found, no load begins; the wait below then has nothing to
    // wait for, and the test after it notices the missing bomb.
    if (const SetInfo* set = bomb ? ItemManager::Item()->GetSetItem(bomb->Set()) : nullptr)
        m_bomb->LoadModel(set->ABInfo, AssetUse::Source::Scrambled, {this, takeIn});
    auto takeExplosion = [this, takeIn](Ref<SceneObject> effect) { takeIn(m_explosion = effect); };
    if (auto address = ParticleManager::Inst()->GetParticleInfo(PARTICLE_TYPE::Prison_Bomb))
        m_explosionUse->LoadModel(address, AssetUse::Source::Plain, {this, takeExplosion});
    co_await Until([this] { return !m_bomb->IsPending() && !m_explosionUse->IsPending(); });
    // Only the bomb is needed to go on, and a BombEffect below this object is the proof of it.
    // Without one the game is given up, while a missing explosion is put up with.
    if (Object().GetInChildren<BombEffect>(true)) co_return;
    if (Ref<GameLoop> loop = Scene::FindFirst<GameLoop>()) loop->GiveUp(TextEnum::Network_Slowness);
}

// ---- The explosion

void PrisonStage::PlaceExplosion(glm::vec3 place) {
    // The explosion may have failed to load, and the match goes on without it.
    if (m_explosion) m_explosion->SetLocalPosition(place);
}

void PrisonStage::Explode() {
    if (!m_explosion) return;
    for (const Ref<ParticleSystem>& particles : m_explosion->GetAllInChildren<ParticleSystem>()) particles->Play(false);
}
