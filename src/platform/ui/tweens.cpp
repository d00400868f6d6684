/*
 * Connects each kind of tween with the value it moves: Read fetches the present value, from which
 * Begin starts, and Write sets the one that Apply has mixed for this frame. Position, rotation and
 * scale belong to the object itself. The others belong to a component beside the tween, which is
 * looked up at each call, except for the alpha, which remembers its area.
 */
#include "platform/ui/tweens.h"

#include "platform/audio/audio_source.h"
#include "platform/render/camera.h"
#include "platform/ui/sprite.h"

REFLECT(TweenPosition, ValueTween<glm::vec3>, FIELDS(m_from, m_to, m_isInWorld))
REFLECT(TweenRotation, ValueTween<glm::vec3>, FIELDS(m_from, m_to))
REFLECT(TweenScale, ValueTween<glm::vec3>, FIELDS(m_from, m_to))
REFLECT(TweenAlpha, ValueTween<float>, FIELDS(m_from, m_to))
REFLECT(TweenColor, ValueTween<Color>, FIELDS(m_from, m_to))
REFLECT(TweenWidth, ValueTween<float>, FIELDS(m_from, m_to))
REFLECT(TweenHeight, ValueTween<float>, FIELDS(m_from, m_to))
REFLECT(TweenFill, ValueTween<float>, FIELDS(m_from, m_to))
REFLECT(TweenVolume, ValueTween<float>, FIELDS(m_from, m_to))
REFLECT(TweenFieldOfView, ValueTween<float>, FIELDS(m_from, m_to))
REFLECT(TweenOrthographicSize, ValueTween<float>, FIELDS(m_from, m_to))

// What a tween moves belongs to another component of its object.
template <class T>
static T& TweenTarget(const Tween& tween) {
    // A missing component is an error that names the tween, the class it needs and the object's
    // path, so it shows at Begin, which reads first.
    if (Ref<T> target = tween.Object().Get<T>()) return *target;
    throw Error(fmt::format("{} needs a {} on {}", tween.Class().name, T::StaticClass().name, tween.Object().Path()));
}

glm::vec3 TweenPosition::Read() const {
    // Read and Write must use the same space, or a tween that starts from the present value would
    // jump.
    return m_isInWorld ? Object().Position() : Object().LocalPosition();
}
void TweenPosition::Write(const glm::vec3& value) {
    if (m_isInWorld)
        Object().SetPosition(value);
    else
        Object().SetLocalPosition(value);
}

glm::vec3 TweenRotation::Read() const {
    return Object().LocalEuler();
}
void TweenRotation::Write(const glm::vec3& value) {
    Object().SetLocalEuler(value);
}

void TweenRotation::TakeShortWay() {
    // Shifts the start by whole turns, each axis for itself, until it is at most 180 from the end:
    // 350 to 10 becomes -10 to 10. A full turn from 0 to 360 becomes no motion at all.
    for (int axis = 0; axis < 3; ++axis) m_from[axis] += 360 * std::round((m_to[axis] - m_from[axis]) / 360);
}

glm::vec3 TweenScale::Read() const {
    return Object().LocalScale();
}
void TweenScale::Write(const glm::vec3& value) {
    Object().SetLocalScale(value);
}

UiArea* TweenAlpha::Target() const {
    // The area found is kept; while there is none, each call searches again.
    if (!m_area) m_area = Object().Get<UiArea>();
    if (!m_area) m_area = Object().GetInChildren<UiArea>(true);
    return m_area.Get();
}
float TweenAlpha::Read() const {
    const UiArea* area = Target();
    // Without an area it reads as opaque and Write does nothing, where the other kinds throw.
    return area ? area->Alpha() : 1;
}
void TweenAlpha::Write(const float& value) {
    // A curve may lead beyond its ends, and the alpha must not follow it there.
    if (UiArea* area = Target()) area->SetAlpha(std::clamp(value, 0.f, 1.f));
}

Color TweenColor::Read() const {
    return TweenTarget<Widget>(*this).GetColor();
}
void TweenColor::Write(const Color& value) {
    TweenTarget<Widget>(*this).SetColor(value);
}

float TweenWidth::Read() const {
    return float(TweenTarget<Widget>(*this).Width());
}
void TweenWidth::Write(const float& value) {
    // Widths are whole units, so 99.6 becomes 100; cutting off the fraction would stop short of an
    // end missed by a rounding error.
    TweenTarget<Widget>(*this).SetWidth(int(std::lround(value)));
}

float TweenHeight::Read() const {
    return float(TweenTarget<Widget>(*this).Height());
}
void TweenHeight::Write(const float& value) {
    TweenTarget<Widget>(*this).SetHeight(int(std::lround(value)));
}

float TweenFill::Read() const {
    return TweenTarget<PictureWidget>(*this).FillAmount();
}
void TweenFill::Write(const float& value) {
    TweenTarget<PictureWidget>(*this).SetFillAmount(value);
}

float TweenVolume::Read() const {
    return TweenTarget<AudioSource>(*this).Volume();
}
void TweenVolume::Write(const float& value) {
    // Clamped like the alpha, for a curve that overshoots.
    TweenTarget<AudioSource>(*this).SetVolume(std::clamp(value, 0.f, 1.f));
}

float TweenFieldOfView::Read() const {
    return TweenTarget<Camera>(*this).FieldOfView();
}
void TweenFieldOfView::Write(const float& value) {
    TweenTarget<Camera>(*this).SetFieldOfView(value);
}

float TweenOrthographicSize::Read() const {
    return TweenTarget<Camera>(*this).OrthographicSize();
}
void TweenOrthographicSize::Write(const float& value) {
    TweenTarget<Camera>(*this).SetOrthographicSize(value);
}
