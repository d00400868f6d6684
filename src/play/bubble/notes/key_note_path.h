#pragma once
#include "play/bubble/notes/key_note_parts.h"

class PathObject;

// A band along a row of places, over which its sprite is stretched from end to end.
class Ribbon : public Sprite {
    COMPONENT(Ribbon)
public:
    struct Edge {
        glm::vec2 middle, side;  // the right edge lies at their sum
    };
    void SetEdges(std::vector<Edge> edges) { m_edges = std::move(edges); }
    const std::vector<Edge>& Edges() const { return m_edges; }
    int QuadCount() const { return std::max(int(m_edges.size()) - 1, 0); }

    // The quads from `first` up to `end` are drawn.
    void Show(int first, int end) { Change(m_shown, glm::ivec2(first, end)); }
    int First() const { return m_shown.x; }
    int End() const { return m_shown.y; }
    void OnFill(QuadList& quads) override;

private:
    std::vector<Edge> m_edges;
    glm::ivec2 m_shown{0};
};

// The way of a long note. It is built before the song, unrolls when the note appears, and is eaten by the head.
class InGame_KeyNotePath : public InGame_KeyNoteBase {
    COMPONENT(InGame_KeyNotePath)
public:
    void CreateMesh(PathObject& path);
    void PlayMesh();
    void OnFixedStep() override;
    void EatUpTo(float part);  // 0 to 1
    void DisablePath();        // the note was missed
    void DisableGameObject() override;

    Ribbon& Band() const { return *Sprite.As<Ribbon>(); }

private:
    Routine iPathSpriteUpdate();

    std::vector<std::string> PathSpriteArray;
    std::string PathSpriteMiss;
    glm::vec3 m_endPos{0};
    int m_OnceDrawTriangle = 1;  // quads that unroll in a fixed step
    bool m_IsStarted = false;
    Routine m_coroutine;
};
