/*
 * Loads a boss and its effects side by side and waits until no load is pending. What arrives
 * becomes a child of this component's object, where Find looks for the boss. Load then hands the
 * effects over, or gives the game up if no boss came.
 */
#include "modes/boss/boss_loader.h"

#include "assets/asset_use.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_stage.h"
#include "core/texts/text_enum.h"
#include "core/widgets/particle_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "modes/boss/boss_figure.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "play/loop/game_loop.h"

REFLECT(BossLoader, Component)

BossLoader::BossLoader() = default;
// Defined here because the header only declares AssetUse, and destroying the unique pointers needs
// the full type.
BossLoader::~BossLoader() = default;

AssetUse& BossLoader::NewUse() {
    // Each use is held by pointer, so the returned reference stays valid when the list grows.
    return *m_uses.emplace_back(std::make_unique<AssetUse>());
}

Routine BossLoader::Load(int character, std::vector<PARTICLE_TYPE> effects) {
    // Sized before any load starts, since the callbacks write to their own index in whatever order
    // they finish.
    m_effects.resize(effects.size());
    LoadFigure(character);
    for (size_t i = 0; i < effects.size(); ++i) LoadEffect(effects[i], i);
    co_await Until([this] { return std::ranges::none_of(m_uses, [](const auto& use) { return use->IsPending(); }); });
    if (Ref<BossFigure> boss = Find())
        boss->TakeEffects(m_effects);
    else if (Ref<GameLoop> loop = Scene::FindFirst<GameLoop>())
        loop->GiveUp(TextEnum::Network_Slowness);
}

void BossLoader::LoadFigure(int character) {
    std::shared_ptr<UserInfo> boss = ItemManager::Item()->GetSpecialChar(character);
    const SetInfo* set = boss ? ItemManager::Item()->GetSetItem(boss->Set()) : nullptr;
    // No use is added then, so Load finds no boss after its wait and gives up.
    if (!set) return;
    auto takeIn = [this](Ref<SceneObject> figure) {
        if (figure) figure->SetParent(&Object());
    };
    NewUse().LoadModel(set->ABInfo, AssetUse::Source::Scrambled, {this, takeIn});
}

void BossLoader::LoadEffect(PARTICLE_TYPE type, size_t index) {
    std::shared_ptr<ABInfo> address = ParticleManager::Inst()->GetParticleInfo(type);
    // The slot stays empty and the others keep their indices, which BossFigure::PlayEffect relies
    // on.
    if (!address) return;
    auto takeIn = [this, index](Ref<SceneObject> effect) {
        if (!effect) return;
        effect->SetParent(&Object());
        CustomFunction::RefreshShader(*effect);
        m_effects[index] = effect->GetInChildren<ParticleSystem>(true);
        m_effects[index]->Stop();  // until its moment comes
        m_effects[index]->Clear();
    };
    NewUse().LoadModel(address, AssetUse::Source::Plain, {this, takeIn});
}
