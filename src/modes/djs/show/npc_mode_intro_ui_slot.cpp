/*
 * Fills a DJ's card and slides it into place. Init has to come before Play: it notes the resting
 * place and puts the card 700 below it, and Play moves it from wherever it lies to that place.
 */
#include "modes/djs/show/npc_mode_intro_ui_slot.h"

#include "app/resources_file_define.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "core/widgets/particle_scaler.h"
#include "core/widgets/texture_asset.h"
#include "data/tables/binary_data_reader.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

REFLECT(NPCMode_IntroUI_Slot, Component, FIELDS(m_Tex, m_Rank, m_Lv, m_name, m_pss, m_ps, m_tw), METHODS(OnFxPlay))

void NPCMode_IntroUI_Slot::Init(const NpcDjData& npctable, glm::vec3 pos) {
    constexpr glm::vec3 BELOW_THE_SCREEN{0, -700, 0};
    m_pos = pos;
    Object().SetLocalPosition(pos + BELOW_THE_SCREEN);
    std::string picture = ResourcesFileDefine::DailyChallenge::SetDJiconNomal(npctable.DJ_uid);
    m_Tex->SetTexture(TableManager::GetTextureABInfo(picture));
    m_name->SetText(BinaryDataReader::GetDJInfo(npctable.DJ_uid)->DJ_Name);  // as on the stage and in the chat
    // Rank 0 gives S, 1 gives A and 4 gives D. Outside the range the sprite stays as it was, and
    // the index never leaves the letters.
    if (npctable.rank >= 0 && npctable.rank < 5)
        m_Rank->SetSpriteName(fmt::format("TS_NPC_grade_{}", "SABCD"[npctable.rank]));
    // Concentration counts from 1, so 1 gives A and 3 gives C.
    if (npctable.concentration >= 1 && npctable.concentration <= 3)
        m_Lv->SetSpriteName(fmt::format("TS_NPC_fire_{}", "ABC"[npctable.concentration - 1]));
    m_pss->ResetParticleScale();
}

float NPCMode_IntroUI_Slot::Stagger() const {
    // The tween's own delay serves as the step between cards. It has to be asked of the template,
    // since Play overwrites it on the copies.
    return m_tw->Delay();
}

void NPCMode_IntroUI_Slot::Play(float delay) {
    m_tw->SetFrom(Object().LocalPosition());
    m_tw->SetTo(m_pos);
    m_tw->SetDelay(delay);
    m_tw->SetEnabled(true);
    m_tw->PlayForward();
}

void NPCMode_IntroUI_Slot::OnFxPlay() {
    for (const Ref<ParticleSystem>& particles : m_ps) particles->Play();
    SoundManager::Inst()->PlaySE(eSoundEffect::NpcTs_Intro);
}
