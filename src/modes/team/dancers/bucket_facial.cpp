/*
 * Alternates the bucket's picture between one still texture and a run of four faces, by having
 * FacialOff and FacialOn schedule each other. StartPhase drops both pending calls first, so that
 * starting again leaves a single chain. Disabling the component ends the chain, and FacialOff has
 * to be called to begin it anew.
 */
#include "modes/team/dancers/bucket_facial.h"

#include "platform/render/material.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"

REFLECT(Bucket_Facial, Component, METHODS(FacialOff, FacialOn, FacialChange))

static constexpr float STILL = 3.667f, MOVING = 9.333f;  // seconds
static constexpr int FACES = 4;

void Bucket_Facial::OnCreate() {
    m_Mat = Object().GetInChildren<Renderer>(true)->OwnMaterial();
    m_Facial2 = LoadAsset<Texture>("SpecialModel/bucket_still");
    for (int face = 1; face <= FACES; ++face)
        m_Facial_Ani.push_back(LoadAsset<Texture>(fmt::format("SpecialModel/bucket_face{}", face)));
}

void Bucket_Facial::OnDisable() {
    m_isFacialAni = false;
    CancelCalls();
}

void Bucket_Facial::StartPhase(bool isMoving) {
    CancelCalls("FacialOn");
    CancelCalls("FacialOff");
    m_isFacialAni = isMoving;
    if (m_Ani) m_Ani->SetBool("BucketFacial", isMoving);
}

void Bucket_Facial::FacialOff() {
    StartPhase(false);
    m_Mat->SetMainTexture(m_Facial2);
    CallLater("FacialOn", STILL);
}

void Bucket_Facial::FacialOn() {
    StartPhase(true);
    FacialChange();
    CallLater("FacialOff", MOVING);
}

// A call still waiting when FacialOff runs ends here on the flag. Facial_Count isn't reset, so the
// next run goes on from the face it reached.
void Bucket_Facial::FacialChange() {
    if (!m_isFacialAni) return;
    m_Mat->SetMainTexture(m_Facial_Ani[Facial_Count]);
    Facial_Count = (Facial_Count + 1) % m_Facial_Ani.size();
    CancelCalls("FacialChange");
    CallLater("FacialChange", 1);
}
