/*
 * Loads and plays a short special show with its own clip, objects and particles. Prepare gathers
 * the pieces and raises isReadyRareAni until they are loaded. Play takes over the avatar, and Show
 * runs until the longest piece ends, then hands back to the basic motions. An ending has two
 * stages: RemovePieces brings back ride and pet, and Restore, a frame later in a full run, brings
 * back links and accessories. Abort goes through the same stages for whatever had begun.
 */
#include "avatar/animation/driver/rare_show.h"

#include "assets/particle_effects.h"
#include "avatar/animation/animation_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/animation/controllers/clip_slots.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "data/catalogue/small_item_records.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"

REFLECT(RareShow, AnimationPart)

// ---- Loading

void RareShow::Prepare(const std::string& rare1, const std::string& rare2) {
    // Abort lowers isReadyRareAni, so the flag can be raised only after it.
    Abort();
    Ani().isReadyRareAni = true;
    m_face = rare2;
    Part<ClipSlots>().Empty("Rare");
    for (const std::string& name : {rare1, rare2}) {
        for (const auto& row : AnimationManager::GetRareAniListForTable(name, Ani().m_Figure)) {
            // Both names may hide the same kind of accessory; it is listed once.
            if (row->RemoveAccType != ACCESSORY_TYPE::NONE &&
                !std::ranges::count(m_hiddenAccessories, row->RemoveAccType))
                m_hiddenAccessories.push_back(row->RemoveAccType);
            Load(row);
        }
    }
    AwaitPieces();
}

void RareShow::Load(std::shared_ptr<RareAniInfo> row) {
    // The callbacks below refer to this piece while it loads. In a list it keeps its address when
    // more are added.
    Piece& piece = m_pieces.emplace_back();
    piece.row = row;
    // A clip has no object to attach. It goes into the "Rare" slot, whose state StartEffects
    // plays.
    if (row->Type == RareAniType::CHAR_ANIMATION)
        return piece.clip.LoadClip(row->ABInfo, {this, [this](auto clip) { Part<ClipSlots>().Put("Rare", clip); }});
    auto source = row->Type == RareAniType::ADD_OBJ ? AssetUse::Source::Scrambled : AssetUse::Source::Plain;
    piece.model.Load({row->ABInfo, source}, {this, [this, &piece] { Attach(*piece.model.Wear().object, *piece.row); }});
}

void RareShow::Attach(SceneObject& object, const RareAniInfo& row) {
    object.SetLayerDeep(Object().Layer());
    object.SetLocalScale(glm::vec3(row.Scale));
    if (row.Type == RareAniType::ADD_OBJ) {
        Rnd().AddItem(object, row.Scale, row.ADD_Bip);
    } else {
        Rnd().RefreshShader_Only(object);
        Rnd().AddItemBIP(object, row.ADD_Bip);
        for (Ref<ParticleSystem> particles : object.GetAllInChildren<ParticleSystem>(true)) {
            // The particles are held still from the moment they are attached, until StartEffects
            // plays them with the rest.
            particles->main.playsOnAwake = false;
            particles->Stop();
        }
    }
    for (Ref<Animator> animator : object.GetAllInChildren<Animator>()) Rnd().AddRareObjectAnimator(animator);
}

Routine RareShow::AwaitPieces() {
    co_await Until([this] { return std::ranges::none_of(m_pieces, &Piece::IsLoading); });
    // Until this flag falls, StartIdle, NextIdle and Walk are refused.
    Ani().isReadyRareAni = false;
}

// ---- The show

void RareShow::Play() {
    if (Ani().isPlayRareAni) return;
    if (m_pieces.empty()) {  // it has no rows, or was stopped while it loaded
        if (Ani().isEndEmotion) Part<BasicMotions>().Resume();
        return;
    }
    std::list<Piece> pieces = std::exchange(m_pieces, {});  // an interruption would take them along
    // This calls Abort on this part as well, which stops its routines and lowers its flags. The
    // flags and Show therefore have to come after it.
    Interrupt();
    m_pieces = std::move(pieces);
    // isPlayRareAni falls with the pieces, while isPlayRareAni_2 stays up until Restore has run.
    // That is how Abort knows what is left to undo in the frame between.
    Ani().isPlayRareAni = Ani().isPlayRareAni_2 = true;
    Show();
}

