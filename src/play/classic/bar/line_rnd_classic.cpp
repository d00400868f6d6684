/*
 * Shows one of two guides in a place, for keys or for a space, and switches the effects' sprites
 * with fever. Both kinds are changed at once, so a later SetLine needs no repaint.
 */
#include "play/classic/bar/line_rnd_classic.h"

#include "app/resources_file_define.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"

REFLECT(LineRnd_Classic, Component, FIELDS(LineEffect, SpaceCheck, SpaceCheck2, SpaceEffect))

void LineRnd_Classic::OnCreate() {
    m_LineObj = Object().FindChild("Nomal");
    m_SpaceLineObj = Object().FindChild("Space");
    m_SpaceLineEffect = Object().FindChild("SpaceEffect");
    m_LineEffect = Object().FindChild("LineEffect");
    m_LineEffect->SetActive(false);
    EventHub::OnFeverTime.Add(this, &LineRnd_Classic::FeverTime);
}

void LineRnd_Classic::SetLine(bool _isSpace) {
    // The two flags are opposites, so a place that changes from keys to a space between halves
    // never shows both guides.
    m_LineObj->SetActive(!_isSpace);
    m_SpaceLineObj->SetActive(_isSpace);
}

void LineRnd_Classic::FeverTime(bool _isFever) {
    using Names = ResourcesFileDefine::InGame_Classic;
    LineEffect->SetSpriteName(_isFever ? Names::Fever_BeatLineEffect : Names::Nomal_BeatLineEffect);
    SpaceEffect->SetSpriteName(_isFever ? Names::Fever_SpaceLineEffect : Names::Nomal_SpaceLineEffect);
    for (Ref<Sprite> guide : {SpaceCheck, SpaceCheck2})
        guide->SetSpriteName(_isFever ? Names::Fever_SpaceLine : Names::Nomal_SpaceLine);
}
