/*
 * Builds the band of a long note and shows a changing stretch of it. CreateMesh samples the path
 * into edges, and PlayMesh starts with nothing shown. OnFixedStep then moves the far end forward
 * until the band is complete, while EatUpTo moves the near end after the head. A routine changes
 * the band's picture meanwhile, until the note is missed or hidden.
 */
#include "play/bubble/notes/key_note_path.h"

#include "platform/scene/time.h"
#include "play/bubble/notes/key_note.h"

REFLECT(Ribbon, Sprite)
REFLECT(InGame_KeyNotePath, InGame_KeyNoteBase, FIELDS(PathSpriteArray, PathSpriteMiss))

void Ribbon::OnFill(QuadList& quads) {
    const SpriteData* data = Data();
    if (!data) return;
    // Half a pixel inside, or the sprite's neighbours on the atlas would shine through.
    Rect uv = GetAtlas()->Uv(float(data->x) + 0.5f, float(data->y), float(data->width) - 1, float(data->height));
    uint32_t color = PackColor(GetColor());
    auto add = [&](int index, bool isRight) {
        const Edge& edge = m_edges[size_t(index)];
        // The picture is stretched over the whole band and not over the visible part, so it does
        // not slide as the band grows or is eaten.
        glm::vec2 place(uv.x + uv.width * float(index) / float(QuadCount()), isRight ? uv.y + uv.height : uv.y);
        quads.corners.push_back({isRight ? edge.middle + edge.side : edge.middle - edge.side, place, color});
    };
    // Quad i lies between edges i and i + 1. Its corners are added in order around it.
    for (int quad = First(); quad < End(); ++quad) {
        add(quad, true);
        add(quad, false);
        add(quad + 1, false);
        add(quad + 1, true);
    }
}

void InGame_KeyNotePath::CreateMesh(PathObject& path) {
    constexpr float HALF_WIDTH = 30, UNROLL_SECONDS = 0.35f;
    path.Restart();
    glm::vec3 start = path.GetMoveValue(), before = start;
    std::vector<Ribbon::Edge> edges;
    while (!path.IsComplete()) {
        path.Update(PathObject::SAMPLE_TIME);
        glm::vec3 place = path.GetMoveValue();
        glm::vec2 step(place - std::exchange(before, place));
        float length = glm::length(step);
        // The side is the step turned a quarter to the right: a step of (0, 10) gives (30, 0). A
        // step of almost no length has no direction and would divide by zero.
        glm::vec2 side = length > 1e-5f ? glm::vec2(step.y, -step.x) * (HALF_WIDTH / length) : glm::vec2(0);
        // Places are relative to the start, as the band hangs on the note.
        edges.push_back({glm::vec2(place - start), side});
    }
    Band().SetEdges(std::move(edges));
    m_endPos = path.GetEndPos();
    // With 40 quads and fixed steps of 0.02 seconds, 40 / 17.5 gives 2 quads a step. At least one
    // is needed, or a short band would never be completed.
    m_OnceDrawTriangle = std::max(1, int(float(Band().QuadCount()) / (UNROLL_SECONDS / Time::FixedDelta())));
    DisableGameObject();
}

// From its beginning: after a pause a note may be shown a second time.
void InGame_KeyNotePath::PlayMesh() {
    Band().Show(0, 0);
    m_IsStarted = true;
    EnableGameObject();
    m_coroutine.Stop();
    m_coroutine = iPathSpriteUpdate();
}

void InGame_KeyNotePath::OnFixedStep() {
    if (!m_IsStarted) return;
    Ribbon& band = Band();
    int end = std::min(band.End() + m_OnceDrawTriangle, band.QuadCount());
    band.Show(band.First(), end);
    // Until the band is complete, the tail rides on its front edge.
    if (end < band.QuadCount()) return KeyNote->SetTailPos({band.Edges()[size_t(end)].middle, 0});
    m_IsStarted = false;
    KeyNote->SetTailPos(m_endPos);
    KeyNote->Arrow->EnableGameObject();
}

Routine InGame_KeyNotePath::iPathSpriteUpdate() {
    for (size_t frame = 0;; ++frame) {
        Sprite->SetSpriteName(PathSpriteArray.at(frame % PathSpriteArray.size()));
        co_await Seconds(0.05);
    }
}

void InGame_KeyNotePath::EatUpTo(float part) {
    // Half of 40 quads hides the first 20. The far end is kept, so this also works while the band
    // still unrolls.
    Band().Show(int(float(Band().QuadCount()) * std::clamp(part, 0.f, 1.f)), Band().End());
}

void InGame_KeyNotePath::DisablePath() {
    // The routine must stop first, or its next picture would replace the missed one.
    m_coroutine.Stop();
    Sprite->SetSpriteName(PathSpriteMiss);
}

void InGame_KeyNotePath::DisableGameObject() {
    m_coroutine.Stop();
    m_IsStarted = false;
    Band().Show(0, 0);
    InGame_KeyNoteBase::DisableGameObject();
}