Routine RareShow::Show() {
    MakeRoom();
    StartEffects();
    float length = 0;
    // With pieces of 1 and 3 seconds the show lasts 3, and the first object is taken off after 1.
    for (const Piece& piece : m_pieces) length = std::max(length, piece.row->PlayTime);
    for (float time = 0; time < length; co_await NextFrame()) {
        time += Time::Delta();
        for (Piece& piece : m_pieces)
            if (piece.row->PlayTime <= time) piece.model.TakeOff();
    }
    // This has to precede Resume, because idling and walking are refused while isPlayRareAni is
    // set.
    RemovePieces();
    co_await EndOfFrame();
    Restore();
    Part<BasicMotions>().Resume();
}

// RemovePieces undoes the hiding of ride and pet, and Restore that of the ride link and
// accessories. Anything more that is hidden here needs its counterpart there.
void RareShow::MakeRoom() {
    Rnd().OnRideLink(false);
    Rnd().HideAcc(m_hiddenAccessories, true);
    if (IsRiding()) Part<BodyAnimator>().SetRideActive(false);
    Rnd().PetActive(false);
}

void RareShow::StartEffects() {
    Rnd().PlayListRareObjectAnimator();
    Rnd().PlayAppearObjectList();
    // The state shows at once, without blending, so that the body starts in step with the objects.
    Part<BodyAnimator>().Play("Rare", {.isTrigger = false});
    Part<FaceCues>().Play(m_face, false);
    for (const Piece& piece : m_pieces) {
        Ref<SceneObject> object = piece.model.Object();
        if (!object) continue;
        if (piece.row->Type == RareAniType::PARTICLE)
            for (Ref<ParticleSystem> particles : object->GetAllInChildren<ParticleSystem>(true)) particles->Play();
        for (Ref<MeshAlphaAnimation> fade : object->GetAllInChildren<MeshAlphaAnimation>()) fade->Play();
    }
}

// ---- Its end

void RareShow::Stop() {
    // This is read first because Abort clears both flags. Without a show there is nothing to
    // resume, and the current motion is left alone.
    bool wasOn = Ani().isReadyRareAni || Ani().isPlayRareAni_2;
    Abort();
    if (wasOn) Part<BasicMotions>().Resume();
}

// Resumes nothing, as the one who interrupts brings the next motion. The routines stop first, so
// that Show cannot go on after its pieces are gone.
void RareShow::Abort() {
    StopRoutines();
    if (!m_pieces.empty()) RemovePieces();
    if (Ani().isPlayRareAni_2) Restore();
    Ani().isReadyRareAni = false;
}

void RareShow::RemovePieces() {
    m_pieces.clear();
    Info().ClearListRareObjectAnimator();
    // A show that was still loading ends here: it had not yet hidden the ride or the pet.
    if (!std::exchange(Ani().isPlayRareAni, false)) return;
    Part<BodyAnimator>().ShowOwnRideAgain();
    Rnd().PetActive(true);
}

void RareShow::Restore() {
    Ref<CharCtrl> ctrl = Object().Get<CharCtrl>();
    if (IsRiding() && ctrl && Info().m_isWaitingroomChar) ctrl->ResetDefaultHeight();
    Ani().isPlayRareAni_2 = false;
    Rnd().OnRideLink(true);
    Rnd().BipObjCheck_Ride(true);
    Rnd().HideAcc(m_hiddenAccessories, false);
    Part<FaceCues>().RenewRideName();
    Part<BodyAnimator>().ShowOwnRideAgain();
}
