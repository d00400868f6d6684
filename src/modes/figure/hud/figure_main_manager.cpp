/*
 * Drives the sprites around a song on ice by their alpha, and loads the lights over the ice. At
 * first the intro alone is visible; SetRound and SetProgress then show the round and its bar,
 * DoAllWowTween the stamp, and BlackScreen fades. OnResult clears intro, round and lights away and
 * starts the music, so IsWin must be set before it is called.
 */
#include "modes/figure/hud/figure_main_manager.h"

#include "assets/asset_use.h"
#include "avatar/model/player_info.h"
#include "core/sound/sound_manager.h"
#include "core/widgets/particle_manager.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(Figure_MainManager, Component,
        FIELDS(IntroSprite, RoundSprite, RoundPrograssSprite, roundSprite_big, blackSprite, allWowTween))

Figure_MainManager::Figure_MainManager() : m_effectUse(std::make_unique<AssetUse>()) {}
Figure_MainManager::~Figure_MainManager() = default;

void Figure_MainManager::OnCreate() {
    IntroSprite->SetAlpha(1);
    for (const Ref<Sprite>& sprite : {RoundSprite, RoundPrograssSprite, roundSprite_big, blackSprite, allWowTween})
        sprite->SetAlpha(0);
}

void Figure_MainManager::OnStart() {
    LoadEffect();
}

void Figure_MainManager::OnDestroy() {
    // LoadedParticle gives the lights no parent, so they have to be destroyed here by hand.
    Scene::Destroy(m_groundParticleObject);
}

// ---- The lights over the ice

void Figure_MainManager::LoadEffect() {
    Ref<ParticleManager> effects = ParticleManager::Inst();
    // Without a manager or an address nothing is loaded, and m_groundParticleObject stays null.
    if (auto address = effects ? effects->GetParticleInfo(PARTICLE_TYPE::Figure_illumination) : nullptr)
        m_effectUse->LoadModel(address, AssetUse::Source::Plain, {this, &Figure_MainManager::LoadedParticle});
}

void Figure_MainManager::LoadedParticle(Ref<SceneObject> effect) {
    if (!effect) return;
    m_groundParticleObject = effect;
    effect->SetPosition({0, 0, 0});
    effect->SetActive(PlayerInfo::Inst()->m_OnEffect);
    // For players who have switched effects off the lights stay inactive, and their particles
    // aren't started.
    if (!effect->IsSelfActive()) return;
    for (const Ref<ParticleSystem>& lights : effect->GetAllInChildren<ParticleSystem>(true)) lights->Play(false);
}

// ---- Rounds

void Figure_MainManager::Replay(Sprite& sprite) {
    sprite.SetAlpha(1);
    for (const Ref<Tween>& tween : sprite.Object().GetAll<Tween>()) {
        tween->PlayForward();
        tween->ResetToBeginning();
    }
}

void Figure_MainManager::OffIntro() {
    IntroSprite->SetAlpha(0);
}

void Figure_MainManager::SetRound(eTYPE type) {
    if (type == eTYPE::NONE || type == eTYPE::END) {
        RoundSprite->SetSpriteName("");
        RoundPrograssSprite->SetAlpha(0);
        return;
    }
    // The number in the sprite's name is the enum's value, so ROUND_2 gives "figure_round_2" and
    // "figure_round_2_big". That holds only while NONE stays 0 and the rounds follow it in order.
    std::string title =
        type == eTYPE::SPECIAL_TIME ? "figure_round_special" : fmt::format("figure_round_{}", int(type));
    RoundSprite->SetSpriteName(title);
    RoundSprite->SetAlpha(1);
    roundSprite_big->SetSpriteName(title + "_big");
    Replay(*roundSprite_big);
}

void Figure_MainManager::SetProgress(float fill) {
    // Each call shows the bar again, even after SetRound(END) has hidden it, so progress must no
    // longer be reported by then.
    RoundPrograssSprite->SetAlpha(1);
    RoundPrograssSprite->SetFillAmount(fill);
}

void Figure_MainManager::DoAllWowTween(bool isAllwow) {
    allWowTween->SetSpriteName(isAllwow ? "figure_allwow" : "figure_allwow_fail");
    Replay(*allWowTween);
}

// ---- The result

double Figure_MainManager::BlackScreen(bool isFade) {
    Ref<TweenAlpha> fade = blackSprite->Object().Get<TweenAlpha>();
    // One tween serves both ways, with its ends swapped, and they must be set before Replay starts
    // it. The caller gets delay plus duration: 0.5 and 1 second make 1.5.
    fade->SetFrom(isFade ? 0 : 1);
    fade->SetTo(isFade ? 1 : 0);
    Replay(*blackSprite);
    return double(fade->Delay() + fade->Duration());
}

void Figure_MainManager::OnResult() {
    OffIntro();  // perhaps there was no song
    SetRound(eTYPE::END);
    // The lights may not have been loaded by now.
    if (m_groundParticleObject) m_groundParticleObject->SetActive(false);
    SoundManager::Inst()->PlayResultBGM(IsWin);
}
