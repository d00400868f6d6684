/*
 * Steps through the patterns found below this object and passes calls on to the current one. It
 * also answers shots looking for a target, among the current pattern's objects and the boxes of
 * the drop item. Notes and TakeBackAll go to more than the current pattern, since an earlier one
 * may still be clearing away.
 */
#include "games/shooter/patterns/spectrum_pattern_master.h"

#include "games/shooter/foes/spectrum_drop_item.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/device/chance.h"

REFLECT(Spectrum_PatternMaster, Component)

void Spectrum_PatternMaster::OnCreate() {
    dropItem = PartOfScreen<Spectrum_DropItem>(*this);
    patterns = Object().GetAllInChildren<Spectrum_Pattern>(true);
    patternIndex = Chance::Cosmetic().Int(-1, int(patterns.size()) - 1);
}

void Spectrum_PatternMaster::ChangePattern() {
    StopPattern();
    // Wraps round: with five patterns, 4 is followed by 0. A start at -1 leads to 0.
    patternIndex = (patternIndex + 1) % int(patterns.size());
}

void Spectrum_PatternMaster::StopPattern() {
    if (patternIndex >= 0) Current().DeletePattern();
}

// Those that clear themselves away play on.
void Spectrum_PatternMaster::PlayPattern(KeyNoteRecord note) {
    for (Ref<Spectrum_Pattern> pattern : patterns)
        if (pattern->IsDrawing()) pattern->PlayPattern(note);
}

void Spectrum_PatternMaster::TakeBackAll() {
    activePattern = false;
    for (Ref<Spectrum_Pattern> pattern : patterns) pattern->TakeBack();
}

int Spectrum_PatternMaster::GetCloseDistanceIndex(glm::vec3 bulletPosition) {
    TargetSearch search(bulletPosition, TargetSearch::WIDTH_OF_PATTERNS);
    const auto& objects = Current().GetObjects();
    for (size_t i = 0; i < objects.size(); ++i) search.Offer(int(i), objects[i]->LocalPosition());
    dropItem->OfferBoxes(search);
    return search.Nearest();
}

bool Spectrum_PatternMaster::GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) {
    direction = glm::vec3(0);
    // Boxes and pattern objects share one range of numbers, so boxes are sorted out first.
    if (Spectrum_DropItem::IsBox(index)) return dropItem->GetCloseDistance(index, bulletPosition, direction);
    const auto& objects = Current().GetObjects();
    // The pattern may have changed since the index was found; then there is no target and the
    // direction stays zero.
    if (index < 0 || size_t(index) >= objects.size()) return false;
    return TargetSearch::Aim(bulletPosition, objects[size_t(index)]->LocalPosition(), direction,
                             TargetSearch::WIDTH_OF_PATTERNS);
}
